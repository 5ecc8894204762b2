/*
 * Replaces the special variables of a statement in several passes: values of the session first,
 * then what is asked of tables by name, then doubled percent signs, and the user's name at the
 * end. For a table, NamedTable finds the component and the alias, and rowFilter turns its filters
 * into a condition that can stand in a larger statement. Columns get the alias as a prefix where
 * they can be told for certain; otherwise the condition moves into a subquery.
 */
#include "hr/statements/special_variables.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/replacements.h"
#include "foundation/sql_helpers.h"
#include "personnel/personnel_module.h"
#include "platform/ado/query_text.h"
#include "tables/select/decoded_columns.h"
#include "tables/session_values.h"

#include <QRegularExpression>

#include <optional>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// A closed table has no current row, so its key is given as 0.
QString currentKey(const RADOTable &table) {
    return QString::number(table.Active() ? table[u"X_I"].AsInteger() : 0);
}

QString withValues(const QString &text) {
    std::vector<Replacement> values = {
        {u"<\">", [] { return u"'"_s; }},
        {u"<USERMASK>", [] { return QString::number(mainUserMask); }},
        {u"<USERTEMPTABLE>", [] { return u"dbo.USR_TEMP_TABLE_%1"_s.arg(mainUserIde); }},
        {u"<PRACIDE>", [] { return PDM ? currentKey(*PDM->PracownikT) : u"0"_s; }},
        {u"<ZATRIDE>", [] { return PDM ? currentKey(*PDM->ZatrT) : u"0"_s; }},
        {u"<API>", [] { return _FreeWWWUser ? u"2"_s : u"1"_s; }},
    };
    // A mark added to this list has to exist among the session values as well, since the result of
    // the search is used at once.
    for (QStringView mark : {u"<USERIDE>", u"<USERSUPERIORIDE>", u"<USERGROUPIDE>", u"<FIRMIDE>",
                             u"<FPRACIDE>", u"<CURDATE>", u"<BIN>", u"<DB>"})
        values.push_back({mark, findSessionValue(mark)->value});
    return withReplacements(text, values);
}

// A keyword that isn't listed counts as a possible column, which only sends the condition to the
// subquery.
bool isOperator(const QString &word) {
    static const QStringList operators = {
        u"and"_s,  u"or"_s,   u"not"_s,  u"in"_s,   u"like"_s, u"between"_s, u"escape"_s, u"is"_s,
        u"null"_s, u"case"_s, u"when"_s, u"then"_s, u"else"_s, u"end"_s,     u"true"_s,   u"false"_s};
    return operators.contains(word, Qt::CaseInsensitive);
}

// None when the condition has words that may be columns, too. Brackets within a quoted text are a part of it.
std::optional<QString> withPrefixedColumns(const QString &condition, const QString &prefix) {
    // \G ties the match to the place where the search starts, so no word further on is found. The
    // captured group is an opening bracket after the word, the sign of a function.
    static const QRegularExpression word(uR"(\G(?:dbo\.)?[\p{L}_@#$:][\w@#$]*(\s*\()?)"_s,
                                         QRegularExpression::UseUnicodePropertiesOption);
    // A nested query has columns of its own, which must not get this prefix.
    if (condition.contains(u"select", Qt::CaseInsensitive))
        return std::nullopt;
    QString result;
    // With the prefix "p.", "[X_I]>0 and [Typ]=1" becomes "p.[X_I]>0 and p.[Typ]=1", whereas
    // "Typ=1" gives nothing, as Typ may be a column. Taking at least one character each time keeps
    // the loop moving.
    for (qsizetype at = 0, end; at < condition.size(); at = end) {
        end = std::max(at + 1, ado::passageEnd(condition, at));
        // An end just one character on means that no quoted or bracketed passage begins here, so a
        // word may.
        if (const auto match = word.match(condition, at); end == at + 1 && match.hasMatch()) {
            const bool isFunction = match.hasCaptured(1), isParameter = u":@"_s.contains(condition[at]);
            if (!isFunction && !isParameter && !isOperator(match.captured()))
                return std::nullopt;
            end = match.capturedEnd();
        } else if (condition[at] == u'[') {
            // A name after a dot is already qualified; a prefix would land in the middle of it.
            if (result.endsWith(u'.'))
                return std::nullopt;
            result += prefix;
        }
        result += QStringView(condition).sliced(at, end - at);
    }
    return result;
}

// "PRACOWNICY" or "PRACOWNICY/p": a table by its outward name, and how the statement calls it.
struct NamedTable {
    // Null when no table has the name. The methods below need a table, so withTables tests it
    // before it asks for a value.
    RADOTable *table;
    QString prefix;

    // "PRACOWNICY/p" gives the prefix "p.". Without a slash, left(-1) returns the whole name and
    // the table's own name serves as the alias. A slash with nothing after it gives no prefix.
    explicit NamedTable(const QString &name) {
        const qsizetype slash = name.indexOf(u'/');
        table = RADOTable::FindTableByName(name.left(slash));
        const QString alias = slash >= 0 ? name.sliced(slash + 1) : table ? table->TableName : QString();
        prefix = alias.isEmpty() ? QString() : alias + u'.';
    }

