#include "benefits/deductions/deduction_buffer.h"

#include "benefits/benefits_module.h"
#include "benefits/deductions/correction_claims.h"
#include "benefits/person_label.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/deductions/deductible_pay.h"
#include "payroll/system_fields/field_lists.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/contract_days.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

TPotrcBufor deductionOf(const TDataSet &row) {
    const TDateTime suspended = row[u"ZAWIESZ_OD"].AsDateTime();
    return {.I = row[u"X_I"].AsInteger(),
            .RODZAJ = row[u"RODZAJ"].AsInteger(),
            .DATA = row[u"DATA"].AsDateTime(),
            ._KWOTA = row[u"KWOTA"].AsCurrency(),
            .PLAN = row[u"N_PLAN"].AsBoolean(),
            .PROC_BRUTTO = row[u"PROC_BRUTTO"].AsFloat(),
            .MIN = row[u"N_MIN"].AsCurrency(),
            .MAX = row[u"N_MAX"].AsCurrency(),
            .IL_RAT = row[u"IL_RAT"].AsInteger(),
            .SALDO = row[u"SALDO"].AsCurrency(),
            .ZAW_OD = suspended != 0 ? suspended : MAX_DATE,
            .ZAW_DO = row[u"ZAWIESZ_DO"].AsDateTime(),
            .NK = row[u"NK"].AsBoolean(),
            .I_Komor = row[u"X_IKomornik"].AsInteger()};
}

claims::LendingRegister<TPotrcBufor, DeductionInstalment> deductionRegister() {
    return {.entries = *ZDM->PotrcnT,
            .details = *ZDM->PozPotrcnT,
            .entryOrder = u"[DATA], [X_I]"_s,
            .detailOrder = u"[X_I]"_s,
            .entryOf = deductionOf,
            .detailOf = instalmentOf,
            .columnsOf = columnsOf,
            .lent = &TPotrcBufor::instalments,
            .balanceColumn = u"SALDO"_s,
            .balance = &TPotrcBufor::SALDO};
}

// An instalment of a plan never changes its amount.
ClaimColumns<DeductionInstalment> claimOfInstalment(const TPotrcBufor &deduction) {
    return {&DeductionInstalment::I_POZ_L,
            &DeductionInstalment::I_L,
            {&DeductionInstalment::KWOTA},
            deduction.PLAN ? [](const DeductionInstalment &) { return true; }
                           : [](const DeductionInstalment &each) { return each.KOR || each.ZAPL; }};
}
CorrectionClaims computedDeductions;

void storeDeductions(std::vector<TPotrcBufor> &deductions) {
    deductionRegister().store(deductions, [](TPotrcBufor &deduction) {
        std::erase_if(deduction.instalments, [](const DeductionInstalment &each) {
            return each.KWOTA <= Money() && each.I_POZ_L == 0;
        });
        return settleBalance(deduction.instalments, deduction._KWOTA);
    });
}

std::vector<int> otherPositionsOfMonth(const TSourceData &s, bool byPayment) {
    static KeptForPosition<int, std::vector<int>> kept;
    const DayRange month = byPayment ? monthOfPayment(s) : DayRange{s.DataOd, s.DataDo};
    return *kept.get(s.IPozListy2, [&] {
        return selectNumbers(u"SELECT P.[X_I] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON "
                             u"L.[X_I]=P.[X_ILista] WHERE P.[X_IZatrudnienie]=:Employment AND P.[X_I]<>:Own "
                             u"AND L.[%1]<=:To AND L.[%2]>=:From"_s.arg(byPayment ? u"Data_wyplaty" : u"Od",
                                                                        byPayment ? u"Data_wyplaty" : u"Do"),
                             {{u"Employment"_s, s.IZatrudnienie},
                              {u"Own"_s, s.IPozListy2},
                              {u"From"_s, Variant::dateTime(month.from)},
                              {u"To"_s, Variant::dateTime(month.to)}});
    });
}

