#include "benefits/deductions/savings_buffer.h"

#include "benefits/benefits_module.h"
#include "benefits/deductions/correction_claims.h"
#include "benefits/deductions/deduction_instalments.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/field_lists.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/contract_days.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

SqlParameters columnsOf(const SavingsOperation &operation) {
    return {{u"RODZAJ"_s, operation._RODZAJ},
            {u"KWOTAPLUS"_s, operation.KWOTAPLUS},
            {u"X_I_POZ_L"_s, operation.I_POZ_L},
            {u"X_I_L"_s, operation.I_L},
            {u"X_DATA_OPER"_s, dateOrNull(operation.DATA_OPER)},
            {u"SALDO"_s, operation._SALDO}};
}

TWkladBufor membershipOf(const TDataSet &row) {
    const auto orOpen = [](const TField &date) { return date.IsNull() ? MAX_DATE : date.AsDateTime(); };
    return {.I = row[u"X_I"].AsInteger(),
            .RODZAJ = row[u"RODZAJ"].AsInteger(),
            .DATA = row[u"DATA"].AsDateTime(),
            .DATA_LIKW = orOpen(row[u"DATA_LIKW"]),
            .WKLAD = row[u"WKLAD"].AsCurrency(),
            .ZAW_OD = orOpen(row[u"ZAW_OD"]),
            .ZAW_DO = row[u"ZAW_DO"].AsDateTime(),
            .SALDO = row[u"SALDO"].AsCurrency()};
}

SavingsOperation operationOf(const TDataSet &row) {
    return {.X_I = row[u"X_I"].AsInteger(),
            .I_POZ_L = row[u"X_I_POZ_L"].AsInteger(),
            .I_L = row[u"X_I_L"].AsInteger(),
            .KWOTAPLUS = row[u"KWOTAPLUS"].AsCurrency(),
            .KWOTAMINUS = row[u"KWOTAMINUS"].AsCurrency(),
            ._RODZAJ = row[u"RODZAJ"].AsInteger(),
            .DATA_OPER = row[u"X_DATA_OPER"].AsDateTime(),
            .WKOL = row[u"WKOL"].AsBoolean(),
            ._SALDO = row[u"SALDO"].AsCurrency()};
}

claims::LendingRegister<TWkladBufor, SavingsOperation> savingsRegister() {
    return {.entries = *ZDM->WkladyT,
            .details = *ZDM->PozWkladyT,
            .entryOrder = u"[DATA], [X_I]"_s,
            .detailOrder = u"[X_DATA_OPER], [X_I]"_s,
            .entryOf = membershipOf,
            .detailOf = operationOf,
            .columnsOf = columnsOf,
            .lent = &TWkladBufor::operations,
            .balanceColumn = u"SALDO"_s,
            .balance = &TWkladBufor::SALDO};
}

const ClaimColumns<SavingsOperation> claimOfOperation = {
    &SavingsOperation::I_POZ_L,
    &SavingsOperation::I_L,
    {&SavingsOperation::KWOTAPLUS},
    [](const SavingsOperation &each) { return each._RODZAJ != SavingsOperationKind::contribution; }};
CorrectionClaims computedSavings;

void storeMemberships(std::vector<TWkladBufor> &memberships) {
    savingsRegister().store(memberships, [](TWkladBufor &membership) {
        std::erase_if(membership.operations, [](const SavingsOperation &each) {
            return each._RODZAJ == SavingsOperationKind::contribution && each.I_POZ_L == 0 &&
                   each.KWOTAPLUS <= Money();
        });
        return settleAccount(membership.operations);
    });
}

void releaseOperations(TWkladBufor &membership, int position) {
    for (SavingsOperation &each : membership.operations) {
        if (each.I_POZ_L != position)
            continue;
        each.I_POZ_L = each.I_L = 0;
        if (each._RODZAJ == SavingsOperationKind::contribution)
            each.KWOTAPLUS = {};
        membership.CHANGED = true;
    }
}

// A correction of an ended membership has taken its contribution back.
void contributeAgain(std::vector<TWkladBufor> &memberships, int fund, Money amount,
                     const claims::ReleasedPosition &correction) {
    const auto membership = std::ranges::find_if(memberships, [&](const TWkladBufor &each) {
        return each.RODZAJ == fund && each.DATA <= correction.to;
    });
    if (amount <= Money() || membership == memberships.end())
        return;
    membership->operations.push_back({.I_POZ_L = correction.original().X_I,
                                      .I_L = correction.original().X_ILista,
                                      .KWOTAPLUS = amount,
                                      .DATA_OPER = correction.paid});
    membership->CHANGED = true;
}

// What the corrected positions contributed. Earlier versions have overwritten that.
void restoreContributions(std::vector<TWkladBufor> &memberships, const claims::ReleasedPosition &correction) {
    for (int fund = 0; const int field : fieldLists::savingsByKind) {
        std::vector<Money *> contributions;
        Money credited;
        for (TWkladBufor &membership : memberships)
            for (SavingsOperation &each : membership.operations)
                if (membership.RODZAJ == fund && correction.corrects(each.I_POZ_L) &&
                    each._RODZAJ == SavingsOperationKind::contribution) {
                    credited += each.KWOTAPLUS;
                    if (each.I_POZ_L == correction.original().X_I)
                        contributions.push_back(&each.KWOTAPLUS);
                    membership.CHANGED = true;
                }
        const Money taken = correction.takenBefore(field);
        if (credited != taken && contributions.empty())
            contributeAgain(memberships, fund, taken, correction);
        else if (credited != taken)
            shareInProportion(taken, contributions);
        ++fund;
    }
}

} // namespace

