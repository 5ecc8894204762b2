#pragma once

#include <QString>

class TCompiler;

// Messages about the employee whose position is being computed.

QString aboutEmployee(const QString &text); // "Pracownik Nowak Anna: ..."
// Once for a position, in the last lap: fields run many times.
void warnInLastLap(const TCompiler &compiler, const QString &text);

// Of a call a host hears only the last message. What asks for work on other lists is kept beside it until
// somebody takes it.
void askForWork(const QString &text);
void askForWorkInLastLap(const TCompiler &compiler, const QString &text);
QString takeRequestForWork();
