#pragma once

#include "benefits/benefit_components.h"
#include "benefits/deductions/savings_accounts.h"

// Contributions to savings funds on their way from the register to a pay list; see BenefitBuffer.
class SavingsBuffer : public virtual BenefitsComponents {
public:
    void GetWkladToBufor();

    // What the position contributes to a fund. The memberships note it. With SetWklad it is _Kwota instead of
    // the standing contribution.
    double GetWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo, TDateTime DataW,
                    Money _Kwota, bool SetWklad);
    // Another list of the period has taken the contribution: the position pays nothing.
    void ZerujWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo, TDateTime DataW);
    // The same as GetWklad, but only looks.
    double _GetWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo) const;
    // Increases or reductions (_Rodzaj) that were entered by hand for the next list.
    double GetWkladZ(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo, int _Rodzaj);
    Money GetSaldoZ(int Rodzaj, int IPozListy, TDateTime DataDo) const; // of the account after the position

    void releaseSavingsWithoutField(int position); // which has left the list since it was computed
    void PutBuforToWklad();
    void ClearWklad(int IPozL);

    // For payslips: the accounts of an employment in a fund after the last operation of the period.
    static Money GetSaldoWSQL(int izatr, int rodz, TDateTime _od, TDateTime _do);

    std::vector<TWkladBufor> arrWkladBufor;

private:
    int correctedPosition = 0; // by the position being computed; 0 for none
};
