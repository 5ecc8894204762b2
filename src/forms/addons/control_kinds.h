#pragma once

#include "foundation/addons/control_table.h"

class QWidget;

// The control that an entry describes, on that parent; none for a kind that only the host's own windows make.
// Its place, its state and its font are the caller's business.
QWidget *createControl(const TControlInfo &entry, const QString &window, QWidget &parent);
