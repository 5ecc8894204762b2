#pragma once

#include "benefits/benefit_components.h"
#include "benefits/deductions/garnishment_limits.h"

// The bailiffs whom a position pays. Both lists count from 1.
struct TKomorIde {
    static constexpr int most = 10;
    int Ilosc = 0;
    std::array<int, most + 1> Ide{};
    std::array<Money, most + 1> Kwota{};
};

// Garnishments on their way from the register to a pay list; see BenefitBuffer.
class GarnishmentBuffer : public virtual BenefitsComponents {
public:
    void GetKomorToBufor();

    // What the position takes for all orders. They note it. Leaves the part that it takes from benefits in
    // the field TKomornikGlobZUS.
    double GetKomor(int IL, int IPozL, const GarnishedPay &pay, TDateTime DataOd, TDateTime DataDo);
    // Taken in the period for the orders of a kind. Zus: 0 all of it, 1 from benefits, else from pay.
    Money GetRestKwotaKomor(TDateTime DataOd, TDateTime DataDo, int Rodzaj, int IPozL, int IL, int Zus) const;
    // For formulas: what the current position has taken for alimony (Id 1), or for other debts (0), bailiffs
    // among the deductions included. Alimony is what takes 60 %.
    Money GetKomornik(int Id) const;

    void releaseSettlementsWithoutField(int position); // which has left the list since it was computed
    void PutBuforToKomor();
    void ClearKomor(int IPozL);

    // For hosts: the bailiffs whom the position pays, by the orders or by the deductions. Kwota is shared
    // among them in proportion to what each has got.
    static void GetKomornikGlobIde(int IPoz, Money Kwota, TKomorIde &A);
    static void GetKomornikIde(int IPoz, Money Kwota, TKomorIde &A);

    // For payslips: what is left of an employee's orders of a kind that were paid in the period.
    static Money GetSaldoKSQL(int iprac, int rodz, TDateTime _od, TDateTime _do);

    std::vector<TKomorBufor> arrKomorBufor;
};
