#include "benefits/benefit_base/linked_employment.h"

#include "foundation/dates/calendar_dates.h"
#include "personnel/contracts/approved_contracts.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

double LinkedEmployment::GetEtatPol(int IZatr, TDateTime DataOd, TDateTime DataDo) {
    if (IZatr == 0)
        return 0;
    const auto rows =
        selectRows(u"SELECT [Etat_licznik], [Etat_mianownik], [OkresOd], [OkresDo] FROM UMPRACA WITH "
                   u"(NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment AND %1 "
                   u"ORDER BY [OkresOd], [X_I]"_s.arg(approvedContracts),
                   {{u"Employment"_s, IZatr}});
    for (const TDataSet &contract : rows) {
        if (!CommonPeriods(contract[u"OkresOd"].AsDateTime(), contract[u"OkresDo"].AsDateTime(), DataOd,
                           DataDo))
            continue;
        const double whole = contract[u"Etat_mianownik"].AsFloat();
        return whole > 0 ? contract[u"Etat_licznik"].AsFloat() / whole : 0;
    }
    return 0;
}
