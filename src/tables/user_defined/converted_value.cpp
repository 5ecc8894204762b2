#include "tables/user_defined/converted_value.h"

#include "platform/dataset/field_value.h"
#include "platform/system/code_page_1250.h"
#include "platform/system/exception.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

enum class Kind { text, number, moment, picture };

Kind kindOf(TFieldType type) {
    if (isTextType(type) || isMemoType(type))
        return Kind::text;
    return isBlobType(type) ? Kind::picture : isDateType(type) ? Kind::moment : Kind::number;
}

bool isWide(TFieldType type) { return type == TFieldType::WideString || type == TFieldType::WideMemo; }

std::optional<Variant> asText(const QString &text, TFieldType to, int size) {
    const bool fits = isMemoType(to) || text.size() <= size,
               hasLetters = isWide(to) || fromCodePage1250(toCodePage1250(text)) == text;
    return fits && hasLetters ? std::optional<Variant>(text) : std::nullopt;
}

// A day has no hour, and an hour no day.
std::optional<Variant> asMoment(TDateTime moment, TFieldType to) {
    const bool hasDay = dateOf(moment) != 0, hasHour = timeOf(moment) != 0;
    if (to == TFieldType::Time ? hasDay : hasHour && (to == TFieldType::Date || !hasDay))
        return std::nullopt;
    return Variant::dateTime(moment);
}

std::optional<Variant> asNumber(const Variant &value, TFieldType to) {
    const Variant number = fieldValue(to, value);
    return number.toDouble() == value.toDouble() ? std::optional(number) : std::nullopt;
}

// As the number is written again: "12,50" for "12,5", but not "012" for "12".
std::optional<Variant> numberIn(QString text, TFieldType to) {
    static const QRegularExpression blanks(uR"(\s)"_s), lastZeros(uR"(([,.]\d*?)0+$)"_s),
        lastPoint(u"[,.]$"_s);
    text.remove(blanks);
    if (to == TFieldType::Boolean && (text == u"Tak" || text == u"Nie"))
        return text == u"Tak";
    const Variant number = fieldValue(to, text);
    text.replace(lastZeros, u"\\1"_s).remove(lastPoint).replace(u'.', u',');
    return fieldText(to, number) == text ? std::optional(number) : std::nullopt;
}

std::optional<Variant> converted(TFieldType from, const Variant &value, TFieldType to, int size) {
    const Kind source = kindOf(from), target = kindOf(to);
    if (source == Kind::picture || target == Kind::picture)
        return source == target ? std::optional(value) : std::nullopt;
    if (target == Kind::text)
        return asText(value.holds<bool>() ? displayText(from, value, {}) : fieldText(from, value), to, size);
    if (source == Kind::text && fieldText(from, value).trimmed().isEmpty())
        return Variant();
    if (source != Kind::text && (source == Kind::moment) != (target == Kind::moment))
        return std::nullopt; // the number of a day means nothing to people
    if (target == Kind::moment)
        return asMoment(fieldValue(to, value).toDateTime(), to);
    return source == Kind::text ? numberIn(fieldText(from, value), to) : asNumber(value, to);
}

} // namespace

std::optional<Variant> convertedValue(TFieldType from, const Variant &value, TFieldType to, int size) {
    try {
        return value.isNull() ? Variant() : converted(from, value, to, size);
    } catch (const Exception &) {
        return std::nullopt;
    }
}

} // namespace rado
