#include "benefits/benefit_base/counted_employments.h"

#include "foundation/dates/calendar_dates.h"
#include "payroll/pay_list_module.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

// An agency worker is taken on anew for each firm that he is sent to. An employment that doesn't join is
// passed over, unless it is the last before the current one.
EarlierEmployments continuedEmployments() {
    EarlierEmployments found{.keys = {}, .start = PDM->ZatrT[u"Od"].AsDateTime()};
    if (!PDM->isAgencyWorker())
        return found;
    const auto rows = selectRows(
        u"SELECT [X_I], [Od], [Do] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND "
        u"[AzNazwa]<>'' AND [Od]<:Start ORDER BY [Od] DESC"_s,
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}, {u"Start"_s, Variant::dateTime(found.start)}});
    for (const TDataSet &row : rows) {
        if (row[u"Do"].AsDateTime() + 1 == found.start) {
            found.keys.push_back(row[u"X_I"].AsInteger());
            found.start = row[u"Od"].AsDateTime();
        } else if (found.keys.empty()) {
            break;
        }
    }
    return found;
}

// One in force brings the contract that it changes, and all annexes to that.
std::vector<int> countedContracts(RADOTable &contracts, TDateTime day, bool haveAnnexes) {
    const DetailRows rows(contracts, u"X_I"_s);
    std::set<int> counted;
    for (const auto &contract : rows) {
        const int key = contract[u"X_I"].toInt();
        const bool inForce = CommonPeriods(contract[u"Data_rozpoczecia_pracy"].toDateTime(),
                                           contract[u"Data_zakonczenia_pracy"].toDateTime(), day, day);
        const int annexed = inForce && haveAnnexes && contract.valueByName(u"Aneks").toBool()
                                ? contract.valueByName(u"X_IUmowy").toInt()
                                : 0;
        if (annexed > 0) {
            for (const auto &each : rows)
                if (each[u"X_I"].toInt() == annexed || each.valueByName(u"X_IUmowy").toInt() == annexed)
                    counted.insert(each[u"X_I"].toInt());
        } else if (inForce || contract[u"Do_podst_chor"].toBool()) {
            counted.insert(key);
        }
    }
    return {counted.begin(), counted.end()};
}

ReducedTime reducedTime() {
    for (const auto &contract : DetailRows(*LDM->TmpUmPracaT, byConclusion))
        if (contract[u"NieKontChor"].toBool() && contract[u"OkresDo"].toDateTime() > 0)
            return {CardMonth::of(contract[u"OkresOd"].toDateTime()),
                    CardMonth::of(contract[u"OkresDo"].toDateTime())};
    return {};
}
