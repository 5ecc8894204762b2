/*
 * Wraps a server's session so that callers can go on with batches of several statements, with Bit
 * values and with empty texts, though the server keeps these differently. A batch is split at its
 * semicolons, and each statement then has its tables locked where it asks for that, its parameters
 * converted, and the origins of its result columns filled in. On the way back, numbers that stand
 * for truths become 0 or 1 again. What it has learnt about tables and defaults is held per session
 * and dropped when a batch defines something or when a result doesn't fit it.
 */
#include "legacy/sql/rewriting_session.h"

#include "foundation/sql_helpers.h"
#include "platform/ado/odbc_origins.h"
#include "platform/ado/query_text.h"
#include "platform/ado/row_set.h"
#include "platform/ado/write_log.h"
#include "platform/sqlserver/syntax/lexer.h"
#include "platform/system/exception.h"
#include "tables/description/table_data.h"

#include <QHash>
#include <QRegularExpression>

using namespace Qt::StringLiterals;
using namespace ado;
using sqlserver::syntax::Token;

namespace {

const QString keyColumn = u"X_I"_s; // of every table that has a key

struct KnownTable : BaseTable {
    // Stays false for a table without the key column, as the server is asked only about tables
    // that have it.
    bool isNumbered = false;
    QStringList truths; // Boolean columns, which the server keeps as numbers
};

// A table that the description doesn't know gives an empty list, so its numbers reach the caller
// unchanged.
QStringList truthColumnsOf(const QString &name) {
    QStringList columns;
    if (const tables::Table *table = tables::findTable(name))
        for (const tables::Field &column : tables::columnsOf(*table))
            if (column.type == tables::Type::boolean)
                columns += column.name.toString();
    return columns;
}

// An untyped parameter counts only when it holds a bool. A bool bound for a column of another type
// is a number, which asKept treats apart.
bool isTruth(const Parameter &parameter) {
    return parameter.type == Type::Bit || (parameter.type == Type::Unknown && parameter.value.holds<bool>());
}

// A value as the server will keep it, so that a comparison finds it again.
void asKept(Parameter &parameter) {
    Variant &value = parameter.value;
    // The type changes even when the value is null, so a null Bit goes out as a null SmallInt.
    if (isTruth(parameter)) {
        parameter.type = Type::SmallInt;
        value = value.isNull() ? Variant() : Variant(value.toBool() ? -1 : 0);
    } else if (value.holds<bool>()) { // for a column of numbers, which rows compare as such
        value = int(value.toBool());
    } else if ((parameter.type == Type::Float || parameter.type == Type::Real) && !value.isNull()) {
        // 0.1 becomes 0.10000000149011612, the value that a column of single precision gives back;
        // compared as a double, 0.1 itself wouldn't equal it.
        value = double(float(value.toDouble())); // these columns have single precision
    }
}

// Any number but 0 becomes 1, as all that sorts, filters and compares rows expects of a Bit.
std::shared_ptr<RowStore> withTruths(const RowStore &rows, const Columns &columns) {
    // The columns must already carry truthIsNumber, which describe sets: with it a -1 comes out as
    // 1, without it as -1.
    auto copy = std::make_shared<RowStore>(rows.columnCount());
    for (qsizetype row = 0; row < rows.rowCount(); ++row) {
        copy->beginRow();
        for (int column = 0; column < rows.columnCount(); ++column) {
            const ado::Column &described = columns[column];
            if (rows.isNull(row, column))
                copy->putNull();
            else if (storageOf(described.type) == Storage::Integer)
                copy->putInteger(described.truthIsNumber ? rows.integer(row, column) != 0
                                                         : rows.integer(row, column));
            else if (storageOf(described.type) == Storage::Real)
                copy->putReal(rows.real(row, column));
            else
                copy->putBytes(rows.bytes(row, column));
        }
        copy->endRow();
    }
    return copy;
}

// An output parameter never counts as empty, since it needs its place in the statement to bring a
// value back.
bool isEmptyText(const Parameter &parameter) {
    return !parameter.output && parameter.value.holds<QString>() && parameter.value.toString().isEmpty();
}

// "Nazwa=?" with an empty text, and "Nazwa=''", where the server keeps null for it. What SET and VALUES give
// stays.
void askForNulls(QString &sql, std::vector<Parameter> &parameters) {
    // "WHERE A=? AND B=?" with an empty text and 5 becomes "WHERE A IS NULL AND B=?" with 5 alone.
    // A parameter whose mark disappears has to go too, or all later ones would move to the wrong
    // mark.
    QString result;
    std::vector<Parameter> kept;
    bool isCondition = false;
    int copied = 0;
    size_t place = 0;
    const std::vector<Token> tokens = sqlserver::syntax::tokenize(sql);
    for (size_t i = 0; i < tokens.size(); ++i) {
        // The last of these words decides: in "UPDATE T SET A=? WHERE B=?" only the second mark
        // lies in a condition. An INSERT with VALUES meets none of them and so keeps its empty
        // texts.
        if (tokens[i].is("WHERE") || tokens[i].is("ON") || tokens[i].is("HAVING"))
            isCondition = true;
        else if (tokens[i].is("SET") || tokens[i].is("SELECT"))
            isCondition = false;
        // The place moves on at each mark, whether or not its parameter is kept, so that marks and
        // the parameters given stay in step.
        const Parameter *const parameter =
            tokens[i].is("?") && place < parameters.size() ? &parameters[place++] : nullptr;
        const bool isEmpty = parameter ? isEmptyText(*parameter) : tokens[i].written == u"''";
        const bool differs = i > 0 && tokens[i - 1].is("<>");
        if (!isCondition || !isEmpty || !(differs || (i > 0 && tokens[i - 1].is("=")))) {
            if (parameter)
                kept.push_back(*parameter);
            continue;
        }
        // The cut begins at the comparison sign, because "IS NULL" replaces both the sign and the
        // value.
        result += QStringView(sql).sliced(copied, tokens[i - 1].begin - copied);
        result += differs ? u" IS NOT NULL" : u" IS NULL";
        copied = tokens[i].end();
    }
    result += QStringView(sql).sliced(copied);
    sql = result;
    parameters = std::move(kept);
}

class RewritingSession final : public Session {
public:
    RewritingSession(const OtherServer &dialect, std::unique_ptr<Session> server)
        : dialect(dialect), server(std::move(server)) {
        // The member has to be named through this: the argument of the same name was emptied by
        // the move above.
        if (const QString first = dialect.sessionStart(); !first.isEmpty())
            this->server->execute(first);
    }

