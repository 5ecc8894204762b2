#include "documents/engine/kept_row.h"
#include "documents/engine/open_tables.h"
#include "documents/work_certificate/certified_work.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "tables/rado_statements.h"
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

std::vector<EarlierName> earlierNames(const QString &select, const SqlParameters &parameters) {
    std::vector<EarlierName> names;
    const auto rows = ParseSQL(select, parameters, false, rado::statementTimeout);
    for (; !rows->Eof(); rows->Next()) {
        const TDataSet &row = *rows;
        names.push_back({row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), row[u"Value"].AsString()});
    }
    return names;
}

// --- For whom an agency's worker works: the firm that his branch or department stands for

std::vector<EarlierName> earlierUnits(int employment, QStringView link) {
    return earlierNames(u"SELECT H.[Od], H.[Do], D.[P_Nazwa] [Value] FROM FIELDHIST H JOIN DZIAL D "
                        "ON H.[Value]=CONVERT(varchar(12),D.[X_I]) WHERE H.[X_TableName]='HISTORIA' "
                        "AND H.[X_FieldName]=:Field AND H.[X_IRec]=:Employment ORDER BY H.[Do], H.[X_I]"_s,
                        {{u"Field"_s, link.toString()}, {u"Employment"_s, employment}});
}

QString employerOfUnit(RADOTable &units, QStringView link) {
    return units.Lookup(u"X_I"_s, PDM->ZatrT->FieldByName(link).Value(), u"P_Nazwa"_s).toString().trimmed();
}

void readUserEmployers(CertifiedEmployment &employment) {
    QStringView link = u"X_IOddzial";
    if (MainVar::mainExDzial)
        employment.userEmployer = employerOfUnit(*BDM->LkOddzialT, link);
    if (employment.userEmployer.isEmpty()) {
        link = u"X_IDzial";
        employment.userEmployer = employerOfUnit(*PDM->LkDzialT, link);
    }
    employment.earlierUserEmployers = earlierUnits(employment.ide, link);
}

// --- Earlier employments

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
    if (row[u"HTymczasowy"].AsBoolean()) {
        employment.isThroughAgency = true;
        employment.userEmployer = employment.employer.trimmed();
        employment.earlierUserEmployers = earlierUnits(employment.ide, u"X_IDzial");
    }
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
    const TDataSet &firm = *DM->FirmT;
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
    work.lastDay = work.contract().workTo != 0 ? work.contract().workTo : MainVar::mainCurDate;
    work.employment.ide = PDM->ZatrT[u"X_I"].AsInteger();
    work.employment.employer = firm[u"NazwaPelna"].AsString();
    work.employment.isThroughAgency = PDM->ZatrT[u"Tymczasowy"].AsBoolean();
    if (work.employment.isThroughAgency)
        readUserEmployers(work.employment);
    work.firmNames =
        earlierNames(u"SELECT [Od], [Do], [Value] FROM FIELDHIST WHERE [X_TableName]=:Table AND "
                     u"[X_FieldName]='NazwaPelna' "
                     "AND [X_IRec]=:Firm ORDER BY [Do], [X_I]"_s,
                     {{u"Table"_s, DM->FirmT->TableName}, {u"Firm"_s, firm[u"X_I"].AsInteger()}});
    return work;
}
