#pragma once

#include "payroll/interpreter/code_conditions.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/personnel_components.h"

// What the current employment's data for calculations (DoNaliczT) give in a period.
class CalculationValues : public virtual PersonnelComponents {
public:
    // From the latest row of the period. Rows of groups are added up, back to one without a group: when that
    // has the component, its amount is the answer.
    double SkladnikZDanDoNalicz(int ISkladnik, int IZatrudnienie, TDateTime OdDaty, TDateTime DoDaty);

    // The components of the latest row with that code of the sick-pay base; no other code selects any. With
    // Przyzn only the granted ones count; without it they become the granted ones.
    double SkladnikZDanDoNaliczWgKodu(kodOps kod, warOps warunek, int value, int IZatrudnienie,
                                      TDateTime OdDaty, TDateTime DoDaty, bool Przyzn);

private:
    struct CalculationRow {
        TDateTime from = 0, to = 0;
        bool ofGroup = false;
        std::vector<std::pair<int, double>> amounts; // by component
    };
    using LatestFirst = std::vector<CalculationRow>;
    std::shared_ptr<const LatestFirst> calculationRows(int employment);
    static LatestFirst readCalculationRows();

    KeptForPosition<int, LatestFirst> keptRows; // by employment
};
