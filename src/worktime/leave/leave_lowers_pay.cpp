// Which pay leave lowers, when it isn't simply that of the position that pays it.

#include "worktime/leave/leave_lowers_pay.h"

#include "foundation/main_var.h"
#include "hr/registers/approval_stamp.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/lowered_pay.h"
#include "payroll/system_fields/leave/leave_kinds.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Leave of kind rdUrlopWypChor is settled through the entry of rdUrlopWypoczynkowy. Null means
// that such leave lowers no pay here: the kind has no entry in settledLeave, or it is a cash
// equivalent. Callers must test the result before they use its fields.
const SettledLeave *leaveThatLowersPay(int kind) {
    if (kind == rdUrlopWypChor)
        kind = rdUrlopWypoczynkowy;
    const auto found =
        std::ranges::find_if(settledLeave, [kind](const SettledLeave &leave) { return leave.kind == kind; });
    return found == std::end(settledLeave) || isCashEquivalent(kind) ? nullptr : &*found;
}

// Both componentsLoweredByLeave and AbsenceRegister::leave decide by this test, so that the
// components offered for lowering and those that LoweredPay accepts stay the same.
bool isLoweredByLeave(const ComponentDefinition &component) {
    return component.Kod_POU == LeaveReduction::byPaidLeave;
}

std::vector<int> componentsLoweredByLeave(const TCompiler &compiler) {
    std::vector<int> components;
    for (const ComponentSlot &slot : compiler.componentSlots())
        if (const auto definition = MmDM->component(slot.Skladnik);
            definition && isLoweredByLeave(*definition))
            components.push_back(slot.Skladnik);
    return components;
}

// The sum itself is thrown away. What counts is the answer of pzlstCheck() after it, so the two
// calls have to stay together and in this order. The answer is kept for the position, as the
// question comes up for one leave after another.
bool hasPositionBeside(const TSourceData &position) {
    static KeptForPosition<int, bool> kept;
    return *kept.get(position.IPozListy, [&position] {
        LDM->pzlstSumaPolaWgNumeruIOkresuWynagr(SysField::TDnUrlWyp, position.ILista, position.IZatrudnienie,
                                                {position.DataOd, position.DataDo});
        return LDM->pzlstCheck();
    });
}

// Asked of the row that is being computed, as a statement for each position would cost too much.
bool hadCountedLeave(const TSourceData &position) {
    // When the current row belongs to another position it can't tell, and the answer is true: the
    // caller then looks closer instead of skipping a leave.
    const TDataSet &row = *LDM->PozListT;
    return row[u"X_I"].AsInteger() != position.IPozListy2 ||
           row[u"X_KartyUrl"].AsString() != AbsencesOfPosition::text({});
}

} // namespace

const AbsenceRegister AbsenceRegister::leave = {
    .counted = &AbsencesOfPosition::leave,
    .daysAreStored = false,
    .areOfEngagements = &MainVar::mainUrlZmAng,
    .lowers = [](const ComponentDefinition &component, int) { return isLoweredByLeave(component); },
    .isCountedOn =
        [](const ListDefinition &definition, int kind) {
            // One of the two fields on the list is enough, hours or days. A kind without settled
            // leave is counted on no list, and that is tested before the pointer is used.
            const SettledLeave *const leave = leaveThatLowersPay(kind);
            const auto &fields = definition.layout.ids[rpSystemowe];
            return leave && std::ranges::any_of(fields, [leave](int field) {
                       return field == leave->hours || field == leave->days;
                   });
        },
};

// --- What the position has to do with a leave

bool LeaveBuffer::isOnList(const TCompiler &compiler, const TKartUrlBufor &leave) {
    // The leave must have a payer and end by the last day of the period: one that ends on 3
    // February is not yet on a position that ends on 31 January. Leave that ended before the
    // period passes, and concernsOthers sorts it out.
    const SettledLeave *const settled = leaveThatLowersPay(leave.R_DNIA);
    return settled && leave.I_POZ_LISTY != 0 && leave._DO <= compiler.Source.DataDo &&
           leave.STATUS == statusApproved && leave.WYPL_NA_KOL_L &&
           compiler.hasAnyField({settled->hours, settled->days}) && isOfListsEngagement(leave);
}

bool LeaveBuffer::isPaidHere(const TCompiler &compiler, const TKartUrlBufor &leave) {
    return leave.I_POZ_LISTY == compiler.Source.IPozListy2 || leave.I_POZ_LISTY == correctedPosition();
}

// Else it lowers what its payer pays, as nearly always, and no other position need be read.
bool LeaveBuffer::concernsOthers(const TCompiler &compiler, const TKartUrlBufor &leave) {
    // A null I_POZ_L_PD means that nothing but the payer was ever recorded. The payer then has to
    // look closer for late leave, on a correction or beside another position; a position that
    // doesn't pay looks only at leave that ended in its own period or later. So leave that ended
    // on 28 January and was paid elsewhere is passed over by a February position.
    // hasPositionBeside comes last because it may need a query.
    const TSourceData &source = compiler.Source;
    const bool isLate = leave._DO < source.DataOd, paidHere = isPaidHere(compiler, leave);
    if (!leave.I_POZ_L_PD)
        return paidHere ? isLate || source.Korekta2 || hasPositionBeside(source) : !isLate;
    // Here a position was recorded, or 0 for leave that still waits for one. Waiting leave
    // concerns each position that has it on its list, however late.
    return paidHere || !isLate || *leave.I_POZ_L_PD == 0 || *leave.I_POZ_L_PD == source.IPozListy2 ||
           hadCountedLeave(source);
}

