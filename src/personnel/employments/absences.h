#pragma once

#include "personnel/personnel_components.h"

// Long absences within the current employment (OkresZatrT). Unpaid leave may be a request that waits for its
// approval; parental leave has an insurance title and a base of contributions of its own.
class Absences : public virtual PersonnelComponents {
public:
    Absences();

private:
    void bindFields();
    bool isParentalLeave() const;
    Variant ofLatestParentalLeave(QStringView column, QStringView condition = u"1=1") const;
    void kindChanged();
    void markContinuation();
    void checkWithinEmployment(const TField &date) const;
    void checkMayChangeAbsence(TDateTime start) const;
    void confirmOverlaps() const;
    void recountEmployment();
    bool offerParentalBase();

    void OkresZatrTBeforeOpen();
    void OkresZatrTAfterOpen();
    void OkresZatrTBeforeInsert();
    void OkresZatrTNewRecord();
    void OkresZatrTBeforePost();
    void OkresZatrTAfterPost();
    void OkresZatrTBeforeDelete();

    TDateTime LastDateWychDo = 0; // end of the latest parental leave before the insert
    int OldNBStatus = -1;         // when the edit began; none for a new row
    TDateTime startBefore = 0;    // the same of its first day
};