// --- Between the register and the buffer

void SavingsBuffer::GetWkladToBufor() {
    arrWkladBufor = savingsRegister().read(worktime::employment());
    correctedPosition = arrWkladBufor.empty() ? 0 : LDM->GetKorPozycja2();
    if (arrWkladBufor.empty())
        return;
    computedSavings = CorrectionClaims::ofComputedPosition();
    for (TWkladBufor &membership : arrWkladBufor)
        computedSavings.join(membership.operations, claimOfOperation);
}

void SavingsBuffer::PutBuforToWklad() {
    for (TWkladBufor &membership : arrWkladBufor)
        membership.operations =
            computedSavings.part(membership.operations, membership.asRead, claimOfOperation);
    storeMemberships(arrWkladBufor);
    arrWkladBufor.clear();
}

void SavingsBuffer::ClearWklad(int IPozL) {
    const auto position = claims::ReleasedPosition::of(IPozL);
    std::vector<TWkladBufor> memberships = savingsRegister().read(position.employment);
    for (TWkladBufor &membership : memberships)
        releaseOperations(membership, IPozL);
    if (position.isCorrection())
        restoreContributions(memberships, position);
    storeMemberships(memberships);
}

// --- While a position is computed

void SavingsBuffer::releaseSavingsWithoutField(int position) {
    for (TWkladBufor &membership : arrWkladBufor)
        if (claims::isOffList(membership.RODZAJ, fieldLists::savingsByKind))
            releaseOperations(membership, position);
}

double SavingsBuffer::GetWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo,
                               TDateTime DataW, Money _Kwota, bool SetWklad) {
    return takeContributions(arrWkladBufor, {Rodzaj, IL, IPozL, DataOd, DataDo, DataW},
                             SetWklad ? &_Kwota : nullptr)
        .toDouble();
}

void SavingsBuffer::ZerujWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo,
                               TDateTime DataW) {
    emptyContributions(arrWkladBufor, {Rodzaj, IL, IPozL, DataOd, DataDo, DataW});
}

double SavingsBuffer::_GetWklad(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo) const {
    return contributionsOf(arrWkladBufor, {Rodzaj, IL, IPozL, DataOd, DataDo}).toDouble();
}

double SavingsBuffer::GetWkladZ(int Rodzaj, int IL, int IPozL, TDateTime DataOd, TDateTime DataDo,
                                int _Rodzaj) {
    return takeOperations(arrWkladBufor, {Rodzaj, IL, IPozL, DataOd, DataDo}, _Rodzaj).toDouble();
}

Money SavingsBuffer::GetSaldoZ(int Rodzaj, int IPozListy, TDateTime DataDo) const {
    return savingsAfterPosition(arrWkladBufor, Rodzaj, IPozListy, correctedPosition, DataDo);
}

// --- For documents

Money SavingsBuffer::GetSaldoWSQL(int izatr, int rodz, TDateTime _od, TDateTime _do) {
    const auto latestFirst =
        selectRows(u"SELECT C.[X_I], A.[SALDO], C.[SALDO] AS OfMembership, C.[ZAW_OD] FROM POZ_WKLAD A "
                   u"LEFT JOIN LISTA B ON A.[X_I_L]=B.[X_I] JOIN WKLADY C ON C.[X_I]=A.[X_I_WKLAD] "
                   u"WHERE C.[X_I_HISTORII]=:Employment AND C.[RODZAJ]=:Fund AND "
                   u"((B.[Data_wyplaty]>=:First AND B.[Data_wyplaty]<=:Last) OR "
                   u"(A.[X_DATA_OPER]>=:First AND A.[X_DATA_OPER]<=:Last) OR "
                   u"(C.[ZAW_OD]<=:Last AND (C.[ZAW_DO] IS NULL OR C.[ZAW_DO]>=:First))) "
                   u"ORDER BY C.[X_I] DESC, A.[X_I] DESC"_s,
                   {{u"Employment"_s, izatr},
                    {u"Fund"_s, rodz},
                    {u"First"_s, Variant::dateTime(_od)},
                    {u"Last"_s, Variant::dateTime(_do)}});
    Money sum;
    int last = 0;
    for (const TDataSet &row : latestFirst) {
        const TDateTime suspended = row[u"ZAW_OD"].AsDateTime();
        if (suspended != 0 && (suspended <= _od || suspended < _do))
            break; // those of earlier memberships are not shown either
        const int membership = row[u"X_I"].AsInteger();
        if (std::exchange(last, membership) != membership)
            sum += (row[u"SALDO"].IsNull() ? row.FieldByName(u"OfMembership"_s) : row[u"SALDO"]).AsCurrency();
    }
    return sum;
}
