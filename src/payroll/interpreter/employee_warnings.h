#pragma once

#include <QString>

class TCompiler;

// Messages about the employee whose position is being computed.

QString aboutEmployee(const QString &text); // "Pracownik Nowak Anna: ..."
// Once for a position, in the last lap: fields run many times.
void warnInLastLap(const TCompiler &compiler, const QString &text);

// What asks for work on other lists is kept until somebody takes it, to stand before all other messages: of
// very many, a host doesn't hear the first ones.
void askForWork(const QString &text);
void askForWorkInLastLap(const TCompiler &compiler, const QString &text);
QString takeRequestForWork();
