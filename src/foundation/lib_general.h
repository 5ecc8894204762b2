#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>
#include <QStringList>

class TDataSet;
class TField;
class Variant;

namespace Lib {

// The system's way to refuse: the text also becomes the last error, in library mode translated.
[[noreturn]] void RaiseException(const QString &message);

// An amount counted in parts of an hour, as hours and minutes: 90 of 60 is "1:30".
QString IntToHoursStr(int value, int partsOfHour);

} // namespace Lib

// Assign only a value that differs from the field's, so that nothing reacts to a change that is none. A null
// field takes every value, 0 and the empty text too.
void SetIntegerField(TField &field, int value);
void SetStringField(TField &field, const QString &value);
void SetDateTimeField(TField &field, TDateTime value);
void SetFloatField(TField &field, double value);
void SetCurrencyField(TField &field, Money value);
void SetBooleanField(TField &field, bool value);

// The text of a memo field, treated as MemoTextToStr does; empty for any other field.
QString MemoToStr(const TField &field, bool replace = false, const QString &lineBreak = {});
void CopyBlobField(const TField &source, TField &target);
TField *FieldByDisplayLabel(const TDataSet &dataSet, const QString &label); // none when there is none

// For SQL text that has no parameters, such as filters.
QString DoubleAsterisks(const QString &text);                      // doubles each apostrophe
QString MyFormatDateTime(const QString &format, TDateTime moment); // between apostrophes

// The text from its first "#" on, without the first quotation mark in it: the colour in a "bgcolor=" text.
QString GetHashTail(const QString &text);
// Makes a text fit a list "name=value;name=value".
QString CheckSpCh(const QString &text);

// Red is the lowest byte. Besides names, decimal numbers are colours; anything else is black.
int ColorNameToColor(const QString &name);

int VarToIntDef0(const Variant &value); // 0 for null

// For lines of templates that were read as 8-bit text: repairs what another code page made of them. 8-bit
// text is always read as code page 1250 here, so every line is right as it is.
inline void ConvertListTo1250(QStringList &) {}

bool IsInternetConnectedByLAN(); // as far as this computer can tell without asking anybody
