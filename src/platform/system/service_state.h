#pragma once

#include <QString>

// State of a service of this computer as its service manager reports it: 1 stopped, 2 starting, 3 stopping, 4
// running; -1 when it can't be read, for another computer too. An empty machine name means this computer.
int serviceState(const QString &machine, const QString &service);
