// Tables keep their own structure up to date: they make their table and its columns, and change and drop
// them.

#include "foundation/lib_codes.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "tables/description/create_sql.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_edit_support.h"
#include "tables/rows_by_sql.h"
#include "tables/steps_left_behind.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using namespace rado;

namespace {

// Makes, inspects, alters and drops a table, its columns, indexes and keys on the server.
// Questions go through askCatalogue, where a failed one counts as no answer. Changes leave by two
// ways: define runs the statements of the SQL dialect on the connection's session, and _ExecSQL
// sends finished SQL text. Before anything is sent, the methods check what the dialect can do, the
// table's own switches or what already exists. A change wrapped in succeeds reports failure as
// false, while the others let the error reach the caller.
bool canBeRebuilt() { return sqlDialect().can.structureChanges; }

// Pairs the xtype that syscolumns gives with a field type, so 167 becomes String. A code that is
// not listed ends as Unknown in FieldType.
constexpr std::pair<int, TFieldType> serverTypes[] = {
    {34, TFieldType::Graphic}, {35, TFieldType::Memo},        {52, TFieldType::SmallInt},
    {56, TFieldType::Integer}, {60, TFieldType::Currency},    {61, TFieldType::DateTime},
    {62, TFieldType::Float},   {99, TFieldType::WideMemo},    {104, TFieldType::Boolean},
    {167, TFieldType::String}, {231, TFieldType::WideString},
};

// What the server's catalogue says; none when it has no such row or can't be asked.
std::optional<Variant> askCatalogue(const QString &select, const SqlParameters &parameters, bool bin) {
    try {
        return findValue(WhichDatabase(bin), select, parameters);
    } catch (const Exception &) {
        return std::nullopt;
    }
}

std::optional<Variant> askAbout(const RADOTable &table, QStringView list, QStringView fact,
                                const QString &name) {
    // Fact and list become part of the SQL text and must be plain identifiers from this code; the
    // names of table and column travel as parameters. With xtype and syscolumns it reads "select
    // xtype from dbo.syscolumns where ...".
    return askCatalogue(
        u"select %1 from dbo.%2 where id=object_id(:TableName) and name=:Name"_s.arg(fact, list),
        {{u"TableName"_s, u"dbo."_s + bracketed(table.TableName)}, {u"Name"_s, name}}, table._Bin);
}

std::optional<Variant> askCatalogue(const SqlDialect::Question &question, bool bin) {
    return askCatalogue(question.sql, question.parameters, bin);
}

// As they stand: what looks like a parameter in the text of a trigger is none.
void define(const RADOTable &table, const QStringList &statements) {
    TADOConnection *connection = sqlConnection(table._Bin);
    if (!connection)
        throw DatabaseError(u"The database is not connected"_s);
    // Running an empty list would look like success, so it is made an error.
    if (statements.isEmpty())
        throw DatabaseError(u"The server has no column for such a field"_s);
    // They run in order, and the first that throws ends the loop; those before it have run by
    // then.
    for (const QString &statement : statements)
        connection->Session().execute(
            statement, {}, {.timeoutSeconds = table.CommandTimeout, .writes = &connection->Writes()});
}

// The change is pasted in as it stands, so callers bracket the names inside it themselves.
void alterTable(RADOTable &table, const QString &change) {
    table._ExecSQL(u"ALTER TABLE %1 %2"_s.arg(bracketed(table.TableName), change));
}

// Only whole numbers and Booleans are ever NOT NULL.
bool mayRefuseNull(TFieldType type) {
    return type == TFieldType::SmallInt || type == TFieldType::Integer || type == TFieldType::Boolean;
}

// A caller's isNull=false holds only for types that may refuse null. For a String, false || !false
// still gives a nullable column; for an Integer, false || !true gives NOT NULL.
SqlDialect::Column columnOf(const QString &name, TFieldType type, int size, bool isNull, int defaultValue) {
    return {.name = name,
            .type = type,
            .size = size,
            .isNull = isNull || !mayRefuseNull(type),
            .defaultValue = QString::number(defaultValue)};
}

// The key is X_I, and only X_I may be numbered by the server.
std::vector<tables::Field> columnsOf(const RADOTable &table, const TField *runningNumber) {
    using tables::Type;
    std::vector<tables::Field> columns;
    for (const TField *field : table.Fields()) {
        const auto type = columnTypeOfField(field->DataType());
        // A null runningNumber excludes nothing. Fields without a matching column type are passed
        // over silently, so the table is made without them.
        if (!isOwnData(*field) || field->FieldName.isEmpty() || field == runningNumber || !type)
            continue;
        const bool isKey = field->FieldName == u"X_I";
        // A field that breaks the key rule is left out, not reported: X_I of a text type gets no
        // column, and neither does an identity under another name.
        if (isKey ? *type == Type::identity || *type == Type::integer : *type != Type::identity)
            columns.push_back({.name = field->FieldName, .type = *type, .size = field->Size});
    }
    return columns;
}

// They are rules, not only speed: no two programs may make the same counter or lock.
QString uniqueIndexes(const RADOTable &table) {
    // Stays empty for a table without a description. An index on "A;B" is added only if the table
    // has both fields, as the server would refuse one that names a missing column. Each statement
    // brings its own leading line break, so the result can be appended directly.
    QString statements;
    if (const tables::Table *described = tables::findTable(table.TableName))
        for (const tables::Index &index : described->indexes)
            if (index.unique && std::ranges::all_of(index.columns.split(u';'),
                                                    [&](QStringView name) { return table.FindField(name); }))
                statements += u"\r\n"_s + tables::createIndex(table.TableName, index);
    return statements;
}

void noteNewLength(const RADOTable &table, const QString &fieldName, int length) {
    // Case doesn't matter, and only the first TFL::nameLength characters of the wanted name count,
    // so a longer name still matches its shortened entry.
    const auto sameName = [](const QString &listed, const QString &name) {
        return Lib::PLUpperCase(listed) == Lib::PLUpperCase(name.left(TFL::nameLength));
    };
    // The program's own list of lengths must follow the server after a column has changed. Only
    // the first match is updated, and a column that is not listed is not added.
    for (TFL &entry : table._Bin ? FLBin : FLDaneX)
        if (sameName(entry.TableName, table.TableName) && sameName(entry.FieldName, fieldName)) {
            entry.FieldLength = length;
            return;
        }
}

} // namespace

