#pragma once

#include "worktime/leave/leave_row.h"

#include <QStringList>

// "6,8": the kinds of leave for which it holds, as the IN of a statement takes them.
template <typename Test>
QString leaveKindsThat(Test holds) {
    QStringList kinds;
    for (int kind = rdUrlopWypoczynkowy; kind <= rdNieobPlatnaEkwiw; ++kind)
        if (holds(kind))
            kinds += QString::number(kind);
    return kinds.join(u',');
}
