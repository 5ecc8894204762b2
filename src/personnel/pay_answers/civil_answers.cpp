#include "personnel/pay_answers/civil_answers.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "payroll/pay_list_module.h"
#include "personnel/civil_contracts/annexes.h"
#include "personnel/civil_contracts/instalments_by_terms.h"
#include "personnel/civil_contracts/own_employee.h"
#include "personnel/detail_rows.h"
#include "personnel/pay_answers/current_contract.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "tables/past_rights.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/table_walk.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;

// Read from the server once for a position: another program may have paid since the tables were read.
struct CivilAnswers::Contracts {
    struct InForce {
        const DetailRows::Row *row = nullptr, *terms = nullptr; // see laterTerms
        bool isReplaced = false;                                // by an annex, before the wage period ends
        bool mayBePaid = false;
        std::vector<Instalment> instalments = {};
    };
    DetailRows all;
    std::vector<InForce> inForce; // in the wage period

    static Contracts read(const RADOTable &table, int employment);
};

struct CivilAnswers::Choice {
    std::shared_ptr<const Contracts> contracts;
    const DetailRows::Row *contract = nullptr; // none is due
    const DetailRows::Row *terms = nullptr;    // of that contract
    std::vector<Instalment> taken = {};        // none: one is to be made

    bool changesRows(umzldzOps mode, Money newAmount) const {
        const auto changes = [&](const Instalment &each) {
            return each.list == 0 || (newAmount != Money() && newAmount != each.amount);
        };
        return contract && (taken.empty() || (mode == umzldzKwota && std::ranges::any_of(taken, changes)));
    }
};

namespace {

bool IsKorUmowa(int IUmowa) {
    return std::ranges::count(LDM->correctedBy(Compiler.Source), IUmowa, &CorrectedPosition::X_IUmowa) > 0;
}

[[noreturn]] void refuseWithoutContract(bool mandates, bool anyInForce) {
    const QString which = u"%1 w okresie od %2 do %3"_s.arg(mandates ? u"zlecenia"_s : u"o dzieło"_s,
                                                            dateToStr(Compiler.Source.DataOd),
                                                            dateToStr(Compiler.Source.DataDo));
    Lib::RaiseException(
        !anyInForce
            ? u"Brak umów "_s + which
            : u"Wszystkie umowy %1\r\nmają wyłączone pole WYPŁACIĆ NA KOLEJNEJ LIŚCIE\r\n"
              u"lub są już wypłacone częściowo na tej liście\r\nlub są już wypłacone w całości."_s.arg(
                  which));
}

// --- What a contract says

struct CivilAttribute {
    enum Kind { flag, amount, rate, text };
    umzldzOps mode;
    QStringView column;
    Kind kind = flag;
    bool trueForOwnEmployee = false;
    bool hasHistory = false;
};

constexpr CivilAttribute civilAttributes[] = {
    {.mode = umzldzPrawaAutor, .column = u"Prawa_autorskie"},
    {.mode = umzldzKontrMen, .column = u"Kontrakt_menedzerski"},
    {.mode = umzldzNalSklZus, .column = u"Zus", .hasHistory = true},
    {.mode = umzldzNalKasaChor, .column = u"Kasa_chorych", .hasHistory = true},
    {.mode = umzldzDobrowChor, .column = u"Dobrowolne_chorobowe", .hasHistory = true},
    {.mode = umzldzUmWSiedzibie, .column = u"W_siedzibie", .hasHistory = true},
    {.mode = umzldzFunduszPracy, .column = u"Fundusz_pracy", .hasHistory = true},
    {.mode = umzldzPracownikWlasny, .column = u"Pracownik_wlasny"},
    {.mode = umzldzE, .column = u"Zus", .trueForOwnEmployee = true},
    {.mode = umzldzR, .column = u"Zus", .trueForOwnEmployee = true},
    {.mode = umzldzC, .column = u"Dobrowolne_chorobowe", .trueForOwnEmployee = true, .hasHistory = true},
    {.mode = umzldzW, .column = u"W_siedzibie", .trueForOwnEmployee = true, .hasHistory = true},
    {.mode = umzldzFGSP, .column = u"FGSP", .hasHistory = true},
    {.mode = umzldzProgKoszt, .column = u"Prog_koszt"},
    {.mode = umzldzStawka, .column = u"Kwota", .kind = CivilAttribute::rate},
    {.mode = umzldzGdzieReszta, .column = u"Platne", .kind = CivilAttribute::text},
    {.mode = umzldzFEP, .column = u"FEP", .hasHistory = true},
    {.mode = umzldzRachunek1, .column = u"Zlecenie_stale_na_rach_1", .kind = CivilAttribute::amount},
    {.mode = umzldzRachunek2, .column = u"Zlecenie_stale_na_rach_2", .kind = CivilAttribute::amount},
    {.mode = umzldzGotowka, .column = u"Zlecenie_stale_do_wyplaty", .kind = CivilAttribute::amount},
    {.mode = umzldzStawka2, .column = u"Kwota2", .kind = CivilAttribute::rate},
    {.mode = umzldzStawka3, .column = u"Kwota3", .kind = CivilAttribute::rate},
};

bool flagFromHistory(RADOTable &table, const DetailRows::Row &contract, QStringView column, DateRange days) {
    const TableWalk allRows(table);
    if (!table.Locate(u"X_I"_s, contract[u"X_I"]))
        return contract.valueByName(column).toBool();
    return DM->GetBooleanValueFromHist(table.FieldByName(column), days.from, days.to);
}

bool isOwnEmployeeInWagePeriod(const DetailRows::Row &contract) {
    const OwnEmployee own = {.isNoted = contract[u"Pracownik_wlasny"].toBool(),
                             .work = {contract[u"Data_rozpoczecia_pracy"].toDateTime(),
                                      contract[u"Data_zakonczenia_pracy"].toDateTime()}};
    DaysEmployed employed(contract[u"X_IPracownik"].toInt());
    return own.in(Compiler.Source.DataOd, Compiler.Source.DataDo, employed);
}

// A specific work lacks some columns of a mandate: they count as empty.
Variant attributeOfContract(RADOTable &table, const DetailRows::Row &contract, umzldzOps mode,
                            std::optional<DateRange> history) {
    const CivilAttribute &asked = *std::ranges::find(civilAttributes, mode, &CivilAttribute::mode);
    const Variant value = table.FindField(asked.column) ? contract.valueByName(asked.column) : Variant();
    if (asked.kind == CivilAttribute::text)
        return value.toString();
    if (asked.kind != CivilAttribute::flag)
        return asked.kind == CivilAttribute::rate && contract[u"Wg_kwoty"].toBool() ? Money()
                                                                                    : value.toMoney();
    if (mode == umzldzPracownikWlasny)
        return isOwnEmployeeInWagePeriod(contract);
    if (asked.trueForOwnEmployee && isOwnEmployeeInWagePeriod(contract))
        return true;
    return asked.hasHistory && history ? flagFromHistory(table, contract, asked.column, *history)
                                       : value.toBool();
}

void addPaidInstalment(RADOTable &instalments, int contract) {
    const PastRights rights(instalments);
    instalments.Insert();
    const Finally back([&, before = instalments.DisablePostEvents()] {
        instalments.SetDisablePostEvents(before);
        instalments.Cancel();
    });
    instalments[u"X_IUmowa"].SetAsInteger(contract);
    noteAsPaid(instalments);
    instalments.SetDisablePostEvents(true);
    instalments.Post();
}

} // namespace

