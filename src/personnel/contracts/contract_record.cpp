#include "personnel/contracts/contract_record.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/registers/approval_stamp.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/approved_contracts.h"
#include "personnel/contracts/chain_order.h"
#include "personnel/contracts/terms_of_day.h"
#include "personnel/contracts/title_endings.h"
#include "personnel/contracts/typed_end.h"
#include "personnel/personnel_module.h"
#include "platform/dataset/data_source.h"
#include "tables/description/field_rules.h"
#include "tables/description/upkeep.h"
#include "tables/typed_in.h"

using namespace Qt::StringLiterals;

ContractRecord::ContractRecord() {
    UmPracaT->BeforeOpen = handler(this, &ContractRecord::UmPracaTBeforeOpen);
    UmPracaT->BeforeEdit = handler(this, &ContractRecord::UmPracaTBeforeEdit);
    UmPracaT->AfterEdit = [](TDataSet &) { PDM->UpdateWynagrodzenieItems(); };
    UmPracaT->AfterCancel = handler(this, &ContractRecord::UmPracaTAfterCancel);
    UmPracaT->AfterScroll = [this](TDataSet &) { tellContractWindow(contractMovedMessage); };
    UmPracaT->OnCalcFields = UmPracaTCalcFields;
    UmPracaS->OnDataChange = [this](TDataSource &, const TField *field) { UmPracaSDataChange(field); };
    UmowaLockT->BeforeOpen = [this](TDataSet &) { UmowaLockT->CreateTable(false); };
    showAsPeriod(UmPracaT[u"Okres"]);
    bindFields();
}

// The days that usually follow others stay once they are typed in.
void ContractRecord::bindFields() {
    const auto setUnlessTyped = [](TField &day, const TField &other) {
        if (!wasTypedIn(day))
            day.SetValue(other.Value());
    };
    UmPracaT[u"Rodzaj_umowy"].OnChange = withEventsOn([this](TField &) {
        PDM->umpracaCheckDates(false);
        tellContractWindow(contractEndMessage);
    });
    UmPracaT[u"Data_zawarcia_umowy"].OnChange = withEventsOn([this, setUnlessTyped](TField &concluded) {
        setUnlessTyped(UmPracaT[u"Data_rozpoczecia_pracy"], concluded);
        PDM->FirstAndLastNr(*UmPracaT);
    });
    UmPracaT[u"Data_rozpoczecia_pracy"].OnChange = withEventsOn([this](TField &start) {
        noteChange(start);
        UmPracaTDatarozpoczciapracyChange(start);
    });
    UmPracaT[u"Data_zakonczenia_pracy"].OnChange = withEventsOn([this](TField &end) {
        noteTypedEnd(*UmPracaT, end);
        UmPracaTDatazakoczeniapracyChange(end);
    });
    UmPracaT[u"Data_zmiany_warunkow"].OnChange = withEventsOn([this, setUnlessTyped](TField &changed) {
        if (changed.AsDateTime() > 0)
            setUnlessTyped(UmPracaT[u"Data_obowiaz_nowych_war"], changed);
    });
    UmPracaT[u"Data_obowiaz_nowych_war"].OnChange = [this](TField &beginning) {
        noteChange(beginning);
        termsBeginOnAnotherDay();
    };
    UmPracaT[u"Kod_tytulu_ubezpieczenia"].OnChange = noteChange;
    UmPracaT[u"Typ_umowy"].OnChange = handler(this, &ContractRecord::umpracaSetOkresOdField);
    UmPracaT[u"Rodzaj_pracownika"].OnChange = withEventsOn([](TField &) { PDM->ktuSetUmPracaKod(); });
    UmPracaT[u"Status"].OnValidate = withEventsOn([this](TField &status) { UmPracaTStatusValidate(status); });
}

void ContractRecord::UmPracaTBeforeOpen() {
    EarlierContracts::UmPracaCreateFields(*UmPracaT);
    upkeep::addIndexes(*UmPracaT);
    UmPracaT->PFilter = currentFirmValue(u"PlanUmPrac").toBool() ? approvedAndPlannedContracts.toString()
                                                                 : approvedContracts.toString();
    UmPracaT->AddRTL(PracownikT);
    UmPracaT->AddRTL(ZatrT);
}

// --- Editing

