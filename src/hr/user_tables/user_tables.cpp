#include "hr/user_tables/user_tables.h"

#include "foundation/lib_text.h"
#include "main/data.h"
#include "main/r_data.h"
#include "main/user_definitions/user_table_names.h"
#include "personnel/personnel_module.h"
#include "tables/description/declared_fields.h"
#include "tables/description/table_data.h"
#include "tables/record_masters.h"

using namespace Qt::StringLiterals;

namespace {

using tables::Type;

// KIND of USERTABLES: what a table of a user's hangs on.
enum UserTableKind { dictionary, basicData, employmentData, workSettlement, detailOfTable, mainWindow };

constexpr tables::Field ownColumns[] = {
    {.name = u"X_P", .type = Type::integer, .defaultValue = u"0"},
    {.name = u"X_F6", .type = Type::smallint, .defaultValue = u"0"},
    {.name = u"X_F7", .type = Type::smallint, .defaultValue = u"0"},
};

QStringView linkColumnOf(int kind) {
    switch (kind) {
    case basicData:
    case employmentData:
        return u"X_IPracownik";
    case workSettlement:
        return u"X_IZatrudnienie";
    case detailOfTable:
        return u"X_IMaster";
    default:
        return {};
    }
}

QString componentPrefix() { return userTablePrefix + DM->UserTablesT[u"X_I"].AsString() + u'_'; }
int kindInDefinition() { return DM->UserTablesT[u"KIND"].AsInteger(); }

TDataSource *sourceOf(const RADOTable &table) {
    for (const TDataModule *module : TDataModule::all())
        for (int i = 0; i < module->ComponentCount(); ++i)
            if (auto *source = dynamic_cast<TDataSource *>(module->Components(i));
                source && source->DataSet() == &table)
                return source;
    return nullptr;
}

void linkBy(RADOTable &table, TDataSource *source, const QString &masterField, QStringView column) {
    table.MasterFields = masterField;
    table.DetailFields = column.toString();
    table.SetMasterSource(source);
}

void renewFilter(RADOTable &table) {
    const QString filter = DM->UserTablesT[u"PFILTER"].AsString();
    if (filter.isEmpty())
        return;
    const QString former = std::exchange(table.PFilter, table.ParseUserObject(filter));
    if (table.Active() && table.PFilter != former) // a common table stays open over a change of firm
        table.ForceReopen();
}

void completeInDatabase(RADOTable &table) {
    table.CreateTable(true);
    for (const tables::Field &column : ownColumns)
        table.CreateField(column.name.toString(), fieldTypeOf(column.type), 0, false, 0, false);
    if (const QStringView link = linkColumnOf(kindInDefinition()); !link.isEmpty())
        table.CreateField(link.toString(), TFieldType::Integer, 0, true, 0, false);
}

} // namespace

void UserTables::CreateUserTable() {
    if (!PDM) // a host has freed it; without their master its details would show everybody's rows
        return;
    const RADOTable &definition = *DM->UserTablesT;
    const QString name = componentPrefix() + definition[u"TABLENAME"].AsString();
    auto *table = dynamic_cast<RADOTable *>(FindComponent(name));
    std::unique_ptr<RADOTable> made; // goes again when its definition turns out to be faulty
    // One of another kind lacks the column of its new link.
    if (!table || table->DetailFields != linkColumnOf(kindInDefinition())) {
        if (isNameOfRegister(definition[u"NAME"].AsString()))
            return;
        dropFormerComponent();
        made = newTable(name);
        table = made.get();
    }
    renewFilter(*table);
    if (!table->MasterTable()) // also after a host has made the master's module anew
        linkToMaster(*table);
    completeInDatabase(*table);
    if (made.release())
        for (const WaitingDetail &detail : std::exchange(withoutMaster, {}))
            if (detail.table)
                linkToNamedMaster(*detail.table, detail.master);
}

// A definition was given another table in the database or another kind: its outward name must not lead to the
// old component, and the details wait for the new one.
void UserTables::dropFormerComponent() {
    const QString prefix = componentPrefix();
    for (int i = ComponentCount() - 1; i >= 0; --i)
        if (auto *former = dynamic_cast<RADOTable *>(Components(i));
            former && former->Name.startsWith(prefix)) {
            for (const TMasterDetail &detail : former->MasterDetail)
                withoutMaster.push_back({detail.DTable, former->_OutTableName});
            delete former;
        }
}

std::unique_ptr<RADOTable> UserTables::newTable(const QString &name) {
    const RADOTable &definition = *DM->UserTablesT;
    auto table = std::make_unique<RADOTable>(this);
    table->Name = name;
    table->TableName = definition[u"TABLENAME"].AsString();
    table->_OutTableName = Lib::PLUpperCase(definition[u"NAME"].AsString());
    table->_Bin = definition[u"BIN"].AsBoolean();
    table->_AutoTransact = definition[u"AUTO"].AsBoolean();
    table->LockType = definition[u"READONLY"].AsBoolean() ? TLockType::ReadOnly : TLockType::Optimistic;

    declareField(*table, {.name = u"X_I", .type = table->_AutoTransact ? Type::integer : Type::identity});
    for (const tables::Field &column : ownColumns)
        declareField(*table, column);
    QStringList order;
    if (const QStringView link = linkColumnOf(kindInDefinition()); !link.isEmpty()) {
        declareField(*table, {.name = link, .type = Type::integer});
        order += link.toString();
    }
    if (const QString further = definition[u"ORDER"].AsString().remove(u'[').remove(u']'); !further.isEmpty())
        order += further;
    table->IndexFieldNames = order.join(u';');
    RegisterTableOfUser(table->_OutTableName);
    // Until the user's rights are applied anew, which a connection to a firm does last.
    TRDM::withholdRights({table.get()});
    return table;
}

// --- The master

void UserTables::linkToMaster(RADOTable &table) {
    const int kind = kindInDefinition();
    if (kind == detailOfTable)
        return linkToNamedMaster(table, DM->UserTablesT[u"MASTERTABLE"].AsString());
    if (const QStringView link = linkColumnOf(kind); !link.isEmpty())
        linkBy(table, kind == workSettlement ? PDM->ZatrS : PDM->PracownikS, u"X_I"_s, link);
}

void UserTables::linkToNamedMaster(RADOTable &table, const QString &master) {
    const QStringView link = linkColumnOf(detailOfTable);
    RADOTable *masterTable = RADOTable::FindTableByName(master);
    if (hangsOn(masterTable, table)) // in a circle they would wait for each other for ever
        masterTable = nullptr;
    if (TDataSource *source = masterTable ? sourceOf(*masterTable) : nullptr) {
        table._CustomMasterDetail = true;
        const QString &otherKey = masterTable->SecondaryIdeField;
        return linkBy(table, source, otherKey.isEmpty() ? u"X_I"_s : otherKey, link);
    }
    const QString name = u"MasterTable_"_s + table.TableName;
    auto *source = dynamic_cast<TDataSource *>(FindComponent(name));
    if (!source) {
        source = new TDataSource(this);
        source->Name = name;
    }
    source->SetDataSet(masterTable);
    linkBy(table, source, u"X_I"_s, link);
    if (!masterTable)
        withoutMaster.push_back({&table, master});
}
