#include "personnel/civil_contracts/paid_contracts.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/claimed_details.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

namespace {

[[noreturn]] void refuseBill() {
    Lib::RaiseException(u"Nie znaleziono umowy do której odnosi się ta pozycja listy.\r\n"
                        u"Przelicz tę pozycję i spróbuj ponownie."_s);
}

} // namespace

void PaidContracts::goToEmployment(int employee, int employment) {
    PracownikT->Locate(u"X_I"_s, employee);
    ZatrT->Locate(u"X_I"_s, employment);
}

// --- A position gives up what it paid

void PaidContracts::DeleteIListaInUmowy(int IPracownik, int IZatrudnienie, int /*IUmowa*/) {
    goToEmployment(IPracownik, IZatrudnienie);
    const int position = LDM->PozListT[u"X_I"].AsInteger();
    if (position <= 0) // it would name all that is unpaid
        return;
    PDM->ClearUmZlecBuffer();
    NullifyIPozList(*UmZlecT, *RatyUmT, position);
    NullifyIPozList(*UmDzieloT, *RatyUmDzT, position);
    releaseAppointment(position);
}

// There may be several contracts: an annex has copies of the paid instalments.
void PaidContracts::NullifyIPozList(RADOTable &MTable, RADOTable &DTable, int IPozList) {
    const QString claimed = claims::claimedBy(u"X_IPozList", u"X_ILista");
    const SqlParameters claimant = claims::claimant(IPozList);
    const auto paid =
        selectRows(u"SELECT DISTINCT [X_IUmowa] FROM %1 WHERE %2"_s.arg(DTable.TableName, claimed), claimant);
    if (paid->Eof())
        return;
    allOrNothing([&] {
        const TableWalk allContracts(MTable);
        for (const TDataSet &row : paid) {
            const int contract = row[u"X_IUmowa"].AsInteger();
            const bool found = MTable.Locate(u"X_I"_s, contract, {}, true);
            // Without a rate the amount was the position's own.
            const bool clearsAmounts =
                found && !MTable[u"Wg_kwoty"].AsBoolean() && MTable[u"Kwota"].AsCurrency() == Money();
            SqlParameters ofContract = claimant;
            ofContract.emplace_back(u"Contract"_s, contract);
            changeRows(
                u"UPDATE %1 SET [X_ILista]=NULL, [X_IPozList]=NULL%2 WHERE %3 AND [X_IUmowa]=:Contract"_s.arg(
                    DTable.TableName, clearsAmounts ? u", [Kwota]=NULL"_s : QString(), claimed),
                ofContract);
            if (found)
                PDM->UpdateRaty(MTable, DTable, urOnlyDoWyplaty, 0);
        }
    });
}

void PaidContracts::releaseAppointment(int position) {
    SqlParameters ofEmployment = claims::claimant(position);
    ofEmployment.emplace_back(u"Employment"_s, ZatrT[u"X_I"].AsInteger());
    const auto paid = findValue(u"SELECT [X_I] FROM UmOrg WHERE [X_IHistoria]=:Employment AND "_s +
                                    claims::claimedBy(u"X_IPozList", u"X_ILista"),
                                ofEmployment);
    if (!paid)
        return;
    const TableWalk allRows(*UmOrgT);
    if (UmOrgT->Locate(u"X_I"_s, *paid, {}, true))
        changeQuietly(*UmOrgT, [this] {
            UmOrgT[u"X_IPozList"].SetAsInteger(0);
            UmOrgT[u"X_ILista"].SetAsInteger(0);
        });
}

// --- Bills

// A bill in the name of whoever happens to be current is worse than none.
void PaidContracts::goToEmploymentOfPosition() {
    const int employment = LDM->PozListT[u"X_IZatrudnienie"].AsInteger();
    goToEmployment(LDM->PozListT[u"X_IPracownik"].AsInteger(), employment);
    if (ZatrT[u"X_I"].AsInteger() != employment)
        refuseBill();
}

void PaidContracts::PrepareToPrintRachunek(RADOTable &MTable, RADOTable &DTable) {
    FromPozlist =
        false; // a bill that is refused here must not turn the next one, from a contract, into its own
    goToEmploymentOfPosition();
    const TDataSet &position = *LDM->PozListT;
    if (!MTable.Locate(u"X_I"_s, position[u"X_IUmowa"].AsInteger(), {}, true))
        refuseBill();
    // The instalment of a correction belongs to the position that it corrects.
    if (!DTable.Locate(u"X_IPozList"_s, position[u"X_I"].AsInteger(), {}, true) &&
        LDM->correctedBy(position[u"X_I"].AsInteger()).empty())
        refuseBill();
    FromPozlist = true;
}

void PaidContracts::PrepareToPrintRachunekOrgStan() {
    goToEmploymentOfPosition();
    const auto wasPaid = [](const DetailRows::Row &appointment) {
        if (!MainVar::mainNoUmorgList)
            return appointment[u"X_IPozList"].toInt() == LDM->PozListT[u"X_I"].AsInteger();
        return CommonPeriods(appointment[u"Data_rozpoczecia_pracy"].toDateTime(),
                             appointment[u"Data_zakonczenia_pracy"].toDateTime(),
                             LDM->ListaT[u"Od"].AsDateTime(), LDM->ListaT[u"Do"].AsDateTime());
    };
    const DetailRows appointments(*UmOrgT, byConclusion);
    const DetailRows::Row *paid = appointments.first(wasPaid);
    if (!paid || !UmOrgT->Locate(u"X_I"_s, (*paid)[u"X_I"]))
        refuseBill();
}
