#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/worktime_components.h"

struct LeaveRow;

// What is left of each kind of leave after each row of the leave card.
class LeaveBalance : public virtual WorktimeComponents {
public:
    // Counts the days and balances of the current employment anew from KartUrlDateChanged on. IRec is the
    // row that was just posted, 0 for none: only about it is the user warned. A failure is reported, not
    // thrown, and leaves all balances as they were.
    void CountPozostalo(int IRec);

    // Only the balances of that kind from that day on, as a further limit changes them: each leave takes what
    // it took before.
    static void countLeft(std::vector<LeaveRow> &rows, int kind, TDateTime from);

    // Leave shows only on a stored card, and must keep the calendar that it was counted with: gives the month
    // a card, and that card the employment's calendar if it names none. The card buffers may change.
    void prepareCardForLeave(CardMonth month);
    // The same, and reads the month.
    void readCardForLeave(CardMonth month);
    // A card that has no leave any more follows the employment's calendar again.
    void releaseCardFromLeave(CardMonth month);

    TDateTime KartUrlDateChanged = MAX_DATE;
    TDateTime KartUrlDateChanged2 = 0; // the date that is held against closed periods

private:
    bool showsCurrentEmployment() const;
    void recount(std::vector<LeaveRow> &rows, int postedKey);
    void warnAboutLimits(const LeaveRow &posted) const;
    void endEditOfCard();
    void insertCardForLeave(CardMonth month);
    void markCard(int card, bool hasLeave, int calendar);
};
