#include "personnel/contracts/new_contracts.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "hr/registers/approval_stamp.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "personnel/contracts/notice_periods.h"
#include "personnel/contracts/terms_of_day.h"
#include "personnel/contracts/usual_notice.h"
#include "personnel/personal_data/address_text.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/ending_modes.h"
#include "platform/system/finally.h"
#include "tables/rado_buffer.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

tuOps askedRowKind(int kind) {
    if (kind < tuUmowa || kind > tuWczesniejszaUmowa)
        throw Exception(u"Nieprawidłowy typ umowy: %1"_s.arg(kind));
    return tuOps(kind);
}

QString addressOfFirm() {
    const auto text = [](QStringView column) { return currentFirmValue(column).toString(); };
    return u"%1 %2, %3 %4"_s.arg(streetWithPrefix(u"ul."_s, text(u"Ulica")),
                                 NrDomuLokalu(text(u"Nr_domu"), text(u"Nr_lokalu")), text(u"Kod_pocztowy"),
                                 text(u"Miejscowosc"));
}

int usualModeOfEnding(int contractKind) {
    if (contractKind == ruNieokreslony || contractKind == ruOkresProbny)
        return Dissolution::noticeByEmployer;
    return contractKind == ruWykonaniaPracy ? Dissolution::workIsDone : Dissolution::termIsOver;
}

} // namespace

NewContracts::NewContracts() {
    UmPracaT->BeforeInsert = handler(this, &NewContracts::UmPracaTBeforeInsert);
    UmPracaT->OnNewRecord = handler(this, &NewContracts::UmPracaTNewRecord);
}

// --- Preparing

void NewContracts::UmPracaBeforeInsert(int Kind) {
    forgetPreparedInsert();
    const tuOps kind = askedRowKind(Kind);
    CheckMaster(*UmPracaT);
    const ContractChain chain = storedChain();
    refuseUnlessFits(kind, chain);
    if (!chain.empty()) {
        umpracaCheckLastMinMaxDate(clmdInsert);
        prepareCopyOf(chain.back(), kind);
        if (kind == tuUmowa)
            UmPracaTOryginal.ZmianaDoI = 0;
    }
    checkedEmployment = ZatrT[u"X_I"].AsInteger();
}

void NewContracts::refuseUnlessFits(tuOps kind, const ContractChain &chain) const {
    if (chain.empty()) {
        if (kind != tuUmowa)
            Lib::RaiseException(u"W tym zatrudnieniu nie wpisano jeszcze umowy o pracę."_s);
        return;
    }
    ruOps lastKind = ruNieokreslony;
    const bool isFinished = umpracaAlreadyFinished(lastKind) && kind != tuWczesniejszaUmowa;
    if (isFinished && kind != tuUmowa && chain.back().work.to >= dateOf(MainVar::mainCurDate))
        Lib::RaiseException(
            u"Umowa została już wypowiedziana. Aby zmienić jej warunki, usuń wpis o zakończeniu umowy, dodaj "
            u"zmianę i wpisz zakończenie ponownie."_s);
    if (isFinished)
        Lib::RaiseException(
            u"Umowa została już zakończona. Możesz dodać nowe zatrudnienie i tam utworzyć umowę."_s);
    if (kind == tuUmowa && !isFixedTerm(lastKind) && lastKind != ruWykonaniaPracy)
        Lib::RaiseException(u"W tym zatrudnieniu umowa już istnieje."_s);
}

void NewContracts::followRowsAddedMeanwhile() {
    if (UmPracaT->State() != TDataSetState::Insert || checkedEmployment != ZatrT[u"X_I"].AsInteger())
        return;
    refuseUnlessFits(UmPracaTOryginal.TypUmowy, storedChain());
    umpracaCheckLastMinMaxDate(clmdInsert);
    if (UmPracaTOryginal.TypUmowy != tuWczesniejszaUmowa)
        umpracaMaxWczesniejszaUmowaDataDo = 0;
}

void NewContracts::PrepareUmowa(int TypUmowy) {
    forgetPreparedInsert();
    const tuOps kind = askedRowKind(TypUmowy);
    const ContractChain chain = storedChain(Rows::shown);
    if (chain.empty()) // the buffer would still hold somebody else's contract
        return;
    umpracaMaxWczesniejszaUmowaDataDo = chain.front().work.from - 1;
    prepareCopyOf(chain.back(), kind);
}

void NewContracts::forgetPreparedInsert() {
    ZatrT->Reopen();
    UmPracaT->Reopen();
    UmPracaT->CheckBrowseMode();
    endContractChange();
    UmPracaT->_FromBufInsert = false;
}

void NewContracts::prepareCopyOf(const ContractRow &last, tuOps kind) {
    const TableWalk walk(*UmPracaT);
    UmPracaT->_Requery(false, true, true);
    if (!UmPracaT->Locate(u"X_I"_s, last.ide))
        throw Exception(u"Brak dostępu do ostatniej umowy w tym zatrudnieniu."_s);
    UmPracaT->Buffer->SaveRecord();
    UmPracaT->_FromBufInsert = true;
    UmPracaTOryginal = {kind, last.rowKind == tuUmowa ? last.ide : UmPracaT[u"X_ZmianaDoI"].AsInteger()};
    preparedEmployment = ZatrT[u"X_I"].AsInteger();
    preparedFirm = MainVar::mainFirmaIde;
}

