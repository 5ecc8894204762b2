#include "benefits/benefit_base/opening_balances.h"

#include "main/data.h"
#include "payroll/definition_tables.h"
#include "tables/description/field_rules.h"
#include "tables/description/table_data.h"
#include "tables/description/upkeep.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"
#include "worktime/cards/card_month.h"
#include "worktime/work_context.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

constexpr int monthsBack = 12;

struct TaxableIncome {
    QStringView income;
    std::initializer_list<QStringView> receipts, costs = {};
};
constexpr TaxableIncome incomes[] = {
    {u"WYNAGR_DO", {u"WYNAGR_PR", u"WYNAGR_PR50"}, {u"WYNAGR_KO", u"WYNAGR_KO50"}},
    {u"WYNAGR26_DO", {u"WYNAGR26_PR", u"WYNAGR26_PR50"}, {u"WYNAGR26_KO", u"WYNAGR26_KO50"}},
    {u"ZAS_WYPOR_DO", {u"ZAS_WYPOR_PR"}},
    {u"SW_FPIFFGP_DO", {u"SW_FPIFGP_PR"}},
    {u"UM_ZLEC_DO", {u"UM_ZLEC_PR"}, {u"UM_ZLEC_KO"}},
    {u"UM_ZLEC26_DO", {u"UM_ZLEC26_PR"}, {u"UM_ZLEC26_KO"}},
    {u"UM_DZIELO_DO", {u"UM_DZIELO_PR"}, {u"UM_DZIELO_KO"}},
    {u"PR_AUT_DO", {u"PR_AUT_PR", u"PR_AUT_PR2"}, {u"PR_AUT_KO"}},
    {u"INNE_ZR_DO", {u"INNE_ZR_PR"}, {u"INNE_ZR_KO"}},
    {u"EMER_ZAGR_DO", {u"EMER_ZAGR_PR"}},
    {u"UM_ORG_DO", {u"UM_ORG_PR"}, {u"UM_ORG_KO"}},
    {u"PRAK_ABS_DO", {u"PRAK_ABS_PR"}},
    {u"PRAK_ABS26_DO", {u"PRAK_ABS26_PR"}},
};

void addMissingAmounts(RADOTable &balances) {
    if (upkeep::addColumn(balances, u"WYNAGR_DO_ZWL"))
        DM->EraseProgramIniSection(u"frmImpBOXls"_s); // the window imports other columns from now on
    upkeep::addColumns(balances);
}

// Whatever asks for the balance takes the first one.
void refuseSecondBalance(TDataSet &balances) {
    if (balances.State() != TDataSetState::Edit &&
        findValue(u"SELECT TOP 1 [X_I] FROM Bo WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [BZ]=0"_s,
                  {{u"Employment"_s, worktime::employment()}}))
        worktime::refuse(u"To zatrudnienie ma już bilans otwarcia: proszę go poprawić"_s);
}

} // namespace

OpeningBalances::OpeningBalances() {
    BoT->BeforeOpen = [this](TDataSet &) { addMissingAmounts(*BoT); };
    // The second time, as another program may have been quicker.
    BoT->BeforeInsert = BoT->BeforePost = refuseSecondBalance;
    BoT->AfterOpen = [this](TDataSet &) {
        PozBoT1->Reopen();
        PozBoT2->Reopen();
    };
    BoT->AfterScroll = BoT->AfterCancel = handler(this, &OpeningBalances::showMonths);
    BoT->OnCalcFields = handler(this, &OpeningBalances::BoTCalcFields);
    BoT[u"KARTA_ZAS_DO"].OnChange = addsMonths(forBenefits, false);
    BoT[u"KARTA_URL_DO"].OnChange = addsMonths(forLeave, false);
    for (RADOTable *months : {&*PozBoT1, &*PozBoT2}) {
        months->BeforeOpen = [months](TDataSet &) { upkeep::addIndexes(*months); };
        months->BeforeInsert = months->BeforeDelete = refuseSilently; // they follow the balance's dates
    }

    BzT->PrimaryKeyField = u"X_I_HISTORII"_s;
    BzT->BeforeOpen = [this](TDataSet &) { addMissingAmounts(*BzT); };
    BzT->OnNewRecord = [this](TDataSet &) { BzT[u"BZ"].SetAsBoolean(true); };
    BzT[u"KARTA_ZAS_DO"].OnChange = addsMonths(forBenefits, true);
    BzT[u"KARTA_URL_DO"].OnChange = addsMonths(forLeave, true);
    PozBzT1->OnNewRecord = PozBzT2->OnNewRecord = [this](TDataSet &month) {
        month[u"X_U_Z"].SetAsBoolean(&month == PozBzT2);
        month[u"BZ"].SetAsInteger(true);
    };
}

void OpeningBalances::BoTCalcFields() {
    for (const TaxableIncome &taxable : incomes) {
        Money income;
        for (const QStringView column : taxable.receipts)
            income += BoT->FieldByName(column).AsCurrency();
        for (const QStringView column : taxable.costs)
            income -= BoT->FieldByName(column).AsCurrency();
        BoT->FieldByName(taxable.income).SetAsCurrency(income);
    }
}