// --- Choosing

CivilAnswers::Contracts CivilAnswers::Contracts::read(const RADOTable &table, int employment) {
    const TSourceData &position = Compiler.Source;
    Contracts contracts = {DetailRows::fromServer(table, byConclusion, employment), {}};
    const WagePeriod period = {position.DataOd, position.DataDo, position.IPozListy2};
    for (const DetailRows::Row &row : contracts.all) {
        const int id = row[u"X_I"].toInt();
        const TermsInForce terms = termsInForce(table, contracts.all, row);
        const bool mayBePaid = (position.IUmowa == 0 && row[u"Wyplacic_na_kolej_liscie"].toBool()) ||
                               position.IUmowa == id || IsKorUmowa(id);
        for (InstalmentsByTerms &part : instalmentsByTerms(table, contracts.all, row, period))
            contracts.inForce.push_back({.row = &row,
                                         .terms = part.terms,
                                         .isReplaced = terms.endWithAnnex && terms.to < position.DataDo,
                                         .mayBePaid = mayBePaid,
                                         .instalments = std::move(part.instalments)});
    }
    // A correction doesn't put a contract that was entered since in the place of the one that was paid.
    std::ranges::stable_partition(contracts.inForce, [&period](const InForce &contract) {
        return period.position != 0 &&
               std::ranges::count(contract.instalments, period.position, &Instalment::position) > 0;
    });
    return contracts;
}

CivilAnswers::Choice CivilAnswers::choose(RADOTable &contracts) {
    const TSourceData &position = Compiler.Source;
    const int employment = ZatrT[u"X_I"].AsInteger();
    const auto known =
        keptContracts[&contracts == UmZlecT].get({employment, position.DataOd, position.DataDo},
                                                 [&] { return Contracts::read(contracts, employment); });
    for (const Contracts::InForce &candidate : known->inForce) {
        if (!candidate.mayBePaid)
            continue;
        const DetailRows::Row &row = *candidate.row;
        const bool byHours = !row[u"Wg_kwoty"].toBool();
        const DueInstalments due =
            dueInstalments(candidate.instalments, {.list = position.ILista,
                                                   .position = position.IPozListy2,
                                                   .mayPayTwiceOnList = byHours && MainVar::mainUmZlecDz});
        const bool makesOne =
            byHours && position.AOZ && isComputingPayList() && !due.paidOnThisList && !candidate.isReplaced;
        if (!due.taken.empty() || makesOne)
            return {known, &row, candidate.terms, due.taken};
    }
    return {known};
}