// Where the correction has taken nothing any more: the next instalment of a plan, else a new one.
void takeAgain(std::vector<TPotrcBufor> &deductions, int kind, Money amount,
               const CorrectedPosition &position) {
    const auto takeAs = [&](TPotrcBufor &deduction, DeductionInstalment &instalment) {
        instalment.I_POZ_L = position.X_I;
        instalment.I_L = position.X_ILista;
        deduction.CHANGED = true;
        amount -= instalment.KWOTA;
    };
    for (const bool plan : {true, false})
        for (TPotrcBufor &deduction : deductions) {
            if (deduction.RODZAJ != kind || deduction.PLAN != plan || amount <= Money())
                continue;
            const auto open =
                std::ranges::find_if_not(deduction.instalments, &DeductionInstalment::isSettled);
            if (!plan)
                takeAs(deduction, deduction.instalments.emplace_back(
                                      DeductionInstalment{.KWOTA = amount, .IKomor = deduction.I_Komor}));
            else if (open != deduction.instalments.end() && open->KWOTA <= amount)
                takeAs(deduction, *open);
        }
}

Money takenBy(const claims::ReleasedPosition &correction, const std::vector<TPotrcBufor> &deductions,
              int kind) {
    Money taken;
    for (const TPotrcBufor &deduction : deductions)
        for (const DeductionInstalment &each : deduction.instalments)
            if (deduction.RODZAJ == kind && correction.corrects(each.I_POZ_L))
                taken += each.KWOTA;
    return taken;
}

// What the corrected lists took for each kind, where the correction has given it back or, in earlier
// versions, overwritten it.
void restoreAmounts(std::vector<TPotrcBufor> &deductions, const claims::ReleasedPosition &correction) {
    const CorrectedPosition &original = correction.original();
    for (int kind = 0; kind < int(std::size(fieldLists::deductionsByKind)); ++kind) {
        Money left = correction.takenBefore(fieldLists::deductionsByKind[kind]);
        if (left == takenBy(correction, deductions, kind))
            continue;
        std::vector<Money *> open;
        for (TPotrcBufor &deduction : deductions) {
            if (deduction.RODZAJ != kind)
                continue;
            for (DeductionInstalment &each : deduction.instalments)
                if (correction.corrects(each.I_POZ_L) && (deduction.PLAN || each.I_POZ_L != original.X_I)) {
                    left -= each.KWOTA;
                } else if (each.I_POZ_L == original.X_I) {
                    open.push_back(&each.KWOTA);
                    deduction.CHANGED = true;
                }
        }
        if (open.empty())
            takeAgain(deductions, kind, left, original);
        else
            shareInProportion(std::max(left, Money()), open);
    }
}

void releaseInstalments(TPotrcBufor &deduction, int position) {
    for (DeductionInstalment &each : deduction.instalments)
        if (each.I_POZ_L == position)
            giveBack(deduction, each);
}

} // namespace

SqlParameters columnsOf(const DeductionInstalment &instalment) {
    return {{u"KWOTA"_s, instalment.KWOTA},
            {u"X_I_POZ_L"_s, instalment.I_POZ_L},
            {u"X_I_L"_s, instalment.I_L},
            {u"X_ZAPL"_s, instalment.ZAPL},
            {u"KOR"_s, instalment.KOR},
            {u"X_IKomornik"_s, instalment.IKomor},
            {u"SALDO"_s, instalment._SALDO ? Variant(*instalment._SALDO) : Variant()}};
}

DeductionInstalment instalmentOf(const TDataSet &row) {
    const TField &balance = row[u"SALDO"];
    return {.X_I = row[u"X_I"].AsInteger(),
            .KWOTA = row[u"KWOTA"].AsCurrency(),
            .I_POZ_L = row[u"X_I_POZ_L"].AsInteger(),
            .I_L = row[u"X_I_L"].AsInteger(),
            .ZAPL = row[u"X_ZAPL"].AsBoolean(),
            .KOR = row[u"KOR"].AsBoolean(),
            .IKomor = row[u"X_IKomornik"].AsInteger(),
            ._SALDO = balance.IsNull() ? std::nullopt : std::optional(balance.AsCurrency())};
}

// --- Between the register and the buffer

void DeductionBuffer::GetPotrcToBufor() {
    arrPotrcBufor = deductionRegister().read(worktime::employment());
    refused.clear();
    if (arrPotrcBufor.empty())
        return;
    computedDeductions = CorrectionClaims::ofComputedPosition();
    for (TPotrcBufor &deduction : arrPotrcBufor)
        computedDeductions.join(deduction.instalments, claimOfInstalment(deduction));
}

void DeductionBuffer::PutBuforToPotrc() {
    for (TPotrcBufor &deduction : arrPotrcBufor)
        deduction.instalments =
            computedDeductions.part(deduction.instalments, deduction.asRead, claimOfInstalment(deduction));
    storeDeductions(arrPotrcBufor);
    arrPotrcBufor.clear();
}

