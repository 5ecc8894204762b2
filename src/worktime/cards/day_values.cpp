#include "worktime/cards/day_values.h"

#include <QtEndian>

TMs dayValuesFrom(const QByteArray &stored) {
    TMs values;
    qFromLittleEndian<qint16>(stored.constData(), std::min<qsizetype>(stored.size() / 2, mostDaysOfMonth),
                              values.items.data());
    return values;
}

QByteArray storedDayValues(const TMs &values, int days) {
    QByteArray stored(2 * days, '\0');
    qToLittleEndian<qint16>(values.items.data(), days, stored.data());
    return stored;
}
