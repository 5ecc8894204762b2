#include "main/local_tables.h"

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "main/connected_definitions.h"
#include "main/data.h"
#include "main/firms/current_firm.h"
#include "main/kept_for_company.h"
#include "main/local_copy.h"
#include "platform/system/finally.h"
#include "tables/description/create_sql.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

constexpr QStringView ownDefinitions = u"LocalDef", ownRights = u"LocalRights";

KeptForCompany<std::optional<bool>> connectedWithOwn;

// By its description where it has one: the component that comes first may show a few columns and no key.
bool createEmpty(RADOTable &table) {
    const tables::Table *described = tables::findTable(table.TableName);
    if (!described)
        return table.CreateTable(true);
    table.Close();
    QStringList statements = {tables::createTable(*described)};
    for (const tables::Index &index : described->indexes)
        statements += tables::createIndex(table.TableName, index);
    table._ExecSQL(statements.join(u"\r\n"_s));
    return true;
}

auto columnsOf(const RADOTable &table, bool common) {
    return selectRows(WhichDatabase(common), u"SELECT * FROM %1 WHERE 0=1"_s.arg(bracketed(table.TableName)))
        ->FieldDefs;
}

// Every column of the common table: also the stamps, which checksums cover, and those that users added.
void copyRows(RADOTable &table) {
    const QString name = bracketed(table.TableName);
    QStringList columns;
    for (const TFieldDef &column : columnsOf(table, true)) {
        const bool isImage = column.DataType == TFieldType::Blob; // as the server reports checksums too
        table.CreateField(column.Name, isImage ? TFieldType::Graphic : column.DataType, column.Size, true, 0,
                          true);
        columns += bracketed(column.Name);
    }
    const QString copy = u"INSERT INTO %1 (%2) SELECT %2 FROM %3.dbo.%1"_s.arg(
        name, columns.join(u','), bracketed(commonDatabaseName()));
    if (std::ranges::count(columnsOf(table, false), TFieldType::AutoInc, &TFieldDef::DataType) == 0) {
        changeRows(copy);
        return;
    }
    const auto allowIdentity = [&](QStringView state) {
        changeRows(u"SET IDENTITY_INSERT %1 %2"_s.arg(name, state));
    };
    allowIdentity(u"ON");
    const Finally forbidAgain([&] { allowIdentity(u"OFF"); });
    changeRows(copy);
}

bool createAndFill(RADOTable &table) {
    if (!createEmpty(table))
        return false;
    try {
        if (TableExists(table.TableName, commonDatabase))
            copyRows(table);
    } catch (const Exception &) {
        table.DropTable(); // an empty table would pass for the copy from now on
        throw;
    }
    return true;
}

} // namespace

// In one transaction, so that no other program finds the table empty, not even when this one is killed.
bool makeLocalCopy(RADOTable &table) {
    if (NoCreate || table.TableExists())
        return false;
    bool made = false;
    try {
        inTransaction(companyDatabase, [&] { made = createAndFill(table); });
    } catch (const Exception &) {
        if (!table.TableExists()) // else another program has made it at the same moment
            throw;
    }
    return made;
}

bool LocalTables::firmKeeps(QStringView column) const { return firmValue(mainFirmaIde, column).toBool(); }

bool LocalTables::firmKeepsOwnDefinitions() const { return firmKeeps(ownDefinitions); }

void refuseFormerDefinitions() {
    const std::optional<bool> own = *connectedWithOwn;
    if (own && *own != DM->firmKeepsOwnDefinitions())
        throw Exception(u"Firma nalicza teraz według innych definicji: połącz się z nią ponownie"_s);
}

void LocalTables::closeCommonDefinitions() {
    connectedWithOwn->emplace(firmKeepsOwnDefinitions());
    if (!firmKeepsOwnDefinitions())
        return;
    for (RADOTable *table : tablesOfAllModules())
        if (table->Localized && table->_Bin)
            table->Close();
}

void LocalTables::copyAllDefinitions() {
    if (!firmKeepsOwnDefinitions())
        return;
    const auto stored = selectRows(u"SELECT [name] FROM sysobjects WHERE [type]='U'"_s);
    QSet<QString> there;
    for (const TDataSet &row : stored)
        there += row.Fields().front()->AsString().toUpper();
    for (RADOTable *table : tablesOfAllModules()) {
        const tables::Table *described = tables::findTable(table->TableName);
        const bool isDefinition = described && described->database == tables::Database::either;
        if (isDefinition && table->BeforeOpen && !table->Active() &&
            !there.contains(table->TableName.toUpper()))
            table->BeforeOpen(*table);
    }
}

// While the firm is being changed, its database isn't there yet.
bool LocalTables::connectedFirmKeeps(QStringView column) const {
    return mainDaneXConnection && mainDaneXConnection->Connected() && mainFirmaIde == LastConnectedIde &&
           firmKeeps(column);
}

bool LocalTables::place(RADOTable &table, QStringView column) {
    const bool local = connectedFirmKeeps(column);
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
            DataSet.NoLocalCreate = !ForceCreate && !DataSet.CheckVer(false);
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
