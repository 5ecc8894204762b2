#pragma once

#include "worktime/cards/contract_days.h"
#include "worktime/leave/leave_row.h"

#include <QString>

#include <functional>
#include <optional>
#include <vector>

// A limit that is to be written on the leave card.
struct DueLimit {
    TDateTime from = 0;
    int days = 0;
    std::optional<double> exactDays; // its minutes are those of so many days instead
    QString explanation;
};

// A year of an employment, as every kind of limit looks at it.
struct LimitYear {
    int year = 0;
    WholeDays employment;
    std::vector<EarlierJob> jobs; // only work, by its start
    // The DayCode of a day of the year.
    std::function<int(const DateParts &)> codeOfDay = [](const DateParts &) { return kpNominalne; };

    WholeDays days() const { return WholeDays::ofMonths({year, 1}, {year, 12}); }
    WholeDays employed() const { return employment.within(days()); }
    int monthsEmployed() const; // one that was begun counts whole

    int codeOn(TDateTime day) const; // nothing is known of other years, so no absence either
    int countDays(WholeDays among, const std::function<bool(int code)> &counts) const;

    // The first and the last month of the employment are lost whole when all their days inside it are.
    struct LostTime {
        int wholeMonths = 0, daysOfWholeMonths = 0, otherDays = 0;
    };
    LostTime timeLost(const std::function<bool(int code)> &isLost) const;

    // Of annual leave. Parental leave that begins within the year takes nothing from what was due on 1
    // January.
    bool earnsNoLeave(int code) const;
};

inline constexpr int daysOfLostMonth = 30;

// Up to whole days. What lies above a whole number only by the error of binary fractions adds no day.
int daysRoundedUp(double days);
