#pragma once

#include <QString>

// What tells a process from a later one with the same number.
QString nameOfThisProcess();
bool isRunning(const QString &process);
