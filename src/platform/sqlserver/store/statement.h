#pragma once

#include "platform/sqlserver/value.h"

#include <QString>

#include <span>

struct sqlite3_stmt;

namespace ado {
class RowStore;
}

namespace sqlserver {

class Connection;
struct Prepared;

// A prepared SQLite statement, borrowed from its store's cache until it goes out of scope. The same text
// may be borrowed several times at once (a function that queries, called from a query).
class Statement {
public:
    Statement(Statement &&other) noexcept;
    Statement &operator=(Statement &&) = delete;
    ~Statement();

    Statement &bind(int index, const Value &value); // counted from 1
    bool step();                                    // false: no more rows
    void run() {
        while (step()) {
        }
    }
    void reset();

    // The current row; views live until the next step.
    int columnCount() const;
    bool isNull(int column) const;
    qint64 integer(int column) const;
    double real(int column) const;
    QByteArrayView bytes(int column) const; // texts too, as UTF-8
    QString text(int column) const;
    Value value(int column) const;
    void copyRow(std::span<const ado::Storage> columns, ado::RowStore &rows) const;

private:
    friend class Store;
    Statement(Connection &connection, Prepared &prepared);

    Connection &connection;
    Prepared *prepared;
    sqlite3_stmt *handle;
};

} // namespace sqlserver
