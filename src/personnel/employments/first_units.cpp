#include "personnel/employments/first_units.h"

#include "tables/rado_table.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

std::optional<LibraryRow> firstRowOf(RADOTable &library, int wantedOrder) {
    library.Reopen();
    library._Requery(false, false, false);
    const TableWalk walk(library, {.order = u"X_J"_s});
    if (library.IsEmpty())
        return std::nullopt;
    if (wantedOrder <= 0 || !library.Locate(u"X_J"_s, wantedOrder))
        library.First();
    return LibraryRow{library[u"X_I"].AsInteger(), library[u"X_J"].AsInteger()};
}
