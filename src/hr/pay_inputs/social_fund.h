#pragma once

#include "hr/administration_components.h"
#include "payroll/positions/paid_entries.h"

// RODZAJ is the kind of benefit, a row of Rodzaj_swiadczeniaT.
struct TZFSSBufor : claims::PaidEntry {
    int STATUS = 0;
};

// Benefits of the company's social fund (Kart_swiadczeniaT) with their kinds, and their way to a pay list;
// see Awards.
class SocialFund : public virtual AdministrationComponents {
public:
    SocialFund();

    void GetZFSSToBufor(); // of the current employment
    std::vector<TZFSSBufor> benefitsPaidBy(int position) const;
    // The approved benefits of a kind (What, 0 for all) that the position takes: all that were granted by
    // OkresDo, however long ago.
    Money GetZFSS(int IPozListy, int IListy, TDateTime OkresOd, TDateTime OkresDo, int What);
    void PutBuforToZFSS();
    void ClearZFSS(int IPozL);

    std::vector<TZFSSBufor> arrZFSSBufor;

private:
    void bindBenefitKinds();
    void Kart_swiadczeniaTBeforePost();
    void Kart_swiadczeniaTBeforeDelete();
    void abortWhenBenefitIsClosed();
    claims::PaidEntries paidBenefits() const;
};
