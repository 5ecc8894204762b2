/*
 * Carries an employee's bailiff orders with their settlements from the tables to memory and back,
 * and has a position's garnishment computed in between. GetKomorToBufor must come first: it fills
 * arrKomorBufor and the correction claims that PutBuforToKomor needs later. GetKomor then adds
 * settlements to the buffer, which the sums for formulas read, and PutBuforToKomor writes them and
 * empties it. ClearKomor goes past the buffer, with orders that it reads and stores itself. The
 * static methods at the end query the tables alone, so they don't see what is still in the buffer.
 */
#include "benefits/deductions/garnishment_buffer.h"

#include "benefits/benefits_module.h"
#include "benefits/deductions/correction_claims.h"
#include "benefits/deductions/deduction_instalments.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/claimed_details.h"
#include "payroll/system_fields/field_ids.h"
#include "payroll/system_fields/net_pay.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/contract_days.h"
#include "worktime/months/buffered_days.h"
#include "worktime/months/range_counters.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

// The list's dates and ofOrdinaryList are left out, since addListFacts finds them anew after a
// read.
SqlParameters columnsOf(const TRozl &settlement) {
    return {{u"KWOTA"_s, settlement.KWOTA},
            {u"KWOTAZUS"_s, settlement.KWOTAZUS},
            {u"X_I_POZLISTY"_s, settlement.I_POZL},
            {u"X_I_LISTY"_s, settlement.I_L},
            {u"KOR"_s, settlement.KOR}};
}

TKomorBufor orderOf(const TDataSet &row) {
    // A start of 0 would lie before every day, so an order without one gets MAX_DATE, which puts
    // the suspension beyond the days that isInForce asks about.
    const TDateTime suspended = row[u"ZAWIESZ_OD"].AsDateTime();
    return {.I = row[u"X_I"].AsInteger(),
            .RODZAJ = row[u"RODZAJ"].AsInteger(),
            ._OD = row[u"OD"].AsDateTime(),
            ._DO = row[u"DO"].AsDateTime(),
            .KWOTA = row[u"KWOTA"].AsCurrency(),
            .PROCENT = row[u"PROCENT"].AsFloat(),
            .POZOSTALO = row[u"POZOSTALO"].AsCurrency(),
            .ZAW_OD = suspended != 0 ? suspended : MAX_DATE,
            .ZAW_DO = row[u"ZAWIESZ_DO"].AsDateTime()};
}

TRozl settlementOf(const TDataSet &row) {
    return {.X_I = row[u"X_I"].AsInteger(),
            .KWOTA = row[u"KWOTA"].AsCurrency(),
            .KWOTAZUS = row[u"KWOTAZUS"].AsCurrency(),
            .I_POZL = row[u"X_I_POZLISTY"].AsInteger(),
            .I_L = row[u"X_I_LISTY"].AsInteger(),
            .KOR = row[u"KOR"].AsBoolean()};
}

// Reading and storing share this description. The entry order matters for the amounts:
// takeGarnishments visits orders of like kind as they stand in the vector, so KOLEJNOSC decides
// who is served first, then the earlier OD, then the lower X_I.
claims::LendingRegister<TKomorBufor, TRozl> orderRegister() {
    return {.entries = *ZDM->KomorT,
            .details = *ZDM->PozKomorT,
            .entryOrder = u"[KOLEJNOSC], [OD], [X_I]"_s,
            .detailOrder = u"[X_I]"_s,
            .entryOf = orderOf,
            .detailOf = settlementOf,
            .columnsOf = columnsOf,
            .lent = &TKomorBufor::ROZL,
            .balanceColumn = u"POZOSTALO"_s,
            .balance = &TKomorBufor::POZOSTALO};
}

const ClaimColumns<TRozl> claimOfSettlement = {&TRozl::I_POZL,
                                               &TRozl::I_L,
                                               {&TRozl::KWOTA, &TRozl::KWOTAZUS},
                                               [](const TRozl &each) { return each.KOR; }};
