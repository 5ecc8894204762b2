#pragma once

#include <QStringList>

class QAction;
class QComboBox;
class QWidget;
class TField;
class TRDateTimePicker;

// Lists and menus that the host shows itself, as lines of text. Fields of a line are parted by ";", flags are
// -1 or 0.

QStringList describeMenu(const QWidget &menu); // or a menu bar
QStringList describeCombo(const QComboBox &combo);
QStringList describeItems(const QComboBox &combo); // without what only an open list needs
// The list of a data grid's column: the rows of a lookup, with their keys as the items' data, or texts to
// pick from.
QStringList describeLookup(const TField &field, const QComboBox &list);
QStringList describePickList(const QComboBox &list);
QStringList describeDate(const TRDateTimePicker &picker);

QByteArray asPayload(const QStringList &lines);

// By which the host chooses an item of a menu.
int commandOf(QAction &item);
