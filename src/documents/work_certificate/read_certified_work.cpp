#include "documents/engine/kept_row.h"
#include "documents/engine/open_tables.h"
#include "documents/work_certificate/certified_work.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

CertifiedContract termsOf(const TDataSet &row) {
    return {.ide = row[u"X_I"].AsInteger(),
            .rowKind = row[u"Typ_umowy"].AsInteger(),
            .contractKind = row[u"Rodzaj_umowy"].AsInteger(),
            .workFrom = row[u"Data_rozpoczecia_pracy"].AsDateTime(),
            .workTo = row[u"Data_zakonczenia_pracy"].AsDateTime(),
            .from = row[u"OkresOd"].AsDateTime(),
            .to = row[u"OkresDo"].AsDateTime(),
            .workingTime = {row[u"Etat_licznik"].AsFloat(), row[u"Etat_mianownik"].AsFloat(),
                            HoursOf(row[u"Etat_okres"].AsInteger())},
            .kindOfWorkAndPosition = row[u"Rodzaj_pracy_stanowisko"].AsString(),
            .kindOfWork = row[u"Rodzaj_pracy"].AsString(),
            .position = row[u"Stanowisko"].AsString(),
            .department = row[u"Dzial"].AsString(),
            .specialConditions = row[u"Praca_w_szczeg_warunkach"].AsString(),
            .isProtected = row[u"OchronaStosPracy"].AsBoolean(),
            .shortenedNotice = row[u"Skr_okres_wypow_um"].AsInteger(),
            .benefits = row[u"Swiadczenia"].AsString()};
}

std::vector<CertifiedContract> contractsIn(RADOTable &table) {
    std::vector<CertifiedContract> contracts;
    for (table.First(); !table.Eof(); table.Next())
        contracts.push_back(termsOf(table));
    return contracts;
}

std::vector<EarlierName> earlierNamesOfFirm() {
    std::vector<EarlierName> names;
    const auto rows =
        selectRows(u"SELECT [Od], [Do], [Value] FROM FIELDHIST WHERE [X_TableName]=:Table "
                   "AND [X_FieldName]='NazwaPelna' AND [X_IRec]=:Firm ORDER BY [Do], [X_I]"_s,
                   {{u"Table"_s, DM->FirmT->TableName}, {u"Firm"_s, DM->FirmT[u"X_I"].AsInteger()}});
    for (const TDataSet &row : rows) {
        names.push_back({row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), row[u"Value"].AsString()});
    }
    return names;
}

EarlierEmployment earlierEmployment(const TDataSet &row) {
    EarlierEmployment employment;
    employment.ide = row[u"X_I"].AsInteger();
    employment.from = row[u"Od"].AsDateTime();
    employment.to = row[u"Do"].AsDateTime();
    employment.employer = row[u"Nazwa_zakladu"].AsString();
    employment.remark = row[u"Uwagi_do_swiadectwa"].AsString();
    employment.leaveDays = row[u"Urlop_do_swiadectwa"].AsFloat();
    employment.paidOutLeaveDays = row[u"Ekwiwalent_do_swiadectwa"].AsFloat();
    employment.leaveOnDemandDays = row[u"Urlop_167_2_do_swiadectwa"].AsFloat();
    employment.sicknessDays = row[u"Byl_niezdolny_do_pracy"].AsInteger();
    employment.unpaidSicknessDays = row[u"Chorobowe_nieplatne"].AsInteger();
    employment.childCare = row[u"Opieka_nad_dzieckiem"].AsInteger();
    employment.additionalLeaveDays = row[u"Urlop_dodatkowy"].AsInteger();
    employment.benefits = row[u"Swiadczenia"].AsString();
    employment.isThroughAgency = row[u"HTymczasowy"].AsBoolean();
    if (employment.isThroughAgency)
        employment.userEmployer = {employment.employer.trimmed(), earlierUserEmployers(employment.ide)};
    const TableWalk contracts(*PDM->UmPracaHisT);
    employment.contracts = contractsIn(*PDM->UmPracaHisT);
    std::ranges::stable_sort(employment.contracts, {}, &CertifiedContract::from);
    return employment;
}

std::vector<EarlierEmployment> coveredEmployments() {
    std::vector<EarlierEmployment> covered;
    RADOTable &history = *PDM->HistoriaT;
    openWithMasters(*PDM->UmPracaHisT);
    const TableWalk walk(history, {.order = u"X_IPracownik;Od"_s, .detailsFollow = true});
    for (history.First(); !history.Eof(); history.Next())
        if (history[u"Wspolne_swiadectwo_pracy"].AsBoolean())
            covered.push_back(earlierEmployment(history));
    return covered;
}

} // namespace

CertifiedWork readCertifiedWork(bool isPartial) {
    RADOTable &contracts = *PDM->UmPracaT;
    const int chosen = contracts[u"X_I"].AsInteger();
    CertifiedWork work;
    work.isPartial = isPartial;
    work.isMan = PDM->PlecPracownika();
    work.earlier = coveredEmployments();
    {
        const KeptRow row(contracts);
        work.employment.contracts = contractsIn(contracts);
    }
    work.chosen = size_t(std::ranges::find(work.employment.contracts, chosen, &CertifiedContract::ide) -
                         work.employment.contracts.begin());
    work.lastDay = work.contract().workTo;
    work.employment.ide = PDM->ZatrT[u"X_I"].AsInteger();
    work.employment.employer = DM->FirmT[u"NazwaPelna"].AsString();
    work.employment.isThroughAgency = PDM->ZatrT[u"Tymczasowy"].AsBoolean();
    if (work.employment.isThroughAgency)
        work.employment.userEmployer = currentUserEmployer();
    work.firmNames = earlierNamesOfFirm();
    return work;
}
