#include "personnel/civil_contracts/paid_before_annex.h"

#include "personnel/civil_contracts/annexes.h"
#include "personnel/civil_contracts/instalment_rules.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// Paid by amount, and none when the row is no annex to such a one.
int amendedByAmount(RADOTable &mandates) {
    const int named = mandates[u"X_IUmowy"].AsInteger(), own = mandates[u"X_I"].AsInteger();
    if (named == 0 || named == own || !mandates[u"Aneks"].AsBoolean() || !mandates[u"Wg_kwoty"].AsBoolean())
        return 0;
    const DetailRows all(mandates, byConclusion);
    const int latest = latestTermsOf(all, named, own);
    const auto isIt = [latest](const auto &each) {
        return each[u"X_I"].toInt() == latest && each[u"Wg_kwoty"].toBool();
    };
    return all.first(isIt) ? latest : 0;
}

std::vector<Instalment> storedInstalments(int mandate) {
    return readInstalments(DetailRows::fromServer(*PDM->RatyUmT, u"X_I"_s, mandate));
}

} // namespace

void countPaidBeforeAnnex(RADOTable &mandates) {
    const int amended = amendedByAmount(mandates), annex = mandates[u"X_I"].AsInteger();
    if (amended == 0)
        return;
    std::vector<Instalment> lacking = storedInstalments(amended), unpaid = storedInstalments(annex);
    std::erase_if(lacking, [&unpaid](const Instalment &each) {
        return !each.isPaid() || std::ranges::count(unpaid, each.position, &Instalment::position) > 0;
    });
    std::erase_if(unpaid, &Instalment::isPaid);
    if (lacking.empty() && !unpaid.empty())
        return;

    RADOTable &instalments = *PDM->RatyUmT;
    for (const Instalment &paid : lacking) {
        SqlParameters columns = {
            {u"Kwota"_s, paid.amount}, {u"X_ILista"_s, paid.list}, {u"X_IPozList"_s, paid.position}};
        if (unpaid.empty()) {
            columns.emplace_back(u"X_IUmowa"_s, annex);
            insertRow(instalments, std::move(columns));
        } else {
            updateRow(instalments, unpaid.front().id, std::move(columns));
            unpaid.erase(unpaid.begin());
        }
    }
    if (unpaid.empty() && sumOfInstalments(storedInstalments(annex), true) < mandates[u"Kwota"].AsCurrency())
        insertRow(instalments, {{u"X_IUmowa"_s, annex}}); // for what is left to pay
    showChanges(instalments);
    PDM->UpdateRaty(mandates, instalments, urAll, 0);
}
