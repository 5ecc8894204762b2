// From the T-SQL in which the library writes its statements to that of DB2 and Oracle. It knows as much of
// the language as connecting, logins, rights, firms, settings and table components use. Blanks, comments and
// quoted texts stay as they are, and so does whatever is another server's already.

#include "legacy/sql/other_server.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "tables/description/table_data.h"

#include <QSet>

using namespace Qt::StringLiterals;
using sqlserver::syntax::Token;

namespace {

constexpr std::string_view hints[] = {
    "NOLOCK",   "UPDLOCK",         "HOLDLOCK",      "ROWLOCK", "PAGLOCK",      "TABLOCK",
    "TABLOCKX", "XLOCK",           "READPAST",      "NOWAIT",  "SERIALIZABLE", "REPEATABLEREAD",
    "NOEXPAND", "READUNCOMMITTED", "READCOMMITTED", "INDEX",   "FASTFIRSTROW",
};

// Behind these stand tables, parted by commas, up to the next clause.
constexpr std::string_view clauses[] = {"WHERE", "GROUP", "ORDER",     "HAVING", "UNION", "EXCEPT",
                                        "SET",   "FOR",   "INTERSECT", "SELECT", "VALUES"};

// Columns of truth that statements compare with 1, and how.
struct TruthColumn {
    QStringView name;
    std::string_view comparison;
};
constexpr TruthColumn truthColumns[] = {
    {u"AktZatrudnienie", "="}, {u"PodatRyczalt", "="}, {u"X_KORZAS", "<>"}, {u"X_ZAMIEN_NA_URLOP", "<>"}};

// The other columns that are Boolean in each table that has them, in capitals.
const QSet<QString> &furtherTruths() {
    static const QSet<QString> names = [] {
        QSet<QString> truths, others;
        for (const tables::Table *table : tables::allTables())
            for (const tables::Field &column : tables::columnsOf(*table))
                (column.type == tables::Type::boolean ? truths : others) += column.name.toString().toUpper();
        return truths - others;
    }();
    return names;
}

// Functions that both other servers have by another name, with the same arguments.
struct Function {
    std::string_view name;
    QStringView elsewhere;
};
constexpr Function functions[] = {{"ISNULL", u"COALESCE"}, {"LEN", u"LENGTH"}, {"SUBSTRING", u"SUBSTR"}};

template <size_t N>
bool isOneOf(const Token &token, const std::string_view (&words)[N]) {
    return std::ranges::any_of(words, [&](std::string_view word) { return token.is(word); });
}

bool isName(const Token &token) {
    return token.kind == Token::Kind::Word || token.kind == Token::Kind::Bracketed ||
           token.kind == Token::Kind::DoubleQuoted;
}

class Rewriter {
public:
    Rewriter(const OtherServer &server, const QString &sql)
        : server(server), sql(sql), tokens(sqlserver::syntax::tokenize(sql)) {
        findNamedQueries();
        for (at = 0; tokens[at].kind != Token::Kind::End;)
            readNext();
        endSelect();
        result += QStringView(sql).sliced(copied);
    }

    QString result;
    QStringList locked;

private:
    // In each pair of brackets around this place: whether the next name is a table's, and whether a SELECT
    // has had no FROM yet.
    struct Level {
        bool listsTables = false, expectsTable = false, lacksFrom = false;
    };

    const Token &next(size_t steps = 1) const { return tokens[std::min(at + steps, tokens.size() - 1)]; }

    // The text from one place to another goes, and by comes for it.
    void replace(int from, int to, QStringView by) {
        result += QStringView(sql).sliced(copied, from - copied);
        result += by;
        copied = to;
    }

    // "WITH Latest AS (SELECT ...)"
    void findNamedQueries() {
        for (size_t i = 1; i + 3 < tokens.size(); ++i)
            if (isName(tokens[i]) && tokens[i + 1].is("AS") && tokens[i + 2].is("(") &&
                tokens[i + 3].is("SELECT") && (tokens[i - 1].is("WITH") || tokens[i - 1].is(",")))
                namedQueries += tokens[i].content();
    }

    void readNext() {
        const Token &token = tokens[at];
        Level &level = levels.back();
        if (dropHint() || readTop() || readFunction())
            return;
        if (token.is("(")) {
            const Level inner = level;
            level.expectsTable = false;
            levels.push_back({inner.expectsTable, inner.expectsTable});
            rowLimits += QString();
        } else if (token.is(")")) {
            endSelect();
            if (levels.size() > 1) {
                levels.pop_back();
                rowLimits.removeLast();
            }
        } else if (token.is("+") && at > 0 && (isText(tokens[at - 1]) || isText(next()))) {
            replace(token.begin, token.end(), u"||");
        } else if (isName(token)) {
            if (!level.expectsTable && combineBits())
                return;
            return level.expectsTable ? readTable() : readColumn();
        } else if ((token.is("EXEC") || token.is("EXECUTE")) && isName(next()) && !next().is("IMMEDIATE")) {
            return readCall();
        } else if (token.is("FROM")) {
            level = {true, true};
        } else if (token.is("JOIN") || token.is("INTO") || token.is("TABLE")) {
            level.expectsTable = true;
        } else if (token.is("UPDATE") || token.is("DELETE") || token.is("INSERT")) {
            level = {false, isName(next())};
        } else if (token.is(",")) {
            level.expectsTable = level.listsTables;
        } else if (token.is(";") || isOneOf(token, clauses)) {
            token.is(";") ? endSelect() : addMissingFrom();
            level = {.lacksFrom = token.is("SELECT")};
        } else if (!token.is("ON")) {
            level.expectsTable = false;
        }
        ++at;
    }

