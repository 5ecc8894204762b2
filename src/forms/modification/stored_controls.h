#pragma once

#include "forms/modification/control_properties.h"

#include <QRect>

// What users change on a window is kept in the common database, from which the window builds itself the next
// time. Without a connection the changes last as long as the window.

void storeBounds(const QString &form, const QString &control, const QRect &bounds);

// Completes what the control itself tells by what its row tells.
void readProperties(const QString &form, ControlProperties &properties);
void storeProperties(const QString &form, const ControlProperties &properties, bool withCaption);
bool isStored(const QString &form, const QString &control);
void storeNewControl(const QString &form, const ControlProperties &properties); // a failure is silent

QStringList namesOfModules();

void storeCaption(const QString &form, const QString &label, const QString &caption);

QRect boundsOf(const ControlLayout &layout); // throws for what is no number
