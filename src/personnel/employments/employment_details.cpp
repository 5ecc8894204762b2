#include "personnel/employments/employment_details.h"

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "hr/trips_module.h"
#include "payroll/pay_list_module.h"
#include "tables/table_walk.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

namespace {

// Rows that a host's filter hides would be left without their employment.
void emptyWhole(std::initializer_list<RADOTable *> tables) {
    for (RADOTable *table : tables) {
        const TableWalk allRows(*table, {.detailsFollow = true});
        table->Empty();
    }
}

} // namespace

EmploymentDetails::EmploymentDetails() {
    ZatrT->AfterOpen = handler(this, &EmploymentDetails::ZatrTAfterOpen);
}

void EmploymentDetails::ZatrTAfterOpen() {
    // clang-format off
    for (RADOTable *table : {
             dtmTabele->tblKalendarz, OkresZatrT, LDM->TmpUmPracaT, UmPracaT, UmZlecT, UmDzieloT, UmOrgT,
             ZDM->PraktAbsT, ZDM->UmowaWspolpracyT, BDM->DoNaliczT, dtmTabele->tblKartaPracy,
             dtmTabele->tblKartUrl, dtmTabele->tblKoszty, ZDM->KartZasT, ZDM->BoT, ZDM->PotrcnT, ZDM->AkordT,
             ZDM->RyczaltT, BDM->KartotekaT, BDM->Kart_swiadczeniaT, JDM->DelegacjeT, PracaZdalnaT,
             BDM->RejestrUZT, dtmTabele->tblListaObecn})
        table->Reopen();
    // clang-format on
}

void EmploymentDetails::DeleteZatrTDetails(const TDataSet &DataSet) {
    {
        const QScopedValueRollback inBulk(DeletingOkresHisZatrItems, true);
        emptyWhole({&DataSet == HistoriaT ? OkresHisT : OkresZatrT});
    }
    emptyWhole({BDM->DoNaliczT, BDM->OdliczT, dtmTabele->tblKartaPracy, dtmTabele->tblKartUrl,
                dtmTabele->tblKoszty, ZDM->KartZasT, ZDM->BoT});
    ZDM->deleteBalanceMonths(DataSet[u"X_I"].AsInteger());
    emptyWhole({ZDM->PotrcnT, ZDM->AkordT, ZDM->RyczaltT, ZDM->WkladyT, JDM->DelegacjeT, BDM->KartotekaT,
                BDM->Kart_swiadczeniaT, UmPracaT, UmZlecT, UmDzieloT, UmOrgT});
}

std::vector<RADOTable *> EmploymentDetails::detailsOnDisplay() const {
    // clang-format off
    return {OkresHisT, BDM->DoNaliczT, BDM->OdliczT, UmPracaT, UmZlecT, UmDzieloT, UmOrgT,
            dtmTabele->tblKartaPracy, dtmTabele->tblKartUrl, dtmTabele->tblKoszty, ZDM->KartZasT, ZDM->BoT,
            ZDM->PotrcnT};
    // clang-format on
}

void EmploymentDetails::ZatrDisableControls() {
    for (RADOTable *table : detailsOnDisplay())
        table->DisableControls();
}

void EmploymentDetails::ZatrEnableControls() {
    for (RADOTable *table : detailsOnDisplay())
        table->EnableControls();
}
