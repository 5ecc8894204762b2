#pragma once

#include "payroll/interpreter/code_conditions.h"
#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <span>

struct PositionIdentity;

// Which stored positions a sum takes, and what of them.
struct StoredSum {
    enum class Value { computed, given, field };    // of a component, or of a system field
    enum class Basis { payment, wagePeriod, card }; // which of a list's dates must lie in the range
    enum class Scope { employment, employee };
    Value value;
    Basis basis;
    Scope scope;
    int id = 0;
    TDateTime from = 0, to = 0; // whole months, but for the wage period
};

// Numbers for the columns of a position that no system field stands for.
namespace StoredColumn {
enum {
    insuredSicknessBase = 1033, // of the positions that bear sickness insurance
    postedIncome = 9901,
    postedZusBase = 9902,
    postedUntaxedAllowance = 9903,
    deductibleZus = 9904,
    postedAllowance = 9905,
    secondRelief = 9907,
    reliefOf2022 = 9908,
    secondReliefOf2022 = 9909,
    taxOf2022 = 9910,
    middleClassBase = 9911,
    authorCosts = 9999, // the costs of 50 %
};
}

// One of the sums that contributions, tax and deductions need of the employee's other positions.
struct WantedSum {
    enum class Positions {
        ofEmployee,      // by payment, as pzlstSumaPolaWgNumeruIDatyWyplatyIKodu
        inWagePeriod,    // of the employment, as pzlstSumaPolaWgNumeruIOkresuWyn
        paid,            // of the employment, as pzlstSumaPolaWgNumeruIDatyWyplatyPoz
        paidOnOtherLists // of the employment, as pzlstSumaPolaWgNumeruIDatyWyplaty
    };
    Positions positions;
    int IPole = 0; // a system field, or the number of a stored column
    TDateTime from = 0, to = 0;
    QString KTU;           // only under this title of insurance
    Money *into = nullptr; // the sum is added to it
};

// Sums over stored positions, for the position that is being computed.
class PositionSums {
public:
    // What formulas and the rule of "Kod_POL" ask of the pzlstSuma... family. An employment's sums leave the
    // position's list out, an employee's the position; a system field by card month leaves nothing out.
    // Not built yet: no position is stored, so 0.
    Money sumOfStored(const StoredSum &, const PositionIdentity &) { return {}; }

    // Not built yet: no position is stored, so nothing is added.
    void addSumsOfOtherPositions(std::span<const WantedSum>, const PositionIdentity &) {}
};
