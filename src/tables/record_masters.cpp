#include "tables/record_masters.h"

#include "platform/dataset/data_source.h"
#include "tables/rado_statements.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace {

constexpr size_t mostMasterLevels = 4;

struct MasterRow {
    RADOTable *table = nullptr;
    int key = 0, second = 0;
};

MasterRow masterRowOf(const RADOTable &table, int key) {
    const TDataSource *virtualLink = table.VirtualMasterSource;
    RADOTable *master = virtualLink ? dynamic_cast<RADOTable *>(virtualLink->DataSet()) : table.MasterTable();
    if (!master)
        return {};
    const bool hasSecond = virtualLink && !table.VirtualDetail2Field.isEmpty();
    const auto row =
        ParseSQL(u"SELECT %1 AS [Master], %2 AS [Second] FROM %3 WITH (NOLOCK) WHERE %4=:Key"_s.arg(
                     bracketed(virtualLink ? table.VirtualDetailField : table.DetailFields),
                     hasSecond ? bracketed(table.VirtualDetail2Field) : u"0"_s, table.TableName,
                     bracketed(table.PrimaryKeyField)),
                 {{u"Key"_s, key}}, table._Bin, rado::statementTimeout);
    if (row->IsEmpty())
        return {};
    return {master, row->FieldByName(u"Master").AsInteger(), row->FieldByName(u"Second").AsInteger()};
}

} // namespace

void locateMastersOf(RADOTable &table, int key, const std::function<void(RADOTable &, int)> &located) {
    std::vector<MasterRow> masters;
    for (MasterRow row = {&table, key}; masters.size() < mostMasterLevels; masters.push_back(row)) {
        row = masterRowOf(*row.table, row.key);
        if (!row.table || row.key <= 0)
            break;
    }
    for (auto master = masters.rbegin(); master != masters.rend(); ++master)
        if (master->table->Locate(master->table->PrimaryKeyField, master->key, {}, true) && located)
            located(*master->table, master->second);
}
