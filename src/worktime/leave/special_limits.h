#pragma once

#include "worktime/leave/limit_year.h"

// The limits beside an employee's annual leave. Each gives nothing when none is due.

// Two days, less those that earlier employers granted.
std::optional<DueLimit> childcareLimit(const LimitYear &year, int daysTaken);
// Where it is kept in hours: the working time's part of those minutes, up to whole hours.
int childcareMinutes(int fullTimeMinutes, double fraction, double daysTaken);

// The unbroken run of decisions, given by their start, up to the last one that touches the year.
std::optional<WholeDays> disabilityIn(WholeDays year, std::span<const WholeDays> decisions);
// Ten days for a disabled worker, from the day after he has worked a year with his decision.
std::optional<DueLimit> additionalLimit(const LimitYear &year, WholeDays disability, TDateTime yearWorkedOn);

// So many days a year as a civil contract grants, for the days of the year that it covers. The periods are
// those of cooperation and of other contracts; one without dates is none.
std::optional<DueLimit> contractLimit(int year, double daysAYear, WholeDays cooperation, WholeDays contracts);

// An earlier period of temporary work.
struct AgencyPeriod {
    WholeDays days;
    TDateTime lastLimit = 0; // 0: it earned none
    bool atSamePlace = false;
};
// Its days that have earned no leave yet count towards the first month of a new one. Latest first.
int agencyDaysCarried(TDateTime start, std::span<const AgencyPeriod> earlier);
