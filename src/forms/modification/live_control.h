#pragma once

#include "forms/modification/control_properties.h"

// The properties of a control as it stands on its form, and as the dialog wants them.
ControlProperties propertiesOf(const TXForm &form, const QWidget &control);

// The control follows what was chosen for it.
void applyProperties(TXForm &form, QWidget &control, const ControlProperties &properties);
