#pragma once

#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

#include <QStringList>

#include <span>
#include <utility>
#include <vector>

// What one server has otherwise than another. Statements are written once, for SQL Server; for any other one
// the session rewrites each as it leaves, so nobody else does. Only what has no common form is asked of the
// dialect, whose own functions are those of SQL Server. legacy/sql/ has the others.
class SqlDialect {
public:
    // What not every server can, or is used for.
    struct Abilities {
        bool editTransactions = true; // one around each edit with all that its rules write
        bool computedColumns = true;  // a field's Origin, and so each lookup, is part of the SELECT
        bool userDefinitions = true;  // users' fields, triggers and actions
        bool indexes = true;          // made by the tables themselves
        bool structureChanges = true; // columns, keys and tables are dropped, and types asked for
        bool serverObjects = true;    // the library's own procedures and functions; rights of logins
        bool alterColumns = true;
        bool makeDatabases = true; // else the site makes a company's, and the library fills it
        // A posted row is as the table holds it; else it is read again.
        bool keepInsertedRow = true, keepEditedRow = true;
        bool masterKeyAtPost = true; // when a new detail gets it; else before its rules see the row
        bool typedSettings = true;   // a setting is found only as the type that it was written as
    };

    // What the settings file says about the server.
    struct Settings {
        QStringView usualUser = u"sa";        // empty: connections name a user of their own
        QStringView localServerKey = u"MSDE"; // tells that it runs on this computer; empty: nobody asks
        bool ofSqlServer = true;              // login by Windows, encryption, packet size
        QStringView serverInfo, dateFormat;   // empty: the server is asked
        QStringView companyScript = u"create_dane.txt";
    };

    struct Column {
        QString name;
        TFieldType type = TFieldType::Unknown;
        int size = 0;
        bool isNull = true;
        QString defaultValue = {}; // of one that isn't null
        bool isKey = false;
    };

    // Asked of the catalogue; gives no row when there is no such thing.
    struct Question {
        QString sql;
        std::vector<std::pair<QString, Variant>> parameters;
    };

    SqlDialect() = default;
    explicit SqlDialect(Abilities abilities) : can(abilities) {}
    SqlDialect(Abilities abilities, Settings settings) : can(abilities), settings(settings) {}
    virtual ~SqlDialect() = default;

    const Abilities can;
    const Settings settings;
    virtual QString problem() const { return {}; } // why there is no server to connect to

    // --- Statements. NativeQuery asks for the first two.
    virtual QString translate(const QString &sql) const { return sql; }
    virtual QString trueLiteral() const { return QStringLiteral("1"); }
    virtual bool rewritesInSession() const { return false; } // then nothing is rewritten before

    // --- Definitions: statements to be run in turn, as they are
    virtual QStringList createTable(const QString &table, std::span<const Column> columns) const;
    // Both are empty when the server has no column for such a field.
    virtual QStringList addColumn(const QString &table, const Column &column) const;
    virtual QStringList alterColumn(const QString &table, const Column &column) const;

    // Drops an object of the server where there is one: type "P" and word "PROCEDURE", for example.
    virtual Question dropObject(const QString &type, const QString &word, const QString &name) const;

    // --- Catalogue
    virtual Question tableNamed(const QString &table) const;
    virtual Question columnNamed(const QString &table, const QString &column) const;
    virtual Question lengthOf(const QString &table, const QString &column) const;
    virtual Question allowsNull(const QString &table, const QString &column) const; // 0 or 1
    // Name N, length L, SQL Server's number of the type P and table T of each text column
    virtual QString columnLengths() const;

    // --- Databases
    virtual QString commonDatabase() const;
    virtual QString companyDatabase(int firm) const;
    virtual QString serverDatabase() const { return QStringLiteral("master"); } // to make others from
    virtual QString standingConnection(const QString &database) const;
    virtual QString administrativeConnection(const QString &database) const;

    // --- Making them. Steps are run in the serverDatabase
    struct Step {
        QString sql;
        QString failure = {}; // is told; without it, an error means that the database may exist already
    };
    virtual std::vector<Step> createDatabase(const QString &database) const;
    virtual QStringList dropDatabase(const QString &database) const;
    // A value when it exists, and where to ask: one that can't even be connected to doesn't.
    virtual Question databaseNamed(const QString &database) const;
    virtual QString databaseToAsk(const QString & /*about*/) const { return serverDatabase(); }
    virtual QStringList statementsOf(const QString &companyScript) const { return {companyScript}; }

protected:
    virtual QString columnType(TFieldType type, int size) const; // empty: none for such a field

private:
    QString columnText(const Column &column) const;
};

// The dialect of the connected server: SQL Server's until another one is set. It must outlive its use.
const SqlDialect &sqlDialect();
void setSqlDialect(const SqlDialect &dialect);

// For an edition that knows SQL Server alone: whatever else a host names is sent the same statements, but
// has no users' definitions and no changes of its structure.
const SqlDialect &sqlServerDialect(int databaseKind);
