#pragma once

#include "foundation/addons/control_table.h"

#include <QRect>

class QWidget;

// What an entry of the table of controls says of a control's place and state, and how that is applied.

// How an entry from the database is seen. Both low bits mark it.
enum Visibility : quint8 { hidden = 0, shownByDatabase = 3, hiddenByDatabase = 7 };

bool isShown(const TControlInfo &entry);
bool isSeen(const QWidget &control); // of a page people see the tab
void setSeen(QWidget &control, bool isOn);
void setStateAs(QWidget &control, const TControlInfo &entry);
void hideFromUser(QWidget &control); // other programs can't bring it back

// Entries hold places without the zoom, as the next window of that name applies it anew.
QRect placeOf(const TControlInfo &entry, double zoom);
// A size of 0 keeps the control's own, and an entry without any bounds its place too. A page fills what holds
// it.
void placeAs(QWidget &control, const TControlInfo &entry, double zoom);
