/*
 * Holds what the dialects of DB2 and Oracle share: definitions of columns, the choice of a type,
 * and the checking and quoting of names. definition asks the dialect for columnType, which leads
 * back to columnTypeFor with that server's limit.
 */
#include "legacy/sql/other_server.h"

#include "foundation/main_var.h"
#include "legacy/sql/column_types.h"
#include "platform/system/exception.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

QString OtherServer::lockTable(const QString &table) const {
    return u"LOCK TABLE %1 IN EXCLUSIVE MODE"_s.arg(tableName(table));
}

// An empty type is passed on for the caller to skip. A column that allows NULL gets no default.
QString OtherServer::definition(const Column &column) const {
    const QString type = columnType(column.type, column.size);
    return type.isEmpty() || column.isNull ? type : type + defaultText(column);
}

// The member pointer picks the server's column in the table of types. Text over the limit takes
// the Memo row.
QString columnTypeFor(TFieldType field, int size, QStringView ColumnTypes::*server, int longestText) {
    const bool isLong = isTextType(field) && size > longestText;
    const auto *found =
        std::ranges::find(columnTypes, isLong ? TFieldType::Memo : field, &ColumnTypes::field);
    if (found == std::end(columnTypes))
        return {};
    const QString type = (found->*server).toString();
    return type.contains(u"%1") ? type.arg(size) : type;
}

bool isPlainName(const QString &name) {
    static const QRegularExpression plain(uR"(^\p{L}[\p{L}\d_]*$)"_s);
    return name.contains(plain);
}

QString doubleQuoted(QString name) { return u'"' + name.replace(u'"', u"\"\""_s) + u'"'; }

QString databasePrefix() {
    static const QRegularExpression allowed(uR"(^[\w]+$)"_s);
    if (!MainVar::mainSQLDatabase.contains(allowed))
        throw DatabaseError(u"Nazwa bazy danych może składać się tylko z liter, cyfr i znaku \"_\""_s);
    return MainVar::mainSQLDatabase;
}
