#include "documents/earnings_certificate/certificate_contract.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// Codes of UMPRACA.
enum ContractKind { indefinite = 0 };
constexpr int endedByChange = 3; // Typ_umowy: an indefinite contract that has an end all the same

// The first contract of the earliest employment in the chain that leads to the current one; 0 without a
// chain.
TDateTime beginningOfChain() {
    const TableWalk history(*PDM->HistoriaT, {.order = u"X_IPracownik;Od;X_I"_s, .detailsFollow = true});
    if (!PDM->UmPracaHisT->Active())
        PDM->UmPracaHisT->Reopen();
    TDateTime begin = 0;
    for (PDM->HistoriaT->Last(); !PDM->HistoriaT->Bof() && PDM->HistoriaT[u"Ciaglosc_zatr"].AsBoolean();
         PDM->HistoriaT->Prior()) {
        PDM->UmPracaHisT->First();
        if (PDM->UmPracaHisT->HasRecords())
            begin = PDM->UmPracaHisT[u"OkresOd"].AsDateTime();
    }
    return begin;
}

// The last contract that is in force or has ended; the first one for somebody who has yet to begin.
void goToContractInForce() {
    const auto counts = [] {
        const TDateTime from = PDM->UmPracaT[u"OkresOd"].AsDateTime(),
                        to = PDM->UmPracaT[u"OkresDo"].AsDateTime();
        const TDateTime today = MainVar::mainCurDate;
        return to == 0 ? from <= today : to <= today || from <= today;
    };
    for (PDM->UmPracaT->Last(); !counts();) {
        PDM->UmPracaT->Prior();
        if (PDM->UmPracaT->Bof())
            return PDM->UmPracaT->First();
    }
}

QString kindAndTerm(TDateTime begin) {
    const auto &contract = PDM->UmPracaT;
    const auto date = [](const TField &field) {
        return field.IsNull() ? QString() : dateToStr(field.AsDateTime());
    };
    QString text = u"%1 od %2"_s.arg(contract[u"Rodzaj_umowy"].DisplayText(), dateToStr(begin));
    if (contract[u"Rodzaj_umowy"].AsInteger() != indefinite)
        text += u" do "_s + date(contract[u"Data_zakonczenia_pracy"]);
    else if (contract[u"Typ_umowy"].AsInteger() == endedByChange)
        text += u" do "_s + date(contract[u"OkresDo"]);
    return text;
}

// Schools write it in lowest terms for their teachers.
bool simplifiesWorkingTime() {
    static constexpr int teachers = 1, school = 1; // Grupa_zawodowa, Rodzaj_jednostki
    return PDM->ZatrT[u"Grupa_zawodowa"].AsInteger() == teachers &&
           DM->FirmT[u"Rodzaj_jednostki"].AsInteger() == school;
}

} // namespace

ContractInForce contractInForce() {
    const auto &contract = PDM->UmPracaT;
    if (contract->NoRecords())
        return {};
    contract->First();
    const TDateTime chain = beginningOfChain();
    const TDateTime begin = chain != 0 ? chain : contract[u"Data_rozpoczecia_pracy"].AsDateTime();
    ContractInForce certified{
        .exists = true, .concluded = chain != 0 ? chain : contract[u"Data_zawarcia_umowy"].AsDateTime()};
    goToContractInForce();
    certified.kindAndTerm = kindAndTerm(begin);
    certified.workingTime = PDM->WymiarCzasuPracy(
        contract[u"Etat_licznik"].AsFloat(), contract[u"Etat_mianownik"].AsFloat(),
        etoOps(contract[u"Etat_okres"].AsInteger()), wcpSwiadectwo, simplifiesWorkingTime());
    certified.positionName = contract[u"Stanowisko"].AsString();
    certified.position = DM->FirmT[u"StanOnly"].AsBoolean() ? certified.positionName
                                                            : contract[u"Rodzaj_pracy_stanowisko"].AsString();
    return certified;
}

TDateTime firstEmployment() {
    const TableWalk employments(*BDM->HistZatrT);
    for (BDM->HistZatrT->First(); !BDM->HistZatrT->Eof(); BDM->HistZatrT->Next())
        if (BDM->HistZatrT[u"AktZatrudnienie"].AsBoolean() ||
            BDM->HistZatrT[u"Wspolne_swiadectwo_pracy"].AsBoolean())
            return BDM->HistZatrT[u"Od"].AsDateTime();
    return 0;
}
