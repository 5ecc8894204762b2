/*
 * Runs SQL with named parameters and reduces what comes back to a value, a list of numbers or a
 * count of rows. The overloads without a database choose the company's and pass the call on;
 * reading goes through selectRows to ParseSQL, changing through changeUncounted to ExecQuery.
 * changeRows looks at the connection's write log before and after the statement, so that the
 * counters follow the tables the log names and not a reading of the SQL. The functions that insert
 * or update a single row build their statement from the column names and then go the same way.
 */
#include "tables/rows_by_sql.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_table.h"
#include "tables/row_by_key.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

bool isConnected(WhichDatabase database) {
    const TADOConnection *connection = sqlConnection(database);
    return connection && connection->Connected();
}

// The number in _Bin is taken as it is, so its values and those of WhichDatabase must stay in
// step.
WhichDatabase databaseOf(const RADOTable &table) { return WhichDatabase(table._Bin); }

// --- Reading

std::unique_ptr<TADOQuery> selectRows(const QString &sql, const SqlParameters &parameters) {
    return selectRows(companyDatabase, sql, parameters);
}

std::unique_ptr<TADOQuery> selectRows(WhichDatabase database, const QString &sql,
                                      const SqlParameters &parameters, int timeout) {
    auto rows = ParseSQL(sql, parameters, database, timeout);
    // A query that did not open becomes an exception here, so what builds on selectRows can go to
    // the rows without asking again.
    if (!rows->Active())
        throw DatabaseError(u"The database is not connected"_s);
    return rows;
}

// Holds only a reference, so the query must outlive the loop; a temporary in the for statement
// does, as the loop keeps it. Nothing goes back to the first row: each step moves the dataset
// itself, and a second loop over the same query would begin where the first one ended.
RowInTurn begin(const std::unique_ptr<TADOQuery> &rows) { return {*rows}; }
void RowInTurn::operator++() const { row.Next(); }
bool RowInTurn::operator==(std::default_sentinel_t /*end*/) const { return row.Eof(); }

Variant selectValue(const QString &sql, const SqlParameters &parameters) {
    return selectValue(companyDatabase, sql, parameters);
}

Variant selectValue(WhichDatabase database, const QString &sql, const SqlParameters &parameters) {
    return findValue(database, sql, parameters).value_or(Variant());
}

std::optional<Variant> findValue(const QString &sql, const SqlParameters &parameters) {
    return findValue(companyDatabase, sql, parameters);
}

std::optional<Variant> findValue(WhichDatabase database, const QString &sql, const SqlParameters &parameters,
                                 int timeout) {
    const auto rows = selectRows(database, sql, parameters, timeout);
    return rows->IsEmpty() ? std::nullopt : std::optional(rows->Fields().front()->Value());
}

std::vector<int> selectNumbers(const QString &sql, const SqlParameters &parameters) {
    return selectNumbers(companyDatabase, sql, parameters);
}

std::vector<int> selectNumbers(WhichDatabase database, const QString &sql, const SqlParameters &parameters) {
    std::vector<int> numbers;
    for (const TDataSet &row : selectRows(database, sql, parameters))
        numbers.push_back(row.Fields().front()->AsInteger());
    return numbers;
}

std::unique_ptr<TADOQuery> rowByKey(const QString &select, const Variant &key) {
    return rowByKey(companyDatabase, select, key);
}

std::unique_ptr<TADOQuery> rowByKey(WhichDatabase database, const QString &select, const Variant &key) {
    // The condition is simply appended, so select must end with its FROM part, without a WHERE or
    // ORDER BY of its own: "SELECT [A] FROM T" becomes "SELECT [A] FROM T WHERE [X_I]=:Key".
    return selectRows(database, select + u" WHERE [X_I]=:Key"_s, {{u"Key"_s, key}});
}

Variant valueByKey(const QString &select, const Variant &key) {
    return valueByKey(companyDatabase, select, key);
}

