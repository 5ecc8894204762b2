#pragma once

#include "personnel/personnel_components.h"

// The days of an earlier employment on which the employee did not work: absences that may reduce seniority
// (OkresHisT), and periods of sickness or care that bore no contributions (KartZasHisT).
class EarlierAbsences : public virtual PersonnelComponents {
public:
    EarlierAbsences();

private:
    void bindAbsences();
    void bindBenefitPeriods();
    void OkresHisTBeforePost();
    void OkresHisTBeforeDelete();
    void absencesChanged();
    void kartzashistCountIlDni();
};
