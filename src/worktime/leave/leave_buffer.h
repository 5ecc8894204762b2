#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

#include <map>
#include <memory>
#include <optional>
#include <span>

class LoweredPay;
class TCompiler;
struct LoweringDays;

// A leave while a position of a pay list may claim it.
struct TKartUrlBufor {
    int I = 0, R_DNIA = 0, IL_DNI = 0, IL_GODZ = 0;
    bool WYPL_NA_KOL_L = false;
    int I_LISTY = 0, I_POZ_LISTY = 0, WYPL_ZA_DNI = 0, WYPL_ZA_GODZ = 0;
    TDateTime _OD = 0, _DO = 0;
    int STATUS = 0;
    bool CHANGED = false; // claimed, so to be written back
    Money SR_GODZ, KWOTA;
    // The position after which no pay is left for it to lower, 0 while some waits. None while nobody but its
    // payer has to look after it, as nearly always.
    std::optional<int> I_POZ_L_PD;
};

struct LeaveTime {
    double hours = 0;
    int days = 0; // by which agency workers are paid
};

// Leave on its way from the card to a pay list, on which it is paid once.
class LeaveBuffer : public virtual WorktimeComponents {
public:
    void GetKartaToBufor(); // of the current employment

    // The approved leave of kind What that has ended by DataListyDo and that no other position has paid. Each
    // claims it for the position; what the corrected position has paid counts, but stays that one's.
    int GetDniUrl(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo);
    double GetGodzUrl(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo);
    Money GetKwotaUrl(int IdeListy, int IdePozListy, int What, TDateTime DataListyDo);

    // Leave lowers each component once, on whatever lists it stands and whichever of them pays it
    // (LoweredPay). What lowers this one beside the leave that the position pays: below 0 when that has
    // lowered it already.
    LeaveTime leaveBeside(const TCompiler &compiler, int component);
    void settleLeave(const TCompiler &compiler); // once the position is computed
    QString countedLeave;                        // by it, as it stores them

    // The position is computed again: what it pays now it claims anew.
    void releaseLeaveOf(int position);
    void PutBuforToKarta();                  // stores the claims and empties the buffer
    void ClearKartaUrlWypl(int IdePozListy); // its leave is unpaid again

    // The last contract in force on one of these days is of that engagement, or there is none.
    static bool CheckZmUrlDays(int IAngazu, TDateTime _Od, TDateTime _Do);

    static int GetPozListFromAkord(int IAkordu); // the position that paid the piecework; 0 for none
    // Typ 1: days of leave; 2 and 3: days of sickness that the employer and the insurer pay; 0 gives 1.
    static int GetTypDnia(int Typ, TDateTime DataOd, TDateTime DataDo);

    std::vector<TKartUrlBufor> arrKartUrlBufor;

private:
    struct LeaveClaim {
        int list, position, kind;
        TDateTime upTo;
        bool byEngagement;
    };
    std::vector<TKartUrlBufor *> claimLeave(const LeaveClaim &claim);
    int correctedPosition();
    bool isOfListsEngagement(const TKartUrlBufor &leave);

    bool isOnList(const TCompiler &compiler, const TKartUrlBufor &leave);
    bool isPaidHere(const TCompiler &compiler, const TKartUrlBufor &leave);
    bool concernsOthers(const TCompiler &compiler, const TKartUrlBufor &leave);
    bool lowers(const TCompiler &compiler, const TKartUrlBufor &leave, std::span<const int> components);
    LoweringDays daysOf(const TCompiler &compiler, const TKartUrlBufor &leave);
    const LoweredPay &loweredPay(const TCompiler &compiler);
    void releaseSettledLeave(int position);

    // The getters are asked in every lap of a computation, so each is looked up once for a buffer.
    std::optional<int> IdeKorPozListy;
    std::optional<std::vector<ContractTerms>> bufferedContracts;
    std::map<int, std::shared_ptr<const LoweredPay>> bufferedPay; // by position
};
