#include "worktime/leave/limit_year.h"

#include "foundation/rounding.h"

#include <cmath>

int LimitYear::monthsEmployed() const {
    const WholeDays span = employed();
    return span.isEmpty() ? 0 : decodeDate(span.to).month - decodeDate(span.from).month + 1;
}

int LimitYear::codeOn(TDateTime day) const {
    return days().contains(day) ? codeOfDay(decodeDate(day)) : kpNominalne;
}

int LimitYear::countDays(WholeDays among, const std::function<bool(int)> &counts) const {
    int count = 0;
    for (TDateTime day = among.from; day <= among.to; ++day)
        count += counts(codeOn(day));
    return count;
}

LimitYear::LostTime LimitYear::timeLost(const std::function<bool(int)> &isLost) const {
    LostTime lost;
    for (CardMonth month = {year, 1}; month.year == year; month = month.plus(1)) {
        const WholeDays whole = WholeDays::ofMonths(month, month);
        const bool isFirstOrLast = whole.contains(employment.from) || whole.contains(employment.to);
        const int absent = countDays(whole, isLost);
        const int outside =
            isFirstOrLast ? countDays(whole, [](int code) { return code == kpDniNieobjUm; }) : 0;
        if (absent + outside == month.days()) {
            ++lost.wholeMonths;
            lost.daysOfWholeMonths += month.days();
        } else {
            lost.otherDays += absent;
        }
    }
    return lost;
}

bool LimitYear::earnsNoLeave(int code) const {
    return code == kpUrlopBezpl || code == kpSlWojsk || code == kpNieobNieuspr ||
           (code == kpUrlopWych && codeOn(days().from) == kpUrlopWych);
}

int daysRoundedUp(double days) { return int(std::ceil(MyRound(days, -10))); }
