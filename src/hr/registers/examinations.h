#pragma once

#include "hr/administration_components.h"

// What employees are examined for: the kinds of medical examinations (RodzajeBadanT), and the sets of hazards
// for which a workplace sends people to the doctor (ZestawBadanT).
class Examinations : public virtual AdministrationComponents {
public:
    Examinations();

    // The kinds by the codes that examinations store. Users rename them.
    TSI examinationKinds() const;

    // The set of the position that the current employee holds on that day, 0 for none.
    static int DajZestawBadanWgAktualnegoStanowiska(TDateTime data);

private:
    void bindExaminationKinds();
    void RodzajeBadanTAfterOpen();
    void ZestawBadanTNewRecord();
};
