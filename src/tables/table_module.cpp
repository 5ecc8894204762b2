#include "tables/table_module.h"

#include "foundation/rx_memory_data.h"
#include "foundation/sql_helpers.h"
#include "tables/description/component_data.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

const tables::Module &listNamed(QStringView name) {
    const tables::Module *list = tables::findModule(name);
    if (!list)
        throw Exception(u"No list of components for the module %1"_s.arg(name));
    return *list;
}

template <typename T>
T *create(TComponent *module, QStringView name) {
    auto *component = new T(module);
    component->Name = name.toString();
    return component;
}

template <typename T>
T *find(const TComponent &module, QStringView name) {
    auto *component = dynamic_cast<T *>(module.FindComponent(name));
    if (!component)
        throw Exception(u"The module %1 has no component %2"_s.arg(module.Name, name));
    return component;
}

std::vector<TableModule *> livingModules() {
    std::vector<TableModule *> modules;
    for (TDataModule *module : TDataModule::all())
        if (auto *withList = dynamic_cast<TableModule *>(module))
            modules.push_back(withList);
    return modules;
}

void setRows(RADOTable &table, const tables::Component &row) {
    table.TableName = row.table.toString();
    table._Bin = tables::databaseOf(row) != tables::Database::company;
    table.IndexFieldNames = row.order.toString();
    table.PFilter = row.filter.toString();
    table.SetSQL(row.sql.toString());
    table.SecondaryIdeField = row.secondaryKey.toString();
    if (row.master.source.isEmpty())
        return;
    table.MasterFields = row.master.field.toString();
    table.DetailFields = row.master.column.toString();
    table._CustomMasterDetail = row.master.custom;
    table.HandlersWait = row.master.handlersWait;
}

void setSwitches(RADOTable &table, const tables::Component &row) {
    table._OutTableName = row.outwardName.toString();
    table._Details = row.details.toString();
    table.LockType = row.readOnly ? TLockType::ReadOnly
                     : row.batch  ? TLockType::BatchOptimistic
                                  : TLockType::Optimistic;
    table._RefreshEnabled = row.refresh;
    table._AutoTransact = row.autoTransact;
    table._BeforeDeleteConfirmation = row.confirmDelete;
    table._BeforePostConfirmation = row.confirmPost;
    table._BeforeEditConfirmation = row.confirmEdit;
    table._BeforeCancelConfirmation = row.confirmCancel;
    table.AutoCalcFields = row.autoCalcFields;
    table.NoLpField = !row.lineNumbers;
    table.CommandTimeout = row.timeOut;
    if (const tables::Table *stored = tables::findTable(row.table))
        table.AutoSystemFields = stored->stamps;
}

// A parameter takes the type of the column that the filter compares it with. Without one a day given as a
// plain number would be read by the server's own count of days, which is two days off.
void declareFilterParameters(RADOTable &table) {
    static const QRegularExpression comparison(uR"(\[([^\]]+)\]\s*[<>=]+\s*:(\w+))"_s);
    const tables::Table *stored = tables::findTable(table.TableName);
    if (!stored || !table.PFilter.contains(u':'))
        return;
    const std::vector<tables::Field> columns = tables::columnsOf(*stored);
    for (const QRegularExpressionMatch &match : comparison.globalMatch(table.PFilter)) {
        const tables::Field *column = tables::findField(columns, match.captured(1));
        if (column && !table.Parameters.FindParam(match.captured(2)))
            table.Parameters.CreateParameter(match.captured(2), fieldTypeOf(column->type));
    }
}

} // namespace

TableModule::TableModule(QStringView listName) : list(listNamed(listName)) {
    Name = list.name.toString();
    createTables();
    createMemoryTables();
    createQueries();
    connectQueries();
    for (const TableModule *other : livingModules()) {
        linkTo(*other);
        if (other != this)
            other->linkTo(*this);
    }
}

