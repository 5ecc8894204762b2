#include "personnel/employments/current_employments.h"

#include "foundation/lib_general.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/employees/amounts_from_elsewhere.h"
#include "personnel/employees/dated_choices.h"
#include "personnel/employees/tax_columns.h"
#include "personnel/employments/card_numbers.h"
#include "personnel/personnel_module.h"
#include "platform/dataset/data_source.h"
#include "platform/system/finally.h"
#include "platform/system/window_messages.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/silent_refusal.h"
#include "tables/table_walk.h"
#include "tables/typed_in.h"
#include "worktime/worktime_module.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

void ZatrSDataChange(TDataSource &, TField *changed) {
    if (changed || !DM)
        return;
    sendWindowMessage(DM->PPMainHandle, employmentMovedMessage);
    sendWindowMessage(DM->PPMainHandle, employmentChangedMessage);
}

void ZatrTNrKartyRCPChange(TField &number) {
    noteChange(number);
    if (const QString stored = storedCardNumber(number.AsString()); stored != number.AsString())
        number.SetAsString(stored);
}

} // namespace

CurrentEmployments::CurrentEmployments() {
    ZatrT->BeforeEdit = [](TDataSet &) {
        PDM->SetHistZatrMinMaxDates();
        PDM->DeleteHRStanowiska(); // the edit may move it to another unit
    };
    ZatrT->AfterEdit = handler(this, &CurrentEmployments::ZatrTAfterEdit);
    ZatrT->BeforeCancel = [](TDataSet &) {
        if (BDM->OdliczT->Editing())
            BDM->OdliczT->Cancel();
    };
    ZatrT->AfterCancel = [this](TDataSet &) { renewStaffingSlot(); };
    ZatrT->BeforePost = handler(this, &CurrentEmployments::ZatrTBeforePost);
    ZatrT->AfterPost = handler(this, &CurrentEmployments::ZatrTAfterPost);
    ZatrT->BeforeDelete = handler(this, &CurrentEmployments::ZatrTBeforeDelete);
    ZatrT->AfterDelete = handler(this, &CurrentEmployments::ZatrTAfterDelete);
    ZatrT->AfterScroll = [this](TDataSet &) {
        dtmTabele->tblLkKalendarz->Locate(u"X_I"_s, ZatrT[u"X_IKalendarz"].AsInteger());
    };
    ZatrS->OnDataChange = ZatrSDataChange;
    ZatrT[u"NrKartyRCP"].OnValidate = [this](TField &number) { ZatrTNrKartyRCPValidate(number); };
    ZatrT[u"NrKartyRCP"].OnChange = ZatrTNrKartyRCPChange;
    for (const ModuleTable employments : {ZatrT, ZatrAllT}) {
        noteYearsOf(*employments, {u"Kwota_przekroczenia", u"Kwota_progu", u"PrzychZwol26"});
        keepDecisionOfYoung(*employments);
    }
}

// A new row gets its link only at the post.
int CurrentEmployments::employeeOfRow() const {
    return (ZatrT[u"X_IPracownik"].IsNull() ? PracownikT[u"X_I"] : ZatrT[u"X_IPracownik"]).AsInteger();
}

// --- Editing

// Its tax deductions are edited in the same window.
void CurrentEmployments::ZatrTAfterEdit() {
    RADOTable &deductions = *BDM->OdliczT;
    if (deductions.State() == TDataSetState::Browse && deductions.CanEdit &&
        (deductions.CanInsert || !deductions.IsEmpty()))
        deductions.Edit();
}

// Readers find the employee by his card, also after he has left. Who was deleted needs none.
void CurrentEmployments::ZatrTNrKartyRCPValidate(const TField &number) const {
    const QString card = storedCardNumber(number.AsString());
    if (!card.isEmpty() &&
        findValue(u"SELECT TOP 1 [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [NrKartyRCP]=:Card AND "
                  u"[X_IPracownik]<>:Employee AND ISNULL([Skasowany],0)=0"_s,
                  {{u"Card"_s, card}, {u"Employee"_s, employeeOfRow()}}))
        Lib::RaiseException(u"Wprowadzony numer karty RCP %1 nie jest unikalny"_s.arg(card));
}

// --- Posting

void CurrentEmployments::ZatrTBeforePost() {
    const QString name = ZatrT[u"AzNazwa"].AsString();
    if (name.isEmpty())
        Lib::RaiseException(u"Zatrudnienie musi mieć określoną nazwę"_s);
    if (findValue(u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND "
                  u"[AktZatrudnienie]=1 AND UPPER([AzNazwa])=:Name AND [X_I]<>:Own"_s,
                  {{u"Employee"_s, employeeOfRow()},
                   {u"Name"_s, Lib::PLUpperCase(name)},
                   {u"Own"_s, ZatrT[u"X_I"].AsInteger()}}))
        Lib::RaiseException(u"Znaleziono inne zatrudnienie pracownika o takiej samej nazwie."_s);
    if (wasSet(ZatrT[u"NrKartyRCP"])) // another program may have given it away meanwhile
        ZatrTNrKartyRCPValidate(ZatrT[u"NrKartyRCP"]);
    if (BDM->OdliczT->Editing())
        BDM->OdliczT->Post();
    PDM->HistZatrCheckTotalPeriodLength(*ZatrT);
    if (!ZatrT[u"AktZatrudnienie"].AsBoolean())
        leaveForHistory();
}

void CurrentEmployments::leaveForHistory() {
    ZatrT[u"X_Default"].SetAsBoolean(false);
    if (TField &activity = ZatrT[u"Rodzaj_zatrudnienia"]; activity.IsNull()) // the history shows none without
        activity.SetAsInteger(int(Activity::privateSector));
}

