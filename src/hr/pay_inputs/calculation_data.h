#pragma once

#include "hr/administration_components.h"
#include "hr/pay_inputs/data_periods.h"

// Data for calculations (DoNaliczT): dated rows, each with the values of an employment's pay components from
// that day on. They follow one another without a gap, and a new one begins as a copy of the last.
class CalculationData : public virtual AdministrationComponents {
public:
    CalculationData();

private:
    void DoNaliczTBeforeInsert();
    void DoNaliczTNewRecord();
    void DoNaliczTAfterInsert();
    void DoNaliczTBeforeEdit();
    void DoNaliczTBeforePost();
    void DoNaliczTBeforeDelete();
    void endEarlierRows();
    void showComponentValues();

    // The row before the one that is being entered.
    struct PreviousRow {
        DataPeriod period;
        Variant group;
        std::vector<std::pair<int, Variant>> values; // by component; an edit needs none
    } previous;
    bool beginsRow = false; // its components are filled once it has all defaults
};