    // "SELECT 1", "INSERT INTO LOCKS SELECT :Key WHERE NOT EXISTS (...)": only SQL Server selects from
    // nothing.
    void addMissingFrom() {
        if (std::exchange(levels.back().lacksFrom, false))
            replace(tokens[at - 1].end(), tokens[at - 1].end(), u" FROM "_s + server.tableOfOneRow());
    }

    static bool isText(const Token &token) {
        return token.kind == Token::Kind::Text || token.kind == Token::Kind::WideText;
    }

    // "SELECT TOP 1": the others say it at the end of the SELECT.
    bool readTop() {
        if (!tokens[at].is("TOP") || at == 0 ||
            !(tokens[at - 1].is("SELECT") || tokens[at - 1].is("DISTINCT")))
            return false;
        const bool inBrackets = next().is("(");
        const Token &number = next(inBrackets ? 2 : 1);
        if (number.kind != Token::Kind::Number || (inBrackets && !next(3).is(")")))
            return false;
        rowLimits.back() = number.written.toString();
        const int begin = tokens[at].begin;
        at += inBrackets ? 4 : 2;
        replace(begin, tokens[at].begin, {});
        return true;
    }

    void endSelect() {
        addMissingFrom();
        if (const QString limit = std::exchange(rowLimits.back(), {}); !limit.isEmpty())
            replace(std::max(copied, tokens[at - 1].end()), std::max(copied, tokens[at - 1].end()),
                    u" FETCH FIRST %1 ROWS ONLY"_s.arg(limit));
    }

    bool readFunction() {
        const Token &name = tokens[at];
        if (!next().is("(") || levels.back().expectsTable)
            return false;
        const auto *function =
            std::ranges::find_if(functions, [&](const Function &one) { return name.is(one.name); });
        if (function == std::end(functions))
            return false;
        replace(name.begin, name.end(), function->elsewhere);
        ++at;
        return true;
    }

    // "WITH (NOLOCK)", and the older "(NOLOCK)" behind a table
    bool dropHint() {
        const size_t opening = tokens[at].is("WITH") ? at + 1 : at;
        const Token &bracket = tokens[opening];
        if (!bracket.is("(") || bracket.closing < 0 || !isOneOf(tokens[opening + 1], hints) ||
            (opening == at && !levels.back().listsTables))
            return false;
        const auto closing = size_t(bracket.closing);
        for (size_t i = opening + 1; i < closing; ++i)
            if (tokens[i].is("UPDLOCK") && !lastTable.isEmpty())
                locked += lastTable;
        replace(tokens[at].begin, tokens[closing].end(), {});
        at = closing + 1;
        return true;
    }

    // "PRACOWNK", "dbo.PRACOWNK", "[dbo].[PRACOWNK]". One of another schema or database stays where it is.
    void readTable() {
        const auto plain = [](const Token &name) {
            return name.kind == Token::Kind::Bracketed ? name.content() : name.written.toString();
        };
        const int begin = tokens[at].begin;
        QStringList parts = {plain(tokens[at])};
        while (next().is(".")) { // two points leave out the schema
            ++at;
            parts += isName(next()) ? plain(tokens[++at]) : QString();
        }
        if (parts.size() == 2 && parts.front().compare(u"dbo", Qt::CaseInsensitive) == 0)
            parts.removeFirst();
        const Token &last = tokens[at++];
        levels.back().expectsTable = false;
        const bool isFunction = levels.back().listsTables && tokens[at].is("(") && !isOneOf(next(), hints);
        const bool isTable = parts.size() == 1 && !isFunction && !parts.front().startsWith(u'#') &&
                             !namedQueries.contains(parts.front(), Qt::CaseInsensitive);
        if (isTable)
            lastTable = last.content();
        replace(begin, last.end(), isTable ? server.tableName(lastTable) : parts.join(u'.'));
        if (tokens[at].is("AS") && levels.back().listsTables && !server.allowsTableAs()) {
            replace(last.end(), tokens[at].end(), {});
            ++at;
        }
    }

    void readColumn() {
        const Token &name = tokens[at];
        const bool isQualifier = next().is(".");
        if (isQualifier && name.content().compare(u"dbo", Qt::CaseInsensitive) == 0) {
            replace(name.begin, next().end(), {});
            at += 2;
            return;
        }
        if (name.kind == Token::Kind::Bracketed) {
            const QString plain = name.content();
            // A table and its alias are written without quotes, so that the server finds them in any case.
            replace(name.begin, name.end(),
                    isQualifier && isPlainName(plain) ? plain : server.columnName(plain));
        }
        if (next(2).is("1") && (next().is("=") || next().is("<>")))
            compareWithTrue(name, next(), next(2));
        ++at;
    }

