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

// Where the cost records hold what such a method divides by, and how a caption marks that.
struct CostKey {
    QStringView column, mark; // the kind's number follows the column; both empty for a method without a key
};
constexpr CostKey costKeyOf(CostMethod method) {
    switch (method) {
    case CostMethod::byMinutes:
        return {u"GP", u" (G)"};
    case CostMethod::byAmounts:
        return {u"KWOTA", u" (K)"};
    case CostMethod::byPercent:
        return {u"PROCENT", u" (P)"};
    default:
        return {};
    }
}

// A row of RODZ_KO.
struct CostKind {
    int X_I = 0, NR = 0;
    CostMethod method = CostMethod::fixedKey;
    int TYP_DNI = 0;
    QString name;
};
