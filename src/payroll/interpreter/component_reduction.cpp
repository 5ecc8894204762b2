#include "payroll/interpreter/component_reduction.h"

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "payroll/components/component_definition.h"
#include "payroll/formulas/formula.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/field_ids.h"
#include "payroll/system_fields/leave/leave_kinds.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/personnel_module.h"
#include "worktime/worktime_module.h"

#include <cmath>

namespace {

double paidAbsenceHours(const TCompiler &compiler) {
    using namespace SysField;
    return sumOfFields(compiler, {TDnUrlNieobPlat, TDnUrlNieobPPracy, TDnUrlNieobEkwiw});
}

CountedAbsences countedAbsences(const TSourceData &month, const ComponentDefinition &definition,
                                const std::function<bool(int field)> &isOnList) {
    using namespace SysField;
    const LoweringDays sick = ZDM->daysThatLowerPay(month.DataOd, month.DataDo);
    CountedAbsences counted = {.benefitDays = isOnList(TDnZas) ? double(sick.all) : 0,
                               .unpaidAndMaternityDays = (isOnList(TDnZasPMac) ? sick.ofMaternity : 0.) +
                                                         (isOnList(TDnZasNp) ? sick.unpaid : 0.)};
    if (definition.Kod_POU == LeaveReduction::byPaidLeave) {
        const LeaveTime leave = dtmTabele->leaveThatLowersPay(month.DataOd, month.DataDo, isOnList);
        counted.leaveHours = leave.hours;
        if (std::ranges::any_of(leaveDaysThatLowerPay, isOnList) && PDM->isAgencyWorker())
            counted.agencyLeaveDays = leave.days;
    }
    return counted;
}

// The fields count late absences, too, so only what somebody has typed in holds. An earlier position, which
// is computed anew for an average, goes by what it has stored.
bool doesFieldDecide(const TCompiler &compiler, int field) {
    return compiler.Mode != compStandard || compiler.SysKorekta(field);
}

CountedAbsences countedAbsences(const TCompiler &compiler, const ComponentSlot &slot,
                                const ComponentDefinition &definition) {
    using namespace SysField;
    CountedAbsences counted;
    if (compiler.Mode == compStandard)
        counted = countedAbsences(compiler.Source, definition,
                                  [&](int field) { return compiler.IstniejePole(field); });
    if (doesFieldDecide(compiler, TDnZas))
        counted.benefitDays = compiler.Sys(TDnZas);
    if (doesFieldDecide(compiler, TDnZasPMac) || doesFieldDecide(compiler, TDnZasNp))
        counted.unpaidAndMaternityDays = sumOfFields(compiler, {TDnZasPMac, TDnZasNp});
    if (std::ranges::any_of(settledLeave, [&](const SettledLeave &leave) {
            return !isCashEquivalent(leave.kind) && doesFieldDecide(compiler, leave.hours);
        }))
        counted.leaveHours = sumOfFields(compiler, {TDnUrlWyp, TDnUrlOkol, TDnUrlOpDziec, TDnUrlDod,
                                                    TDnUrlSzkol, TDnUrlRehabil}) +
                             paidAbsenceHours(compiler);
    if (compiler.Mode != compStandard && compiler.hasAnyField(leaveDaysThatLowerPay) && PDM->isAgencyWorker())
        counted.agencyLeaveDays = sumOfFields(compiler, leaveDaysThatLowerPay);
    if (slot.SkladnikWzP && slot.SkladnikWz > 0 && counted.benefitDays > 0)
        counted.rateThenToNow = *slot.SkladnikWzP / slot.SkladnikWz;
    return counted;
}

bool isZeroedBySickness(const ReductionCodes &codes, const TSourceData &source) {
    constexpr int byUnpaidAndMaternityDays = 2;
    return MainVar::mainZerujChor && codes.POC != byUnpaidAndMaternityDays && wasAwayAllMonth(source) &&
           codes.POC + codes.POU + codes.POP + codes.PON + codes.POZ + codes.POS > 0;
}

ComponentReduction reductionBy(const CountedAbsences &counted, const TSourceData &month,
                               const ComponentDefinition &definition) {
    const ReductionCodes codes = {definition.Kod_POC, definition.Kod_POU, definition.Kod_POP,
                                  definition.Kod_PON, definition.Kod_POZ, definition.Kod_POS};
    const AbsenceParts parts = absenceParts(codes, month, counted);
    return {codes, parts, isZeroedBySickness(codes, month) ? 0 : partLeft(codes, month, counted, parts)};
}

} // namespace

ComponentReduction ComponentReduction::of(const TCompiler &compiler, const ComponentSlot &slot,
                                          const ComponentDefinition &definition) {
    if (!compiler.Source.CountWsp || slot.isLoweredBefore)
        return {};
    return reductionBy(countedAbsences(compiler, slot, definition), compiler.Source, definition);
}

ComponentReduction ComponentReduction::of(const TSourceData &month, const ComponentDefinition &definition,
                                          const std::function<bool(int field)> &isOnList) {
    return reductionBy(countedAbsences(month, definition, isOnList), month, definition);
}

void ComponentReduction::explain(const TCompiler &compiler, TInfoSkl &info) const {
    const auto nearestWhole = [](double value) { return int(std::nearbyint(value)); };
    const auto field = [&](int id) { return nearestWhole(compiler.Sys(id)); };
    const TSourceData &source = compiler.Source;
    info = {.ISkl = info.ISkl,
            .Wz = info.Wz,
            .Nom = info.Nom,
            .WspCHZ = parts.sickness,
            .WspDU = parts.leave,
            .WspDNP = parts.paid,
            .WspDNO = parts.other,
            .WspDNZ = parts.unpaid,
            .DnZas = field(SysField::TDnZas),
            .DnUw = field(SysField::TDnUrlWyp),
            .DnUo = field(SysField::TDnUrlOkol),
            .DnOp = field(SysField::TDnUrlOpDziec),
            .DnNp = nearestWhole(paidAbsenceHours(compiler)),
            .DnDo = field(SysField::TDnUrlDod),
            .DNP30 = source.DNP30,
            .DNP = nearestWhole(source.GNP),
            .DNO30 = source.DNO30,
            .DNO = nearestWhole(source.GNO),
            .DNZ30 = source.DNZ30,
            .DNZ = nearestWhole(source.GNZ),
            .Ndp = nearestWhole(source.NGP),
            .NDP_KAL = nearestWhole(source.NGP_KAL),
            .Wsp = left,
            .KodPOP = codes.POP,
            .KodPON = codes.PON,
            .KodPOZ = codes.POZ};
}

bool isPaidByTheHour(const ComponentDefinition &component) {
    return component.Kod_RSK == ComponentKind::hourlyPay ||
           component.Kod_RSK == ComponentKind::hourlyAllowance;
}

bool isLoweredByAbsence(const ComponentDefinition &component) {
    return isPaidByTheHour(component) || component.Kod_POC + component.Kod_POU + component.Kod_POP +
                                                 component.Kod_PON + component.Kod_POZ + component.Kod_POS >
                                             0;
}
