#include "personnel/organisation/unit_levels.h"

#include "hr/administration_module.h"
#include "personnel/organisation/unit_posts.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/table_walk.h"

namespace {

void upgradeUnits(RADOTable &table) {
    upkeep::addColumns(table);
    upkeep::widen(table, u"P_Nazwa");
}

void leaveTree(QStringView column, int unit) {
    RADOTable &tree = *BDM->TreeT;
    const TableWalk all(tree);
    while (tree.Locate(column.toString(), unit, {}, true))
        tree.Delete();
}

} // namespace

void bindLevel(const LevelTables &tables) {
    RADOTable &units = tables.units, &lookup = tables.lookup;
    units.BeforeOpen = [&units](TDataSet &) { upgradeUnits(units); };
    lookup.BeforeOpen = [&units, &lookup](TDataSet &) {
        upgradeUnits(lookup);
        lookup.RFilter = units.RFilter;
    };
    units.AfterOpen = [tables](TDataSet &) {
        if (!tables.treeColumn.isEmpty())
            BDM->TreeT->Reopen();
        for (RADOTable *detail : tables.details)
            detail->Reopen();
        tables.lookup.Reopen();
    };
    units.OnNewRecord = newRow({.usually =
                                    [level = tables.level](TDataSet &unit) {
                                        if (level != unitLevel)
                                            unit[u"RemoteRCP"].SetAsBoolean(true);
                                    },
                                .always =
                                    [level = tables.level](TDataSet &unit) {
                                        unit[u"Strukt"].SetAsInteger(level);
                                        startWithoutPosts(unit);
                                    }});
    units.AfterPost = units.AfterDelete = [&lookup](TDataSet &) { lookup.Requery(); };
    if (!tables.treeColumn.isEmpty())
        units.BeforeDelete = [column = tables.treeColumn](TDataSet &unit) {
            leaveTree(column, unit[u"X_I"].AsInteger());
        };
    for (RADOTable *detail : tables.details)
        detail->BeforeInsert = [&units](TDataSet &) {
            if (units.State() == TDataSetState::Insert) // it has no number yet that a detail could name
                throw AbortException();
        };
}