void DeductionBuffer::ClearRata(int IPozL) {
    const auto position = claims::ReleasedPosition::of(IPozL);
    std::vector<TPotrcBufor> deductions = deductionRegister().read(position.employment);
    for (TPotrcBufor &deduction : deductions)
        releaseInstalments(deduction, IPozL);
    if (position.isCorrection())
        restoreAmounts(deductions, position);
    storeDeductions(deductions);
}

// --- While a position is computed

void DeductionBuffer::releaseInstalmentsWithoutField(int position) {
    for (TPotrcBufor &deduction : arrPotrcBufor)
        if (claims::isOffList(deduction.RODZAJ, fieldLists::deductionsByKind))
            releaseInstalments(deduction, position);
}

double DeductionBuffer::GetRata(int Rodzaj, int IL, int IPozL, Money KwotaNetto, Money MaxKwota,
                                Money PotrKwotaWOkresie, TDateTime DataOd, TDateTime DataDo) {
    const TSourceData &s = Compiler.Source;
    const bool isAlimony = Rodzaj == bailiffAmongDeductions, byPayment = isAlimony && MainVar::mainKomorWypl;
    const Money kept = keptOfEarlierPay(Compiler, fieldLists::deductionsByKind[Rodzaj]);
    const TakenInstalments taken = takeInstalments(
        arrPotrcBufor,
        {.kind = Rodzaj,
         .list = IL,
         .position = IPozL,
         .from = DataOd,
         .to = DataDo,
         .netPay = KwotaNetto - kept,
         .available = MaxKwota - kept,
         .takenInPeriod = PotrKwotaWOkresie,
         .paidInPeriod = kept + (byPayment ? s.WYPW - s.DODW - s.ZNPW : s.WYP - s.DOD - s.ZNP),
         .exempt = s.MKR,
         .othersOfMonth = isAlimony ? otherPositionsOfMonth(s, byPayment) : std::vector<int>()});
    refused[Rodzaj] = taken.refused;
    return taken.sum.toDouble();
}

void DeductionBuffer::warnOfRefusedInstalments() const {
    for (const auto &[kind, instalments] : refused)
        for (const auto &[instalment, available] : instalments)
            WarningMsg(u"%1: Rata potrącenia (%2) nie zostanie ujęta na tej liście z powodu zbyt niskiego "
                       u"wynagrodzenia.\r\nMaksymalnie można potrącić %3"_s.arg(
                           GetName(), formatAmount(instalment), formatAmount(available)));
}

Money DeductionBuffer::GetSaldo(int Rodzaj, int IPozListy, TDateTime) const {
    return balanceAfterPosition(arrPotrcBufor, Rodzaj, IPozListy);
}

// --- For documents

Money DeductionBuffer::GetSaldoPSQL(int izatr, int rodz, TDateTime _od, TDateTime _do) {
    const auto latestFirst =
        selectRows(u"SELECT C.[X_I], A.[SALDO], C.[SALDO] AS OfDeduction FROM POZ_POTR A "
                   u"LEFT JOIN LISTA B ON A.[X_I_L]=B.[X_I] JOIN POTRCN C ON C.[X_I]=A.[X_I_POTR] "
                   u"WHERE C.[X_I_HISTORII]=:Employment AND C.[RODZAJ]=:Kind AND "
                   u"((B.[Data_wyplaty]>=:First AND B.[Data_wyplaty]<=:Last) OR "
                   u"(A.[X_DATA_ZAPL]>=:First AND A.[X_DATA_ZAPL]<=:Last) OR "
                   u"(C.[ZAWIESZ_OD]<=:Last AND (C.[ZAWIESZ_DO] IS NULL OR C.[ZAWIESZ_DO]>=:First))) "
                   u"ORDER BY C.[X_I] DESC, COALESCE(B.[Data_wyplaty], A.[X_DATA_ZAPL]) DESC, A.[X_I] DESC"_s,
                   {{u"Employment"_s, izatr},
                    {u"Kind"_s, rodz},
                    {u"First"_s, Variant::dateTime(_od)},
                    {u"Last"_s, Variant::dateTime(_do)}});
    Money sum;
    int last = 0;
    for (const TDataSet &row : latestFirst) {
        const int deduction = row[u"X_I"].AsInteger();
        if (std::exchange(last, deduction) != deduction)
            sum += (row[u"SALDO"].IsNull() ? row.FieldByName(u"OfDeduction"_s) : row[u"SALDO"]).AsCurrency();
    }
    return sum;
}
