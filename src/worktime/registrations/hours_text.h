#pragma once

#include <QString>

class TField;

// Reads hours and minutes as people type them: "7:30", "-1'15", "8". The empty text is 0. What can't be read
// is reported and gives 0; with Check, so is more than a day, but its value stays.
bool StrHoursToFloat(const QString &Text, double &Value, bool Check);

void showMinutesAsHours(TField &field); // and reads them so
