/*
 * Reads stored dates and times with formats of its own, built once at first use, so that what
 * SetDefaultDateFormat sets for the process has no influence.
 */
#include "foundation/dates/fixed_dates.h"

#include "platform/system/format_date.h"

namespace {

const RegionalFormats &storedFormats() {
    static const RegionalFormats formats = [] {
        RegionalFormats stored;
        stored.dateSeparator = u'-';
        stored.timeSeparator = u':';
        stored.shortDate = QStringLiteral("dd-mm-yyyy");
        return stored;
    }();
    return formats;
}

} // namespace

TDateTime FixedStrToDate(QStringView text) { return strToDate(text, storedFormats()); }
TDateTime FixedStrToTime(QStringView text) { return strToTime(text, storedFormats()); }
