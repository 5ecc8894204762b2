#pragma once

#include "payroll/kept_rows.h"
#include "payroll/pay_definition_components.h"

#include <map>

// A bonus table gives an amount by two coordinates taken from the employee's data. Its kind says what they
// are; each kind has a table for each period.
class BonusTables : public virtual PayDefinitionComponents {
public:
    BonusTables();

    // For the current employment, from the last table of that kind that meets the period; else 0.
    Money OdczytajWartosc_TabPremii(int IPremii, TDateTime DOd, TDateTime DDo);

protected:
    void lookForChangedBonuses();

private:
    struct Axis {
        int source = 0; // a pay component; below 0 the grade category
        int size = 0;
    };
    struct Kind {
        Axis columns, rows;
    };
    struct Period {
        int X_I, kind;
        TDateTime from, to;
    };
    using Kinds = std::map<int, Kind>;
    using Periods = std::vector<Period>;               // the last first
    using Cells = std::map<std::array<int, 3>, Money>; // by table, column and row

    Kinds readKinds();
    Periods readPeriods();
    Cells readCells();
    static int coordinate(Axis axis, TDateTime from, TDateTime to);
    void addMissingCells();

    KeptRows<Kinds> bonusKinds{*GrupyPremiiT, [this] { return readKinds(); }};
    KeptRows<Periods> bonusPeriods{*TabelePremiiT, [this] { return readPeriods(); }};
    KeptRows<Cells> bonusCells{*TabelePremiiWKolT, [this] { return readCells(); }};
};
