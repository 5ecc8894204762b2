#pragma once

#include "forms/modification/placement.h"

#include <QStringList>

class TDataSource;
class TXForm;

// What a user can choose from while he modifies a form.

// The first other control in the parent whose edge on that side is in line with the given control's.
QWidget *FindControlAtCoord(const QWidget &parent, const QWidget &control, Side side);

// The names of all controls that can hold others.
void MyGetControls(const QWidget &parent, QStringList &names);

QStringList namesOfTables(); // of all data modules, in capitals

// The source of that table on the form, else in a data module; null without one.
TDataSource *FindDataSource(const TXForm &form, const QString &table);