RADOTable *TableModule::table(QStringView name) const { return find<RADOTable>(*this, name); }
// One that is named after its table is made for whoever asks first.
TDataSource *TableModule::source(QStringView name) const {
    if (!FindComponent(name)) {
        RADOTable *const over = table(tables::tableOfSource(name));
        create<TDataSource>(over->Owner(), name)->SetDataSet(over);
    }
    return find<TDataSource>(*this, name);
}
TADOQuery *TableModule::query(QStringView name) const { return find<TADOQuery>(*this, name); }
TRxMemoryData *TableModule::memoryTable(QStringView name) const { return find<TRxMemoryData>(*this, name); }

void TableModule::createTables() {
    for (const tables::Component *row : tables::componentsOf(list)) {
        auto *table = create<RADOTable>(this, row->name);
        setRows(*table, *row);
        setSwitches(*table, *row);
        if (!row->source.isEmpty())
            create<TDataSource>(this, row->source)->SetDataSet(table);
        if (const tables::Found master = tables::findSource(list, row->master.source))
            links.push_back({.from = table,
                             .module = master.module,
                             .target = row->master.source.sliced(row->master.source.indexOf(u'.') + 1)});
        for (const QStringView name : row->master.steers)
            if (const tables::Found other = tables::findComponent(list, name))
                links.push_back(
                    {.from = table, .module = other.module, .target = other.component->name, .steers = true});
        for (const tables::Field &field : tables::fieldsOf(list, *row)) {
            declareField(*table, field);
            noteLookup(*table, field);
        }
        declareFilterParameters(*table);
        if (!row->secondaryKey.isEmpty() && !table->FindField(u"X_I"))
            table->PrimaryKeyField = table->SecondaryIdeField;
    }
}

void TableModule::noteLookup(TDataSet &from, const tables::Field &field) {
    if (const tables::Found shown = tables::findComponent(list, field.lookup.component))
        links.push_back({&from, field.name, shown.module, shown.component->name});
}

void TableModule::createMemoryTables() {
    for (const tables::MemoryTable &row : list.memoryTables) {
        auto *table = create<TRxMemoryData>(this, row.name);
        for (const tables::Field &field : tables::writtenOut(row.fields)) {
            declareField(*table, field);
            noteLookup(*table, field);
        }
    }
}

void TableModule::createQueries() {
    for (const tables::Query *row : tables::queriesOf(list)) {
        auto *query = create<TADOQuery>(this, row->name);
        query->LockType = row->readOnly ? TLockType::ReadOnly : TLockType::Optimistic;
        query->CommandTimeout = row->timeOut;
        query->SetSQL(row->sql.toString());
        for (const tables::Field &parameter : tables::writtenOut(row->parameters)) {
            if (TParam *inText = query->Parameters.FindParam(parameter.name))
                inText->DataType = fieldTypeOf(parameter.type);
            else
                query->Parameters.CreateParameter(parameter.name.toString(), fieldTypeOf(parameter.type));
        }
    }
}

void TableModule::connectQueries() const {
    for (const tables::Query *row : tables::queriesOf(list))
        query(row->name)->SetConnection(sqlConnection(row->database != tables::Database::company));
}

void TableModule::connectAllQueries() {
    for (const TableModule *module : livingModules())
        module->connectQueries();
}

void TableModule::linkTo(const TableModule &other) const {
    for (const Link &link : links) {
        if (link.module != &other.list || !link.from)
            continue;
        if (link.steers)
            static_cast<RADOTable &>(*link.from).Steer(*other.table(link.target));
        else if (link.field.isEmpty())
            static_cast<RADOTable &>(*link.from).SetMasterSource(other.source(link.target));
        else if (TField *field = link.from->FindField(link.field))
            field->LookupDataSet = other.table(link.target);
    }
}

std::vector<RADOTable *> tablesOfAllModules() {
    std::vector<RADOTable *> found;
    for (const TDataModule *module : TDataModule::all())
        for (int i = 0; i < module->ComponentCount(); ++i)
            if (auto *table = dynamic_cast<RADOTable *>(module->Components(i)))
                found.push_back(table);
    return found;
}

void throwMissingModule() { throw Exception(u"Brak modułu danych"_s); }