// Set by GetKomorToBufor and used by PutBuforToKomor, so both calls must belong to the same
// computation. There is one for the whole program, not one per GarnishmentBuffer.
CorrectionClaims computedGarnishments;

// The balance is counted anew from the settlements, not carried on from the stored one: 1000 with
// settlements of 300 and 200 leaves 500.
void storeOrders(std::vector<TKomorBufor> &orders) {
    orderRegister().store(orders, [](TKomorBufor &order) { return order.remaining(); });
}

// For all lists of the orders with one statement, and for the list that is being computed.
void addListFacts(std::vector<TKomorBufor> &orders, int employee) {
    struct ListFacts {
        TDateTime from = 0, paid = 0;
        bool ordinary = false;
    };
    QHash<int, ListFacts> lists;
    const auto rows = selectRows(
        u"SELECT [X_I], [Od], [Data_wyplaty], [X_IDefList] FROM LISTA WITH (NOLOCK) WHERE [X_I] IN "
        u"(SELECT A.[X_I_LISTY] FROM POZ_KOM A JOIN KOMOR B ON B.[X_I]=A.[X_I_KOMOR] "
        u"WHERE B.[X_I_PRACOWNIK]=:Employee)"_s,
        {{u"Employee"_s, employee}});
    for (const TDataSet &row : rows) {
        // A list whose definition isn't found counts as ordinary, so its settlements use up the
        // limits of the period.
        const auto definition = LDM->definition(row[u"X_IDefList"].AsInteger());
        lists[row[u"X_I"].AsInteger()] = {row[u"Od"].AsDateTime(), row[u"Data_wyplaty"].AsDateTime(),
                                          !definition || !definition->X_NOPOTR};
    }
    // A settlement whose list isn't found keeps ofOrdinaryList false, and garnishedInPeriod passes
    // it over.
    for (TKomorBufor &order : orders)
        for (TRozl &settlement : order.ROZL)
            if (const auto list = lists.constFind(settlement.I_L); list != lists.cend()) {
                settlement.listFrom = list->from;
                settlement.listPaid = list->paid;
                settlement.ofOrdinaryList = list->ordinary;
            }
}

// What is free is said by the law of the day of payment, also of December's pay in January.
GarnishmentLimits limitsOfPosition(int benefitDays) {
    const TSourceData &s = Compiler.Source;
    const auto inForce = [&s](QStringView amount) {
        return MmDM->PobierzWartParametruOd(amount, s.YearW, s.MonthW, true).toDouble();
    };
    ExemptAmounts amounts;
    // The employee's own amount holds where IKW is set, else the one that GetMinKrajGlobal gives.
    amounts.pay =
        (PDM->ZatrT[u"IKW"].AsBoolean() ? PDM->ZatrT[u"KwotaWolna"].AsCurrency() : GetMinKrajGlobal(Compiler))
            .toDouble();
    // Only the amounts that limitsOn reads for this day are filled. It asks limitsGoByLeastPension
    // too, so both must be given the same day.
    if (limitsGoByLeastPension(s.DataW)) {
        amounts.leastPension = inForce(u"najn_emer");
    } else {
        amounts.ofBenefitsAlimony = inForce(u"kwota_wolna_kom_1");
        amounts.ofBenefits = inForce(u"kwota_wolna_kom_2");
    }
    BenefitDays days = {benefitDays, 0};
    // Without days of benefit ofMonth stays 0 as well, and limitsOn then leaves the free amounts
    // whole.
    if (benefitDays > 0) {
        const CardMonth month = {s.YearWyn, s.MonthWyn};
        days.ofMonth =
            RangeCounters::GetDaysOdDo(month.first(), month.last(), 0, allDays, MainVar::mainSklZmAng);
    }
    GarnishmentLimits limits = limitsOn(s.DataW, amounts, days);
    limits.partsApart = MainVar::mainPropMinKraj;
    // Without a definition both flags stay false and the limits apply.
    if (const auto definition = LDM->definitionOfList()) {
        limits.none = definition->X_NOPOTR;
        limits.onlyAlimonyHasNone = definition->X_TylkoAlim;
    }
    return limits;
}