    std::vector<Result> execute(const QString &batch, std::span<Parameter> parameters,
                                const ExecuteOptions &options) override {
        // Whole words only, so a column such as CREATED_AT doesn't count. A match inside a quoted
        // text does, at the cost of reading the tables again.
        static const QRegularExpression definitions(uR"(\b(ALTER|CREATE|DROP)\b)"_s,
                                                    QRegularExpression::CaseInsensitiveOption);
        const bool defines = batch.contains(definitions);
        if (defines)
            forgetTables();
        // A batch that defines something goes out whole, with any semicolons it holds.
        return defines || !batch.contains(u';') ? executeOne(batch, parameters, options)
                                                : executeInTurn(batch, parameters, options);
    }

    Variant insertNumbered(const ado::Column &table, const QString &insert, std::span<Parameter> parameters,
                           const ExecuteOptions &options) override {
        execute(insert, parameters, options);
        // The number belongs to this session's last INSERT, so no other INSERT may come between
        // the two. The question goes straight to the server, past the splitting and locking.
        const auto answer = server->execute(dialect.lastNumber(table.baseTable), {}, options);
        if (answer.empty() || !answer.front().rows || answer.front().rows->rowCount() == 0)
            return {};
        const Variant number = RowSet(answer.front().columns, answer.front().rows).value(0, 0);
        return number.isNull() ? number : Variant(number.toInt64());
    }

