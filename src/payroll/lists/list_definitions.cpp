#include "payroll/lists/list_definitions.h"

#include "foundation/connection_strings.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"

using namespace Qt::StringLiterals;

ListDefinitions::Definitions ListDefinitions::readDefinitions() {
    Definitions all;
    const auto rows = ParseSQL(u"SELECT * FROM DEFLIST"_s, DefListT->_Bin, 60);
    for (; !rows->Eof(); rows->Next())
        all.push_back(ListDefinition::ofRow(*rows));
    return all;
}

std::shared_ptr<const ListDefinition> ListDefinitions::definition(int id) {
    const std::shared_ptr<const Definitions> &all = definitions.get();
    const auto found = std::ranges::find(*all, id, &ListDefinition::X_I);
    return found == all->end() ? nullptr : std::shared_ptr<const ListDefinition>(all, &*found);
}

QString ListDefinitions::definitionsFromLists() {
    DefListT->Reopen();
    return DefListT->_Bin ? bracketed(commonDatabaseName()) + u".dbo.DEFLIST"_s : u"DEFLIST"_s;
}
