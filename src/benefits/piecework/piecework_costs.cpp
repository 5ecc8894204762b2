#include "benefits/piecework/piecework_costs.h"

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "payroll/positions/claimed_details.h"
#include "tables/rows_by_sql.h"
#include "worktime/costs/cost_codes.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

bool areCostsBooked(const RADOTable &entry) {
    return ZDM->AKRK() && BDM->DostepnaData(u"Koszty"_s, true, entry[u"OD"].AsDateTime(), false);
}

// The amounts are weights too: some kinds of cost go by percentages.
SqlParameters amountsOf(const TDataSet &position, int costKind) {
    SqlParameters columns;
    const auto kinds = ZDM->pieceworkKinds();
    for (const auto &kind : *kinds)
        if (const int number = kind.X_I_RODZKOSZT; number > 0 && number <= mostCostKinds)
            for (const QStringView column : {u"KWOTA", u"PROCENT"}) {
                const QString name = u"%1%2"_s.arg(column).arg(number);
                if (std::ranges::find(columns, name, &SqlParameters::value_type::first) == columns.end())
                    columns.emplace_back(name,
                                         number == costKind ? position[u"KWOTA"].AsCurrency() : Money());
            }
    return columns;
}

} // namespace

void bookPieceworkCosts(const RADOTable &entry) {
    if (!areCostsBooked(entry))
        return;
    const ModuleTable costs = dtmTabele->tblKoszty;
    costs->Reopen(); // an older database gets its later columns
    bool written = false;
    for (const TDataSet &position :
         claims::entriesOf(*ZDM->PozAkordT, entry[u"X_I"].AsInteger(), u"[X_I]"_s)) {
        const auto kind = ZDM->pieceworkKind(position[u"X_I_RODZAJ"].AsInteger());
        if (!kind || kind->X_I_RODZKOSZT < 1 || kind->X_I_RODZKOSZT > mostCostKinds)
            continue;
        SqlParameters columns = amountsOf(position, kind->X_I_RODZKOSZT);
        columns.insert(columns.end(), {{u"OD_DATY"_s, entry[u"OD"].Value()},
                                       {u"DO_DATY"_s, entry[u"DO"].Value()},
                                       {u"X_I_ZLEC"_s, position[u"X_I_ZLEC"].Value()},
                                       {u"X_I_DZIALU"_s, position[u"X_I_DZIAL"].Value()},
                                       {u"X_I_ODDZIALU"_s, position[u"X_I_ODDZIAL"].Value()},
                                       {u"X_I_ZESPOLU"_s, position[u"X_I_ZESPOL"].Value()}});
        const int employment = entry[u"X_I_HISTORII"].AsInteger(), key = position[u"X_I"].AsInteger();
        const Variant known = selectValue(
            u"SELECT [X_I] FROM KOSZTY WHERE [X_I_HISTORII]=:Employment AND [X_I_AKORDU]=:Position"_s,
            {{u"Employment"_s, employment}, {u"Position"_s, key}});
        if (known.isNull()) {
            columns.emplace_back(u"X_I_HISTORII"_s, employment);
            columns.emplace_back(u"X_I_AKORDU"_s, key);
            insertRow(*costs, std::move(columns));
        } else {
            updateRow(*costs, known.toInt(), std::move(columns));
        }
        written = true;
    }
    if (written)
        showChanges(*costs);
}

void removePieceworkCosts(const RADOTable &entry, int position) {
    if (!areCostsBooked(entry))
        return;
    const QString positions =
        position != 0 ? u"=:Key"_s : u" IN (SELECT [X_I] FROM POZ_AKOR WHERE [X_I_AKORD]=:Key)"_s;
    changeRows(u"DELETE FROM KOSZTY WHERE [X_I_HISTORII]=:Employment AND [X_I_AKORDU]"_s + positions,
               {{u"Employment"_s, entry[u"X_I_HISTORII"].AsInteger()},
                {u"Key"_s, position != 0 ? position : entry[u"X_I"].AsInteger()}});
    showChanges(*dtmTabele->tblKoszty);
}
