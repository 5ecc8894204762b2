#pragma once

#include "worktime/leave/leave_row.h"

#include <QStringList>

// "6,8": the kinds for which isCashEquivalent holds, as the IN of a statement takes them.
inline QString cashEquivalents() {
    QStringList kinds;
    for (int kind = rdUrlopWypoczynkowy; kind <= rdNieobPlatnaEkwiw; ++kind)
        if (isCashEquivalent(kind))
            kinds += QString::number(kind);
    return kinds.join(u',');
}