void CurrentEmployments::ZatrTAfterPost() {
    const bool isNew = ZatrT->InsertState, isCurrent = ZatrT[u"AktZatrudnienie"].AsBoolean();
    // The row is stored, whatever fails below. Last, as it may take the employee out of a host's filter.
    const Finally summary([this, isCurrent] {
        if (!isCurrent)
            ZatrT->_Requery(false, true, true);
        PDM->updateEmployeeSummary();
        ZatrT->SendMessage(DM->PPMainHandle, employeeChangedMessage);
    });
    ZatrCheckDefault();
    ZatrCheckUlgaPodatkowa();
    const QScopedValueRollback wordOfRelief(MainVar::mainLastInfo); // each post below would clear it
    renewStaffingSlot();
    if (isNew)
        PDM->giveEmploymentCalculationData();
}

void CurrentEmployments::ZatrCheckDefault() {
    if (!ZatrT[u"X_Default"].AsBoolean())
        return keepAMainEmployment();
    changeOtherEmployments(u"[X_Default]=1", [this] {
        ZatrT[u"X_Default"].SetAsBoolean(false);
        ZatrT[u"X_DefaultIfZero"].SetAsInteger(1);
    });
}

// Lists of main employments would leave out an employee who has none. The row itself, unless it has gone to
// the history.
void CurrentEmployments::keepAMainEmployment() {
    const auto first =
        selectRows(u"SELECT TOP 1 [X_I], [X_Default] FROM HISTORIA WITH (NOLOCK) WHERE "
                   u"[X_IPracownik]=:Employee AND [AktZatrudnienie]=1 "
                   u"ORDER BY [X_Default] DESC, CASE WHEN [X_I]=:Own THEN 0 ELSE 1 END, [X_I]"_s,
                   {{u"Employee"_s, employeeOfRow()}, {u"Own"_s, ZatrT[u"X_I"].AsInteger()}});
    if (first->IsEmpty() || (*first)[u"X_Default"].AsBoolean())
        return;
    const TableWalk walk(*ZatrT);
    if (ZatrT->Locate(u"X_I"_s, (*first)[u"X_I"].Value(), {}, true))
        changeQuietly(*ZatrT, [this] {
            ZatrT[u"X_Default"].SetAsBoolean(true);
            ZatrT[u"X_DefaultIfZero"].SetAsInteger(0);
        });
}

void CurrentEmployments::ZatrCheckUlgaPodatkowa() {
    if (ZatrT[u"Ulga_podatkowa"].AsInteger() == noTaxRelief || !ZatrT[u"AktZatrudnienie"].AsBoolean())
        return;
    changeOtherEmployments(u"[Ulga_podatkowa]<>0", [this] {
        ZatrT[u"Ulga_podatkowa"].SetAsInteger(noTaxRelief);
        InfoMsg(u"Ulga podatkowa wybrana w zatrudnieniu %1 została usunięta"_s.arg(
            Lib::PLUpperCase(ZatrT[u"AzNazwa"].AsString())));
    });
}

// Without their handlers: those of an edit would give up a staffing slot that only those of a post take
// again.
void CurrentEmployments::changeOtherEmployments(QStringView condition, const std::function<void()> &assign) {
    const auto others =
        selectRows(u"SELECT [X_I] FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND "
                   u"[AktZatrudnienie]=1 AND [X_I]<>:Own AND %1 ORDER BY [X_I]"_s.arg(condition),
                   {{u"Employee"_s, employeeOfRow()}, {u"Own"_s, ZatrT[u"X_I"].AsInteger()}});
    if (others->IsEmpty())
        return;
    const TableWalk walk(*ZatrT);
    for (const TDataSet &row : others)
        if (ZatrT->Locate(u"X_I"_s, row.FieldByName(u"X_I").Value(), {}, true))
            changeQuietly(*ZatrT, assign);
}

// The contracts are asked on the server: after a cancelled insert no detail has followed yet.
void CurrentEmployments::renewStaffingSlot() const {
    if (ZatrT->IsEmpty())
        return;
    PDM->DeleteHRStanowiska();
    if (!ZatrT[u"AktZatrudnienie"].AsBoolean())
        return;
    const auto contracts =
        selectRows(u"SELECT TOP 1 [Typ_umowy], [X_IStanowiska] FROM UMPRACA WITH (NOLOCK) WHERE "
                   u"[X_IAktZatrudnienie]=:Employment AND %1 "
                   u"ORDER BY [OkresOd] DESC, [X_I] DESC"_s.arg(approvedContracts),
                   {{u"Employment"_s, ZatrT[u"X_I"].AsInteger()}});
    const TDataSet &last = *contracts;
    if (!last.IsEmpty() && last[u"Typ_umowy"].AsInteger() != tuZakonczenie)
        PDM->InsertHRStanowiska(last[u"X_IStanowiska"].AsInteger());
}

// --- Deleting

void CurrentEmployments::ZatrTBeforeDelete() {
    if (!DeletingPracownik && !EnableEmptyZatrDelete)
        abortSilently(u"Zatrudnienia nie można usunąć. Można usunąć jego umowy albo pracownika"_s);
    const QScopedValueRollback deleting(DeletingZatr, true);
    PDM->DeleteZatrTDetails(*ZatrT);
}

void CurrentEmployments::ZatrTAfterDelete() {
    if (changeRows(u"update HISTORIA set [X_IZatrPol]=0, [PrzyczynaPol]=0 where [X_IZatrPol]=:Deleted"_s,
                   {{u"Deleted"_s, ZatrT->DeletedIde}}) > 0)
        ZatrT->_Requery(false, true, true);
    if (!DeletingPracownik) {
        keepAMainEmployment();
        PDM->updateEmployeeSummary();
    }
    ZatrT->SendMessage(DM->PPMainHandle, employeeChangedMessage);
}
