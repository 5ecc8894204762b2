#pragma once

#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

// A value as a field of the type holds it: bool, qint64, double, Money, DateTimeValue, QString or QByteArray.
// An empty text is null for everything but texts. Throws when the value makes no sense for the type.
Variant fieldValue(TFieldType type, const Variant &value);

// The value as AsString gives it: "True", regional numbers and dates.
QString fieldText(TFieldType type, const Variant &value);

// The value as people read it: "Tak", amounts with separated thousands; a format is a mask of the number or
// moment.
QString displayText(TFieldType type, const Variant &value, const QString &format);

// A text's bytes in a file or stream: code page 1250, for wide memos UTF-16.
QByteArray textBytes(TFieldType type, const QString &text);
QString bytesText(TFieldType type, const QByteArray &bytes);