// An adjusting list computes what it adjusts anew.
LoweringDays LeaveBuffer::daysOf(const TCompiler &compiler, const TKartUrlBufor &leave) {
    // If position 90 corrects 70, leave paid or settled by 70 is shown as that of 90, so the
    // correction treats it as its own. The test for 0 keeps "nobody" from turning into this
    // position when nothing is corrected.
    const auto asOwn = [&](int position) {
        return position != 0 && position == correctedPosition() ? compiler.Source.IPozListy2 : position;
    };
    // Without a recorded settling position the payer stands for it.
    return {.key = leave.I,
            .kind = leave.R_DNIA,
            .last = leave._DO,
            .settledBy = asOwn(leave.I_POZ_L_PD.value_or(leave.I_POZ_LISTY)),
            .paidBy = asOwn(leave.I_POZ_LISTY)};
}

const LoweredPay &LeaveBuffer::loweredPay(const TCompiler &compiler) {
    // Built once for a position and then kept in bufferedPay. It therefore shows I_POZ_L_PD as it
    // was at the first call, even after settleLeave has changed the buffer.
    std::shared_ptr<const LoweredPay> &known = bufferedPay[compiler.Source.IPozListy2];
    if (known)
        return *known;
    std::vector<LoweringDays> all, concerning;
    for (const TKartUrlBufor &leave : arrKartUrlBufor) {
        all.push_back(daysOf(compiler, leave));
        if (isOnList(compiler, leave) && concernsOthers(compiler, leave))
            concerning.push_back(all.back());
    }
    // The list definition comes from the row on which ListaT stands, not from the compiler that
    // was passed in. LoweredPay gets the whole buffer as well as the leaves in question, since
    // leave that needs no decision here is still part of the picture.
    known = std::make_shared<const LoweredPay>(
        LoweredPay::before(compiler.Source, LDM->ListaT[u"X_IDefList"].AsInteger(), AbsenceRegister::leave,
                           all, concerning, correctedPosition()));
    return *known;
}

bool LeaveBuffer::lowers(const TCompiler &compiler, const TKartUrlBufor &leave,
                         std::span<const int> components) {
    // True if at least one of the components is still to be lowered by this leave, so an empty
    // span gives false. The compiler is compared by address: a compiler other than the member
    // Compiler stands for an earlier position, which may lower only for days it had counted at the
    // time.
    const LoweredPay &pay = loweredPay(compiler);
    const LoweringDays days = daysOf(compiler, leave);
    const bool isEarlierPosition = &compiler != &Compiler; // computed at today's rates, with the days of then
    return !pay.isSettled(days) && !(isEarlierPosition && !pay.hadCounted(days)) &&
           std::ranges::any_of(components, [&](int component) { return pay.isToLower(days, component); });
}

// --- What it lowers

LeaveTime LeaveBuffer::leaveBeside(const TCompiler &compiler, int component) {
    // Gives a difference to the leave that the position itself pays. Leave of 480 minutes paid
    // elsewhere that lowers the component here adds 8 hours; the same leave paid here that doesn't
    // lower it takes 8 hours away. Where paying and lowering agree, nothing is to be corrected.
    LeaveTime time;
    for (const TKartUrlBufor &leave : arrKartUrlBufor) {
        if (!isOnList(compiler, leave) || !concernsOthers(compiler, leave))
            continue;
        const bool lowersIt = lowers(compiler, leave, {&component, 1}),
                   paidHere = isPaidHere(compiler, leave);
        if (lowersIt == paidHere)
            continue;
        const int sign = lowersIt ? 1 : -1;
        // isOnList has already found this kind in settledLeave, so the pointer can't be null here.
        // Moving this line above that test would break it.
        const SettledLeave &settled = *leaveThatLowersPay(leave.R_DNIA);
        if (compiler.IstniejePole(settled.hours))
            time.hours += sign * leave.WYPL_ZA_GODZ / 60.0;
        // Days need more than the field on the list: the field must also be among
        // leaveDaysThatLowerPay. Hours have no such condition.
        if (compiler.IstniejePole(settled.days) &&
            std::ranges::count(leaveDaysThatLowerPay, settled.days) > 0)
            time.days += sign * leave.IL_DNI;
    }
    return time;
}

