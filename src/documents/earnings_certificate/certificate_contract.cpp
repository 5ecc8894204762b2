#include "documents/earnings_certificate/certificate_contract.h"

#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

#include <cmath>
#include <ranges>

using namespace Qt::StringLiterals;

namespace {

enum ContractKind { indefinite = 0 }; // Rodzaj_umowy

// The first contract of the earliest employment in the chain that leads to the current one; 0 without a
// chain.
TDateTime beginningOfChain() {
    TDateTime begin = 0;
    const DetailRows history(*PDM->HistoriaT, u"Od, X_I"_s);
    for (const auto &employment : history | std::views::reverse) {
        if (!employment[u"Ciaglosc_zatr"].toBool())
            break;
        const DetailRows contracts(*PDM->UmPracaHisT, u"OkresOd, X_I"_s, employment[u"X_I"].toInt());
        if (!contracts.empty())
            begin = (*contracts.begin())[u"OkresOd"].toDateTime();
    }
    return begin;
}

// A contract for the time of a task or an absence has no end yet.
QString kindAndTerm(TDateTime begin) {
    const auto &contract = PDM->UmPracaT;
    QString text = contract[u"Rodzaj_umowy"].DisplayText();
    const auto add = [&](QStringView word, TDateTime date) {
        if (date != 0)
            text += u" %1 %2"_s.arg(word, dateToStr(date));
    };
    add(u"od", begin);
    if (contract[u"Rodzaj_umowy"].AsInteger() != indefinite)
        add(u"do", contract[u"Data_zakonczenia_pracy"].AsDateTime());
    else if (const TDateTime end = contract[u"OkresDo"].AsDateTime(); end == PDM->ZatrT[u"Do"].AsDateTime())
        add(u"do", end);
    return text;
}

// Schools write it in lowest terms for their teachers.
bool simplifiesWorkingTime() {
    static constexpr int teachers = 1, school = 1; // Grupa_zawodowa, Rodzaj_jednostki
    return PDM->ZatrT[u"Grupa_zawodowa"].AsInteger() == teachers &&
           DM->FirmT[u"Rodzaj_jednostki"].AsInteger() == school;
}

} // namespace

void withContractsInForce(const std::function<void()> &setValues) {
    openWithMasters(*PDM->UmPracaT);
    if (PDM->UmPracaT->Editing()) // it is described as it stands: a move would store it
        return setValues();
    const TableWalk contracts(
        *PDM->UmPracaT,
        {.filter = u"[Status]=0"_s, .order = u"X_IAktZatrudnienie;OkresOd;X_I"_s, .detailsFollow = true});
    setValues();
}

void goToContractInForce(TDateTime day) {
    if (PDM->UmPracaT->NoRecords() || PDM->UmPracaT->Editing())
        return;
    const auto counts = [day] {
        const TDateTime from = PDM->UmPracaT[u"OkresOd"].AsDateTime(),
                        to = PDM->UmPracaT[u"OkresDo"].AsDateTime();
        // Terms that were refused end before they begin.
        return DateInPeriod(day, from, to) || (to != 0 && from <= to && to <= MainVar::mainCurDate);
    };
    for (PDM->UmPracaT->Last(); !counts();) {
        PDM->UmPracaT->Prior();
        if (PDM->UmPracaT->Bof())
            return PDM->UmPracaT->First();
    }
}

ContractInForce contractInForce(TDateTime day) {
    const auto &contract = PDM->UmPracaT;
    if (contract->NoRecords())
        return {};
    if (!contract->Editing())
        contract->First();
    const TDateTime chain = beginningOfChain();
    const TDateTime begin = chain != 0 ? chain : contract[u"Data_rozpoczecia_pracy"].AsDateTime();
    ContractInForce certified{
        .exists = true, .concluded = chain != 0 ? chain : contract[u"Data_zawarcia_umowy"].AsDateTime()};
    goToContractInForce(day);
    certified.kindAndTerm = kindAndTerm(begin);
    certified.workingTime = PDM->WymiarCzasuPracy(
        contract[u"Etat_licznik"].AsFloat(), contract[u"Etat_mianownik"].AsFloat(),
        etoOps(contract[u"Etat_okres"].AsInteger()), wcpSwiadectwo, simplifiesWorkingTime());
    certified.positionName = contract[u"Stanowisko"].AsString();
    certified.position = DM->FirmT[u"StanOnly"].AsBoolean() ? certified.positionName
                                                            : contract[u"Rodzaj_pracy_stanowisko"].AsString();
    return certified;
}

void setContractInForce(BuiltInDocument &document, const ContractInForce &contract) {
    document.setFlag(u"#UmowaOPracę#", contract.exists);
    document.setDate(u"#DataZawarciaPierwszejUmowyOPracę#", contract.concluded);
    document.set(u"#RodzajIOkresUmowyOPracę#", contract.kindAndTerm);
    document.set(u"#WymiarCzasuPracyOstatniejUmowy#", contract.workingTime);
    document.set(u"#StanowiskoOstatniejUmowy#", contract.position);
    document.set(u"#StanowiskoOstatniejUmowy_2#", contract.positionName);
}

TDateTime firstEmployment() {
    const auto first = findValue(
        u"SELECT MIN([Od]) FROM HISTORIA WITH (NOLOCK) WHERE [X_IPracownik]=:Employee AND [Od]>0 AND "
        "([AktZatrudnienie]=1 OR [Wspolne_swiadectwo_pracy]=1)"_s,
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}});
    return first && !first->isNull() ? std::trunc(first->toDateTime()) : 0;
}
