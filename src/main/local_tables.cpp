#include "main/local_tables.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/system/finally.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr QStringView ownDefinitions = u"LocalDef", ownRights = u"LocalRights";

// Every column of the common table: also the stamps, which checksums cover, and those that users added.
void copyRows(RADOTable &table) {
    const QString name = bracketed(table.TableName);
    const auto common = ParseSQL(u"SELECT * FROM %1 WHERE 0=1"_s.arg(name), true, 60);
    QStringList columns;
    for (const TFieldDef &column : common->FieldDefs) {
        table.CreateField(column.Name, column.DataType, column.Size, true, 0, true);
        columns += bracketed(column.Name);
    }
    const QString copy = u"INSERT INTO %1 (%2) SELECT %2 FROM %3.dbo.%1"_s.arg(
        name, columns.join(u','), bracketed(commonDatabaseName()));
    const TField *key = table.FindField(table.PrimaryKeyField);
    if (!key || key->DataType() != TFieldType::AutoInc) {
        ExecQuery(copy, false, 60);
        return;
    }
    const auto allowIdentity = [&](QStringView state) {
        ExecQuery(u"SET IDENTITY_INSERT %1 %2"_s.arg(name, state), false, 60);
    };
    allowIdentity(u"ON");
    const Finally forbidAgain([&] { allowIdentity(u"OFF"); });
    ExecQuery(copy, false, 60);
}

bool makeLocalCopy(RADOTable &table) {
    if (NoCreate || !table.CreateTable(true))
        return false;
    try {
        if (TableExists(table.TableName, true))
            copyRows(table);
    } catch (const Exception &) {
        table.DropTable(); // an empty table would pass for the copy from now on
        throw;
    }
    return true;
}

} // namespace

bool LocalTables::firmKeeps(QStringView column) const {
    return FirmT->Active() && FirmT->FieldByName(column).AsBoolean();
}

bool LocalTables::place(RADOTable &table, QStringView column) {
    const bool local = firmKeeps(column) && mainDaneXConnection && mainDaneXConnection->Connected() &&
                       FirmT->FieldByName(u"X_I").AsInteger() == LastConnectedIde;
    table._Bin = !local;
    table.takeConnection();
    return local && makeLocalCopy(table);
}

bool LocalTables::MakeLocalTable(RADOTable &DataSet, RADOTable *FT) {
    DataSet.Localized = true;
    const bool masterCopied = FT && MakeLocalTable(*FT);
    const bool copied = place(DataSet, ownDefinitions);
    if (!DataSet._Bin) {
        if (!NoCreate)
            DataSet.NoLocalCreate = !DataSet.CheckVer(false);
        if (!DataSet.Active())
            DataSet.AddSystemFields();
    }
    return copied || masterCopied;
}

bool LocalTables::MakeLocalRTable(RADOTable &DataSet) { return place(DataSet, ownRights); }

QString LocalTables::LocalizeCaption(const QString &ACaption, int Mode) const {
    const QString marker = u" (LOKALNE)"_s;
    const bool marked = (Mode == 0 && firmKeeps(ownDefinitions)) || (Mode == 1 && firmKeeps(ownRights));
    return ACaption.left(ACaption.indexOf(marker)) + (marked ? marker : QString());
}
