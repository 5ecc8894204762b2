#include "personnel/organisation/unit_names.h"

#include "tables/rado_table.h"
#include "tables/table_walk.h"

// Reports ask this for each employee. A lookup moves nothing and ignores a filter in memory, so the guard is
// needed only where a host's condition has kept rows on the server.
Variant valueOfNamedRow(RADOTable &table, const QString &nameColumn, const QString &name,
                        const QString &result) {
    table.Reopen();
    table._Requery(false, false, true);
    if (table.CFilter.isEmpty() && table.HasRecords())
        return table.Lookup(nameColumn, name, result);
    const TableWalk all(table);
    return table.Lookup(nameColumn, name, result);
}

QStringList choicesFrom(RADOTable &table, QStringView nameColumn, bool addEmpty, bool activeOnly) {
    QStringList names;
    if (addEmpty)
        names += QString();
    const TableWalk walk(table);
    for (table.First(); !table.Eof(); table.Next())
        if (!activeOnly || table[u"Aktywny"].AsBoolean())
            names += table.FieldByName(nameColumn).AsString();
    return names;
}
