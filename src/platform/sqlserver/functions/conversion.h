#pragma once

#include "platform/sqlserver/errors.h"
#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/value.h"

namespace sqlserver {

// One conversion of a value that is not NULL; callers use convert.h.
struct Conversion {
    const Value &value;
    SqlType from, to;
    int style;
    const Settings &settings;
    bool intoColumn = false; // what would be cut off is an error

    Value result() const;

private:
    // convert_number.cpp
    qint64 toBit() const;
    qint64 toWhole() const;
    qint64 toMoney() const;
    qint64 toMoment() const;
    double toReal() const;
    double toNumeric() const;
    qint64 wholeOfText() const;
    qint64 momentOfText() const;
    qint64 storedOfBytes() const;
    double number() const; // of anything but texts and bytes; a moment in days

    // convert_text.cpp
    QByteArray toText() const;
    QByteArray toBytes() const;
    QByteArray textOfNumber() const;
    QByteArray textOfBytes() const;
    QByteArray bytesOfText() const;
    QByteArray bytesOfNumber() const;
    QByteArray fittedText(QByteArray text) const;

    [[noreturn]] void failWithTypes(Error error) const;
    [[noreturn]] void failWithText(Error error) const;
};

} // namespace sqlserver
