/*
 * Writes SQL Server statements that define tables and databases, and questions to the server's
 * catalogue. Nothing is run here: callers get plain statements, or a Question that pairs a text
 * with its named parameters. Table definitions rest on columnType and columnText, where an empty
 * result means that the type has no SQL form and the column is left out. One dialect at a time is
 * current, held by a pointer that sqlDialect and setSqlDialect share.
 */
#include "foundation/sql_dialect.h"

#include "platform/ado/bracketed_name.h"

using namespace Qt::StringLiterals;
using ado::bracketedName;

namespace {

const SqlDialect sqlServer;
const SqlDialect unknownServer({.userDefinitions = false, .structureChanges = false});
const SqlDialect *current = &sqlServer;

// Also used as a parameter value: object_id parses its argument as a name, so a table name with a
// blank or a dot needs the brackets there too.
QString tableName(const QString &table) { return u"dbo."_s + bracketedName(table); }

// The fact becomes part of the statement, because a parameter can't stand for a column name; table
// and column travel as parameters.
SqlDialect::Question columnFact(QStringView fact, const QString &table, const QString &column) {
    return {u"select %1 from dbo.syscolumns where id=object_id(:TableName) and name=:Name"_s.arg(fact),
            {{u"TableName"_s, tableName(table)}, {u"Name"_s, column}}};
}

} // namespace

const SqlDialect &sqlDialect() { return *current; }
// Keeps only the address, so the dialect must live as long as it is current; a temporary would
// leave the pointer dangling.
void setSqlDialect(const SqlDialect &dialect) { current = &dialect; }
const SqlDialect &sqlServerDialect(int databaseKind) { return databaseKind == 1 ? sqlServer : unknownServer; }

// --- Definitions

QString SqlDialect::columnType(TFieldType type, int size) const {
    // The size counts for varchar, nvarchar and binary alone; the other types ignore it.
    switch (type) {
    case TFieldType::String:
        return u"varchar (%1) COLLATE database_default"_s.arg(size);
    case TFieldType::WideString:
        return u"nvarchar (%1) COLLATE database_default"_s.arg(size);
    case TFieldType::Memo:
        return u"text"_s;
    case TFieldType::WideMemo:
        return u"nvarchar(max)"_s;
    case TFieldType::SmallInt:
        return u"smallint"_s;
    case TFieldType::Integer:
        return u"int"_s;
    case TFieldType::AutoInc:
        return u"int IDENTITY (1, 1)"_s;
    case TFieldType::Boolean:
        return u"bit"_s;
    case TFieldType::Float:
        return u"float"_s;
    // money holds four decimals, so further digits of a BCD value are lost.
    case TFieldType::Currency:
    case TFieldType::BCD:
        return u"money"_s;
    // All three share one column type, so the column itself no longer tells a date from a time.
    case TFieldType::Date:
    case TFieldType::Time:
    case TFieldType::DateTime:
        return u"datetime"_s;
    case TFieldType::Bytes:
        return u"binary (%1)"_s.arg(size);
    case TFieldType::Graphic:
        return u"image"_s;
    default:
        return {};
    }
}

QString SqlDialect::columnText(const Column &column) const {
    const QString type = columnType(column.type, column.size);
    if (type.isEmpty())
        return {};
    const QString text = bracketedName(column.name) + u' ' + type;
    // The order of these tests matters: a key is never null, even if isNull is set, and its
    // default value is dropped. An AutoInc key still gets IDENTITY, which is part of the type.
    if (column.isKey)
        return text + u" NOT NULL PRIMARY KEY"_s;
    // The server accepts no default on an identity column and makes it NOT NULL by itself.
    if (column.type == TFieldType::AutoInc)
        return text;
    if (column.isNull)
        return text + u" NULL"_s;
    // The default goes in as written, so a text value must bring its own quotes. An Integer with
    // default 0 ends in "int NOT NULL DEFAULT 0".
    return text + u" NOT NULL"_s +
           (column.defaultValue.isEmpty() ? u""_s : u" DEFAULT "_s + column.defaultValue);
}