// --- Months

// Those behind the balance's date stay stored, but don't count. Leave pay looks back for a year only.
void OpeningBalances::showMonths() {
    if (!PozBoT1->Active() || !PozBoT2->Active())
        return;
    const auto show = [](RADOTable &months, Purpose purpose, TDateTime from, TDateTime to) {
        SqlParameters limits = {{u"UZ"_s, purpose == forLeave},
                                {u"DataOd"_s, Variant::dateTime(from)},
                                {u"DataDo"_s, Variant::dateTime(to)}};
        // On one of the servers the filter knows no dates.
        std::erase_if(limits, [&](const auto &limit) { return !months.Parameters.FindParam(limit.first); });
        worktime::requeryWith(months, limits);
    };
    const TDateTime benefitsTo = BoT[u"KARTA_ZAS_DO"].AsDateTime(),
                    leaveTo = BoT[u"KARTA_URL_DO"].AsDateTime();
    show(*PozBoT1, forBenefits, 0, benefitsTo);
    show(*PozBoT2, forLeave, leaveTo > 0 ? CardMonth::of(leaveTo).plus(1 - monthsBack).first() : 0, leaveTo);
}

std::function<void(TField &)> OpeningBalances::addsMonths(Purpose purpose, bool closing) {
    return withEventsOn([=, this](TField &until) {
        if (until.AsDateTime() > 0)
            addMonths(CardMonth::of(until.AsDateTime()), purpose, closing);
        showMonths();
    });
}

// By statements, as a host may have filtered the months, or be in the middle of one.
void OpeningBalances::addMonths(CardMonth last, Purpose purpose, bool closing) {
    const SqlParameters kind = {
        {u"X_I_BO"_s, worktime::employment()}, {u"X_U_Z"_s, purpose == forLeave}, {u"BZ"_s, int(closing)}};
    std::set<CardMonth> stored;
    for (const TDataSet &row : selectRows(u"SELECT [ROK], [MC] FROM Poz_bo WITH (NOLOCK) WHERE "
                                          u"[X_I_BO]=:X_I_BO AND [X_U_Z]=:X_U_Z AND [BZ]=:BZ"_s,
                                          kind))
        stored.insert({row[u"ROK"].AsInteger(), row[u"MC"].AsInteger()});
    allOrNothing([&] {
        for (int i = 0; i < monthsBack; ++i) {
            const CardMonth month = last.plus(-i);
            if (stored.contains(month))
                continue;
            SqlParameters columns = kind;
            columns.emplace_back(u"ROK"_s, month.year);
            columns.emplace_back(u"MC"_s, month.month);
            columns.emplace_back(u"DATA"_s, Variant::dateTime(month.first()));
            insertRow(*PozBoT1, columns);
        }
    });
    for (RADOTable *months : {&*PozBoT1, &*PozBoT2, &*PozBzT1, &*PozBzT2})
        showChanges(*months);
}

void OpeningBalances::deleteBalanceMonths(int employment) {
    changeRows(*PozBoT1, u"DELETE FROM Poz_bo WHERE [X_I_BO]=:Employment"_s, {{u"Employment"_s, employment}});
}

BaseMonths benefitOpeningBalance(int employment) {
    BaseMonths months;
    for (const TDataSet &row : selectRows(
             u"SELECT B.[ROK], B.[MC], B.[NDP], B.[DP], B.[DPU], B.[PODST_CHOR], B.[PODST_CHOR3], "
             u"B.[PODST_CHOR6], B.[PODST_CHOR12], B.[ETAT] FROM Bo A WITH (NOLOCK) JOIN Poz_bo B WITH "
             u"(NOLOCK) ON "
             u"B.[X_I_BO]=A.[X_I_HISTORII] AND B.[X_U_Z]=0 AND B.[BZ]=0 AND B.[DATA]<=A.[KARTA_ZAS_DO] "
             u"WHERE A.[X_I_HISTORII]=:Employment AND A.[BZ]=0"_s,
             {{u"Employment"_s, employment}}))
        months.push_back({.month = {row[u"ROK"].AsInteger(), row[u"MC"].AsInteger()},
                          .NDP = row[u"NDP"].AsInteger(),
                          .DPU = std::max(row[u"DPU"].AsInteger(), row[u"DP"].AsInteger()),
                          .PODST_CHOR = row[u"PODST_CHOR"].AsCurrency(),
                          .PODST_CHOR3 = row[u"PODST_CHOR3"].AsCurrency(),
                          .PODST_CHOR6 = row[u"PODST_CHOR6"].AsCurrency(),
                          .PODST_CHOR12 = row[u"PODST_CHOR12"].AsCurrency(),
                          .ETAT = row[u"ETAT"].AsFloat(),
                          .WYJ = {}});
    return months;
}
