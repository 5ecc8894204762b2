#pragma once

#include "platform/ado/row_store.h"
#include "platform/ado/types.h"
#include "platform/system/variant.h"

#include <QHash>
#include <QList>
#include <QString>

#include <memory>
#include <optional>
#include <span>
#include <vector>

// The boundary between the data components and a server. Two providers stand behind it: the embedded server
// and a real one over ODBC; nobody above can tell which one answers.
namespace ado {

class WriteLog;

// A value for the next "?" of a statement. An output parameter ("EXEC p ? OUTPUT") gets its value back.
struct Parameter {
    Type type = Type::Unknown; // Unknown: taken from the value
    Variant value;
    bool output = false;

    friend bool operator==(const Parameter &, const Parameter &) = default;
};

struct Column {
    QString name;
    Type type = Type::Unknown;
    int size = 0; // characters of a text column, bytes of a binary one; 0 without limit
    bool nullable = true;
    bool identity = false;
    // Where the value comes from; all three empty for an expression, which is never written back.
    QString baseDatabase, baseTable, baseColumn;
    bool key = false;           // part of the base table's primary (else first unique) key
    bool hidden = false;        // added for ExecuteOptions::keyColumns, not asked for by the statement
    bool truthIsNumber = false; // a Bit that its server keeps as a number: any but 0 is true

    friend bool operator==(const Column &, const Column &) = default;
};

using Columns = QList<Column>; // one list for all results of a statement that is sent again

struct Result {
    Columns columns; // empty: the statement gave no rows
    std::shared_ptr<RowStore> rows;
    qint64 rowsAffected = -1; // -1: not counted (SET NOCOUNT ON, DDL)
};

struct ExecuteOptions {
    int timeoutSeconds = 30; // 0 waits without end
    // Adds the key columns of a single-table SELECT as hidden columns at the end, so that a row can be
    // written back although its statement does not select the key.
    bool keyColumns = false;
    WriteLog *writes = nullptr; // is told what the batch writes
};

// One connection to one server. Used by one thread at a time. Failures are thrown as DatabaseError with the
// server's words and number.
class Session {
public:
    virtual ~Session() = default;

    // Runs a batch of T-SQL. "?" stands for the next parameter. Every statement that gives rows or a count
    // gives one result, in order.
    virtual std::vector<Result> execute(const QString &batch, std::span<Parameter> parameters = {},
                                        const ExecuteOptions &options = {}) = 0;

    // Runs the INSERT of a row that the server numbers; gives the number, null when there is none.
    virtual Variant insertNumbered(const Column &table, const QString &insert,
                                   std::span<Parameter> parameters, const ExecuteOptions &options);
    // Of the columns of a table, by name and as SQL; those without a default are left out. Each insert asks,
    // so a session keeps them.
    using Defaults = QHash<QString, QString>;
    virtual std::shared_ptr<const Defaults> columnDefaults(const Column &table,
                                                           const ExecuteOptions &options);

    virtual void begin() = 0;
    virtual void commit() = 0;
    virtual void rollback() = 0;
    virtual bool inTransaction() const = 0; // also for a BEGIN TRAN sent as text

    // For changes in two databases that must be stored together: from now on this session works in the open
    // transaction of the other one, though still in its own database, and its commit only tells that its part
    // has ended. False when the server can't do that.
    virtual bool join(Session & /*other*/) { return false; }
    // For takingBack: until endReading no statement ends the open transaction, and what the statements change
    // is taken back then. False when the server can't do that.
    virtual bool beginReading() { return false; }
    virtual void endReading() noexcept {}
    // Where a server lets one writer into a database at a time: the open transaction is that one from now on.
    virtual void reserveDatabase(int /*timeoutSeconds*/) {}
    // A number that stays the same while no other session commits a change to this one's database; none when
    // the server can't tell.
    virtual std::optional<qint64> foreignChanges() { return {}; }
    // Another one that stays the same while the open transaction keeps all others from changing the database;
    // 0 when it doesn't, or the server can't tell.
    virtual quint64 soleWriter() { return 0; }
};

// Opens a session by an OLE DB connection string ("Provider=...;Data Source=...;Initial Catalog=...").
// A data source with a path separator names a folder of the embedded server, any other a real server, unless
// the provider has an opener of its own: see providers.h.
std::unique_ptr<Session> openSession(const QString &connectionString, int timeoutSeconds = 15);

} // namespace ado
