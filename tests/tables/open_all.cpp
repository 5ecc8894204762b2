#include "tables/create_sql.h"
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
    // Of the functions that origins call only the signatures matter: there are no rows.
    for (const QString &function : {u"fn_Min_Date"_s, u"fn_Max_Date"_s})
        run(u"CREATE FUNCTION dbo.%1(@A datetime, @B datetime) RETURNS datetime AS BEGIN RETURN @A END"_s.arg(
            function));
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
