/*
 * Turns what is stored about a user's field into what the program works with: a type from its
 * code, a default for a new row, and a formula whose names have become numbers. The functions
 * share no state, and the number of a field comes from the caller's callback.
 */
#include "tables/user_defined/user_fields.h"

#include "platform/dataset/field_value.h"
#include "platform/system/exception.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace rado {
namespace {

// The position is the stored code, so 5 is Date and 12 is WideMemo. Inserting or moving an entry
// would change the type of fields that are already defined.
constexpr TFieldType types[] = {
    // by their codes in FIELDTYPE
    TFieldType::String,   TFieldType::Integer, TFieldType::SmallInt, TFieldType::Currency,
    TFieldType::Float,    TFieldType::Date,    TFieldType::Time,     TFieldType::DateTime,
    TFieldType::Boolean,  TFieldType::Memo,    TFieldType::Graphic,  TFieldType::WideString,
    TFieldType::WideMemo,
};

TDateTime timeToTheSecond(TDateTime moment) {
    const TimeParts parts = decodeTime(moment);
    return encodeTime(parts.hour, parts.minute, parts.second);
}

} // namespace

TFieldType userFieldType(int code) {
    return code >= 0 && code < int(std::size(types)) ? types[code] : TFieldType::Unknown;
}

// For a Boolean the first character decides, so the text must not be empty: "Tak" gives true,
// "Nie" false.
Variant defaultUserValue(TFieldType type, const QString &text) {
    // Read once, so that the date and the time of a DateTime come from the same instant, even
    // around midnight.
    const TDateTime moment = now();
    if (type == TFieldType::Boolean)
        return u"TYty"_s.contains(text.front());
    if (type == TFieldType::Date && text == u"{Date}")
        return Variant::dateTime(dateOf(moment));
    if (type == TFieldType::DateTime && text == u"{Date}")
        return Variant::dateTime(joinDateTime(dateOf(moment), timeToTheSecond(moment)));
    if (type == TFieldType::Time && text == u"{Time}")
        return Variant::dateTime(timeToTheSecond(moment));
    if (isBlobType(type) && !isMemoType(type))
        throw Exception(u"A picture has no default"_s);
    return fieldValue(type, text);
}

bool takesFormula(TFieldType type) {
    switch (type) {
    case TFieldType::Integer:
    case TFieldType::SmallInt:
    case TFieldType::AutoInc:
    case TFieldType::Float:
    case TFieldType::Currency:
    case TFieldType::Boolean:
    case TFieldType::Date:
    case TFieldType::Time:
        return true;
    default:
        return false;
    }
}

QString withFieldNumbers(QString formula, const std::function<int(const QString &name)> &numberOf) {
    static const QRegularExpression reference(uR"(\[([^\]]*)\])"_s);
    // From here on "{Cena}" and "[Cena]" are the same reference.
    formula.replace(u'{', u'[').replace(u'}', u']');
    QString result;
    qsizetype copied = 0;
    for (const QRegularExpressionMatch &match : reference.globalMatch(formula)) {
        const int number = numberOf(match.captured(1));
        // Copies what lies between references: in "[Cena]*[Ilosc]" the second match starts at 7
        // and copied is 6, so "*" is taken. The offsets hold because the loop leaves formula
        // unchanged.
        result += QStringView(formula).sliced(copied, match.capturedStart() - copied);
        result += number < 0 ? u"[]"_s : u"[%1]"_s.arg(number);
        copied = match.capturedEnd();
    }
    return result + formula.sliced(copied);
}

} // namespace rado
