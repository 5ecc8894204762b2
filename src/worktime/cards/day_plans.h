#pragma once

#include "worktime/calendars/calendar_year.h"
#include "worktime/calendars/calendars.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/registrations/registered_card.h"

#include <functional>

class TDataSet;

// A day of a card follows its plan as far as nobody has put something else there. Its nominal time is the
// calendar's, unless it was planned or typed in, and a day that was filled holds what its nominal time asks
// for. So whatever changes the plan later, be it the calendar, the fraction of full time or leave by the
// hour, reaches such days at the next read.

inline bool operator==(const NominalDay &a, const NominalDay &b) {
    return a.NDP == b.NDP && a.NGPK == b.NGPK && a.NGP == b.NGP;
}
inline ByCardDay<NominalDay> calendarDays; // as the calendar gave them; other nominal days are the card's own

// Days for which a work plan had no shift. They are off, unless they belong to an absence, or to time outside
// the employment, for which no shift was planned at all: without the calendar's hours, nothing would tell
// what was missed.
inline quint32 daysWithoutShift = 0;
NominalDay withoutShift(CardMonth month, int day, const ByCardDay<NominalDay> &calendar,
                        const ByCardDay<DayRecord> &records, quint32 daysWithShift);

// Puts the calendar's days into the buffers, for the fractions of full time that stand there.
void layCalendarDays(const CalendarRules &calendar, const CalendarYear &year, CardMonth month, int firstDay,
                     int lastDay);

// The plan has changed since the card of the month in the buffers was stored. Queries and the rules of other
// months see only what is stored, and what was filled by the clock must be registered anew, with the next
// post.
inline bool planHasChanged = false;

quint32 daysWithOwnPlan();
void planOtherDays(quint32 own); // once the codes of days have changed
quint32 daysAsPlanned();         // also beneath an absence

int plannedWork(int day); // the nominal minutes without leave by the hour
bool tripsFollowPlan();   // their days have its hours, neither hours of their own nor none

// Nothing is recorded on the month but what other registers have entered: absences, trips and remote work.
bool isUntouched();
// With "ECP": planned days were registered as worked, so one that another register gives back is, too.
// Nothing else would fill it.
bool wasFilled();

// Of the current employment's days in the buffers. The month's totals stay as they are.
class DayPlans {
public:
    DayPlans();
    bool isFollowed(int day) const;
    bool isFilled(int day) const; // by a registration that only stands for a real one
    void take(int day) const;

private:
    const RegisteredCard::RegisteredDays &registered() const;

    bool registersTime, worksOvertimeOff;
    mutable std::optional<RegisteredCard::RegisteredDays> registeredDays; // once they are asked for
};

// Around a change of the days' nominal time.
void followPlan(const std::function<void()> &change);

// For a card that is being read, once the buffers hold what was recorded and the calendar's days. Absences
// and leave come afterwards. A closed month keeps its plan.
void renewPlan(const TDataSet &card);