// At most one column may be a key, as each writes its own PRIMARY KEY and a table can have just
// one.
QStringList SqlDialect::createTable(const QString &table, std::span<const Column> columns) const {
    QStringList definitions;
    for (const Column &column : columns)
        if (const QString text = columnText(column); !text.isEmpty())
            definitions += text;
    return {u"CREATE TABLE %1 (%2)"_s.arg(tableName(table), definitions.join(u", "))};
}

// If the table already has rows, a NOT NULL column needs a default value, or the server refuses to
// add it.
QStringList SqlDialect::addColumn(const QString &table, const Column &column) const {
    const QString text = columnText(column);
    return text.isEmpty() ? QStringList()
                          : QStringList(u"ALTER TABLE %1 ADD %2"_s.arg(bracketedName(table), text));
}

QStringList SqlDialect::alterColumn(const QString &table, const Column &column) const {
    Column withoutDefault = column; // that is a constraint of its own
    withoutDefault.defaultValue.clear();
    const QString text = columnText(withoutDefault);
    return text.isEmpty() ? QStringList()
                          : QStringList(u"ALTER TABLE %1 ALTER COLUMN %2"_s.arg(bracketedName(table), text));
}

// The type is a code of sysobjects and the word its keyword in DROP, such as V and VIEW; the two
// must fit together. If no such object exists, the statement does nothing.
SqlDialect::Question SqlDialect::dropObject(const QString &type, const QString &word,
                                            const QString &name) const {
    return {u"IF EXISTS (SELECT name FROM sysobjects WHERE name = :Name AND type = '%1') DROP %2 %3"_s.arg(
                type, word, bracketedName(name)),
            {{u"Name"_s, name}}};
}

// --- Catalogue

SqlDialect::Question SqlDialect::tableNamed(const QString &table) const {
    // For an unknown name object_id gives null, which equals no id, so the answer has no row.
    return {u"select name from dbo.sysobjects where id = object_id(:Name)"_s,
            {{u"Name"_s, tableName(table)}}};
}

SqlDialect::Question SqlDialect::columnNamed(const QString &table, const QString &column) const {
    return columnFact(u"name", table, column);
}

SqlDialect::Question SqlDialect::lengthOf(const QString &table, const QString &column) const {
    // The length is in bytes: an nvarchar column of 10 characters answers 20.
    return columnFact(u"length", table, column);
}

SqlDialect::Question SqlDialect::allowsNull(const QString &table, const QString &column) const {
    // Answers 1 or 0, and null when the table or column isn't found.
    return {u"SELECT COLUMNPROPERTY(OBJECT_ID(:TableName),:FieldName,'AllowsNull')"_s,
            {{u"TableName"_s, table}, {u"FieldName"_s, column}}};
}

QString SqlDialect::columnLengths() const {
    // Sorted by table name, so that the columns of one table come together; L is again in bytes.
    return u"select A.name as N, A.length as L, A.xtype as P, B.name as T "
           u"from dbo.syscolumns A, dbo.sysobjects B where (A.id=B.id) and "
           u"((A.xtype=167) or (A.xtype=231) or (A.xtype=99)) order by B.name"_s;
}

// --- Databases

std::vector<SqlDialect::Step> SqlDialect::createDatabase(const QString &database) const {
    // The collation ignores letter case but tells accents apart. Text columns made with
    // database_default take it over.
    return {{u"CREATE DATABASE %1 COLLATE Polish_CI_AS"_s.arg(bracketedName(database))}};
}

QStringList SqlDialect::dropDatabase(const QString &database) const {
    const QString name = bracketedName(database);
    // The order counts: the first statement throws out other connections and rolls back their
    // work, as a database in use can't be dropped. The connection that runs them must end up
    // outside this database.
    return {u"ALTER DATABASE %1 SET SINGLE_USER WITH ROLLBACK IMMEDIATE"_s.arg(name),
            u"DROP DATABASE "_s + name};
}

SqlDialect::Question SqlDialect::databaseNamed(const QString &database) const {
    // Unlike tableNamed this gives a row in either case; dbname is null when there is no such
    // database.
    return {u"select db_id(:Name) as dbname"_s, {{u"Name"_s, database}}};
}
