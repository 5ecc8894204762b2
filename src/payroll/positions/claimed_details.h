#pragma once

#include "foundation/sql_helpers.h"
#include "tables/rado_table.h"

// What registers have in common that lend entries to a position of a pay list (see PositionLinks). The
// entries of an employee or an employment are read with their details, claimed in memory while the position
// is computed, and written back. None of it goes through the components: a host may have filtered them, or be
// editing them.
namespace claims {

// The rows that hang on a master, and the details of all of them: one statement each.
std::unique_ptr<TADOQuery> entriesOf(const RADOTable &entries, int master, const QString &order);
std::unique_ptr<TADOQuery> detailsOfEntries(const RADOTable &entries, const RADOTable &details, int master,
                                            const QString &order);

// Fills a buffer: makes an entry of each row, then hands it its details.
struct EntryOrders {
    QString entries, details;
};
template <typename Entry, typename MakeEntry, typename AddDetail>
std::vector<Entry> readEntries(const RADOTable &entries, const RADOTable &details, int master,
                               const EntryOrders &orders, MakeEntry entryOf, AddDetail addDetail) {
    std::vector<Entry> read;
    for (const auto rows = entriesOf(entries, master, orders.entries); !rows->Eof(); rows->Next())
        read.push_back(entryOf(*rows));
    if (read.empty())
        return read;
    const auto rows = detailsOfEntries(entries, details, master, orders.details);
    for (const TField &owner = rows->FieldByName(details.DetailFields); !rows->Eof(); rows->Next())
        if (const auto entry = std::ranges::find(read, owner.AsInteger(), &Entry::I); entry != read.end())
            addDetail(*entry, *rows);
    return read;
}

// A detail as its buffer holds it.
struct Detail {
    int X_I = 0; // 0: it is not stored yet
    SqlParameters columns;
};

// Makes the stored details of a master those of now. Only what differs from before, as they were read, is
// written: whoever has added a detail since then keeps it. True when anything was.
bool storeDetails(const RADOTable &table, int master, const std::vector<Detail> &before,
                  std::vector<Detail> now);

// After an entry was written: tells other programs, and the components that are open read it again.
void showEntries(std::initializer_list<RADOTable *> components);

// A position that gives its claims back, as it is stored. All 0 when it is none.
struct ReleasedPosition {
    int X_I = 0, employee = 0, employment = 0;
    int corrected = 0; // the position that it corrects; 0 for none

    static ReleasedPosition of(int position);
};

} // namespace claims
