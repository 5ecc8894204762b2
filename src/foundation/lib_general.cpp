/*
 * Small routines that the rest of the program shares: raising errors, writing and reading fields
 * of data sets, preparing text for SQL and reading colours. They don't build on each other, and
 * the one piece of shared state written here is mainLastError. The setters for fields have one
 * pattern, which a new one should follow: test for null, compare, then assign.
 */
#include "foundation/lib_general.h"

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/translate.h"
#include "platform/dataset/dataset.h"
#include "platform/net/connection_state.h"
#include "platform/system/format_date.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The colour is written red first, as in HTML; ColorNameToColor turns it round for its callers.
struct NamedColor {
    QStringView name;
    int redGreenBlue;
};
// Names must be in small letters, because the lookup changes what it is given to small letters and
// then compares exactly.
constexpr NamedColor namedColors[] = {
    {u"aqua", 0x00FFFF},       {u"black", 0x000000},   {u"blue", 0x0000FF},   {u"cream", 0xFFFBF0},
    {u"dkgray", 0x808080},     {u"fuchsia", 0xFF00FF}, {u"gray", 0x808080},   {u"green", 0x008000},
    {u"lime", 0x00FF00},       {u"ltgray", 0xC0C0C0},  {u"maroon", 0x800000}, {u"medgray", 0xA0A0A4},
    {u"moneygreen", 0xC0DCC0}, {u"navy", 0x000080},    {u"olive", 0x808000},  {u"orange", 0xFF7F00},
    {u"purple", 0x800080},     {u"red", 0xFF0000},     {u"silver", 0xC0C0C0}, {u"skyblue", 0xA6CAF0},
    {u"teal", 0x008080},       {u"white", 0xFFFFFF},   {u"yellow", 0xFFFF00},
};

} // namespace

void Lib::RaiseException(const QString &message) {
    // Stored before the throw, so that whoever catches the exception finds the same text in
    // mainLastError.
    MainVar::mainLastError = MainVar::mainDLL ? TranslateKomunikat(message, MessageKind::Error) : message;
    throw Exception(MainVar::mainLastError);
}

QString Lib::IntToHoursStr(int value, int partsOfHour) {
    if (partsOfHour == 0)
        throw Exception(u"Division by zero"_s);
    // Widened first, because the smallest int has no positive counterpart of its own type.
    const qint64 amount = std::abs(qint64(value));
    // Whole hours are exact and only the rest is rounded, halves to the even minute: 7 of 4 parts
    // is 60 + 45 minutes, "1:45". A rest that rounds up to 60 carries over, since hours are split
    // off afterwards: 199 of 200 gives "1:00".
    const qint64 minutes =
        amount / partsOfHour * 60 + int(std::nearbyint(60.0 / partsOfHour * (amount % partsOfHour)));
    return u"%1%2%3%4"_s.arg(value < 0 ? u"-"_s : QString())
        .arg(minutes / 60)
        .arg(regionalFormats().timeSeparator)
        .arg(minutes % 60, 2, 10, QChar(u'0'));
}

void SetIntegerField(TField &field, int value) {
    if (field.IsNull() || field.AsInteger() != value)
        field.SetAsInteger(value);
}

void SetStringField(TField &field, const QString &value) {
    if (field.IsNull() || field.AsString() != value)
        field.SetAsString(value);
}

void SetDateTimeField(TField &field, TDateTime value) {
    if (field.IsNull() || field.AsDateTime() != value)
        field.SetAsDateTime(value);
}

// Compared exactly, so a difference in the last binary digit is already a change.
void SetFloatField(TField &field, double value) {
    if (field.IsNull() || field.AsFloat() != value)
        field.SetAsFloat(value);
}

void SetCurrencyField(TField &field, Money value) {
    if (field.IsNull() || field.AsCurrency() != value)
        field.SetAsCurrency(value);
}

void SetBooleanField(TField &field, bool value) {
    if (field.IsNull() || field.AsBoolean() != value)
        field.SetAsBoolean(value);
}

QString MemoToStr(const TField &field, bool replace, const QString &lineBreak) {
    const bool memo = field.DataType() == TFieldType::Memo || field.DataType() == TFieldType::WideMemo;
    return memo ? MemoTextToStr(field.AsString(), replace, lineBreak) : QString();
}

// Null is passed on as null and not as an empty value. Unlike the setters above, this writes
// without comparing.
void CopyBlobField(const TField &source, TField &target) {
    if (source.IsNull())
        target.Clear();
    else
        target.SetAsBytes(source.AsBytes());
}

TField *FieldByDisplayLabel(const TDataSet &dataSet, const QString &label) {
    // The label must match exactly; of several fields with the same label the first is taken.
    const auto found = std::ranges::find(dataSet.Fields(), label, &TField::DisplayLabel);
    return found == dataSet.Fields().end() ? nullptr : *found;
}

// The apostrophes around the text are left to the caller: "d'or" becomes "d''or".
QString DoubleAsterisks(const QString &text) { return QString(text).replace(u"'"_s, u"''"_s); }

QString MyFormatDateTime(const QString &format, TDateTime moment) {
    return u'\'' + formatDateTime(format, moment) + u'\'';
}

QString GetHashTail(const QString &text) {
    const qsizetype hash = text.indexOf(u'#');
    if (hash < 0)
        return {};
    // From "bgcolor="#FF0000">" this leaves "#FF0000>"; what follows the quotation mark stays.
    const QString tail = text.mid(hash);
    const qsizetype quote = tail.indexOf(u'"');
    return quote < 0 ? tail : tail.left(quote) + tail.mid(quote + 1);
}

QString CheckSpCh(const QString &text) {
    // A ";" within a value would end it early in such a list, so another character takes its
    // place. Nothing here turns it back.
    return QString(text).replace(u';', QChar(0x0163)).replace(QChar(0), QChar(0x00FD));
}

int ColorNameToColor(const QString &name) {
    const auto *color = std::ranges::find(namedColors, QStringView(name.toLower()), &NamedColor::name);
    // A number is returned as it is, without swapping bytes, so it must have red lowest already:
    // "255" is red. Text that is no number gives 0.
    if (color == std::end(namedColors))
        return name.toInt();
    const int value = color->redGreenBlue;
    // Swaps the outer bytes and leaves green where it is: orange, 0xFF7F00, becomes 0x007FFF.
    return (value & 0xFF) << 16 | (value & 0xFF00) | value >> 16;
}

int VarToIntDef0(const Variant &value) { return value.toInt(); }

bool IsInternetConnectedByLAN() { return isNetworkConnected(); }