void ContractRecord::UmPracaTBeforeEdit() {
    tellContractWindow(contractBeforeEditMessage);
    endContractChange();
    editedRow = contractRowOf(*UmPracaT);
    OldUmStatus = editedRow.status;
    const ContractChain chain = storedChain(Rows::shown);
    const ContractRow *next = neighbourIn(chain, editedRow.ide, 1);
    umpracaLastRecord = isEnteredLast(chain, editedRow.ide);
    if (!umpracaLastRecord) {
        if (umpracaCheckIfLastUmowa)
            confirmOrAbort(u"Poprawiasz pozycję, do której wcześniej sporządzono już zmiany. Kontynuować?"_s);
        PrepareToFirstDateChange(next);
    }
    PDM->umpracaCheckLastMinMaxDate(clmdEdit);
    umpracaMaxWczesniejszaUmowaDataDo = 0;
    PDM->rememberNumber(*UmPracaT);
    tellContractWindow(contractEditMessage);
    PDM->umpracaSaveToBuffer();
    MmDM->lookForChangedDefinitions();
}

// Not only of the first contract: the changes of a later one are ordered by its day just so.
void ContractRecord::PrepareToFirstDateChange(const ContractRow *next) {
    if (editedRow.rowKind != tuUmowa)
        return;
    umpracaDataZawarciaPierwszejUmowy = editedRow.concluded;
    umpracaDataZawarciaDrugiejUmowy = next->status == statusApproved ? next->opened : 0;
}

void ContractRecord::UmPracaTAfterCancel() {
    endContractChange();
    tellContractWindow(contractInsertOrCancelMessage);
}

void ContractRecord::UmPracaTCalcFields(TDataSet &contract) {
    contract[u"Do"].SetValue(dateOrNull(contract[u"Data_zakonczenia_pracy"].AsDateTime()));
    if (const TField *opened = openingDateOf(contract))
        contract[u"Od"].SetValue(opened->Value());
    fillContractSummary(contract);
}

// --- Fields that follow each other

void ContractRecord::UmPracaSDataChange(const TField *Field) {
    if (!UmPracaT->Editing()) // then no field has changed, and none is looked at
        return tellContractWindow(contractEndMessage);
    const bool ofStart = Field == &UmPracaT[u"Data_rozpoczecia_pracy"];
    if (Field && !ofStart && Field != &UmPracaT[u"Typ_umowy"] && Field != &UmPracaT[u"Rodzaj_umowy"] &&
        Field != &UmPracaT[u"Data_zakonczenia_pracy"])
        return;
    PDM->umpracaCheckDates(ofStart);
    tellContractWindow(contractEndMessage);
}

void ContractRecord::UmPracaTDatarozpoczciapracyChange(const TField &start) {
    UmPracaT[u"Dzien_rozp_pracy"].SetValue(start.Value());
    TField &end = UmPracaT[u"Data_zakonczenia_pracy"];
    if (!keepsNoEnd(UmPracaT[u"Rodzaj_umowy"].AsInteger()) &&
        (start.IsNull() || start.AsDateTime() > end.AsDateTime()))
        end.SetValue(start.Value());
    termsBeginOnAnotherDay();
}

void ContractRecord::UmPracaTDatazakoczeniapracyChange(const TField &end) {
    TField &start = UmPracaT[u"Data_rozpoczecia_pracy"];
    if (!keepsNoEnd(UmPracaT[u"Rodzaj_umowy"].AsInteger()) && end.AsDateTime() != 0 &&
        end.AsDateTime() < start.AsDateTime())
        start.SetValue(end.Value());
}

// A school pays by the grid of that day.
void ContractRecord::termsBeginOnAnotherDay() {
    umpracaSetOkresOdField();
    followTermsOfDay(*UmPracaT);
    renewTitleOfNewContract();
    const int group = ZatrT[u"Grupa_zawodowa"].AsInteger();
    if (group >= SchoolStaff::teachers && group <= SchoolStaff::service && firmUnitKind() == UnitKind::school)
        PDM->SetPlacaZTabeli(false);
}

void ContractRecord::umpracaSetOkresOdField() {
    TField &from = UmPracaT[u"OkresOd"];
    switch (UmPracaT[u"Typ_umowy"].AsInteger()) {
    case tuUmowa:
        return from.SetValue(UmPracaT[u"Data_rozpoczecia_pracy"].Value());
    case tuZmiana:
        return from.SetValue(UmPracaT[u"Data_obowiaz_nowych_war"].Value());
    case tuWypowiedzenie:
        return from.SetValue(dayAfter(UmPracaT[u"Data_konc_wypow_war"]));
    case tuZakonczenie:
        return from.SetValue(UmPracaT[u"Data_wypow_um"].Value());
    }
}

// Before the value is in the field, or the next post would store it all the same.
void ContractRecord::UmPracaTStatusValidate(const TField &status) const {
    if (OldUmStatus <= statusApproved && status.AsInteger() == statusRejected)
        throw Exception(u"Wolno odrzucić tylko planowany wniosek"_s);
    if (OldUmStatus == statusApproved && status.AsInteger() == statusPlanned)
        throw Exception(u"Wniosek już został zatwierdzony"_s);
}
