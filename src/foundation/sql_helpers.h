#pragma once

#include "platform/system/variant.h"

#include <QString>

#include <functional>
#include <memory>
#include <utility>
#include <vector>

class TADOConnection;
class TADOQuery;

// Statements that go past the table components. Desktop programs send theirs by ExecQuery and ParseSQL; the
// rules use tables/rows_by_sql.h, which also tells others of a change.
//
// Values travel as parameters, written ":Name" in the text:
//     ExecQuery(u"DELETE FROM LOCKS WHERE [X_IUSER]=:Id"_s, {{u"Id"_s, mainUserIde}}, commonDatabase, 60);
using SqlParameters = std::vector<std::pair<QString, Variant>>;

// The words for Bin, which chooses the common database, else the current company's.
enum WhichDatabase : bool { companyDatabase = false, commonDatabase = true };

// Gives the rows affected. Timeouts are in seconds, 0 waits without end.
int ExecQuery(const QString &SQL, bool Bin, int Timeout);
int ExecQuery(const QString &SQL, const SqlParameters &Parameters, bool Bin, int Timeout);
// The open query; closed and without text when the database is not connected.
std::unique_ptr<TADOQuery> ParseSQL(const QString &SQL, bool Bin, int Timeout);
std::unique_ptr<TADOQuery> ParseSQL(const QString &SQL, const SqlParameters &Parameters, bool Bin,
                                    int Timeout);

// The text as the server wants it. The words True and False become 1 and 0 in any letter case, but only up to
// the last one written exactly so: "a=TRUE and b=True and c=true" gives "a=1 and b=1 and c=true". On servers
// other than SQL Server it is the session that sends a statement who calls this, once for each.
QString NativeQuery(const QString &S);
// For a TADOQuery or a session: what NativeQuery gives, or the text itself where the session will do it.
QString StatementText(const QString &SQL);

TADOConnection *sqlConnection(bool Bin);

// All of the work is stored or none of it. It joins a transaction that is open, and leaves the end to its
// owner.
void inTransaction(bool Bin, const std::function<void()> &work);

// False also when the question fails. Database asks another database of the same server, whatever Bin says.
bool TableExists(const QString &TableName, bool Bin, const QString &Database = {});

// An expression by which the server decodes a coded column of up to Count characters. Owner stands before the
// names of the server's helper functions: "dbo.", also with a database in front.
QString DecodeFieldSQL(const QString &Owner, const QString &Column, int Count);

QString bracketed(const QString &name); // as a name in SQL, whatever characters it holds
QString SQLFormatFloat(double X);       // "2.5000"

// Adds a row to the log of what the user did.
void WriteUserLog(const QString &Title, const QString &Value);
// The same with the whole text given: lines "name%value". Firm 0 stands for the common database.
void AddUserLogRow(const QString &Title, const QString &Lines, int Firm);

namespace Lib {
QString GetUserName(int Ide); // empty for an unknown user
}
