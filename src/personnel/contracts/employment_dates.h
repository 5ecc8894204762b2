#pragma once

#include "personnel/contracts/contract_state.h"

enum uzdOps { uzdDoForce, uzdDontForce }; // write every value, or only those that differ
enum chdOps { chdUmPraca, chdUmOthers };

// The row of an employment repeats the spans of its employment contracts, of its civil contracts and of its
// cooperation agreements. Its post passes them on to the employee.
class EmploymentDates : public virtual ContractState {
public:
    // Before a post or delete of a contract: the dates are written afterwards, too late for a refusal.
    void requireUnlockedEmployment() const;
    void contractDatesChanged();           // after a post or delete of any kind of contract
    void UpdateZatrTDates(uzdOps uzdMode); // nothing unless umChangedDates is set, which it clears

    // Widens OdDaty..DoDaty by the stored contracts of the current employment in that table; the end of an
    // open one is noEndYet. Employment contracts also give the kind and position of their last approved row.
    void CheckUmDates(chdOps mode, const RADOTable &Table, int &TypUmowy, int &IStanowiska, TDateTime &DoDaty,
                      TDateTime &OdDaty) const;

    // Writes one span, of which 0 is an empty date. An edit of the employment that is under way is posted.
    void SetZatrTDates(QStringView FieldOd, QStringView FieldDo, uzdOps uzdMode, int TypUmowy,
                       int IStanowiska, TDateTime DoDaty, TDateTime OdDaty);

private:
    void warnOfEntriesAfter(TDateTime end) const;
};
