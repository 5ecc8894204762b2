#pragma once

#include "foundation/sql_dialect.h"

// What DB2 and Oracle have in common: identifiers without brackets, no hints, true as -1 in the statements of
// the rules, and none of the features that rest on SQL Server.
class OtherServer : public SqlDialect {
public:
    OtherServer(Abilities abilities, Settings settings) : SqlDialect(abilities, settings) {}

    QString translate(const QString &sql) const override; // see rewriting.cpp
    QString trueLiteral() const override { return QStringLiteral("-1"); }
    bool rewritesInSession() const override { return true; }

    // The tables that a statement reads with the hint UPDLOCK. They are locked whole before it, until the
    // transaction ends: neither server can keep a row from being added that isn't there yet.
    QStringList lockedTables(const QString &sql) const;
    QString lockTable(const QString &table) const;

    virtual QString sessionStart() const { return {}; } // the statement that each session begins with, if any

    // --- Names and calls as they stand in a statement
    virtual QString columnName(const QString &name) const = 0;
    virtual QString tableName(const QString &name) const = 0; // with its schema
    virtual QString tableOfOneRow() const = 0;                // for a SELECT that reads no table
    virtual bool allowsTableAs() const = 0;                   // "FROM PRACOWNK AS A"
    virtual bool insertsSeveralRows() const = 0;              // "VALUES (1), (2)"
    virtual bool emptyIsNull() const = 0;                     // it keeps no empty texts
    virtual QString procedureCall(const QString &name, const QString &arguments) const = 0;

    // The script that fills a company's database, in lines that statementsOf takes apart again.
    virtual QString companyScript(const QStringList &statements) const = 0;

    // --- For scripts that the site runs with the server's own command line
    virtual QString scriptStart() const { return {}; }
    virtual QString bytes(const QString &quotedDigits) const = 0;
    virtual QString escapedText(const QString &quoted) const = 0; // with letters as "\0142"

    // --- What a written row needs to know. The key of every table is X_I.
    virtual Question isNumbered(const QString &table) const = 0;     // a row when the server numbers the rows
    virtual QString lastNumber(const QString &table) const = 0;      // that this session's last INSERT got
    virtual Question columnDefaults(const QString &table) const = 0; // name and SQL

protected:
    // Of both servers
    static constexpr Abilities shared = {.editTransactions = false,
                                         .computedColumns = false,
                                         .userDefinitions = false,
                                         .indexes = false,
                                         .structureChanges = false,
                                         .serverObjects = false,
                                         .keepInsertedRow = false,
                                         .typedSettings = false};

    virtual QString defaultText(const Column &column) const = 0; // of a column that isn't null
    // Type and default; empty when there is no column for such a field.
    QString definition(const Column &column) const;

private:
    // Both connections are the same.
    QString administrativeConnection(const QString &database) const override {
        return standingConnection(database);
    }
};

const OtherServer &db2Dialect();
const OtherServer &oracleDialect();

// Letters, digits and "_", and no digit or "_" first: neither server needs quotes, unless it is a word of
// SQL.
bool isPlainName(const QString &name);
QString doubleQuoted(QString name);

// The prefix of all databases. It becomes part of names that can't be quoted, so it holds letters, digits and
// "_" only.
QString databasePrefix();
