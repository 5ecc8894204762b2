#include "personnel/employments/employment_periods.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "payroll/pay_list_module.h"
#include "personnel/contracts/contract_kinds.h"
#include "platform/system/format_date.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

TDateTime beginningOfTerms(const TDataSet &contract) {
    switch (contract[u"Typ_umowy"].AsInteger()) {
    case tuUmowa:
        return contract[u"Data_rozpoczecia_pracy"].AsDateTime();
    case tuZmiana: {
        const TDateTime inForce = contract[u"Data_obowiaz_nowych_war"].AsDateTime();
        return inForce != 0 ? inForce : contract[u"Data_zmiany_warunkow"].AsDateTime();
    }
    case tuWypowiedzenie:
        return contract[u"Data_konc_wypow_war"].AsDateTime() + 1;
    case tuZakonczenie:
        return contract[u"Data_wypow_um"].AsDateTime();
    default:
        return 0;
    }
}

} // namespace

void EmploymentPeriods::ValidateZatr(TDateTime FromDate, TDateTime ToDate) const {
    // A former employee may work by mandates.
    const TField &civil = PracownikT[u"ZOd"];
    if (DontValidateZatr ||
        (!civil.IsNull() && DateInPeriod(FromDate, civil.AsDateTime(), PracownikT[u"ZDo"].AsDateTime())))
        return;
    const TDateTime hired = PracownikT[u"Data_zatrudnienia"].AsDateTime(),
                    dismissed = PracownikT[u"Data_zwolnienia"].AsDateTime();
    QStringView fault;
    if (!CommonPeriods(FromDate, ToDate, hired, dismissed))
        fault = u"Wpis poza okresem zatrudnienia";
    else if ((dismissed != 0 && ToDate > dismissed) || FromDate < hired)
        fault = u"Wpis wykracza poza okres zatrudnienia";
    else
        return;
    WarningMsg(u"Pracownik %1 : %2 (%3 - %4)"_s.arg(PracownikT[u"Nazwisko_Imie"].AsString(), fault,
                                                    dateToStr(hired),
                                                    dismissed != 0 ? dateToStr(dismissed) : u">>"_s));
}

TDateTime EmploymentPeriods::AngazChanged(TDateTime _Od, TDateTime _Do) const {
    RADOTable &contracts = *LDM->TmpUmPracaT;
    const TableWalk walk(contracts, {.order = u"X_IAktZatrudnienie;OkresOd;X_I"_s});
    int agreement = 0;
    for (contracts.Last(); !contracts.Bof(); contracts.Prior()) {
        const int own = contracts[u"X_IAngaz"].AsInteger();
        if (agreement == 0 &&
            CommonPeriods(contracts[u"OkresOd"].AsDateTime(), contracts[u"OkresDo"].AsDateTime(), _Od, _Do))
            agreement = own;
        if (agreement != 0 && own != agreement) {
            contracts.Next();
            return beginningOfTerms(contracts);
        }
    }
    return 0;
}
