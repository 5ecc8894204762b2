#pragma once

#include "forms/modification/control_properties.h"

// What is proposed for a control that a user adds to a form.

ControlProperties usualNewControl();

// Beside the one that was copied, under its name with a number: "Edit1" gives "Edit12", "Edit" gives "Edit2".
// The number goes up while a control has the name already.
ControlProperties copyOf(const ControlProperties &copied,
                         const std::function<bool(const QString &name)> &isTaken);
