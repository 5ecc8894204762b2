#include "main/firms/stored_tables.h"

#include "foundation/connection_strings.h"
#include "foundation/sql_helpers.h"
#include "main/company_databases.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

QStringList columnsIn(const QString &database, QStringView table) {
    if (!TableExists(table.toString(), commonDatabase, database))
        return {};
    QStringList columns;
    const auto noRow =
        selectRows(commonDatabase, u"SELECT * FROM %1.dbo.%2 WHERE 1=0"_s.arg(bracketed(database), table));
    for (const TField *field : noRow->Fields())
        columns += field->FieldName;
    return columns;
}

QStringList databasesWith(QStringView table) {
    QStringList all = {commonDatabaseName()};
    for (const int firm : selectNumbers(commonDatabase, u"SELECT [X_I] FROM FIRM"_s))
        if (const QString database = companyDatabaseName(firm); databaseExists(database))
            all += database;
    all.removeIf([table](const QString &database) { return columnsIn(database, table).isEmpty(); });
    return all;
}

QString firmOfDatabase(const QString &database) {
    for (const int firm : selectNumbers(commonDatabase, u"SELECT [X_I] FROM FIRM"_s))
        if (companyDatabaseName(firm) == database)
            return valueByKey(commonDatabase, u"SELECT [Nazwa] FROM FIRM"_s, firm).toString();
    return database;
}
