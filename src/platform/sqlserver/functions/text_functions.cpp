/*
 * Works out the text functions: a body reads its arguments from the call and gives its result back
 * through it, or gives none for many arguments that are out of range. Places count from 1 in the
 * arguments and from 0 inside. Lengths go by UTF-16 units, even where a body works on the UTF-8
 * bytes. Most bodies stand in one table and are added as strict functions, so they meet no NULL;
 * the two that must see a NULL are added apart.
 */
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/sqlserver/functions/collation.h"
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/functions/exact_numbers.h"
#include "platform/sqlserver/functions/function_bodies.h"
#include "platform/sqlserver/functions/number_text.h"
#include "platform/sqlserver/store/store.h"
#include "platform/system/code_page_1250.h"

#include <algorithm>
#include <utility>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr qint64 longestText = 8000;                   // bytes of a text that is not "max"
constexpr qint64 longestUnlimitedText = 1'000'000'000; // SQLite holds no more

QByteArrayView withoutLeadingBlanks(QByteArrayView text) {
    while (text.startsWith(' '))
        text = text.sliced(1);
    return text;
}

QByteArrayView withoutTrailingBlanks(QByteArrayView text) {
    while (text.endsWith(' '))
        text.chop(1);
    return text;
}

// In UTF-16 units, as the server counts.
qint64 lengthOf(QByteArrayView utf8) {
    qint64 length = 0;
    // A lead byte from 0xF0 on begins a character of two units, and a continuation byte counts
    // nothing: "ß" has two bytes and length 1.
    for (const char c : utf8)
        length += quint8(c) >= 0xF0 ? 2 : (quint8(c) & 0xC0) != 0x80;
    return length;
}

// Letter case doesn't count. -1: not there.
qsizetype placeOf(QStringView sought, QStringView text, qsizetype from) {
    // An empty sought text must count as not there, or the loop in replace() would never move on.
    if (sought.isEmpty() || from >= text.size())
        return -1;
    const auto *found =
        std::search(text.begin() + from, text.end(), sought.begin(), sought.end(),
                    [](QChar a, QChar b) { return weightOf(a.unicode()) == weightOf(b.unicode()); });
    return found == text.end() ? -1 : found - text.begin();
}

qint64 lengthArgument(const FunctionCall &call, int argument, QStringView function = u"LEFT or SUBSTRING") {
    if (call.integer(argument) < 0)
        fail(Error::InvalidLength, {function.toString()});
    return call.integer(argument);
}

// Places before the first count towards the length.
template <typename Text>
Text substringOf(const Text &text, const FunctionCall &call) {
    const qint64 start = call.integer(1) - 1;
    const qint64 begin = std::clamp<qint64>(start, 0, text.size());
    // The end is worked out from the start before clamping: SUBSTRING('abcdef', 0, 3) has start -1
    // and end 2 and gives "ab". A start past the text gives an empty one.
    const qint64 end = std::clamp<qint64>(start + lengthArgument(call, 2), 0, text.size());
    return text.sliced(begin, end - begin);
}

// Letter for letter, so that the length stays: QString would make "SS" of "ß".
void giveInCase(FunctionCall &call, QChar (*changed)(QChar)) {
    QString text = call.text(0);
    std::ranges::transform(text, text.begin(), changed);
    call.giveText(text);
}

void ascii(FunctionCall &call) {
    if (const QString text = call.text(0); !text.isEmpty())
        call.giveInteger(quint8(toCodePage1250(QStringView(text).first(1)).front()));
}

void unicode(FunctionCall &call) {
    if (const QString text = call.text(0); !text.isEmpty())
        call.giveInteger(text.front().unicode());
}

void narrowCharacter(FunctionCall &call) {
    // Checked before the cast, which would wrap 256 round to 0.
    if (std::in_range<quint8>(call.integer(0)))
        call.giveText(fromCodePage1250(QByteArray(1, char(call.integer(0)))));
}

void wideCharacter(FunctionCall &call) {
    if (std::in_range<quint16>(call.integer(0)))
        call.giveText(QString(QChar(char16_t(call.integer(0)))));
}

void charIndex(FunctionCall &call) {
    // A start below 1 counts as 1. placeOf says -1 for not found, so adding 1 makes that 0 and
    // turns a find into a place counted from 1.
    call.giveInteger(placeOf(call.text(0), call.text(1), std::max<qint64>(integerOr(call, 2, 1) - 1, 0)) + 1);
}

void concat(FunctionCall &call) {
    QByteArray all;
    for (int argument = 0; argument < call.argumentCount(); ++argument)
        if (!call.isNull(argument))
            all += call.bytes(argument);
    call.giveText(QByteArrayView(all));
}

void dataLength(FunctionCall &call) {
    const SqlType type = numberedType(call.integer(1));
    // Narrow text takes one byte a unit and wide text two, whatever its size in UTF-8. Bytes go by
    // their own size, the rest by the type alone.
    if (ado::storageOf(type.type) == ado::Storage::Text)
        call.giveInteger(lengthOf(call.bytes(0)) * (isWideText(type.type) ? 2 : 1));
    else
        call.giveInteger(ado::storageOf(type.type) == ado::Storage::Bytes ? call.bytes(0).size()
                                                                          : byteLength(type));
}

void quoteName(FunctionCall &call) {
    const QString mark = call.argumentCount() > 1 ? call.text(1).left(1) : u"["_s;
    // Either mark of a pair picks it, and only the closing one is doubled inside: a]b becomes
    // [a]]b]. A mark that is in no pair gives no result.
    for (const QStringView pair : {u"[]", u"''", u"\"\"", u"()", u"<>", u"{}", u"``"})
        if (pair.contains(mark))
            return call.giveText(pair[0] + call.text(0).replace(pair[1], QString(2, pair[1])) + pair[1]);
}

