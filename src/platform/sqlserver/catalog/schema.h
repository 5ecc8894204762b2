#pragma once

#include "platform/sqlserver/value.h"

#include <QDateTime>
#include <QStringList>

#include <vector>

namespace sqlserver {

// A name resolved so far that its database is known. The schema is "dbo" unless written otherwise.
struct ObjectName {
    QString database;
    QString schema = QStringLiteral("dbo");
    QString name;
};

struct Column {
    QString name;
    SqlType type;
    bool nullable = true;
    bool identity = false;
    qint64 seed = 1, increment = 1;
    QString defaultText; // T-SQL in parentheses, as the server keeps it: "((0))", "(getdate())"; empty: none
    QString defaultName; // of the constraint; given by the server when empty
    QString collation;   // texts only
    int id = 0;          // colid: never used again after a column was dropped
    int defaultId = 0;   // of the constraint among the objects
};

struct IndexColumn {
    int column = 0; // place in Table::columns
    bool descending = false;
};

struct Index {
    QString name;
    bool unique = false;
    bool primary = false;
    bool constraint = false; // made by PRIMARY KEY or UNIQUE
    bool clustered = false;
    std::vector<IndexColumn> columns;
    std::vector<int> included;
    int id = 0;           // indid
    int constraintId = 0; // among the objects
};

// A table, or a system view, which reads like one.
struct Table {
    int id = 0;
    QString database, schema, name;
    std::vector<Column> columns;
    std::vector<Index> indexes;
    QDateTime created;
    QByteArray
        source; // what SQLite reads after FROM: a quoted name with its database, or a SELECT in parentheses
    bool writable = true; // false: a system view
    int lastColumnId = 0;

    int columnAt(QStringView name) const; // -1: none
    int identityColumn() const;           // -1: none
    const Index *key() const;             // the primary, else the first unique one, else null
};

// What is kept as text and compiled when it is first used.
struct Module {
    enum class Kind { View, Procedure, ScalarFunction, TableFunction, Trigger };

    int id = 0;
    Kind kind = Kind::View;
    QString database, schema, name;
    QString text; // the whole CREATE statement
    QDateTime created;
};

// A row of sysobjects.
struct CatalogObject {
    int id = 0;
    QString schema, name;
    QString type;   // without the blank: "U", "V", "P", "FN", "PK", "UQ", "D"
    int parent = 0; // the table of a key or default
    QString text;   // of a module or default
    QDateTime created;
};

bool sameName(QStringView a, QStringView b);

// Of a name that comes as a text: "db..[T]" is "db", "" and "T". Unlike in a statement, a keyword is a name
// here. Empty: no name.
QStringList partsOfName(const QString &text);

// A column's name as SQLite text.
QByteArray quotedName(const QString &name);

} // namespace sqlserver