    std::shared_ptr<const Defaults> columnDefaults(const ado::Column &table,
                                                   const ExecuteOptions &) override {
        // This reference into the hash has to survive the question below. It does because ask goes
        // to the server directly and neither adds to defaults nor clears them. If ask throws, the
        // entry stays null and the next call asks again.
        std::shared_ptr<const Defaults> &kept = defaults[table.baseTable.toUpper()];
        if (kept)
            return kept;
        Defaults found;
        const auto answer = ask(dialect.columnDefaults(table.baseTable));
        const RowSet listed(answer.columns, answer.rows);
        for (RowSet::Version row = 0; row < answer.rows->rowCount(); ++row)
            found.insert(listed.value(row, 0).toString(), listed.value(row, 1).toString());
        return kept = std::make_shared<const Defaults>(std::move(found));
    }

    void begin() override { server->begin(); }
    void commit() override { server->commit(); }
    void rollback() override { server->rollback(); }
    bool inTransaction() const override { return server->inTransaction(); }

private:
    // Neither server takes several statements at once, nor a semicolon behind one.
    std::vector<Result> executeInTurn(const QString &batch, std::span<Parameter> parameters,
                                      const ExecuteOptions &options) {
        std::vector<Result> results;
        int begin = 0;
        size_t given = 0, place = 0;
        // Splitting by tokens leaves a semicolon inside a quoted text alone. The marks are counted
        // along the way: in "DELETE A WHERE B=?; DELETE C WHERE D=? AND E=?" the first statement
        // gets parameter 0, the second gets 1 and 2.
        for (const Token &token : sqlserver::syntax::tokenize(batch)) {
            place += token.is("?");
            const bool isLast = token.kind == Token::Kind::End;
            if (!isLast && !token.is(";"))
                continue;
            const QString statement = isLast ? batch.sliced(begin) : batch.sliced(begin, token.begin - begin);
            // A semicolon at the very end leaves nothing behind it, and nothing is sent for that.
            if (!statement.trimmed().isEmpty())
                for (Result &result :
                     executeOne(statement, parameters.subspan(given, place - given), options))
                    results.push_back(std::move(result));
            given = place;
            if (!isLast)
                begin = token.end();
        }
        return results;
    }

    std::vector<Result> executeOne(const QString &statement, std::span<Parameter> parameters,
                                   const ExecuteOptions &options) {
        // Noted before the loop, so a statement that is sent twice is noted once, and in the
        // caller's wording.
        if (options.writes)
            options.writes->noteText(statement);
        // lockedTables finds the tables by their UPDLOCK hint, so it needs the statement with its
        // hints still in place.
        for (const QString &table : dialect.lockedTables(statement))
            server->execute(dialect.lockTable(table), {}, {.timeoutSeconds = options.timeoutSeconds});

        // A table named with its database is treated as unknown, because what is kept here goes by
        // table name alone.
        const auto find = [this](const QString &database, const QString &name) {
            return database.isEmpty() ? std::shared_ptr<const BaseTable>(known(name)) : nullptr;
        };
        // At most two rounds. When the columns that came back don't match what was known, the
        // tables are forgotten and the statement is sent again with origins built afresh; after
        // the second round the result is returned as it is.
        for (bool tablesAreFresh = false;; tablesAreFresh = true) {
            const OdbcOrigins origins(statement, options.keyColumns, find);
            auto results = send(origins.batch(), parameters, options);
            if (!results.empty() && origins.addTo(results.front().columns))
                describe(results.front());
            else if (!results.empty() && !tablesAreFresh) {
                forgetTables(); // somebody else has changed one
                continue;
            }
            return results;
        }
    }

