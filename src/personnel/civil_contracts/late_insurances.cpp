#include "personnel/civil_contracts/late_insurances.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/lists/closed_list.h"
#include "payroll/positions/accounted_positions.h"
#include "payroll/positions/outdated_pay.h"
#include "personnel/civil_contracts/annexes.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView insurances[] = {u"Zus",  u"Dobrowolne_chorobowe", u"W_siedzibie", u"Kasa_chorych",
                                      u"FGSP", u"Fundusz_pracy",        u"FEP"};

// By the last list that has paid the mandate for its month. A null counts as false.
using InsurancesByList = std::map<int, std::vector<bool>>;
InsurancesByList before;

InsurancesByList insurancesOfPaidMandates(TDateTime since) {
    const int employment = PDM->ZatrT[u"X_I"].AsInteger();
    const std::vector<AccountedPosition> positions = accountedPositions(employment, since);
    if (positions.empty())
        return {};
    const auto rows = selectRows(u"SELECT [X_I], [X_IUmowa] FROM NPOZLIST WITH (NOLOCK) WHERE "
                                 u"[X_IZatrudnienie]=:Employment AND [X_NazwaUmowy]=:Mandate"_s,
                                 {{u"Employment"_s, employment}, {u"Mandate"_s, int(nuUmZlec)}});
    std::map<int, int> paidMandates; // by position
    for (const TDataSet &row : rows)
        paidMandates[row[u"X_I"].AsInteger()] = row[u"X_IUmowa"].AsInteger();
    const auto mandates = DetailRows::fromServer(*PDM->UmZlecT, byConclusion, employment);
    InsurancesByList found;
    for (const AccountedPosition &paid : positions)
        if (const auto mandate = mandates.first(
                [&](const auto &each) { return each[u"X_I"].toInt() == paidMandates[paid.first]; })) {
            const DetailRows::Row &terms = laterTerms(mandates, *mandate, paid.from);
            for (const QStringView insurance : insurances)
                found[paid.lists.back()].push_back(terms.valueByName(insurance).toBool());
        }
    return found;
}

} // namespace

void rememberInsurancesOfPaidMandates(TDateTime since) { before = insurancesOfPaidMandates(since); }

void warnOfOtherInsurances(TDateTime since) {
    QStringList lists;
    for (const auto &[list, now] : insurancesOfPaidMandates(since))
        if (const auto own = before.find(list); own != before.end() && own->second != now)
            lists += numberOfList(list);
    before.clear();
    warnOfOutdatedLists(lists);
}

std::vector<Owner> ownerOfMandate(const RADOTable &mandate, const std::function<Variant(QStringView)> &) {
    return {{mandate[u"X_IPracownik"].AsInteger(), mandate[u"X_IHistoria"].AsInteger(),
             mandate[u"Data_rozpoczecia_pracy"].AsDateTime()}};
}
