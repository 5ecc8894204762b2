#pragma once

#include <QString>

#include <unistd.h>

// For a session of add-ons, by whose name its programs share memory. Tests run side by side, so each process
// has a session of its own.
inline QString sessionOfThisProcess() {
    constexpr int digits = 7, names = 10'000'000;
    return QStringLiteral("T%1").arg(::getpid() % names, digits, 10, QLatin1Char('0'));
}
