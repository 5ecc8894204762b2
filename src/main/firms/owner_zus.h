#pragma once

#include "main/main_components.h"

// The periods of insurance at ZUS of the owner on whom OwnerT stands. They follow each other without a gap:
// each one ends on the day before the next begins.
class OwnerZus : public virtual MainComponents {
public:
    OwnerZus();

    // The health contributions due under the lump sum in the owner's periods that begin in the year up to
    // the month, without the period X_I.
    static Money DajSumeMiesiecznychSkladekZrow(int Rok, int Mc, int X_I, int X_IOwner);

    // Puts OwnerZusT on the last period that shares a day with the range, else on the last of all. An end of
    // 0 is open.
    bool ZnajdzUbezpieczenieWlasciciela(TDateTime OdDaty, TDateTime DoDaty);

    // The period before the one that is being edited or inserted; 0 for none.
    TDateTime OwnerZUSDataOd = 0, OwnerZUSDataDo = 0;

private:
    TDateTime periodStart() const { return OwnerZusT[u"DataOd"].AsDateTime(); }
    TDateTime periodEnd() const { return OwnerZusT[u"DataDo"].AsDateTime(); }
    void inOrderOfDates(const std::function<void()> &walk);
    void overAllPeriods(const std::function<void()> &walk);
    void takeAsPredecessor(bool exists);
    void endPeriodOn(TDateTime day);
    TDateTime proposedStart() const;

    void OwnerZusTBeforeEdit();
    void OwnerZusTBeforeInsert();
    void OwnerZusTNewRecord();
    void OwnerZusTAfterPost();
    void OwnerZusTDataOdValidate();
    void OwnerZusTDataDoValidate();
};
