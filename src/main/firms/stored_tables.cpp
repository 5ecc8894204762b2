#include "main/firms/stored_tables.h"

#include "foundation/connection_strings.h"
#include "main/company_databases.h"
#include "platform/ado/ado_query.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

QStringList columnsIn(const QString &database, QStringView table) {
    QStringList columns;
    for (const auto rows =
             ParseSQL(u"SELECT C.[name] FROM %1.dbo.syscolumns C JOIN %1.dbo.sysobjects O ON "
                      "O.[id]=C.[id] WHERE O.[xtype]='U' AND O.[name]=:Name"_s.arg(bracketed(database)),
                      {{u"Name"_s, table.toString()}}, true, rado::statementTimeout);
         !rows->Eof(); rows->Next())
        columns += rows->Fields().front()->AsString();
    return columns;
}

QStringList databasesWith(QStringView table) {
    QStringList all = {commonDatabaseName()};
    for (const int firm : rado::firstColumn(u"SELECT [X_I] FROM FIRM"_s, {}, true))
        if (const QString database = companyDatabaseName(firm); databaseExists(database))
            all += database;
    all.removeIf([table](const QString &database) { return columnsIn(database, table).isEmpty(); });
    return all;
}
