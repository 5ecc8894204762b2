#pragma once

#include "foundation/sql_helpers.h"

#include <iterator>
#include <optional>

class RADOTable;
class TDataSet;

// The one way past the table components: rules read and change rows by SQL of their own only through these.
// A statement goes to the current company's database, or to the one that stands before it:
//
//     const auto contracts = selectRows(u"SELECT [Od],[Do] FROM UMPRACA WHERE [X_IPracownik]=:Employee"_s,
//                                       {{u"Employee"_s, employee}});
//     const Variant login = selectValue(commonDatabase, u"SELECT [Nazwa] FROM USERS WHERE [X_I]=1"_s);
//
// Values travel as parameters, written ":Name". A database that is not connected is an error: whoever may run
// before the login asks isConnected.
bool isConnected(WhichDatabase database);
WhichDatabase databaseOf(const RADOTable &table);

namespace rado {
inline constexpr int statementTimeout = 60;      // seconds
inline constexpr int longStatementTimeout = 180; // of what users wrote for their mails
} // namespace rado

// --- Reading. It sees no edit, and what the user has no right to see as well.

std::unique_ptr<TADOQuery> selectRows(const QString &sql, const SqlParameters &parameters = {});
std::unique_ptr<TADOQuery> selectRows(WhichDatabase database, const QString &sql,
                                      const SqlParameters &parameters = {},
                                      int timeout = rado::statementTimeout);
// Lets a loop go through the rows from the current one on: for (const TDataSet &row : selectRows(...))
struct RowInTurn {
    TDataSet &row;
    TDataSet &operator*() const { return row; }
    void operator++() const;
    bool operator==(std::default_sentinel_t end) const;
};
RowInTurn begin(const std::unique_ptr<TADOQuery> &rows);
inline std::default_sentinel_t end(const std::unique_ptr<TADOQuery> & /*rows*/) { return {}; }
template <typename Record>
std::vector<Record> readAll(const std::unique_ptr<TADOQuery> &rows, Record (*recordOf)(const TDataSet &row)) {
    std::vector<Record> all;
    for (const TDataSet &row : rows)
        all.push_back(recordOf(row));
    return all;
}

// The first column of the first row; null without a row.
Variant selectValue(const QString &sql, const SqlParameters &parameters = {});
Variant selectValue(WhichDatabase database, const QString &sql, const SqlParameters &parameters = {});
// The same where a missing row means something else than an empty value, or only its existence counts.
std::optional<Variant> findValue(const QString &sql, const SqlParameters &parameters = {});
std::optional<Variant> findValue(WhichDatabase database, const QString &sql,
                                 const SqlParameters &parameters = {}, int timeout = rado::statementTimeout);
// The first column of all rows, as whole numbers.
std::vector<int> selectNumbers(const QString &sql, const SqlParameters &parameters = {});
std::vector<int> selectNumbers(WhichDatabase database, const QString &sql,
                               const SqlParameters &parameters = {});

// --- Changing. No handler, question, right or history runs. The counters of the tables that were written are
// raised: other programs read them again, and so do the components of this one when they look for changes.

// Gives the rows affected.
int changeRows(const QString &sql, const SqlParameters &parameters = {});
int changeRows(WhichDatabase database, const QString &sql, const SqlParameters &parameters = {},
               int timeout = rado::statementTimeout);
// Of a component's table, which shows them.
int changeRows(RADOTable &table, const QString &sql, const SqlParameters &parameters = {});
void showChanges(RADOTable &table); // after several such statements: an open component reads its rows again

// Both stamp the row as the component would: with the user and the moment.
void insertRow(const RADOTable &table, SqlParameters columns);
int updateRow(const RADOTable &table, int key, SqlParameters columns);      // 0: there is no such row
void insertUnstamped(const RADOTable &table, const SqlParameters &columns); // one that the system gives

// For what is written all the time and read afresh by whoever needs it: locks, marks of sessions, the history
// of fields. And for the components, which count their changes themselves.
int changeUncounted(WhichDatabase database, const QString &sql, const SqlParameters &parameters = {},
                    int timeout = rado::statementTimeout);