    // Some names stand for a truth in one table and for a number in another.
    bool isTruth(const QString &column) const {
        bool isKnown = false;
        for (const Token &token : tokens)
            if (const tables::Table *table = isName(token) ? tables::findTable(token.content()) : nullptr)
                for (const tables::Field &field : tables::columnsOf(*table))
                    if (column.compare(field.name, Qt::CaseInsensitive) == 0) {
                        if (field.type != tables::Type::boolean)
                            return false;
                        isKnown = true;
                    }
        return isKnown || furtherTruths().contains(column.toUpper());
    }

    // Rows hold true as -1, or as 1 when it was written directly.
    void compareWithTrue(const Token &name, const Token &comparison, const Token &one) {
        for (const auto &[column, known] : truthColumns)
            if (comparison.is(known) && name.content().compare(column, Qt::CaseInsensitive) == 0)
                return replace(one.begin, one.end(), server.trueLiteral());
        const bool isAssigned = at > 0 && (tokens[at - 1].is("SET") || tokens[at - 1].is(","));
        if (!isAssigned && isTruth(name.content()))
            replace(comparison.begin, one.end(), comparison.is("=") ? u"<>0" : u"=0");
    }

    // "A.[X_P] | 8": the others have no signs for it, only a function for "&".
    bool combineBits() {
        size_t last = at;
        while (tokens[last + 1].is(".") && isName(tokens[last + 2]))
            last += 2;
        const Token &sign = tokens[last + 1];
        if (!(sign.is("&") || sign.is("|") || sign.is("^")) || tokens[last + 2].kind != Token::Kind::Number)
            return false;
        const Token &column = tokens[last], &bits = tokens[last + 2];
        const QString name = sql.sliced(tokens[at].begin, column.begin - tokens[at].begin) +
                             (column.kind == Token::Kind::Bracketed ? server.columnName(column.content())
                                                                    : column.written.toString());
        const QString common = u"BITAND(%1, %2)"_s.arg(name, bits.written);
        const QString combined = sign.is("&")   ? common
                                 : sign.is("|") ? u"(%1-%2+%3)"_s.arg(name, common, bits.written)
                                                : u"(%1-%2-%2+%3)"_s.arg(name, common, bits.written);
        replace(tokens[at].begin, bits.end(), combined);
        at = last + 3;
        return true;
    }

    // "EXEC SetLock 7, :TableName, :Flag OUTPUT", up to the end of the statement
    void readCall() {
        const int begin = tokens[at++].begin;
        QString name;
        for (; isName(tokens[at]) || tokens[at].is("."); ++at)
            name = tokens[at].content();
        const int first = tokens[at].begin;
        int end = tokens[at - 1].end();
        QString arguments;
        int taken = first;
        for (; tokens[at].kind != Token::Kind::End && !tokens[at].is(";"); ++at) {
            if (tokens[at].is("OUTPUT") || tokens[at].is("OUT")) {
                arguments += QStringView(sql).sliced(taken, end - taken);
                taken = tokens[at].end();
            }
            end = tokens[at].end();
        }
        if (end > taken)
            arguments += QStringView(sql).sliced(taken, end - taken);
        replace(begin, end, server.procedureCall(name, arguments));
    }

    const OtherServer &server;
    const QString &sql;
    const std::vector<Token> tokens;
    size_t at = 0;
    int copied = 0;
    std::vector<Level> levels{1};
    QStringList rowLimits = {QString()}; // of the SELECT in each pair of brackets
    QStringList namedQueries;
    QString lastTable;
};

// "VALUES (1), (2)" as "SELECT 1 UNION ALL SELECT 2"
QString rowsAsSelects(const QString &sql) {
    const std::vector<Token> tokens = sqlserver::syntax::tokenize(sql);
    const auto values =
        std::ranges::find_if(tokens, [](const Token &token) { return !isName(token) && token.is("VALUES"); });
    QStringList rows;
    size_t at = size_t(values - tokens.begin()) + 1;
    int end = 0;
    while (at < tokens.size() && tokens[at].is("(") && tokens[at].closing >= 0) {
        const Token &closing = tokens[size_t(tokens[at].closing)];
        rows += u"SELECT "_s + sql.sliced(tokens[at].end(), closing.begin - tokens[at].end());
        end = closing.end();
        at = size_t(tokens[at].closing) + 1;
        at += tokens[at].is(",");
    }
    return rows.size() < 2 ? sql : sql.first(values->begin) + rows.join(u" UNION ALL ") + sql.sliced(end);
}

} // namespace

QString OtherServer::translate(const QString &sql) const {
    const QString statement = insertsSeveralRows() ? sql : rowsAsSelects(sql);
    return Rewriter(*this, statement).result;
}

QStringList OtherServer::lockedTables(const QString &sql) const {
    return sql.contains(u"UPDLOCK", Qt::CaseInsensitive) ? Rewriter(*this, sql).locked : QStringList();
}
