#pragma once

#include <QStringView>

class TField;

// Change handlers that keep the start and the end of a period in order: the date just entered wins.

// An empty end counts as the earliest day, so entering a start fills it. Clearing the start clears the end.
void DataOdChange(TField &Sender, QStringView sDo);
void DataDoChange(TField &Sender, QStringView sOd);

void bindDatePair(TField &from, TField &to); // for dates whose change has no other consequence