    // What employees have once, such as an address, is known by the employee. Some dictionaries have no key.
    QString key() const { return table->FindField(u"X_I") ? u"X_I"_s : table->PrimaryKeyField; }

    // A condition whose columns can't all be told from other words is left as it is, and asked of the table
    // itself: in the statement it may name a column of another one.
    QString qualified(const QString &written) const {
        const QString condition = rado::withDecodedColumns(written, *table);
        if (prefix.isEmpty())
            return condition;
        if (const auto withPrefix = withPrefixedColumns(condition, prefix))
            return *withPrefix;
        // For a table with alias p and key X_I, "Typ=1" becomes "p.[X_I] in (select [X_I] from ...
        // where Typ=1)". A table of the common database needs its full name, as the statement may
        // run in another one. A single arg call fills all places, so a "%1" within the condition
        // is not taken for one.
        const QString database = table->_Bin ? commonDatabaseName() + u".dbo."_s : QString();
        return u"%1[%2] in (select [%2] from %3%4 where %5)"_s.arg(prefix, key(), database, table->TableName,
                                                                   condition);
    }
};

QString rowFilter(const NamedTable &named) {
    named.table->_DoBeforeOpen(); // some handlers set the fixed filter only then
    // This condition holds the first place, so the filter is never empty and the others can follow
    // with "and". With alias p, PFilter "[Typ]=1" and no RFilter the result is "(p.[X_I]>0) and
    // (p.[Typ]=1)". The brackets keep an "or" inside its own condition.
    const QString allRows = named.table->FindField(named.key()) ? u"[%1]>0"_s.arg(named.key()) : u"1=1"_s;
    QString filter = u'(' + named.qualified(allRows) + u')';
    for (const QString &condition : {named.table->PFilter, named.table->RFilter})
        if (!condition.isEmpty())
            filter += u" and ("_s + named.qualified(condition) + u')';
    return filter;
}

// Without linking columns the value is empty, not a prefix standing alone.
QString linkColumns(const NamedTable &named) {
    const QString &columns = named.table->DetailFields;
    return columns.isEmpty() ? columns : named.prefix + columns;
}

QString masterName(const NamedTable &named) {
    const RADOTable *master = named.table->MasterTable();
    return master ? master->TableName : QString();
}

struct TableVariable {
    QStringView ending;
    QString (*value)(const NamedTable &named);
};
// withTables goes through this list, so a further variable of a table needs only its ending and a
// function here.
constexpr TableVariable tableVariables[] = {
    {u".FILTER>", rowFilter},
    {u".DETAILFIELD>", linkColumns},
    {u".TABLENAME>", [](const NamedTable &named) { return named.table->TableName; }},
    {u".MASTERTABLE>", masterName},
};

// Every "<name" + ending of the text. One whose value is unknown stays.
void addNamed(std::vector<Replacement> &replacements, QStringView text, QStringView ending,
              const std::function<std::optional<QString>(const QString &name)> &valueOf) {
    // In "<PRACOWNICY/p.FILTER>" the ending is found at 13 and the "<" at 0, so the name is the 12
    // characters between them and the mark all 21. The search back takes the nearest "<", and an
    // ending without one is passed over.
    for (qsizetype at = text.indexOf(ending); at >= 0; at = text.indexOf(ending, at + 1)) {
        const qsizetype begin = text.lastIndexOf(u'<', at);
        if (begin < 0)
            continue;
        if (const auto value = valueOf(text.sliced(begin + 1, at - begin - 1).toString()))
            replacements.push_back(
                {text.sliced(begin, at + ending.size() - begin), [value = *value] { return value; }});
    }
}

QString withTables(const QString &text) {
    std::vector<Replacement> replacements;
    // Here the name is that of a column, so no table is looked up.
    addNamed(replacements, text, u".ENCRYPTED>",
             [](const QString &column) { return DecodeFieldSQL(u"dbo."_s, column, 100); });
    // Marks are gathered from the text as it came in, before any filter is inserted.
    for (const TableVariable &variable : tableVariables)
        addNamed(replacements, text, variable.ending, [&](const QString &name) -> std::optional<QString> {
            const NamedTable named(name);
            return named.table ? std::optional(variable.value(named)) : std::nullopt;
        });
    return withReplacements(text, replacements);
}

// One pass turns "%%%%" into "%%", so it is repeated until each run is a single sign.
QString withSinglePercents(QString text) {
    while (text.contains(u"%%"))
        text.replace(u"%%"_s, u"%"_s);
    return text;
}

} // namespace

QString PodstawZmienneSpecjalne(const QString &text) {
    // The name comes last, so that nothing in it is read as a variable or ends the text that it stands in.
    const Replacement userName[] = {{u"<USERNAME>", [] { return DoubleAsterisks(mainUserName); }}};
    // Percent signs are reduced after the tables' filters are in, so those in the filters are
    // covered too, while the user's name keeps its own.
    return withReplacements(withSinglePercents(withTables(withValues(text))), userName);
}
