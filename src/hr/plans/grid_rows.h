#pragma once

#include "hr/administration_components.h"
#include "worktime/cards/card_month.h"
#include "worktime/cards/day_values.h"

struct CalendarRules;
struct TPracownik;

// What a grid of employees and days was filled for. Later steps keep to it, wherever the host has left the
// tables and the card month since.
struct FilledGrid {
    enum Kind { none, workSchedule, leavePlan } kind = none;
    int firm = 0, plan = 0;
    CardMonth month;
};

// The organisational units to which a grid is narrowed; 0 for any.
struct GridUnits {
    int X_IOddzial = 0, X_IDzial = 0, X_IZespol = 0, X_IJednostka = 0;
};

// The grids of the work schedule and of the leave plan share their rows: there is only one of them at a time.
// Hosts read and change it cell by cell, and nothing is stored until it is approved. The records stand in
// schedule_records.h.
class GridRows : public virtual AdministrationComponents {
public:
    GridRows();
    ~GridRows() override;

    std::vector<TPracownik> Pracownik;
    // The days of the law: 1 is the kind, 2 the nominal minutes; day 32 has the month's.
    NumberedFromOne<NumberedFromOne<int, 3>, mostDaysOfMonth + 1> arrOkrDniNom;
    FilledGrid filledGrid;

protected:
    // Fills the rows for the current row of the plans, with the month of each employment's work card, and
    // lets the caller complete them while the tables of personnel stand there. An employment that the user
    // may not see has no card and no calendar. A failure leaves the grid as it was.
    void fillRows(FilledGrid::Kind kind, CardMonth month, const GridUnits &units,
                  const std::function<void(TPracownik &, const CalendarRules *)> &complete);
    static int currentPlan(const RADOTable &plans); // aborts without one
    // Before the card buffers are needed for others: the days that a host is entering lie only there.
    static void storeEditedCard();

    // Aborts unless the grid is of that kind and its plan still exists in the connected firm. The card month
    // becomes the grid's.
    void goBackToGrid(FilledGrid::Kind kind);
};