// Gives the sum of the instalments as they are then.
Money CivilAnswers::storeChoice(RADOTable &contracts, const Choice &choice, Money newAmount) {
    RADOTable &instalments = PDM->instalmentsOf(contracts);
    const int id = (*choice.contract)[u"X_I"].toInt();
    const TableWalk allContracts(contracts);
    if (!contracts.Locate(u"X_I"_s, id, {}, true))
        refuseWithoutContract(&contracts == UmZlecT, false); // the user's rights hide it
    Instalments::rereadInstalments(contracts);
    const TableWalk allInstalments(instalments);

    Money sum;
    if (choice.taken.empty()) {
        addPaidInstalment(instalments, id);
        sum = instalments[u"Kwota"].AsCurrency();
    }
    for (const Instalment &taken : choice.taken) {
        if (!instalments.Locate(u"X_I"_s, taken.id))
            refuseWithoutContract(&contracts == UmZlecT, false);
        if (taken.list == 0)
            changeQuietly(instalments, [&] { noteAsPaid(instalments); });
        else if (newAmount != Money())
            changeQuietly(instalments, [&] { instalments[u"Kwota"].SetAsCurrency(newAmount); });
        sum += taken.list != 0 && newAmount != Money() ? newAmount : taken.amount;
    }
    if (choice.taken.empty() || std::ranges::count(choice.taken, 0, &Instalment::list) > 0)
        PDM->UpdateRaty(contracts, instalments, urOnlyDoWyplaty, 0);
    return sum;
}

// --- Answering

Variant CivilAnswers::compUmZlecDzielo(RADOTable &MTable, umzldzOps mode, Money NewKwota, TDateTime DataWOd,
                                       TDateTime DataWDo) {
    const bool mandates = &MTable == UmZlecT;
    Choice choice = choose(MTable);
    std::optional<Money> stored;
    if (choice.changesRows(mode, NewKwota))
        allOrNothing([&] { // chosen again now that nobody else can write: no instalment is paid twice
            const Finally outdated([&] { keptContracts[mandates].forget(); });
            keptContracts[mandates].forget();
            choice = choose(MTable);
            if (choice.changesRows(mode, NewKwota))
                stored = storeChoice(MTable, choice, NewKwota);
        });
    if (!choice.contract && mode == umzldzKwota)
        refuseWithoutContract(mandates, !choice.contracts->inForce.empty());
    if (!choice.contract)
        return 0;

    const DetailRows::Row &terms = *choice.terms;
    if (mode == umzldzKwota) {
        setCurrentContract(mandates ? nuUmZlec : nuUmDzielo, (*choice.contract)[u"X_I"].toInt(),
                           terms[u"Kod_tytulu_ubezpieczenia"].toString());
        if (mandates) // the others have no annexes
            Compiler.Source.contract.terms = allTermsOf(choice.contracts->all, *choice.contract);
        return stored.value_or(sumOfInstalments(choice.taken, true));
    }
    const bool onlyOneByAmount = terms[u"Wg_kwoty"].toBool() && choice.contracts->all.size() == 1;
    const bool fromHistory = MainVar::mainZlecHist && DataWOd != 0 && !onlyOneByAmount;
    return attributeOfContract(MTable, terms, mode,
                               fromHistory ? std::optional(DateRange{DataWOd, DataWDo}) : std::nullopt);
}

Variant CivilAnswers::compUmZlec(umzldzOps mode, Money NewKwota, TDateTime DataWOd, TDateTime DataWDo) {
    if (Compiler.Mode == compPrecompile)
        return 0;
    if (NewKwota != Money())
        return compUmZlecDzielo(*UmZlecT, mode, NewKwota, DataWOd, DataWDo);
    for (const TUmZlecBuffer &known : arrUmZlecBuffer)
        if (known.Ops == mode && known._Od == DataWOd && known._Do == DataWDo)
            return known.Result;
    const Variant answer = compUmZlecDzielo(*UmZlecT, mode, NewKwota, DataWOd, DataWDo);
    arrUmZlecBuffer.push_back({mode, DataWOd, DataWDo, answer});
    return answer;
}

Variant CivilAnswers::compUmDzielo(umzldzOps mode, Money NewKwota) {
    return Compiler.Mode == compPrecompile ? Variant(0) : compUmZlecDzielo(*UmDzieloT, mode, NewKwota, 0, 0);
}

void CivilAnswers::ClearUmZlecBuffer() {
    arrUmZlecBuffer.clear();
    for (auto &kept : keptContracts)
        kept.forget();
}
