#pragma once

#include <QString>

// The number of a time-clock card as it is stored. Readers give its bytes in hexadecimal, the lowest first,
// and people type that behind a "$": it becomes a signed decimal number of 32 bits, or empty when it is none.
// Any other text stays.
QString storedCardNumber(const QString &typed);
