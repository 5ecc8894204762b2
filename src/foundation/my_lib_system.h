#pragma once

#include <QString>

// Small questions to the computer that runs the library.

// 1 stopped, 2 starting, 3 stopping, 4 running; -1 when it can't be read.
int GetServiceState(const QString &machine, const QString &service);

bool IsInternetConnected();
bool ConnectToInternetByModem(); // nothing is dialled: a missing connection is reported

// The colour (red is the lowest byte) with its hue and saturation kept. Luminance runs from 0, black, to 240,
// white.
int ChangeLuminance(int color, int luminance);
