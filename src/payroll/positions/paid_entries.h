#pragma once

#include "payroll/interpreter/adjusted_list.h"
#include "payroll/positions/claimed_details.h"

// Registers whose entries a position pays whole: awards, benefits of the social fund, business trips. They
// are lent and claimed as claimed_details.h describes; an entry tells which position and list have paid it.
namespace claims {

struct PaidEntry {
    int I = 0;
    TDateTime DATA = 0; // from then on it is due
    Money KWOTA;
    int RODZAJ = 0, I_POZLISTY = 0, I_LISTY = 0;
    bool WKL = false;     // on the next list
    bool CHANGED = false; // claimed anew, so to be written back

    static PaidEntry of(const TDataSet &row, QStringView date, QStringView kind);
    bool isDue(TDateTime day, int position) const {
        return WKL && DATA <= day && takesEntry(I_POZLISTY, position);
    }
    void claim(int position, int list); // see claimedBy
};

struct PaidEntries {
    RADOTable &table;
    QString order;
    QStringView owner; // the column of a position that names what the entries hang on
    QStringView payer = u"X_I_POZ_LISTY", amount = u"KWOTA"; // columns of an entry
    QStringView payable = u"1=1";                            // what an entry must still meet at the post
    QStringView released = {}; // the column that keeps when a deleted position gave it back

    std::unique_ptr<TADOQuery> free(int master, int position) const; // what no other position has paid
    std::unique_ptr<TADOQuery> paidBy(int position) const;
    // False when somebody has deleted it. Throws when it was changed, withdrawn or paid elsewhere since it
    // was read.
    bool store(const PaidEntry &entry) const;
    void release(int position) const;             // what the position has paid is free again
    void giveBack(int entry, int position) const; // one that it pays no longer
};

// The sum of the entries that the position takes. They note it.
template <typename Entry, typename Condition>
Money payWhole(std::vector<Entry> &entries, TDateTime day, int position, int list, Condition isWanted) {
    Money sum;
    for (Entry &entry : entries)
        if (entry.isDue(day, position) && isWanted(entry)) {
            entry.claim(position, list);
            sum += entry.KWOTA;
        }
    return sum;
}

template <typename Entry>
void storeClaims(const PaidEntries &where, std::vector<Entry> &entries) {
    bool written = false;
    for (const Entry &entry : entries)
        written |= entry.CHANGED && where.store(entry);
    entries.clear();
    if (written)
        showChanges(where.table);
}

} // namespace claims
