#pragma once

#include "personnel/seniority/period_length.h"
#include "personnel/seniority/seniority_kinds.h"

#include <bitset>
#include <optional>
#include <span>
#include <vector>

// Seniority is counted over days, so that periods which overlap count once: each unbroken run of a kind's
// days is measured in years, months and days, and these lengths are added up.

using SeniorityKinds = std::bitset<seniorityKindCount>; // by stazOps

// A row of the employee's history with what hangs on it. An end of 0 is open.
struct ServicePeriod {
    struct Contract {
        TDateTime from = 0, to = 0;
        bool countsToPosition = true, switchedOff = false;
    };
    struct Absence {
        TDateTime from = 0, to = 0;
        SeniorityKinds reduces;
    };

    int ide = 0;
    TDateTime from = 0, to = 0;
    SeniorityKinds counts; // the five flagged kinds, and the common certificate
    bool current = false;
    bool inThisFirm = false; // its contracts decide the seniority in the position
    bool temporary = false;
    std::optional<Activity> activity;
    std::vector<Contract> contracts;
    std::vector<Absence> absences;
    int unexcusedDays = 0; // work cards tell how many, and they are taken off the beginning
};

struct SeniorityQuestion {
    int employment = allEmployments;
    TDateTime from = 0, to = 0; // 0: from the first start, up to the last end
    TSetOfrzOps activities = usualActivities;
    bool withoutTraineeships = false;
    std::optional<bool> temporary; // only temporary work, or only other work; none: both
    OddDays oddDays = OddDays::inFirstMonth;
    stazOps soughtKind = stazStaz;
    TOkres sought; // not empty: the day is asked on which that kind reaches it
};

struct SeniorityAnswer {
    TOkresArray lengths;
    TDateTime day = 0;    // 0: the kind never has exactly the length sought, and more afterwards
    bool tooLong = false; // nothing was counted, as the days asked for span more than longestHistory
};

inline constexpr int longestHistory = 36515; // days, about 100 years
QString historyTooLongMessage();

// Without a last day in the question, a period that is still open gives no seniority at all; a search then
// looks as far ahead as it may.
SeniorityAnswer countSeniority(std::span<const ServicePeriod> periods, const SeniorityQuestion &question);

// What is left of the whole without one employment. The last two kinds stay whole.
TOkresArray seniorityElsewhere(TOkresArray whole, const TOkresArray &here);