    std::vector<Result> send(QString batch, std::span<Parameter> parameters, const ExecuteOptions &options) {
        // Converted in a copy, so the caller's parameters keep their types and values, apart from
        // outputs.
        std::vector<Parameter> sent(parameters.begin(), parameters.end());
        std::ranges::for_each(sent, asKept);
        if (dialect.emptyIsNull() && (batch.contains(u"''") || std::ranges::any_of(sent, isEmptyText)))
            askForNulls(batch, sent);
        auto results = server->execute(NativeQuery(batch), sent, {.timeoutSeconds = options.timeoutSeconds});
        // Outputs are matched by position, which holds only while askForNulls has removed none.
        // Whether one is a truth is read from the caller's parameter, as the copy is a SmallInt by
        // now; a -1 comes back as true.
        for (size_t i = 0; i < sent.size() && sent.size() == parameters.size(); ++i)
            if (parameters[i].output)
                parameters[i].value = isTruth(parameters[i]) && !sent[i].value.isNull()
                                          ? Variant(sent[i].value.toBool())
                                          : sent[i].value;
        return results;
    }

    // A question of the dialect's, in the server's own words.
    Result ask(const SqlDialect::Question &question) {
        // Values are put in the order in which the text names them. The question must hold a value
        // for each of those names.
        const QueryText text = readQueryText(question.sql);
        std::vector<Parameter> values;
        for (const QString &name : text.names)
            values.push_back(
                {.value = std::ranges::find(question.parameters, name, &std::pair<QString, Variant>::first)
                              ->second});
        return server->execute(text.text, values, {}).at(0);
    }

    std::shared_ptr<const KnownTable> known(const QString &name) {
        const QString capitals = name.toUpper();
        if (const auto found = tables.constFind(capitals); found != tables.cend())
            return *found;
        auto table = std::make_shared<KnownTable>();
        table->name = name;
        try {
            // The condition is never true, so this brings the columns without any rows. It
            // bypasses executeOne, which would come back here for the same table.
            const auto shape =
                server->execute(u"SELECT * FROM %1 WHERE 1=0"_s.arg(dialect.tableName(name)), {}, {});
            for (const ado::Column &column : shape.at(0).columns)
                table->columns += column.name;
            if (table->columns.contains(keyColumn, Qt::CaseInsensitive)) {
                table->key = {keyColumn};
                table->isNumbered = ask(dialect.isNumbered(name)).rows->rowCount() > 0;
            }
            table->truths = truthColumnsOf(name);
        } catch (const DatabaseError &) {
            // Nothing is kept for a failure, so the next statement with this name tries again.
            return {}; // the statement itself will say what is wrong, if anything
        }
        return *tables.insert(capitals, std::move(table));
    }

    void describe(Result &result) {
        bool hasTruth = false;
        for (ado::Column &column : result.columns) {
            // Finds only what known has already stored. Columns without a base table, and those of
            // tables not stored, stay as the server described them.
            const auto table =
                column.baseTable.isEmpty() ? nullptr : tables.value(column.baseTable.toUpper());
            if (!table)
                continue;
            column.identity =
                table->isNumbered && column.baseColumn.compare(keyColumn, Qt::CaseInsensitive) == 0;
            if (table->truths.contains(column.baseColumn, Qt::CaseInsensitive)) {
                column.type = Type::Bit;
                column.truthIsNumber = hasTruth = true;
            }
        }
        // Last, because the copy relies on the types and marks set for all columns above.
        if (hasTruth)
            result.rows = withTruths(*result.rows, result.columns);
    }

    void forgetTables() {
        tables.clear();
        defaults.clear();
    }

    const OtherServer &dialect;
    const std::unique_ptr<Session> server;
    QHash<QString, std::shared_ptr<const KnownTable>> tables; // by name in capitals
    QHash<QString, std::shared_ptr<const Defaults>> defaults; // the same
};

} // namespace

// The new session owns server but only refers to dialect, which must outlive it.
std::unique_ptr<Session> rewritingSession(const OtherServer &dialect, std::unique_ptr<Session> server) {
    return std::make_unique<RewritingSession>(dialect, std::move(server));
}
