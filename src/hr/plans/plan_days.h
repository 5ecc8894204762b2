#pragma once

#include "foundation/sql_helpers.h"
#include "worktime/registrations/planned_days.h"

#include <optional>
#include <span>

class RADOTable;
struct THarmonogram;
struct TPracownik;

// A day of a work plan as it is stored (GRAFIKPDZIEN).
struct StoredPlanDay {
    int X_I = 0; // 0: it is not stored yet
    int X_I_HCP = 0;
    QString Opis;
    bool Maska = false, KOREKTA = false;
    std::array<TDateTime, std::size(plannedTimeColumns)> times{}; // only with KOREKTA; 0 for none

    friend bool operator==(const StoredPlanDay &one, const StoredPlanDay &other);
};

using PlannedCells = std::map<int, StoredPlanDay>; // of a row of the grid, by day; without the blank ones

// Whose day it is: that of an employment, or in rows without one that of the employee.
struct PlanDayKey {
    int employee = 0, employment = 0, day = 0;

    static PlanDayKey of(int employee, int employment, int day) {
        return {employment == 0 ? employee : 0, employment, day};
    }
    friend auto operator<=>(const PlanDayKey &, const PlanDayKey &) = default;
};
using StoredPlanDays = std::map<PlanDayKey, StoredPlanDay>;

StoredPlanDays readPlanDays(int plan);

// Writes the change of one day; none: it is not stored. A new one gets the further columns.
void storePlanDay(const RADOTable &days, const std::optional<StoredPlanDay> &before,
                  const std::optional<StoredPlanDay> &now, const SqlParameters &ofNewRow);

// The day of the grid that stands for a stored one, and the other way round. A template that is none of the
// patterns leaves the day without one.
void showPlanDay(TPracownik &employee, int day, TDateTime date, const StoredPlanDay &stored,
                 std::span<const THarmonogram> patterns);
// Blank days are not stored. A day without pattern keeps the template and the times that it had before.
std::optional<StoredPlanDay> planDayToStore(const TPracownik &employee, int day, TDateTime date,
                                            const StoredPlanDay &before,
                                            std::span<const THarmonogram> patterns);
PlannedCells plannedCells(const TPracownik &employee, CardMonth month,
                          std::span<const THarmonogram> patterns);