bool NewContracts::umpracaAlreadyFinished(ruOps &RodzajUmowy) const {
    const ContractChain chain = storedChain();
    if (chain.empty())
        return false;
    RodzajUmowy = ruOps(chain.back().contractKind);
    return chain.back().rowKind == tuZakonczenie;
}

void NewContracts::umpracaCheckLastMinMaxDate(clmdOps mode) {
    const ContractChain chain = storedChain();
    const ContractRow *before = chain.empty() ? nullptr : &chain.back();
    if (mode == clmdEdit && editedRow.status == statusApproved) // a planned one is not among them
        before = neighbourIn(chain, editedRow.ide, -1);
    umpracaMinDate = before ? before->work.from : 0;
    umpracaMaxDate = before ? before->work.to : 0;
    if (mode == clmdInsert && !chain.empty())
        umpracaMaxWczesniejszaUmowaDataDo = chain.front().work.from - 1;
}

// --- Inserting

void NewContracts::UmPracaTBeforeInsert() {
    const int employment = ZatrT[u"X_I"].AsInteger();
    // The host has moved on since, or has used the copy up with the table's events off.
    const bool isStillThere =
        preparedEmployment == employment && preparedFirm == MainVar::mainFirmaIde && UmPracaT->_FromBufInsert;
    if (preparedEmployment != 0 && !isStillThere) {
        endContractChange();
        UmPracaT->_FromBufInsert = false;
    }
    OldUmStatus = -1;
    const auto hasRow = [&](QStringView condition) {
        return findValue(
                   u"SELECT [X_I] FROM UMPRACA WITH (NOLOCK) WHERE [X_IAktZatrudnienie]=:Employment AND %1"_s
                       .arg(condition),
                   {{u"Employment"_s, employment}})
            .has_value();
    };
    if (hasRow(u"[X_Sym]=1"))
        Lib::RaiseException(u"Przed wprowadzeniem nowej umowy zaakceptuj lub anuluj wprowadzone wcześniej "
                            u"symulacje zmian umów o pracę"_s);
    if (hasRow(u"[Status]=1"))
        Lib::RaiseException(
            u"Przed wprowadzeniem nowej umowy zatwierdź lub odrzuć planowane umowy lub ich zmiany"_s);
    umpracaLastRecord = true;
    umpracaDataZawarciaPierwszejUmowy = 0;
    umpracaDisableZadanyChange = false;
    tellContractWindow(contractInsertOrCancelMessage);
    MmDM->lookForChangedDefinitions();
}

// The fields follow each other as if somebody typed the values.
void NewContracts::UmPracaTNewRecord() {
    const Finally events([this, off = UmPracaT->DisableEvents()] { UmPracaT->SetDisableEvents(off); });
    UmPracaT->SetDisableEvents(false);
    UmPracaT[u"X_IPracownik"].SetAsInteger(PracownikT[u"X_I"].AsInteger());
    if (UmPracaTOryginal.TypUmowy == tuUmowa) {
        UmPracaT[u"Rodzaj_umowy"].SetAsInteger(ruNieokreslony);
        if (!UmPracaT->_FromBufInsert || storedChain(Rows::shown).empty())
            setUsualTerms();
    }
    if (UmPracaTOryginal.TypUmowy == tuZmiana) // may pay components that were added since
        PDM->SetWynagrodzenieItems(swiKeepValues);
    PDM->_UpdateNamesOfWynagrodzenieItems();
    UmPracaT[u"Status"].SetAsInteger(statusApproved);
    UmPracaT[u"Typ_umowy"].SetAsInteger(UmPracaTOryginal.TypUmowy);
    UmPracaT[u"X_ZmianaDoI"].SetAsInteger(UmPracaTOryginal.ZmianaDoI);
    setUsualDates();
    if (UmPracaTOryginal.TypUmowy != tuZakonczenie && isBudgetUnit() && firmUnitKind() == UnitKind::other)
        UmPracaT[u"X_IDzial"].SetAsInteger(ZatrT[u"X_IDzial"].AsInteger());
    PDM->ktuSetUmPracaKod();
    UmPracaT[u"Signed"].SetAsBoolean(false);
    UmPracaT[u"X_Wpisane"].Clear();
    if (const tuOps kind = UmPracaTOryginal.TypUmowy; kind == tuWypowiedzenie || kind == tuZakonczenie)
        noteCopiedTerms(*UmPracaT);
}

