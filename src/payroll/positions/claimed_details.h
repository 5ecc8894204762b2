#pragma once

#include "payroll/lists/list_corrections.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

// What registers have in common that lend entries to a position of a pay list (see PositionLinks). The
// entries of an employee or an employment are read with their details, claimed in memory while the position
// is computed, and written back. None of it goes through the components: a host may have filtered them, or be
// editing them.
namespace claims {

std::unique_ptr<TADOQuery> storedEntry(const RADOTable &entries, int key);
// False when the entry holds these values already. Then it stays untouched, stamps too: somebody may be
// changing it, whose post would be refused.
bool storeClaim(const RADOTable &entries, int key, SqlParameters columns);
// The rows that hang on a master, and the details of all of them: one statement each.
std::unique_ptr<TADOQuery> entriesOf(const RADOTable &entries, int master, const QString &order);
std::unique_ptr<TADOQuery> detailsOfEntries(const RADOTable &entries, const RADOTable &details, int master,
                                            const QString &order);

// The list being computed has no field through which it would take entries of that kind.
bool isOffList(int kind, std::span<const int> fieldsByKind);

// A detail as it is stored.
struct Detail {
    int X_I = 0; // 0: it is not stored yet
    SqlParameters columns;
    friend bool operator==(const Detail &, const Detail &) = default;
};

template <typename EntryDetail>
std::vector<Detail> storedForms(const std::vector<EntryDetail> &all,
                                SqlParameters (*columnsOf)(const EntryDetail &detail)) {
    std::vector<Detail> forms;
    for (const EntryDetail &each : all)
        forms.push_back({each.X_I, columnsOf(each)});
    return forms;
}

// A claim that is given up and made again in the next lap of a computation stays the same row.
void keepKeys(const std::vector<Detail> &before, std::vector<Detail> &now);
// Only what differs from before, as they were read, is written: whoever has added a detail since keeps it.
void storeDetails(const RADOTable &table, int master, const std::vector<Detail> &before,
                  const std::vector<Detail> &now);

[[noreturn]] void refuseOutdated(); // claims of a position that must be computed again

// Whoever enters a payment by hand leaves its entry in edit, with the balance of then. That goes on from
// here.
void storeBalance(RADOTable &entries, int entry, const QString &column, Money balance);

// A register whose entries have details and a balance. Entry has the members I, CHANGED, and asRead: its
// details as they were before.
template <typename Entry, typename EntryDetail>
struct LendingRegister {
    RADOTable &entries, &details;
    QString entryOrder, detailOrder;
    Entry (*entryOf)(const TDataSet &row);
    EntryDetail (*detailOf)(const TDataSet &row);
    SqlParameters (*columnsOf)(const EntryDetail &detail);
    std::vector<EntryDetail> Entry::*lent; // as the position leaves them
    QString balanceColumn;
    Money Entry::*balance; // as it was before

    std::vector<Entry> read(int master) const {
        std::vector<Entry> all = readAll(entriesOf(entries, master, entryOrder), entryOf);
        if (all.empty())
            return all;
        for (const TDataSet &row : detailsOfEntries(entries, details, master, detailOrder))
            if (const auto entry =
                    std::ranges::find(all, row.FieldByName(details.DetailFields).AsInteger(), &Entry::I);
                entry != all.end())
                ((*entry).*lent).push_back(detailOf(row));
        for (Entry &entry : all)
            entry.asRead = entry.*lent;
        return all;
    }

    // Those that were changed. settle brings the details of an entry in order and gives its balance. Throws
    // when somebody else has changed one since it was read: another position may have taken the same.
    void store(std::vector<Entry> &all, Money (*settle)(Entry &)) const {
        bool written = false;
        for (Entry &entry : all) {
            if (!entry.CHANGED)
                continue;
            const Money settled = settle(entry);
            const std::vector<Detail> before = storedForms(entry.asRead, columnsOf);
            std::vector<Detail> now = storedForms(entry.*lent, columnsOf);
            keepKeys(before, now);
            if (settled == entry.*balance && before == now)
                continue;
            const auto row = storedEntry(entries, entry.I);
            if (row->IsEmpty())
                continue; // somebody has deleted it
            if (entryOf(*row).*balance != entry.*balance ||
                storedForms(readAll(entriesOf(details, entry.I, detailOrder), detailOf), columnsOf) != before)
                refuseOutdated();
            storeBalance(entries, entry.I, balanceColumn, settled);
            storeDetails(details, entry.I, before, now);
            written = true;
        }
        if (written) {
            showChanges(entries);
            showChanges(details);
        }
    }
};

// A position that gives its claims back, as it is stored. All 0 when it is none.
struct ReleasedPosition {
    int X_I = 0, X_ILista = 0, employee = 0, employment = 0;
    TDateTime from = 0, to = 0, paid = 0; // its list's wage period and day of payment
    // Those that it corrects, the latest first. The entries are lent to the last, and hold what it has taken
    // together with its corrections.
    std::vector<CorrectedPosition> corrected;

    static ReleasedPosition of(int position);
    bool isCorrection() const { return !corrected.empty(); }
    const CorrectedPosition &original() const { return corrected.back(); }
    bool corrects(int position) const {
        return std::ranges::count(corrected, position, &CorrectedPosition::X_I) > 0;
    }
    Money takenBefore(int field) const; // by those that it corrects
};

// What a position has claimed, as a condition on the two columns in which an entry names its payer. A
// correction claims for the position that it corrects, with its own list: so it gives back only what nobody
// had paid before.
QString claimedBy(QStringView positionColumn, QStringView listColumn);
SqlParameters claimant(int position); // its parameters, of which the statement may use :Position too

} // namespace claims