Variant valueByKey(WhichDatabase database, const QString &select, const Variant &key) {
    const auto row = rowByKey(database, select, key);
    return row->IsEmpty() ? Variant() : row->Fields().front()->Value();
}

// --- Changing

int changeRows(const QString &sql, const SqlParameters &parameters) {
    return changeRows(companyDatabase, sql, parameters);
}

int changeRows(WhichDatabase database, const QString &sql, const SqlParameters &parameters, int timeout) {
    TADOConnection *connection = sqlConnection(database);
    // Must be taken before the statement runs, since tablesSince gives what was logged after the
    // mark; taken later, it would miss this statement's own writes.
    const ado::WriteLog::Mark before = connection ? connection->Writes().mark() : 0;
    const int changed = changeUncounted(database, sql, parameters, timeout);
    if (isConnected(commonDatabase)) // where the counters lie
        for (const QString &table : connection->Writes().tablesSince(before))
            if (!rado::isBookkeeping(table))
                RADOTable::CountChange(table, database);
    return changed;
}

int changeRows(RADOTable &table, const QString &sql, const SqlParameters &parameters) {
    const int changed = changeRows(databaseOf(table), sql, parameters);
    // Zero leaves the component as it is; any other result, a negative one too, has it read its
    // rows again.
    if (changed != 0)
        showChanges(table);
    return changed;
}

int changeUncounted(WhichDatabase database, const QString &sql, const SqlParameters &parameters,
                    int timeout) {
    return ExecQuery(sql, parameters, database, timeout);
}

void insertRow(const RADOTable &table, SqlParameters columns) {
    // The list is a copy, so the stamps don't reach the caller's. He must not pass these columns
    // himself: the server refuses an INSERT that names a column twice.
    columns.emplace_back(u"X_F7"_s, MainVar::mainUserIde);
    columns.emplace_back(u"X_F7DataCzas"_s, Variant::dateTime(now()));
    // Asked of the table first, because naming a column that it lacks would make the whole INSERT
    // fail.
    if (MainVar::mainPracAsFirm && MainVar::mainPcdIde > 0 && table.FindField(u"X_IPCD"))
        columns.emplace_back(u"X_IPCD"_s, MainVar::mainPcdIde);
    insertUnstamped(table, columns);
}

void insertUnstamped(const RADOTable &table, const SqlParameters &columns) {
    QStringList names;
    for (const auto &[name, value] : columns)
        names += name;
    // Each name serves twice, as a column and as its parameter: A and B give "([A], [B]) VALUES
    // (:A, :B)". So a name must also be fit to stand behind a colon, and the list must not be
    // empty.
    changeRows(databaseOf(table),
               u"INSERT INTO %1 ([%2]) VALUES (:%3)"_s.arg(rado::nameInSql(table), names.join(u"], ["),
                                                           names.join(u", :")),
               columns);
}

int updateRow(const RADOTable &table, int key, SqlParameters columns) {
    columns.emplace_back(u"X_F6"_s, MainVar::mainUserIde);
    columns.emplace_back(u"X_F6DataCzas"_s, Variant::dateTime(now()));
    QStringList changes;
    for (const auto &[name, value] : columns)
        changes += u"[%1]=:%1"_s.arg(name);
    // Joins the list only after the SET part is built, or the key would be among the changes. A
    // column A gives "SET [A]=:A, [X_F6]=:X_F6, [X_F6DataCzas]=:X_F6DataCzas", and Key is left for
    // the WHERE, which uses the table's PrimaryKeyField where rowByKey has a fixed [X_I].
    columns.emplace_back(u"Key"_s, key);
    return changeRows(databaseOf(table),
                      u"UPDATE %1 SET %2 WHERE %3=:Key"_s.arg(rado::nameInSql(table), changes.join(u", "),
                                                              bracketed(table.PrimaryKeyField)),
                      columns);
}

void showChanges(RADOTable &table) {
    if (table.Active())
        table._Requery(false, true, false);
}
