/*
 * Reads a component's SELECT as text and works out what its rows depend on. The part before FROM
 * is split into its outermost parentheses, where computed columns stand. A plain lookup by X_I
 * becomes a reference; other sub-selects, also those in the WHERE, give up their words as possible
 * table names. Function calls and clock words are sought in the whole text.
 */
#include "tables/select/select_sources.h"

#include "platform/ado/query_text.h"
#include "tables/select/rado_sql.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace rado {

namespace {

constexpr auto anyLetterCase =
    QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption;

// They compute with their arguments alone.
constexpr QStringView pureFunctions[] = {u"FN_MIN_DATE", u"FN_MAX_DATE", u"FN_ORD", u"FN_BYTE"};

// What stands in the outermost parentheses of a text.
QStringList parenthesised(const QString &text) {
    // "(a(b)),c,(d)" gives "a(b)" and "d". The position moves on by at least one character,
    // whatever passageEnd returns.
    QStringList parts;
    int depth = 0;
    for (qsizetype at = 0, start = 0; at < text.size(); at = std::max(at + 1, ado::passageEnd(text, at))) {
        if (text[at] == u'(' && depth++ == 0)
            start = at + 1;
        else if (text[at] == u')' && --depth == 0)
            parts += text.sliced(start, at - start);
    }
    return parts;
}

// The form in which lookups are written, and the modules' own origins of that kind.
std::optional<SelectSources::Reference> referenceIn(const QString &expression, const QString &table) {
    // In a component of table D, "select top 1 [N] from T with (nolock) where [X_I]=D.[K]" gives
    // table T and column K. A second select or from inside the result column prevents a match, as
    // more than one row would then matter.
    static const QRegularExpression lookup(
        uR"(^select top 1 (?:(?!\b(?:select|from)\b).)+ from (?:\S+\.)?(\w+) (?:\w+ +)?with \(nolock\) )"
        uR"(where (?:\w+\.)?\[X_I\]=(?:\S+\.)?(\w+)\.\[(\w+)\]$)"_s,
        anyLetterCase);
    const QRegularExpressionMatch match = lookup.match(expression);
    if (!match.hasMatch() || match.captured(2).compare(table, Qt::CaseInsensitive) != 0)
        return {};
    return SelectSources::Reference{match.captured(1).toUpper(), match.captured(3)};
}

void addNames(const QString &expression, SelectSources &sources) {
    // Of "T.[K]" only K is taken. The possessive "++" keeps the match from giving back letters,
    // else "Tab." would yield "Ta".
    static const QRegularExpression subSelect(uR"(\bselect\b)"_s, anyLetterCase),
        name(uR"(\b\w++(?!\]?\.))"_s, anyLetterCase); // before a dot it only says whose column follows
    if (expression.contains(subSelect))
        for (const QRegularExpressionMatch &match : name.globalMatch(expression))
            sources.names += match.captured().toUpper();
}

} // namespace

SelectSources sourcesOf(const QString &select, const QString &table) {
    // Only a name after a dot counts as a call, as in "dbo.F(", so built-in functions written
    // without one don't.
    static const QRegularExpression call(uR"(\.\[?(\w+)\]?\s*\()"_s, anyLetterCase),
        clock(uR"(\b(getdate|getutcdate|current_timestamp|rand|newid)\b)"_s, anyLetterCase);
    SelectSources sources;
    const QString rows = fromPart(select);
    for (const QString &column : parenthesised(select.chopped(rows.size()))) {
        if (const auto reference = referenceIn(column, table); !reference)
            addNames(column, sources);
        else if (std::ranges::count(sources.references, *reference) == 0)
            sources.references.push_back(*reference);
    }
    addNames(wherePart(rows), sources);
    for (const QRegularExpressionMatch &match : call.globalMatch(select))
        sources.callsFunctions |= std::ranges::count(pureFunctions, match.captured(1).toUpper()) == 0;
    sources.readsClock = select.contains(clock);
    return sources;
}

} // namespace rado