void NewContracts::setUsualTerms() {
    constexpr int hoursOfFullDay = 8, noPosition = -1, noPayCategory = 99, firstAgreement = 1;
    TDataSet &row = *UmPracaT;
    row[u"Miejsce_wykonywania_pracy"].SetAsString(addressOfFirm());
    row[u"Rodzaj_pracownika"].SetAsInteger(ZatrT[u"Nakladczy"].AsBoolean() ? WorkerKind::outworker
                                                                           : WorkerKind::whiteCollar);
    row[u"Etat_licznik"].SetAsFloat(hoursOfFullDay);
    row[u"Etat_mianownik"].SetAsFloat(hoursOfFullDay);
    row[u"Poziom_wyksztalcenia"].SetAsString({});
    row[u"X_IStanowiska"].SetAsInteger(noPosition);
    row[u"Kategoria_zaszeregowania"].SetAsInteger(noPayCategory);
    for (TField *zero : {&row[u"Etat_okres"], &row[u"Stopien_awansu_zawodowego"], &row[u"Kwalifikacje"],
                         &row[u"Nadgodziny_powyzej"], &row[u"X_IWaluta"], &row[u"X_IKraj"], &row[u"KodZusRW"],
                         &row[u"KodZusPodst"], &row[u"KodWyrejestr"]})
        zero->SetAsInteger(0);
    for (TField *unset :
         {&row[u"Praca_sezonowa"], &row[u"Praca_interwencyjna"], &row[u"Praca_dodatkowa"],
          &row[u"Zatrudniony_za_granica"], &row[u"Praca_w_porze_nocnej"], &row[u"Kierownik"], &row[u"FEP"],
          &row[u"WZ"], &row[u"X_Sym"], &row[u"X_AngDyn"], &row[u"PierwszaPraca"], &row[u"NieKontChor"],
          &row[u"ImpSap"], &row[u"OchronaStosPracy"], &row[u"KodZUSRP"], &row[u"LikwidacjaStanowiskaCOVID19"],
          &row[u"Telepraca"]})
        unset->SetAsBoolean(false);

    if (findValue(databaseOf(*MmDM->AngazT),
                  u"SELECT TOP 1 [X_I] FROM %1 WITH (NOLOCK)"_s.arg(MmDM->AngazT->TableName))) {
        const QScopedValueRollback itemsFollowBelow(DisableAngazChange, true);
        row[u"X_IAngaz"].SetAsInteger(firstAgreement);
    }
    PDM->SetWynagrodzenieItems(swiFromZero);
    if (row[u"Typ_umowy"].AsInteger() != tuUmowa) // a copy of somebody's change keeps no number
        row[u"X_IRejestr"].SetAsInteger(0);
}

void NewContracts::setUsualDates() {
    TDataSet &row = *UmPracaT;
    const tuOps kind = UmPracaTOryginal.TypUmowy;
    if (kind == tuWczesniejszaUmowa) {
        row[u"Typ_umowy"].SetAsInteger(tuUmowa);
        umpracaLastRecord = false;
    } else {
        umpracaMaxWczesniejszaUmowaDataDo = 0;
    }
    {
        const QScopedValueRollback noNoticeYet(DisableTrybSposobChangeEvents, true);
        row[u"Tryb_wypow_um"].SetAsInteger(Dissolution::byAgreement);
        row[u"Sposob_ustania_stos_pracy"].SetAsInteger(int(WayOfEnding::dissolution));
    }
    const auto fromLastEnd = [this](int days) {
        return umpracaMaxDate != 0 ? umpracaMaxDate + days : std::max(umpracaMinDate, MainVar::mainCurDate);
    };
    switch (kind) {
    case tuUmowa: // the start follows, as the day of new terms follows that of their change
        return row[u"Data_zawarcia_umowy"].SetAsDateTime(fromLastEnd(1));
    case tuZmiana:
        return row[u"Data_zmiany_warunkow"].SetAsDateTime(fromLastEnd(-1));
    case tuWypowiedzenie:
        row[u"Data_wypow_war"].SetAsDateTime(fromLastEnd(-1));
        return row[u"Okres_wypow_war"].SetAsInteger(usualNotice(fromLastEnd(-1)));
    case tuZakonczenie:
        return setUsualEnding(fromLastEnd(0), fromLastEnd(-1));
    case tuWczesniejszaUmowa: // its kind last: the end that it would bring may lie before the copied
                              // conclusion
        row[u"Data_zawarcia_umowy"].SetAsDateTime(umpracaMaxWczesniejszaUmowaDataDo);
        row[u"Rodzaj_umowy"].SetAsInteger(ruOkreslony);
        return row[u"Data_zakonczenia_pracy"].SetAsDateTime(umpracaMaxWczesniejszaUmowaDataDo);
    }
}

void NewContracts::setUsualEnding(TDateTime notice, TDateTime dayOfService) {
    const int mode = usualModeOfEnding(UmPracaT[u"Rodzaj_umowy"].AsInteger());
    UmPracaT[u"Data_wypow_um"].SetAsDateTime(notice);
    UmPracaT[u"Skr_okres_wypow_um"].SetAsInteger(0);
    UmPracaT[u"Tryb_wypow_um"].SetAsInteger(mode);
    UmPracaT[u"Okres_wypow_um"].SetAsInteger(Dissolution::isByNotice(mode) ? usualNotice(dayOfService)
                                                                           : NoticePeriod::none);
}