// Where the correction has taken nothing any more: the orders get it in their turn.
void settleAgain(std::vector<TKomorBufor> &orders, Money amount, const claims::ReleasedPosition &correction) {
    // The orders are served as they stand until the amount is used up: 500 for orders with 300 and
    // 400 left gives 300 and 200. What exceeds the balances of the orders in force is placed
    // nowhere.
    for (TKomorBufor &order : orders) {
        const Money settled = std::min(amount, order.remaining());
        if (settled <= Money() || !order.isInForce(correction.paid))
            continue;
        // Noted for the original position, since ClearKomor has just released the correction's own
        // settlements.
        order.ROZL.push_back(
            {.KWOTA = settled, .I_POZL = correction.original().X_I, .I_L = correction.original().X_ILista});
        order.CHANGED = true;
        amount -= settled;
    }
}

// What the corrected lists took, over the orders in proportion to what each has got.
// Earlier versions have overwritten that.
void restoreSettlements(std::vector<TKomorBufor> &orders, const claims::ReleasedPosition &correction) {
    const Money taken = correction.takenBefore(SysField::TKomornikGlob);
    Money settled;
    for (const TKomorBufor &order : orders)
        for (const TRozl &settlement : order.ROZL)
            if (correction.corrects(settlement.I_POZL))
                settled += settlement.KWOTA;
    // While the settlements still add up to what was taken, they stay untouched and the orders
    // unmarked.
    if (settled == taken)
        return;
    // These point into ROZL. settleAgain adds to ROZL, which could move its elements, but it runs
    // only when no pointer was collected.
    std::vector<Money *> amounts;
    for (TKomorBufor &order : orders)
        for (TRozl &settlement : order.ROZL)
            if (settlement.I_POZL == correction.original().X_I) {
                amounts.push_back(&settlement.KWOTA);
                order.CHANGED = true;
            }
    // With 600 taken and settlements of 200 and 100, these become 400 and 200. Where there are
    // none, there is no proportion to go by, so the orders are served in turn.
    if (amounts.empty())
        settleAgain(orders, taken, correction);
    else
        shareInProportion(taken, amounts);
}

// The bailiff and the amount of each entry, in the two columns of the statement.
void readBailiffs(const QString &select, int position, Money total, TKomorIde &bailiffs) {
    bailiffs = {};
    std::vector<Money *> amounts;
    Money sum;
    const auto rows = selectRows(select, {{u"Position"_s, position}});
    // Entries past the tenth are left out, because the arrays have places 1 to 10 for them and
    // place 0 stays empty.
    for (; !rows->Eof() && bailiffs.Ilosc < TKomorIde::most; rows->Next()) {
        const size_t place = size_t(++bailiffs.Ilosc);
        bailiffs.Ide[place] = rows->Fields()[0]->AsInteger();
        sum += bailiffs.Kwota[place] = rows->Fields()[1]->AsCurrency();
        amounts.push_back(&bailiffs.Kwota[place]);
    }
    // Entries of 100 and 300 with a total of 200 become 50 and 150. If they add up to zero there
    // is nothing to share by, and they stay as read.
    if (sum > Money() && sum != total)
        shareInProportion(total, amounts);
}

// erase_if returns how many it removed, so only orders that lost a settlement are marked as
// changed.
void releaseSettlements(std::vector<TKomorBufor> &orders, int position) {
    for (TKomorBufor &order : orders)
        if (std::erase_if(order.ROZL, [=](const TRozl &each) { return each.I_POZL == position; }))
            order.CHANGED = true;
}

} // namespace

// --- Between the register and the buffer

void GarnishmentBuffer::GetKomorToBufor() {
    const int employee = PDM->PracownikT[u"X_I"].AsInteger();
    arrKomorBufor = orderRegister().read(employee);
    // computedGarnishments keeps its former value here, but PutBuforToKomor then has no order to
    // apply it to.
    if (arrKomorBufor.empty())
        return;
    addListFacts(arrKomorBufor, employee);
    computedGarnishments = CorrectionClaims::ofComputedPosition();
    for (TKomorBufor &order : arrKomorBufor) {
        // Taken from the settlements as stored. keptBy in takeGarnishments uses it as the most
        // that an order may keep of earlier payments.
        order.takenBefore = computedGarnishments.takenBefore(order.asRead, claimOfSettlement).KWOTA;
        computedGarnishments.join(order.ROZL, claimOfSettlement);
    }
}

