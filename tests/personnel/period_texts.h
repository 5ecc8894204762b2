#pragma once

#include "foundation/dates/okres.h"
#include "platform/dataset/field.h"

// "years/months/days"
inline QString periodText(TOkres period) {
    return QStringLiteral("%1/%2/%3").arg(period.Year).arg(period.Month).arg(period.Day);
}
inline QString periodText(const TField &field) { return periodText(TOkres::fromColumn(field.AsInteger())); }
