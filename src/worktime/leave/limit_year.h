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

// The mean fraction of full time in the months of a year that earn leave, and what rounding up each stretch
// of it adds to 20 and to 26 days. Where months are lost between them, the whole is rounded up once.
struct MeanFraction {
    double value = 1, gain20 = 0, gain26 = 0;
    bool roundsOnce = false;
    NumberedFromOne<double, 12> months; // 0: nobody has said it

    double in(int month) const { return months[month] > 0 ? months[month] : value; }
};

// A year of an employment, as every kind of limit looks at it.
struct LimitYear {
    int year = 0;
    WholeDays employment;
    std::vector<EarlierJob> jobs; // only work, by its start
    MeanFraction fraction, fractionWithEarlier;
    // The DayCode of a day of the year.
    std::function<int(const DateParts &)> codeOfDay = [](const DateParts &) { return kpNominalne; };

    WholeDays days() const { return WholeDays::ofMonths({year, 1}, {year, 12}); }
    WholeDays employed() const { return employment.within(days()); }
    int monthsEmployed() const; // one that was begun counts whole, but is the earlier employer's if shared

    // The months of each of the year's earlier employers. One that two of them share is the first one's.
    struct MonthSpan {
        int first, end;
    };
    std::vector<MonthSpan> monthsElsewhere() const;
    double takenElsewhere(double EarlierJob::*ofKind) const; // not at agencies

    // Days of leave for the months here, with those of the earlier employers, and what is left of these.
    struct Share {
        int own, withEarlier, lessTaken;

        int due() const { return std::min(own, lessTaken); }
    };
    // Each employer rounds his part up, but together they owe no more than a year's leave (labour code, art.
    // 155³). So only what somebody took beyond his parts elsewhere is less here (art. 155¹ § 2).
    Share shareOf(int own, int daysAYear, int mostTogether, double taken) const;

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
