/*
 * Splits a connection string into names and values, looks values up, and quotes a value for
 * joining. One pattern for quoted values serves both the reading and the quoting, so both agree on
 * what counts as quoted.
 */
#include "platform/ado/connection_string.h"

#include "platform/system/exception.h"

#include <QRegularExpression>

#include <ranges>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// In a quoted value a doubled quotation mark stands for itself.
const QString quotedValue = uR"("(?:[^"]|"")*+"|'(?:[^']|'')*+')"_s;

bool isQuoted(const QString &value) {
    static const QRegularExpression whole(QRegularExpression::anchoredPattern(quotedValue));
    return whole.match(value).hasMatch();
}

} // namespace

ConnectionString::ConnectionString(const QString &text) {
    // An opening quotation mark without its end matches neither kind of value, so the text is
    // refused instead of being cut at the next semicolon.
    static const QRegularExpression entry(
        uR"([\s;]*+(?:$|([^=;]+)=\s*+(%1|(?!["'])[^;]*)\s*(?:;|$)))"_s.arg(quotedValue));
    for (qsizetype at = 0; at < text.size();) {
        const QRegularExpressionMatch match = entry.match(text, at, QRegularExpression::NormalMatch,
                                                          QRegularExpression::AnchorAtOffsetMatchOption);
        if (!match.hasMatch())
            throw DatabaseError(u"Invalid connection string attribute"_s);
        QString value = match.captured(2).trimmed();
        if (isQuoted(value)) {
            const QString mark = value.first(1);
            value = value.sliced(1).chopped(1).replace(mark + mark, mark);
        }
        // Semicolons or blanks at the end match without a name and add an entry with an empty one.
        entries.emplace_back(match.captured(1).trimmed(), value);
        at = match.capturedEnd();
    }
}

QString ConnectionString::value(QStringView name, const QString &fallback) const {
    for (const auto &[key, value] : entries | std::views::reverse)
        if (name.compare(key, Qt::CaseInsensitive) == 0)
            return value;
    return fallback;
}

QString connectionValue(const QString &value) {
    const bool plain = !value.contains(u';') && !value.contains(u'"') && !value.contains(u'\'') &&
                       value.trimmed().size() == value.size();
    if (plain || isQuoted(value))
        return value;
    // The mark that needs no doubling is preferred: a"b becomes 'a"b', while a value with both
    // kinds is put in double marks and has its own ones doubled.
    const QString mark = value.contains(u'"') && !value.contains(u'\'') ? u"'"_s : u"\""_s;
    return mark + QString(value).replace(mark, mark + mark) + mark;
}

} // namespace ado
