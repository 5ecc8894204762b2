#pragma once

#include <QString>

// A host hears of each call one text, MainVar::mainLastError. So warnings join there, each on a line of its
// own. An error replaces them, and a warning an error. Of very many the oldest go, as the host's buffer ends
// somewhere; the message table has them all.
void addForHost(const QString &warning);
// While something is only tried, nobody hears of it.
inline bool messagesAreOff = false;
void putBeforeOthers(const QString &warnings); // marked ones, as they stood there
