#include "payroll/positions/outdated_positions.h"

#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/shared_figures.h"
#include "personnel/employees/tax_choices.h"
#include "platform/system/finally.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <unordered_map>

using namespace Qt::StringLiterals;

namespace {

struct Stored {
    int position = 0, employee = 0, list = 0;
    bool outdatesOthers = false;
};

std::vector<Stored> *noted = nullptr; // in their order; none while nobody asks

std::vector<int> computedOthersOf(const Stored &stored) {
    return selectNumbers(
        u"SELECT [X_I] FROM NPOZLIST WHERE [X_IPracownik]=:Employee AND [X_ILista]=:List "
        u"AND [X_I]<>:Position AND [VerDate] IS NOT NULL ORDER BY [X_I]"_s,
        {{u"Employee"_s, stored.employee}, {u"List"_s, stored.list}, {u"Position"_s, stored.position}});
}

std::vector<int> outdatedOf(const std::vector<Stored> &all) {
    std::unordered_map<int, size_t> lastStored;
    for (size_t i = 0; i < all.size(); ++i)
        lastStored[all[i].position] = i;
    std::vector<int> outdated;
    for (size_t i = 0; i < all.size(); ++i) {
        if (!all[i].outdatesOthers)
            continue;
        for (const int other : computedOthersOf(all[i])) {
            const auto later = lastStored.find(other);
            const bool knowsChange = later != lastStored.end() && later->second > i;
            if (!knowsChange && !std::ranges::count(outdated, other))
                outdated.push_back(other);
        }
    }
    return outdated;
}

void giveUp() {
    LDM->PozListT->Cancel();
    LDM->forgetResults();
    LDM->forgetColumnValues();
}

} // namespace

void noteStored(const TDataSet &position, bool outdatesOthers) {
    if (noted)
        noted->push_back({.position = position[u"X_I"].AsInteger(),
                          .employee = position[u"X_IPracownik"].AsInteger(),
                          .list = position[u"X_ILista"].AsInteger(),
                          .outdatesOthers = outdatesOthers});
}

std::vector<int> outdatedBy(const std::function<void()> &work) {
    if (noted) {
        work();
        return {};
    }
    std::vector<Stored> stored;
    {
        const QScopedValueRollback asking(noted, &stored);
        work();
    }
    return outdatedOf(stored);
}

void bringUpToDate(std::vector<int> outdated, const std::function<void(const std::vector<int> &)> &compute) {
    constexpr int mostRounds = 3; // groszy of rounding could go to and fro for ever
    for (int round = 0; round < mostRounds && !outdated.empty(); ++round)
        outdated = outdatedBy([&] { compute(outdated); });
}

void bringUpToDate(const std::vector<int> &outdated) {
    if (outdated.empty())
        return;
    const QScopedValueRollback unreported(MainVar::mainLastError); // what there is to tell was told before
    const TableWalk walk(*LDM->PozListT);
    LDM->keepingColumns([&] {
        bringUpToDate(outdated, [](const std::vector<int> &positions) {
            for (const int position : positions)
                try {
                    if (LDM->PozListT->Locate(u"X_I"_s, position))
                        recomputeWithSamePay();
                } catch (const Exception &) {
                    giveUp();
                }
        });
    });
    LDM->forgetColumnValues();
}

void recomputeWithSamePay() {
    RADOTable &positions = *LDM->PozListT;
    const Finally events([&positions, off = positions.DisableEvents()] { positions.SetDisableEvents(off); });
    positions.SetDisableEvents(false); // they store what is computed
    LDM->forgetColumnValues();
    positions.Edit();
    const QString title = positions[u"Kod_tytulu_ubezpieczenia"].AsString();
    LDM->lstCompile();
    const QString choices = positions[u"X_WyboryPodat"].AsString(); // without later ones, or none at all
    const bool isSamePay = differsInSharedFiguresOnly() &&
                           positions[u"Kod_tytulu_ubezpieczenia"].AsString() == title &&
                           notedTaxChoices().startsWith(choices);
    isSamePay && !isStoredAsComputed() ? positions.Post() : giveUp();
}
