#pragma once

#include "platform/sqlserver/functions/settings.h"

#include <QByteArrayView>

namespace sqlserver {

// Datetimes (as ticks) read from texts and written by the styles of CONVERT.

struct ReadMoment {
    enum class Outcome { Read, NoMoment, OutOfRange }; // OutOfRange: of the right shape, but no such day
    Outcome outcome = Outcome::NoMoment;
    qint64 ticks = 0;
};

// A year of four digits may stand anywhere; day and month still follow the order, so that under dmy
// '2024-03-01' is 3 January. Only '20240301' and '2024-03-01T00:00:00' mean the same under every order.
ReadMoment readMoment(QByteArrayView text, Settings::DateOrder order);
Settings::DateOrder dateOrderOfStyle(int style, Settings::DateOrder usual);

QByteArray momentText(qint64 ticks, int style); // throws UnknownStyle
QByteArray englishMonthName(int month);

} // namespace sqlserver
