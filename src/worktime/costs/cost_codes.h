#pragma once

#include <QString>

inline constexpr int mostCostKinds = 16;
inline constexpr int kindsWithFixedKeys = 8; // only the first so many have columns in FKoszty

// How an amount is divided over the cost records: RODZAJ of RODZ_KO.
enum class CostMethod {
    fixedKey,
    byMinutes,
    byAmounts, // the amounts entered are booked, whatever the value is
    byPercent,
    proportional, // as all other amounts of the position were
    byOrderDays,
    byPeriodHours,
};

// A row of RODZ_KO.
struct CostKind {
    int X_I = 0, NR = 0;
    CostMethod method = CostMethod::fixedKey;
    int TYP_DNI = 0;
    QString name;
};
