#pragma once

#include "hr/plans/grid_rows.h"

struct THarmonogram;

// The work schedule of a group of employees for a month.
class ScheduleGrid : public virtual GridRows {
public:
    ScheduleGrid();
    ~ScheduleGrid() override;

    // The empty pattern, then those of the plan, then all other templates.
    std::vector<THarmonogram> Harmonogramy;
    int IloscHarmKalend = 0;    // of the plan
    std::vector<int> ListaHarm; // the pattern of each template row of the plan, from 1
    TDateTime DataMod = 0;      // up to this day the work cards are closed; 0: they are open

    // Fills the patterns for the current plan. The rows go: they named the former ones.
    void WypelnijHarmonogram();
    // Fills the rows, whose days name those patterns. Gives 0.
    int WpiszDanePracownikow(int rok, int mc, int X_IOddzial, int X_IDzial, int X_IZespol, int X_IJednostka);

    // Gives a day of one of the rows one of the patterns, or with a number below 1 none; in GrafikPTempT too.
    // The cell is set even when that table refuses.
    void assignPattern(TPracownik &employee, int day, int pattern);
    // Counts the uses of the patterns and the rows' totals anew.
    void OdswiezWykorzystaneHarmonogramy();
    // Holds a row against the norms of its settlement period, or of the month alone, into its Wynik and
    // StatusKal.
    void Check(int Idx, bool OneMonth);
    // Writes the grid into the plan's days, but for those on which the work cards are closed.
    void ZatwierdzGrafik();
};
