#pragma once

#include "foundation/rounding.h"
#include "payroll/system_fields/system_field.h"

// How the rules of system fields read the options and statutory amounts of a field. One that the field lacks
// is an error.

inline bool optionOf(int field, ParameterKey key) {
    return systemField(field).Element(eBoolean, eReq, key).toBool();
}
inline double rateOf(int field, ParameterKey key) { // in percent
    return systemField(field).Element(eProcent, eReq, key).toDouble();
}
inline double amountOf(int field, ParameterKey key) {
    return systemField(field).Element(eCurrency, eReq, key).toDouble();
}

inline double toGrosz(double amount) { return MyRound(amount, -2); }
inline Money notNegative(Money amount) { return std::max(amount, Money()); }
