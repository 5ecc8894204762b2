#pragma once

#include <QString>

// How dates and numbers are written for people. The values are fixed, so that no result depends on the
// machine's settings; amounts carry no currency sign.
struct RegionalFormats {
    QChar decimalSeparator = u',';
    QChar thousandSeparator = QChar::Nbsp;
    QChar dateSeparator = u'.';
    QChar timeSeparator = u':';
    QString shortDate = QStringLiteral("dd.mm.yyyy"); // patterns: see formatDateTime
    QString shortTime = QStringLiteral("hh:mm");
    QString longTime = QStringLiteral("hh:mm:ss");
};

// The record of the process. Whoever changes it for one call passes a changed copy to that call instead.
inline RegionalFormats &regionalFormats() {
    static RegionalFormats formats;
    return formats;
}
