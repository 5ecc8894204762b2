#pragma once

#include "benefits/benefit_components.h"
#include "payroll/positions/components_beside.h"
#include "worktime/cards/contract_days.h"

#include <optional>

// A benefit card while a position of a pay list may claim it: as the one that pays it (WD), and as the one
// whose pay its days reduce (PD).
struct TKartZasBufor {
    int I = 0, I_POZ_L_PD = 0, I_POZ_L_WD = 0, I_L = 0;
    bool WYPL_NA_KOL_L = false;
    double ZAS_BRUTTO = 0;
    int RIP_ZASILKU = 0;
    int IL_DNI_ZAS = 0, IL_DNI_ZWOL = 0; // 0 on a card that corrects another: its days are counted there
    TDateTime DATA_WYPL = 0;
    int POZ_L = 0;
    QString NR_L_PLAC;
    int WYPL_ZA_DNI = 0;
    TDateTime _OD = 0, _DO = 0;
    bool KORZAS = false, NP = false, NPKL = false;
    bool CHANGED = false; // claimed, so to be written back
    Money WYR_MAC;

    std::optional<bool> ofListsEngagement; // once somebody has asked
    bool lowersBeside = false; // another position has claimed it, but it lowers some of this one's pay too
};

// Sick pay and benefits on their way from the cards to a pay list. A computation begins with Get, the post of
// its position stores with Put what it has claimed, and Clear gives free what a position claims.
class BenefitBuffer : public virtual BenefitsComponents {
public:
    void GetKartaToBufor(); // of the current employment

    // What is to be paid and has ended by DataListyDo. What is a kind of benefit.
    //
    // Days that reduce pay. They do so once for each component, on whatever lists of the month it stands, so
    // a position claims them only when they lower some of its own. DniP gets those under the first contract,
    // when they fall under two and the firm tells such days apart. The last two only look, and claim nothing.
    int GetCHZ(int IdeListy, int IdePozListy, TDateTime DataListyDo, int &DniP);
    int GetCHZNP(int IdeListy, int IdePozListy, TDateTime DataListyDo);  // unpaid ones
    int GetCHZMac(int IdeListy, int IdePozListy, TDateTime DataListyDo); // of maternity
    // Those of GetCHZ that have lowered the component on another list already.
    int daysLoweredBefore(int component, bool onlyMaternityAndUnpaid);
    // Days and amounts that the position pays.
    int GetDniZas(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo);
    int GetDniZasNP(int IdeListy, int IdePozListy, TDateTime DataListyDo) const; // cards with an unpaid day
    double GetKwotaZas(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo);
    double GetKwotaZasAll(int IdeListy, int IdePozListy, TDateTime DataListyDo); // all that the insurer pays
    double GetKwotaWyrZasMac(int IdeListy, int IdePozListy, TDateTime DataListyDo);

    // For documents: of the cards that lie within these days, whoever has paid them.
    int GetDniChor(int What, TDateTime DataOd, TDateTime DataDo) const;
    int GetDniChorNP(TDateTime DataOd, TDateTime DataDo) const;

    void PutBuforToKarta();                  // stores the claims and empties the buffer
    void ClearKartaZasWypl(int IdePozListy); // what the position has claimed is free again

    std::vector<TKartZasBufor> arrKartZasBufor;

private:
    bool isOfListsEngagement(TKartZasBufor &card);
    bool reducesPay(const TKartZasBufor &card, int position, TDateTime listEnd);
    bool lowersPayBeside(const TKartZasBufor &card);
    bool hasLowered(const TKartZasBufor &card, int component);
    const std::vector<PositionBeside> &othersOfPeriod();
    int daysClaimedBy(int position) const;
    template <typename Condition>
    std::vector<TKartZasBufor *> payable(int position, TDateTime upTo, Condition meets);
    int daysUnderFirstContract(const std::vector<TKartZasBufor *> &cards, WholeDays sickness);

    std::optional<std::vector<ContractTerms>> bufferedContracts;
    std::optional<std::vector<PositionBeside>> bufferedOthers;
};