// Force overrides both switches; without it either one is enough to forbid the change.
bool RADOTable::mayChangeStructure(bool Force) const { return Force || (!NoCreate && !NoLocalCreate); }

void RADOTable::_ExecSQL(const QString &Query) {
    changeUncounted(databaseOf(*this), Query, {}, CommandTimeout);
}

// --- Tables

bool RADOTable::CreateTable(bool Force) {
    // False also means that the table was there already, so it is no proof of an error.
    if (!mayChangeStructure(Force) || TableExists())
        return false;
    Close();
    const auto columns = tables::definitions(columnsOf(*this, LpFieldCreated ? FindField(u"Lp") : nullptr));
    QStringList statements = sqlDialect().createTable(TableName, columns);
    // Joined into one element, the table and its unique indexes go to the server in a single call
    // of define.
    if (sqlDialect().can.indexes)
        statements = {statements.join(u"\r\n") + uniqueIndexes(*this)};
    return succeeds([&] { define(*this, statements); });
}

bool RADOTable::DropTable() {
    if (!canBeRebuilt() || !TableExists())
        return false;
    _ExecSQL(u"DROP TABLE "_s + bracketed(TableName));
    return true;
}

// Drops nothing and doesn't make the table itself. It forces CreateField on each data field with
// an empty Origin, and columns that exist already are passed over there.
void RADOTable::RecreateTable() {
    for (const TField *field : Fields())
        if (field->FieldKind == TFieldKind::Data && field->Origin.isEmpty())
            CreateField(field->FieldName, field->DataType(), field->Size, false, 0, true);
}

