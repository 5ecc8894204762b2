#pragma once

#include "hr/administration_components.h"
#include "worktime/cards/day_values.h"

struct THarmonogram;
struct TPracownik;

// The work schedule of a group of employees for the card month. Hosts read and change it cell by cell, and
// nothing is stored until it is approved. The records stand in schedule_records.h.
class ScheduleGrid : public virtual AdministrationComponents {
public:
    ScheduleGrid();
    ~ScheduleGrid() override;

    // The empty pattern, then those of the plan, then all other templates.
    std::vector<THarmonogram> Harmonogramy;
    int IloscHarmKalend = 0;    // of the plan
    std::vector<int> ListaHarm; // the pattern of each template row of the plan, from 1
    std::vector<TPracownik> Pracownik;
    // The days of the law: 1 is the kind, 2 the nominal minutes; day 32 has the month's.
    NumberedFromOne<NumberedFromOne<int, 3>, mostDaysOfMonth + 1> arrOkrDniNom;

    // Gives a day of one of the rows one of the patterns, or with a negative number none; in GrafikPTempT
    // too. The cell is set even when that table refuses.
    void assignPattern(TPracownik &employee, int day, int pattern);

    // Not built yet: fills the patterns for the current plan.
    void WypelnijHarmonogram() {}
    // Not built yet: fills the rows and arrOkrDniNom for the current plan.
    int WpiszDanePracownikow(int /*rok*/, int /*mc*/, int /*X_IOddzial*/, int /*X_IDzial*/, int /*X_IZespol*/,
                             int /*X_IJednostka*/) {
        return 0;
    }
    // Not built yet: counts the uses of the patterns and the rows' totals anew.
    void OdswiezWykorzystaneHarmonogramy() {}
    // Not built yet: writes the grid into the plan's days.
    void ZatwierdzGrafik() {}
    // Not built yet: holds a row against the norms of its settlement period, into its Wynik and StatusKal.
    void Check(int /*Idx*/, bool /*OneMonth*/) {}
};
