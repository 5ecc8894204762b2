/*
 * Copies the tables that may lie in either database from one company database to another, each by
 * a script of its own that creates the table and its indexes and then fills it.
 */
#include "main/firms/copied_definitions.h"

#include "foundation/connection_strings.h"
#include "foundation/sql_helpers.h"
#include "main/company_databases.h"
#include "main/firms/stored_tables.h"
#include "platform/ado/ado_query.h"
#include "tables/description/create_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Only columns that the original really has are copied; one that its table still lacks is left to
// its default in the copy.
QString scriptOfCopy(const tables::Table &table, const QString &from, const QStringList &stored) {
    QStringList statements = {tables::createTable(table)}, columns;
    for (const tables::Index &index : table.indexes)
        statements += tables::createIndex(table.name, index);
    for (const SqlDialect::Column &column : tables::definitions(table))
        if (stored.contains(column.name, Qt::CaseInsensitive))
            columns += bracketed(column.name);
    const QString name = bracketed(table.name.toString());
    // SQL Server takes given values for an identity column only while IDENTITY_INSERT is on, and
    // refuses the switch for a table without such a column. The rows thus keep their numbers. It
    // is turned off again because a session may have it on for one table at a time.
    const bool isNumbered =
        std::ranges::count(tables::columnsOf(table), tables::Type::identity, &tables::Field::type) > 0;
    const auto allowNumbers = [&](QStringView state) {
        if (isNumbered)
            statements += u"SET IDENTITY_INSERT %1 %2"_s.arg(name, state);
    };
    allowNumbers(u"ON");
    statements +=
        u"INSERT INTO %1 (%2) SELECT %2 FROM %3.dbo.%1"_s.arg(name, columns.join(u','), bracketed(from));
    allowNumbers(u"OFF");
    return statements.join(u"\r\n"_s);
}

} // namespace

void copyOwnDefinitions(int original, int copy) {
    const QString from = companyDatabaseName(original);
    if (!sqlDialect().can.makeDatabases || !databaseExists(from))
        return;
    for (const tables::Table *table : tables::allTables())
        if (table->database == tables::Database::either)
            if (const QStringList stored = columnsIn(from, table->name); !stored.isEmpty())
                runScript(companyDatabaseName(copy), scriptOfCopy(*table, from, stored));
}