// --- What a column is like

bool RADOTable::FieldExists(const QString &FieldName, bool ForceBin) {
    // ForceBin can only switch to the Bin database; false leaves the choice to the table's _Bin. A
    // question that fails reads as "no such column".
    return askCatalogue(sqlDialect().columnNamed(TableName, FieldName), ForceBin || _Bin).has_value();
}

TFieldType RADOTable::FieldType(const QString &FieldName) {
    if (!canBeRebuilt() || !mayChangeStructure())
        return TFieldType::Unknown;
    // A missing column gives 0, which serverTypes doesn't list, so it ends as Unknown too.
    const int code = askAbout(*this, u"syscolumns", u"xtype", FieldName).value_or(0).toInt();
    const auto *found = std::ranges::find(serverTypes, code, &std::pair<int, TFieldType>::first);
    return found == std::end(serverTypes) ? TFieldType::Unknown : found->second;
}

int RADOTable::FieldLength(const QString &FieldName) {
    const TField *field = FindField(FieldName);
    const int size = field ? field->Size : 0;
    // The server's answer wins over the declared size: declared 40 and 60 on the server gives 60.
    // When structure changes are switched off or no answer comes, it stays 40, or 0 for an unknown
    // field.
    return mayChangeStructure()
               ? askCatalogue(sqlDialect().lengthOf(TableName, FieldName), _Bin).value_or(size).toInt()
               : size;
}

QString RADOTable::FieldCollation(const QString &FieldName) {
    return canBeRebuilt()
               ? askAbout(*this, u"syscolumns", u"collation", FieldName).value_or(Variant()).toString()
               : QString();
}

// --- Changing columns

bool RADOTable::CreateField(const QString &FieldName, TFieldType FieldType, int Size, bool IsNull,
                            int Default, bool Force) {
    if (!mayChangeStructure(Force) || FieldExists(FieldName, false))
        return false;
    const auto column = columnOf(FieldName, FieldType, Size, IsNull, Default);
    // FieldCreateError is what tells a failed attempt from a column that was already there or a
    // change that was not allowed, as all of them return false.
    if (!succeeds([&] { define(*this, sqlDialect().addColumn(TableName, column)); })) {
        FieldCreateError = true;
        return false;
    }
    if (CRCRestricted)
        CRCNeedGen = FieldName != u"X_CRC";
    return true;
}

bool RADOTable::AlterField(const QString &FieldName, TFieldType FieldType, int Size, bool IsNull, int Default,
                           bool Force) {
    // Every server makes a text longer: a coded one would have no room in its column.
    const bool isPossible = sqlDialect().can.alterColumns || isTextType(FieldType);
    if (!isPossible || !mayChangeStructure(Force) || !FieldExists(FieldName, false))
        return false;
    // Only defined here. It runs inside succeeds below, so an error in either step becomes a false
    // result.
    const auto alter = [&] {
        // The server changes no column that a default hangs on.
        if (FieldType == TFieldType::SmallInt || FieldType == TFieldType::Integer ||
            FieldType == TFieldType::Float)
            DropFieldDefault(FieldName, false);
        const auto column = columnOf(FieldName, FieldType, Size, IsNull, Default);
        define(*this, sqlDialect().alterColumn(TableName, column));
    };
    // AutoInc and Graphic are turned down before alter is called, so their column is not touched.
    if (FieldType == TFieldType::AutoInc || FieldType == TFieldType::Graphic || !succeeds(alter)) {
        FieldCreateError = true;
        return false;
    }
    // Only after the server has accepted the change, or the list would hold a length that the
    // column doesn't have.
    if (isTextType(FieldType) || FieldType == TFieldType::Bytes)
        noteNewLength(*this, FieldName, Size);
    return true;
}

