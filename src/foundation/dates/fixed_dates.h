#pragma once

#include "platform/system/date_time.h"

#include <QStringView>

// Read dates and times that are stored as texts: "31-12-2024", "23:59:59", whatever form people see. A text
// that is none throws.
TDateTime FixedStrToDate(QStringView text);
TDateTime FixedStrToTime(QStringView text);