// Records for each leave which position lowers pay for it, and gathers in countedLeave the leaves
// that this position has counted. Only the buffer is changed; CHANGED marks the rows that differ
// from what was read. A position without components to lower still goes through the leaves it
// pays, as these may have to wait for another.
void LeaveBuffer::settleLeave(const TCompiler &compiler) {
    const std::vector<int> components = componentsLoweredByLeave(compiler);
    const int position = compiler.Source.IPozListy2;
    std::vector<int> counted;
    for (TKartUrlBufor &leave : arrKartUrlBufor) {
        const bool paidHere = isPaidHere(compiler, leave);
        if (!isOnList(compiler, leave) || (components.empty() && !paidHere))
            continue;
        // Leave that concerns no other position lowers pay where it is paid, and loweredPay isn't
        // asked.
        const bool concerned = concernsOthers(compiler, leave),
                   lowersPay =
                       !components.empty() && (concerned ? lowers(compiler, leave, components) : paidHere);
        if (lowersPay)
            counted.push_back(leave.I);
        // Leave settled by another position keeps its record, though it may have been counted
        // above.
        const int settledBy = leave.I_POZ_L_PD.value_or(0);
        if (!concerned || (settledBy != 0 && settledBy != position))
            continue;
        // The order of the cases matters. Leave that some component still awaits gets 0 even if it
        // lowers pay here, so that a later position finds it. Leave recorded for this position
        // that no longer lowers anything goes back to 0 as well. If no case holds, the old value
        // stays, null included.
        std::optional<int> now = leave.I_POZ_L_PD;
        if (loweredPay(compiler).isAwaited(daysOf(compiler, leave), components))
            now = 0;
        else if (lowersPay)
            now = position;
        else if (settledBy == position || leave._DO < compiler.Source.DataOd)
            now = 0; // a salary that comes later this month is still to be lowered
        // Null and 0 are different here, so a change from one to the other is marked too.
        if (now != leave.I_POZ_L_PD) {
            leave.I_POZ_L_PD = now;
            leave.CHANGED = true;
        }
    }
    countedLeave = AbsencesOfPosition::text(counted);
}

// --- The position is deleted

// What it had lowered waits again, unless others have lowered all that there was.
void LeaveBuffer::releaseSettledLeave(int position) {
    const std::vector<int> counted =
        AbsencesOfPosition::storedBy(position).leave.value_or(std::vector<int>());
    // The employment is read from the position's own row, so this must run before that row is
    // deleted. Leave with a null X_I_POZ_L_PD is left out, as no settling was recorded for it.
    const auto rows = selectRows(
        u"SELECT [X_I], [X_I_HISTORII], [R_DNIA], [DO], [X_I_POZ_LISTY] FROM KART_URL WHERE "
        u"[X_I_HISTORII]=(SELECT [X_IZatrudnienie] FROM NPOZLIST WHERE [X_I]=:Position) AND "
        u"[X_I_POZ_L_PD] IS NOT NULL AND ([X_I_POZ_L_PD]=:Position OR [X_I] IN (%1)) ORDER BY [DO]"_s.arg(
            AbsencesOfPosition::text(counted)),
        {{u"Position"_s, position}});
    if (rows->IsEmpty())
        return;
    // Rows come by their last day, so the first gives the start of the range and the last one read
    // in the loop gives its end: leaves that end on 3 and 17 March ask for positions from 3 to 17
    // March. Another order would make the range too narrow.
    PositionsWanted wanted = {.employment = (*rows)[u"X_I_HISTORII"].AsInteger(),
                              .without = position,
                              .absentFrom = (*rows)[u"DO"].AsDateTime()};
    std::vector<LoweringDays> released;
    for (const TDataSet &row = *rows; !row.Eof(); rows->Next()) {
        const int payer = row[u"X_I_POZ_LISTY"].AsInteger();
        wanted.absentTo = row[u"DO"].AsDateTime();
        // Leave that the deleted position paid has no payer from now on, hence the 0.
        released.push_back({.key = row[u"X_I"].AsInteger(),
                            .kind = row[u"R_DNIA"].AsInteger(),
                            .last = wanted.absentTo,
                            .paidBy = payer == position ? 0 : payer});
    }
    // Must come after the loop, when both the range and the released leaves are complete. The
    // deleted position is excluded by wanted.without, so it can't become its own heir.
    const LoweredPay left(AbsenceRegister::leave, released, positionsBeside(wanted), {});
    for (const LoweringDays &days : released)
        updateRow(*tblKartUrl, days.key, {{u"X_I_POZ_L_PD"_s, left.heirOf(days)}});
}

bool hasLoweredClosedList(int leave, int employment) {
    // Both sides are wrapped in commas so that only whole numbers match: leave 12 is found in
    // "7,12" but not in "112,120". NOLOCK doesn't wait for other programs, so the answer may rest
    // on rows not yet committed.
    return !selectValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON "
                        u"L.[X_I]=P.[X_ILista] WHERE P.[X_IZatrudnienie]=:Employment AND L.[Zamknieta]=1 AND "
                        u"','+P.[X_KartyUrl]+',' LIKE :Leave"_s,
                        {{u"Employment"_s, employment}, {u"Leave"_s, u"%,%1,%"_s.arg(leave)}})
                .isNull();
}
