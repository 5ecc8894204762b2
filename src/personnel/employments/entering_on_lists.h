#pragma once

#include "personnel/personnel_components.h"

#include <optional>
#include <set>

// Puts the employments that ZatrAllT shows on the current list of one of five kinds.
class EnteringOnLists : public virtual PersonnelComponents {
public:
    enum Mode { payList = 1, training, workPlan, leavePlan, criticalProcess };
    enum Button { currentRow = 1, selectedRows, allRows };

    // Those already there are skipped; on a pay list users are asked. CheckBox4Checked: they are also asked
    // about employments on other lists of that definition and wage period. Afterwards ZatrAllT stands on the
    // next row, but after many on a pay list.
    void NewZatrInsert(int Mode, int Button, bool CheckBox4Checked);
    // The current row on the current pay list; whether it got a position. A failure is reported.
    bool WstawPracownikaNaListe(bool CheckBox4Checked);
    bool CheckWstawZatr(int Mode, bool CheckBox4Checked);

private:
    void bringEmploymentsUpToDate(bool forCurrentRow);
    bool enterPayList(bool CheckBox4Checked);
    bool mayEnterPayList(bool CheckBox4Checked);
    bool isOnSimilarList(int employment);
    bool enter(int Mode, bool CheckBox4Checked);
    void enterMany(int Mode, bool selectedOnly, bool CheckBox4Checked);

    int positionsWindow = 0; // shows each new position at once
    bool entersMany = false;
    std::optional<std::set<int>> onSimilarLists; // read once for many
};
