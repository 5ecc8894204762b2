#pragma once

#include "payroll/positions/paid_entries.h"

#include <map>
#include <optional>
#include <vector>

namespace claims {

// What a register's entries were to the position being computed. Its formulas claim them anew each time, as
// the definition may have lost the component that had paid one: nobody else would give that back.
class FormerClaims {
public:
    // Of the formulas that claim: with its bracket, and which of its arguments names the kind of the entries.
    struct Call {
        QStringView name;
        int kindFromEnd = 0;      // 0: none does
        bool zeroTakesAll = true; // else it is a kind, too
    };
    explicit FormerClaims(const Call &call) : call(call) {}

    void begin(); // a computation
    void release(int entry, int kind, int &position, int &list);
    void giveUp(PaidEntry &entry); // whatever the formulas say: it can't be paid
    bool had(int entry) const { return released.contains(entry); }

    template <typename Entry>
    void releaseAll(std::vector<Entry> &entries) {
        begin();
        for (Entry &entry : entries)
            release(entry.I, entry.RODZAJ, entry.I_POZLISTY, entry.I_LISTY);
    }

    // What is claimed again is stored already.
    template <typename Entry>
    void giveBackTheRest(std::vector<Entry> &entries, const PaidEntries &where) const {
        for (Entry &entry : entries) {
            const auto former = released.find(entry.I);
            if (former == released.end())
                continue;
            entry.CHANGED = false;
            if (entry.I_POZLISTY == 0)
                where.giveBack(entry.I, former->second);
        }
    }

private:
    void noteTypedKinds(const QString &formula);
    bool isBehindTypedValue(int kind) const;

    Call call;
    std::vector<std::optional<int>> typedKinds; // behind typed values; nullopt: all of them
    std::map<int, int> released;                // entries, and the positions that had them
};

} // namespace claims
