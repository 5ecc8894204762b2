/*
 * Renames and converts a users' column in the databases that hold its table, then lets what
 * depends on it follow. changeUserColumn finds the stored table, changeIn handles one database
 * through StoredColumn, and afterwards come the value list, the definitions of other registers
 * and, after the commit, the counters in REFS. The order matters: changeIn reads the value list by
 * the former name, so the list is renamed only when all databases are done.
 */
#include "main/user_definitions/user_columns.h"

#include "foundation/lib_general.h"
#include "foundation/sql_dialect.h"
#include "main/firms/stored_tables.h"
#include "main/user_definitions/joined_databases.h"
#include "main/user_definitions/value_lists.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/column_type.h"
#include "platform/dataset/field_value.h"
#include "tables/description/table_data.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/table_module.h"
#include "tables/transaction.h"
#include "tables/user_defined/converted_value.h"
#include "tables/user_defined/user_fields.h"

using namespace Qt::StringLiterals;

// A table without a description has no system columns here, so whatever it holds counts as the
// users' own.
bool isColumnOfSystem(const QString &table, const QString &column) {
    const tables::Table *described = tables::findTable(table);
    return described && std::ranges::any_of(tables::columnsOf(*described), [&](const tables::Field &own) {
               return tables::sameName(own.name, column);
           });
}

namespace {

constexpr int timeout = 300; // seconds: every row may have to be written

// One column of one database. It keeps the name it was made with, also after rename, so convert
// has to be called first.
class StoredColumn {
public:
    StoredColumn(const QString &database, const QString &table, const QString &key, const QString &name)
        : database(database), connection(joinedConnection(database)), tableName(table),
          table(u"dbo."_s + bracketed(table)), key(bracketed(key)), name(name) {}

    // Codes are the numbers of texts: a text is what people saw.
    void convert(const ChangedUserColumn::Form &form, const QStringList &codeTexts) {
        // All values are read and converted before the column is touched, so one that doesn't fit
        // raises the exception while this database still has its old column. Rows with NULL are
        // left out.
        const TFieldType type = rado::userFieldType(form.code);
        const auto stored =
            query(u"SELECT %1,%2 FROM %3 WHERE %2 IS NOT NULL"_s.arg(key, bracketed(name), table));
        stored->Open();
        // The select gives the key first and the column last, hence front and back here and in the
        // loop.
        const TFieldType formerType = stored->Fields().back()->DataType();
        std::vector<std::pair<Variant, Variant>> values; // by key
        for (const TDataSet &row : stored) {
            Variant value = row.Fields().back()->Value();
            // With the texts "a", "b", "c" a stored 2 becomes "c". A number without a text, such
            // as 3 or -1, goes on as a number. Codes are looked up only when the new type is a
            // text or memo.
            const bool isCode = formerType == TFieldType::SmallInt && (isTextType(type) || isMemoType(type));
            if (isCode && value.toInt() >= 0 && value.toInt() < codeTexts.size())
                value = codeTexts[value.toInt()];
            const auto converted = rado::convertedValue(formerType, value, type, form.size);
            if (!converted)
                Lib::RaiseException(
                    u"Pole \"%1\" zawiera wartość, która nie pasuje do nowego typu: %2 (%3)"_s.arg(
                        name, value.holds<QByteArray>() ? QString() : displayText(formerType, value, {}),
                        firmOfDatabase(database)));
            values.emplace_back(row.Fields().front()->Value(), *converted);
        }
        stored->Close();
        // If both types are stored in the same column type, the loop has merely checked the values
        // and nothing is written.
        if (columnTypeOf(formerType) != columnTypeOf(type)) // a text that is too short grows at the next open
            replace({.name = name, .type = type, .size = form.size}, values);
    }

    void rename(const QString &newName) {
        // The names stand within quoted literals, so an apostrophe is doubled. sp_rename takes the
        // new name literally: brackets would become part of it, while the former one is a path and
        // needs them.
        const auto quoted = [](QString text) { return text.replace(u'\'', u"''"_s); };
        connection.Execute(u"EXEC sp_rename N'%1.%2', N'%3', 'COLUMN'"_s.arg(
            quoted(table), quoted(bracketed(name)), quoted(newName)));
    }

private:
    std::unique_ptr<TADOQuery> query(const QString &sql) const {
        auto query = std::make_unique<TADOQuery>();
        query->SetConnection(&connection);
        query->CommandTimeout = timeout;
        query->SetSQL(sql);
        return query;
    }

    // Made anew: ALTER COLUMN would read a text by the server's language, and converts not every type.
    void replace(const SqlDialect::Column &column, const std::vector<std::pair<Variant, Variant>> &values) {
        // The default goes first, then the column, then it is added under the same name and filled
        // row by row. From the drop on, the values exist only in memory and in the open
        // transaction's undo.
        dropDefault();
        connection.Execute(u"ALTER TABLE %1 DROP COLUMN %2"_s.arg(table, bracketed(name)));
        for (const QString &statement : sqlDialect().addColumn(tableName, column))
            connection.Execute(statement);
        const auto update =
            query(u"UPDATE %1 SET %2=:Value WHERE %3=:Key"_s.arg(table, bracketed(name), key));
        for (const auto &[row, value] : values) {
            update->Parameters.ParamByName(u"Value").Value = value;
            update->Parameters.ParamByName(u"Key").Value = row;
            update->ExecSQL();
        }
    }