void replace(FunctionCall &call) {
    const QString text = call.text(0), sought = call.text(1), instead = call.text(2);
    QString changed;
    qsizetype done = 0;
    // Searches the original text from behind the last find, so what was put in is not searched
    // again: "aa" to "b" in "aaa" gives "ba".
    for (qsizetype place; (place = placeOf(sought, text, done)) >= 0; done = place + sought.size())
        changed.append(QStringView(text).sliced(done, place - done)).append(instead);
    call.giveText(changed.append(QStringView(text).sliced(done)));
}

// Only whole repetitions, as many as the type holds.
void replicate(FunctionCall &call) {
    if (call.integer(1) < 0)
        return;
    const ado::Type type = numberedType(call.integer(2)).type;
    // Room is in UTF-16 units, so 8000 bytes hold 4000 of a wide type.
    const qint64 room =
        (factsOf(type).bytes == 0 ? longestText : longestUnlimitedText) / (isWideText(type) ? 2 : 1);
    // The length counts as at least 1, since an empty text would divide by zero. With room for
    // 4000, a text of 3 units is repeated at most 1333 times.
    const qint64 count = std::min(call.integer(1), room / std::max<qint64>(lengthOf(call.bytes(0)), 1));
    call.giveText(QByteArrayView(call.bytes(0).toByteArray().repeated(count)));
}

void reverse(FunctionCall &call) {
    // Goes by whole characters: turning the UTF-16 units round would swap the halves of a
    // surrogate pair.
    QList<uint> characters = call.text(0).toUcs4();
    QString reversed;
    for (auto character = characters.crbegin(); character != characters.crend(); ++character)
        reversed += QStringView(QChar::fromUcs4(*character));
    call.giveText(reversed);
}

void space(FunctionCall &call) {
    if (call.integer(0) >= 0)
        call.giveText(QString(std::min(call.integer(0), longestText), u' '));
}

// Decimals give way before the number does.
void str(FunctionCall &call) {
    constexpr qint64 mostDecimals = 16;
    const qint64 width = integerOr(call, 1, 10);
    if (width < 1 || width > longestText || integerOr(call, 2, 0) < 0)
        return;
    // Each round starts from the number itself, not from the last rounding. 123.456 with width 5
    // and 2 decimals is first "123.46", too long, then "123.5". If it is too long even without
    // decimals, asterisks fill the width.
    for (int decimals = int(std::min(integerOr(call, 2, 0), mostDecimals)); decimals >= 0; --decimals) {
        const QByteArray text = numericText(roundReal(call.real(0), decimals), decimals);
        if (text.size() <= width)
            return call.giveText(QByteArrayView(text.rightJustified(width, ' ')));
    }
    call.giveText(QString(width, u'*'));
}

// A NULL to put in is nothing to put in.
void stuff(FunctionCall &call) {
    if (call.isNull(0) || call.isNull(1) || call.isNull(2))
        return;
    QString text = call.text(0);
    const qint64 start = call.integer(1), length = call.integer(2);
    // The start must lie in the text, so an empty text gives nothing. Length 0 only inserts, and a
    // length past the end removes what is there: STUFF('abcdef', 2, 3, 'X') is "aXef".
    if (start >= 1 && start <= text.size() && length >= 0)
        call.giveText(text.replace(start - 1, length, call.text(3)));
}

constexpr StrictFunction textFunctionRows[] = {
    {"ascii", ascii},
    {"char_narrow", narrowCharacter},
    {"char_wide", wideCharacter},
    {"charindex", charIndex},
    {"data_length", dataLength},
    {"left_part", [](FunctionCall &call) { call.giveText(call.text(0).left(lengthArgument(call, 1))); }},
    {"len", [](FunctionCall &call) { call.giveInteger(lengthOf(withoutTrailingBlanks(call.bytes(0)))); }},
    {"lower_case", [](FunctionCall &call) { giveInCase(call, [](QChar c) { return c.toLower(); }); }},
    {"quote_name", quoteName},
    {"replace_text", replace},
    {"replicate", replicate},
    {"reverse", reverse},
    {"right_part",
     [](FunctionCall &call) { call.giveText(call.text(0).right(lengthArgument(call, 1, u"RIGHT"))); }},
    {"space", space},
    {"str", str},
    {"substring", [](FunctionCall &call) { call.giveText(substringOf(call.text(0), call)); }},
    {"substring_bytes", [](FunctionCall &call) { call.giveBytes(substringOf(call.bytes(0), call)); }},
    {"trim_both",
     [](FunctionCall &call) { call.giveText(withoutLeadingBlanks(withoutTrailingBlanks(call.bytes(0)))); }},
    {"trim_left", [](FunctionCall &call) { call.giveText(withoutLeadingBlanks(call.bytes(0))); }},
    {"trim_right", [](FunctionCall &call) { call.giveText(withoutTrailingBlanks(call.bytes(0))); }},
    {"unicode_of", unicode},
    {"upper_case", [](FunctionCall &call) { giveInCase(call, [](QChar c) { return c.toUpper(); }); }},
};

} // namespace

void addTextFunctions(Store &store) {
    addStrictFunctions(store, textFunctionRows);
    // Not strict: concat skips its NULLs, and stuff accepts one as its last argument.
    store.addFunction("concat_texts", -1, concat);
    store.addFunction("stuff", 4, stuff);
}

} // namespace sqlserver