bool RADOTable::DropFieldDefault(const QString &FieldName, bool Force) {
    if (!canBeRebuilt() || !mayChangeStructure(Force))
        return false;
    const auto id = askAbout(*this, u"syscolumns", u"cdefault", FieldName);
    // No answer gives false, but an id of 0 means that the column has no default, and that counts
    // as done: true without sending anything.
    if (!id || id->toInt() == 0)
        return id.has_value();
    // DROP CONSTRAINT needs a name, while syscolumns holds only the id of the default.
    const auto name = askCatalogue(u"select name from dbo.sysobjects where id=:Id"_s, {{u"Id"_s, *id}}, _Bin);
    if (name)
        alterTable(*this, u"DROP CONSTRAINT "_s + bracketed(name->toString()));
    return name.has_value();
}

bool RADOTable::DropField(const QString &FieldName, bool Force) {
    if (!canBeRebuilt() || !mayChangeStructure(Force) || !FieldExists(FieldName, false))
        return false;
    // The default has to go first, because the server refuses to drop a column that a constraint
    // still depends on.
    DropFieldDefault(FieldName, Force);
    alterTable(*this, u"DROP COLUMN "_s + bracketed(FieldName));
    return true;
}

void RADOTable::DropSystemFields() {
    // X_F6 stands for the whole group: without it none of the stamp columns is looked at.
    // DropField skips those that are missing.
    if (FieldExists(u"X_F6"_s, false))
        for (const tables::Field &stamp : tables::stampColumns)
            DropField(stamp.name.toString(), false);
}

// --- Indexes and keys

bool RADOTable::IndexExists(const QString &IndexName) {
    // Where the dialect has no indexes the answer is yes, which keeps CreateIndex from trying to
    // build one.
    return !sqlDialect().can.indexes || askAbout(*this, u"sysindexes", u"name", IndexName).has_value();
}

// The library leaves indexes to the program: building one can keep a host waiting for minutes.
void RADOTable::CreateIndex(const QString &IndexName, bool Unique, const QString &IndexFieldNames,
                            const QString &InclFields) {
    if (mainDLL || !mayChangeStructure() || IndexExists(IndexName))
        return;
    const QString create =
        tables::createIndex(TableName, {.name = IndexName, .columns = IndexFieldNames, .unique = Unique});
    // InclFields goes in unchanged, so it must already be a list that SQL understands, such as
    // [A],[B].
    _ExecSQL(InclFields.isEmpty() ? create : create + u" INCLUDE(%1)"_s.arg(InclFields));
}

bool RADOTable::DropIndex(const QString &IndexName) {
    return canBeRebuilt() && mayChangeStructure() && IndexExists(IndexName) && succeeds([&] {
               _ExecSQL(u"DROP INDEX %1 ON %2"_s.arg(bracketed(IndexName), bracketed(TableName)));
           });
}

bool RADOTable::DropPrimaryKey() {
    if (!canBeRebuilt() || !mayChangeStructure())
        return false;
    // In sysindexes indid 1 is the clustered index, which bears the name of the key constraint
    // when the primary key is clustered. Without such a row nothing is sent and the result is
    // false.
    const auto name =
        askCatalogue(u"select name from dbo.sysindexes where id=object_id(:TableName) and indid=1"_s,
                     {{u"TableName"_s, bracketed(TableName)}}, _Bin);
    return name && succeeds([&] { alterTable(*this, u"DROP CONSTRAINT "_s + bracketed(name->toString())); });
}

bool RADOTable::AddPrimaryKey(const QString &FieldName) {
    if (!canBeRebuilt() || !mayChangeStructure())
        return false;
    // Constraint names must be unique within their schema, hence the random ending: a table Orders
    // gets PK__ORDERS__ and that ending.
    const QString name = u"PK__%1__%2"_s.arg(TableName.toUpper(), RandomStringDec());
    return succeeds(
        [&] { alterTable(*this, u"ADD CONSTRAINT %1 PRIMARY KEY (%2)"_s.arg(bracketed(name), FieldName)); });
}