// What GetKomorToBufor joined must be parted again before it is stored. The buffer is empty
// afterwards, so GetKomor returns 0 until orders are read again.
void GarnishmentBuffer::PutBuforToKomor() {
    for (TKomorBufor &order : arrKomorBufor)
        order.ROZL = computedGarnishments.part(order.ROZL, order.asRead, claimOfSettlement);
    storeOrders(arrKomorBufor);
    arrKomorBufor.clear();
}

void GarnishmentBuffer::ClearKomor(int IPozL) {
    const auto position = claims::ReleasedPosition::of(IPozL);
    std::vector<TKomorBufor> orders = orderRegister().read(position.employee);
    // Released first, so that remaining() has room again for what restoreSettlements gives back to
    // the orders.
    releaseSettlements(orders, IPozL);
    if (position.isCorrection())
        restoreSettlements(orders, position);
    storeOrders(orders);
}

// --- While a position is computed

void GarnishmentBuffer::releaseSettlementsWithoutField(int position) {
    // A position that has the field is left alone, as takeGarnishments drops its old settlements
    // when GetKomor computes it.
    if (!Compiler.IstniejePole(SysField::TKomornikGlob))
        releaseSettlements(arrKomorBufor, position);
}

double GarnishmentBuffer::GetKomor(int IL, int IPozL, const GarnishedPay &pay, TDateTime DataOd,
                                   TDateTime DataDo) {
    if (arrKomorBufor.empty())
        return 0;
    const TSourceData &s = Compiler.Source;
    const bool corrects = s.Korekta2 && s.IPozListy != s.IPozListy2;
    // The pattern for what this position claims. addListFacts knows only lists with stored
    // settlements, so the facts are given here. Without ofOrdinaryList, garnishedInPeriod would
    // pass over what the position has just taken for another order.
    const TRozl settlement = {.I_POZL = IPozL,
                              .I_L = IL,
                              .listFrom = LDM->ListaT[u"Od"].AsDateTime(),
                              .listPaid = corrects ? s.DataW : LDM->ListaT[u"Data_wyplaty"].AsDateTime(),
                              .ofOrdinaryList = true};
    // The limits go by DataW, but whether an order is in force is asked for OrgDataW.
    const TakenGarnishments taken = takeGarnishments(
        arrKomorBufor, settlement, pay, limitsOfPosition(pay.DnZas),
        {.paid = s.OrgDataW, .from = DataOd, .to = DataDo, .byPayment = MainVar::mainKomorWypl});
    Compiler.SetSys(SysField::TKomornikGlobZUS, taken.fromBenefits);
    return taken.sum;
}

// The position and the list are not used: everything in the buffer for that period counts, the
// claims of the current position included.
Money GarnishmentBuffer::GetRestKwotaKomor(TDateTime DataOd, TDateTime DataDo, int Rodzaj, int, int,
                                           int Zus) const {
    enum { all, fromBenefits };
    return garnishedInPeriod(arrKomorBufor, Rodzaj,
                             {.from = DataOd, .to = DataDo, .byPayment = MainVar::mainKomorWypl},
                             Zus == all            ? GarnishedPart::all
                             : Zus == fromBenefits ? GarnishedPart::benefits
                                                   : GarnishedPart::pay);
}

