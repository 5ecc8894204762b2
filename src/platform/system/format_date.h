#pragma once

#include "platform/system/date_time.h"
#include "platform/system/regional_formats.h"

#include <QStringView>

#include <optional>

// Writes a moment by a pattern: d, dd; m, mm; yy, yyyy; h, hh; n, nn; s, ss in any letter case. "m" right
// after the hour means minutes. "/" and ":" give the regional separators, quoted text and all else stand for
// themselves.
QString formatDateTime(QStringView pattern, TDateTime moment,
                       const RegionalFormats &formats = regionalFormats());

QString dateToStr(TDateTime date, const RegionalFormats &formats = regionalFormats());
QString timeToStr(TDateTime time, const RegionalFormats &formats = regionalFormats()); // with seconds
QString dateTimeToStr(TDateTime moment,
                      const RegionalFormats &formats = regionalFormats()); // no time at midnight

// Reading follows the order of day, month and year in the short date. ".", "-" and "/" all separate, because
// texts written before and after the library's start differ in that. A two-digit year lies within 50 years of
// today.
std::optional<TDateTime> readDate(QStringView text, const RegionalFormats &formats = regionalFormats());
std::optional<TDateTime> readTime(QStringView text, const RegionalFormats &formats = regionalFormats());
// A date, a time, or both.
std::optional<TDateTime> readDateTime(QStringView text, const RegionalFormats &formats = regionalFormats());

// The same, but a text that is none throws.
TDateTime strToDate(QStringView text, const RegionalFormats &formats = regionalFormats());
TDateTime strToTime(QStringView text, const RegionalFormats &formats = regionalFormats());
TDateTime strToDateTime(QStringView text, const RegionalFormats &formats = regionalFormats());

// "styczeń" to "grudzień"; empty for any other number.
QString monthName(int month);
