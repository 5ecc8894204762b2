#pragma once

#include <QString>

class TCompiler;

// Messages about the employee whose position is being computed.

QString aboutEmployee(const QString &text); // "Pracownik Nowak Anna: ..."
// Once for a position, in the last lap: fields run many times.
void warnInLastLap(const TCompiler &compiler, const QString &text);