Money GarnishmentBuffer::GetKomornik(int Id) const {
    enum { otherDebts, ofAlimony };
    constexpr double percentOfAlimony = 60;
    if (Id != otherDebts && Id != ofAlimony)
        return {};
    // What a correction takes is claimed for the position that it corrects.
    const int position =
        Compiler.CompilingLista ? Compiler.Source.IPozListy2 : LDM->PozListT[u"X_I"].AsInteger();
    // The percentage decides, not RODZAJ: an order of 60 counts for Id 1, one of 50 for Id 0.
    const auto counts = [Id](double percent) { return (percent == percentOfAlimony) == (Id == ofAlimony); };
    Money sum;
    for (const TKomorBufor &order : arrKomorBufor)
        for (const TRozl &settlement : order.ROZL)
            if (counts(order.PROCENT) && settlement.I_POZL == position)
                sum += settlement.KWOTA;
    for (const TPotrcBufor &deduction : ZDM->arrPotrcBufor)
        for (const DeductionInstalment &each : deduction.instalments)
            if (deduction.RODZAJ == bailiffAmongDeductions && counts(deduction.PROC_BRUTTO) &&
                each.I_POZ_L == position)
                sum += each.KWOTA;
    return sum;
}

// --- For hosts and documents

void GarnishmentBuffer::GetKomornikGlobIde(int IPoz, Money Kwota, TKomorIde &A) {
    // Sorted like orderRegister, so if there are more than ten entries, those of the first orders
    // stay. An order with two settlements for the position gives two entries.
    readBailiffs(u"SELECT B.[X_I_KOMORNIK], A.[KWOTA] FROM POZ_KOM A JOIN KOMOR B ON B.[X_I]=A.[X_I_KOMOR] "
                 u"WHERE A.[X_I_POZLISTY]=:Position ORDER BY B.[KOLEJNOSC], B.[OD], B.[X_I], A.[X_I]"_s,
                 IPoz, Kwota, A);
}

// POTRCN holds other deductions too, hence the condition on RODZAJ. readBailiffs reads by place,
// so the bailiff must be the first column and the amount the second.
void GarnishmentBuffer::GetKomornikIde(int IPoz, Money Kwota, TKomorIde &A) {
    readBailiffs(u"SELECT B.[X_IKomornik], A.[KWOTA] FROM POZ_POTR A JOIN POTRCN B ON B.[X_I]=A.[X_I_POTR] "
                 u"WHERE A.[X_I_POZ_L]=:Position AND B.[RODZAJ]=%1 ORDER BY B.[DATA], B.[X_I], A.[X_I]"_s.arg(
                     bailiffAmongDeductions),
                 IPoz, Kwota, A);
}

// An order counts if something was settled for it from _od to _do, and then with its amount less
// all that was settled up to _do. One of 1000 with 200 settled before the period and 300 in it
// adds 500; one with nothing settled in the period adds nothing.
Money GarnishmentBuffer::GetSaldoKSQL(int iprac, int rodz, TDateTime _od, TDateTime _do) {
    // The left join keeps settlements without a list, which DATA_ZAPL can date. C is the order of
    // the surrounding statement. What follows the final AND must stand in parentheses, as it
    // contains OR.
    const QString settlements =
        u"POZ_KOM A LEFT JOIN LISTA B ON A.[X_I_LISTY]=B.[X_I] WHERE A.[X_I_KOMOR]=C.[X_I] AND "_s;
    const auto orders =
        selectRows(u"SELECT C.[KWOTA], (SELECT SUM(A.[KWOTA]) FROM "_s + settlements +
                       u"(B.[Data_wyplaty]<=:Last OR A.[DATA_ZAPL]<=:Last)) AS Settled "
                       u"FROM KOMOR C WHERE C.[X_I_PRACOWNIK]=:Employee AND C.[RODZAJ]=:Kind AND EXISTS "
                       u"(SELECT A.[X_I] FROM "_s +
                       settlements +
                       u"((B.[Data_wyplaty]>=:First AND B.[Data_wyplaty]<=:Last) OR "
                       u"(A.[DATA_ZAPL]>=:First AND A.[DATA_ZAPL]<=:Last)))"_s,
                   {{u"Employee"_s, iprac},
                    {u"Kind"_s, rodz},
                    {u"First"_s, Variant::dateTime(_od)},
                    {u"Last"_s, Variant::dateTime(_do)}});
    Money sum;
    for (const TDataSet &row : orders)
        sum += row.Fields()[0]->AsCurrency() - row.Fields()[1]->AsCurrency();
    return sum;
}
