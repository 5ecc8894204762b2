#pragma once

#include "benefits/benefit_components.h"
#include "benefits/deductions/taken_instalments.h"
#include "foundation/sql_helpers.h"

#include <map>

// Of a row of POZ_POTR, and back.
DeductionInstalment instalmentOf(const TDataSet &row);
SqlParameters columnsOf(const DeductionInstalment &instalment);

// Loans and deductions on their way from the register to a pay list; see BenefitBuffer.
class DeductionBuffer : public virtual BenefitsComponents {
public:
    void GetPotrcToBufor();

    // What the position takes for the deductions of a kind. They note it.
    // KwotaNetto: the net pay of which open ones take a share. MaxKwota: what is left of the pay for this
    // kind. PotrKwotaWOkresie: taken on other lists of the period.
    double GetRata(int Rodzaj, int IL, int IPozL, Money KwotaNetto, Money MaxKwota, Money PotrKwotaWOkresie,
                   TDateTime DataOd, TDateTime DataDo);
    void warnOfRefusedInstalments() const; // once the pay is final, as each pass asks anew
    Money GetSaldo(int Rodzaj, int IPozListy, TDateTime DataW) const; // what is left after the position

    void releaseInstalmentsWithoutField(int position); // which has left the list since it was computed
    void PutBuforToPotrc();
    void ClearRata(int IPozL);

    // For payslips: what is left of an employment's deductions of a kind after the last instalment of the
    // period.
    static Money GetSaldoPSQL(int izatr, int rodz, TDateTime _od, TDateTime _do);

    std::vector<TPotrcBufor> arrPotrcBufor;

private:
    std::map<int, std::vector<TakenInstalments::Refused>> refused; // by kind
};
