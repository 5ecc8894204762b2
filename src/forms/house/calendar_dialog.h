#pragma once

#include "platform/system/date_time.h"

#include <QWidget>

// Lets people choose a day, the given one first. 0 when they choose none.
TDateTime chooseDate(QWidget &control, TDateTime day);
