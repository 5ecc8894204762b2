#include "foundation/stored_proc.h"
#include "main/server_objects/built_in_objects.h"
#include "tables/description/create_sql.h"
#include "tables/scratch_company.h"
#include "tables/table_module.h"

using namespace Qt::StringLiterals;

namespace {

struct ModuleWithoutRules : TableModule {
    explicit ModuleWithoutRules(QStringView list) : TableModule(list) {}
};

} // namespace

using AllLists = ScratchCompany;

// The server must accept what comes of every row: columns, origins, lookups, filters, links and orders.
TEST_F(AllLists, EveryTableOpensOnNewDatabases) {
    run(tables::createDatabase(tables::Database::common), true);
    run(tables::createDatabase(tables::Database::company));
    RFunc functions; // origins call them
    addBuiltInFunctions(functions);
    ASSERT_TRUE(functions.InitDaneX().empty());
    MainVar::NoCreate = true;
    std::vector<std::unique_ptr<TableModule>> modules;
    for (const tables::Module *list : tables::allModules())
        if (list->position > 0)
            modules.push_back(std::make_unique<ModuleWithoutRules>(list->name));
    for (RADOTable *table : RADOTable::all()) {
        if (table->TableName.isEmpty())
            continue;
        EXPECT_EQ(errorOf([&] { table->Reopen(); }) + std::exchange(MainVar::mainLastError, {}), QString());
    }
}