    // The server drops no column that a default hangs on.
    void dropDefault() {
        // cdefault holds the id of the default's constraint. object_id takes the bracketed name
        // with its owner, but C.name is compared with the bare one.
        const auto constraint = query(u"SELECT D.name FROM dbo.sysobjects D, dbo.syscolumns C "
                                      u"WHERE D.id=C.cdefault AND C.id=object_id(:Table) AND C.name=:Name"_s);
        constraint->Parameters.ParamByName(u"Table").Value = table;
        constraint->Parameters.ParamByName(u"Name").Value = name;
        constraint->Open();
        if (!constraint->IsEmpty())
            connection.Execute(u"ALTER TABLE %1 DROP CONSTRAINT %2"_s.arg(
                table, bracketed(constraint->Fields().front()->AsString())));
    }

    const QString database;
    // Not owned: the connection has to outlive this object and its queries.
    TADOConnection &connection;
    // tableName is bare, as addColumn gets it; table is bracketed and has its owner in front, for
    // the statements made here. key is bracketed, name is not.
    const QString tableName, table, key, name;
};

// A system column is never reported, which keeps changeIn from renaming or converting it.
bool hasUserColumn(const QStringList &columns, const QString &table, const QString &name) {
    return columns.contains(name, Qt::CaseInsensitive) && !isColumnOfSystem(table, name);
}

void changeIn(const QString &database, const ChangedUserColumn &change, const QString &table,
              const QString &key) {
    const QStringList columns = columnsIn(database, table);
    // Differences of case are no new name here: from "Kolor" to "KOLOR" the column would otherwise
    // clash with itself. The comparison before column.rename does heed case, so that such a change
    // is still carried out.
    const bool hasFormer = hasUserColumn(columns, table, change.former),
               isRenamed = change.former.compare(change.name, Qt::CaseInsensitive) != 0;
    if (hasFormer && isRenamed && columns.contains(change.name, Qt::CaseInsensitive))
        Lib::RaiseException(u"Nazwa musi być unikalna (%1)"_s.arg(change.name));
    // One that a deleted field has left is taken over.
    if (!hasFormer && !hasUserColumn(columns, table, change.name))
        return;
    // If just the new name exists, the column is converted and not renamed. The texts of codes are
    // still looked up by the former name, as the list hasn't been renamed yet.
    StoredColumn column(database, table, key, hasFormer ? change.former : change.name);
    if (change.form)
        column.convert(*change.form, valueList(table, change.former));
    if (hasFormer && change.former != change.name)
        column.rename(change.name);
}

// Gives those that have followed.
QStringList changeInOtherRegisters(const ChangedUserColumn &change, const QString &table) {
    QStringList changed;
    for (const RADOTable *other : tablesOfAllModules()) {
        const QString &outwardName = other->_OutTableName;
        // Passed over are components of other tables, those without an outward name, the register
        // where the change began, and names already done, as several modules may have a component
        // for one register.
        if (other->TableName.compare(table, Qt::CaseInsensitive) != 0 || outwardName.isEmpty() ||
            outwardName.compare(change.outwardTable, Qt::CaseInsensitive) == 0 ||
            changed.contains(outwardName))
            continue;
        SqlParameters values = {{u"Name"_s, change.name}};
        QString form;
        if (change.form) {
            form = u",[FIELDTYPE]=:Type,[SIZE]=:Size"_s;
            values.emplace_back(u"Type"_s, change.form->code);
            values.emplace_back(u"Size"_s, change.form->size);
        }
        values.emplace_back(u"Former"_s, change.former);
        values.emplace_back(u"Table"_s, outwardName);
        // A register counts as following only if a definition was really changed in it.
        if (changeRows(commonDatabase,
                       u"UPDATE USERFIELDS SET [FIELDNAME]=:Name%1 WHERE [FIELDNAME]=:Former AND "
                       u"[TABLENAME]=:Table AND [FIELDKIND]=0"_s.arg(form),
                       values) > 0)
            changed += outwardName;
    }
    return changed;
}

// Programs that have the registers open look at their counters, and take the new column. Firms without a
// counter have none open.
void tellOpenRegisters(const QString &table) {
    // Before the commit other programs could be led to read a column that is then taken back. The
    // table's name is captured by value for that later call.
    afterCommit(commonDatabase, [table] {
        changeUncounted(commonDatabase,
                        u"UPDATE REFS SET [X_LASTREF]=[X_LASTREF]+1 WHERE [X_TABLENAME]=:Name"_s,
                        {{u"Name"_s, table}});
    });
}

} // namespace

// The component of a users' table lives only while a firm is connected.
QString tableBehind(const QString &outwardName) {
    if (const RADOTable *found = RADOTable::FindTableByName(outwardName))
        return found->TableName;
    // NAME is put into capitals for the comparison, so the outward name has to be passed in
    // capitals.
    return selectValue(commonDatabase, u"SELECT [TABLENAME] FROM USERTABLES WHERE UPPER([NAME])=:Name"_s,
                       {{u"Name"_s, outwardName}})
        .toString();
}

QStringList changeUserColumn(const ChangedUserColumn &change) {
    const QString table = tableBehind(change.outwardTable);
    // An empty list comes back here as well as when no other register shows the column, so it
    // doesn't tell whether something was changed.
    if (table.isEmpty() || !sqlDialect().can.userDefinitions)
        return {};
    const RADOTable *component = RADOTable::FindTableByName(change.outwardTable);
    // Without a component the key can't be asked for, and X_I is taken.
    const QString key = component ? component->PrimaryKeyField : u"X_I"_s;
    for (const QString &database : databasesWith(table))
        changeIn(database, change, table, key);
    if (change.former != change.name && !isColumnOfSystem(table, change.former))
        renameValueList(table, change.former, change.name);
    const QStringList registers = changeInOtherRegisters(change, table);
    tellOpenRegisters(table);
    return registers;
}
