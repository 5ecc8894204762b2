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

// The days lower other components of this list, but this one was lowered by them on another. Only the global
// interpreter's position has counted cards.
int daysLoweredBefore(const TCompiler &compiler, int component, bool onlyMaternityAndUnpaid) {
    return &compiler == &Compiler ? ZDM->daysLoweredBefore(component, onlyMaternityAndUnpaid) : 0;
}

CountedAbsences countedAbsences(const TCompiler &compiler, const ComponentSlot &slot, int leaveReduction) {
    using namespace SysField;
    const int id = slot.Skladnik;
    const LeaveTime beside =
        leaveReduction == LeaveReduction::byPaidLeave ? dtmTabele->leaveBeside(compiler, id) : LeaveTime();
    CountedAbsences counted = {
        .benefitDays = Dod(compiler.Sys(TDnZas) - daysLoweredBefore(compiler, id, false)),
        .unpaidAndMaternityDays =
            Dod(sumOfFields(compiler, {TDnZasPMac, TDnZasNp}) - daysLoweredBefore(compiler, id, true)),
        .leaveHours = Dod(sumOfFields(compiler, {TDnUrlWyp, TDnUrlOkol, TDnUrlOpDziec, TDnUrlDod, TDnUrlSzkol,
                                                 TDnUrlRehabil}) +
                          paidAbsenceHours(compiler) + beside.hours)};
    if (compiler.hasAnyField(leaveDaysThatLowerPay) && PDM->isAgencyWorker())
        counted.agencyLeaveDays = Dod(sumOfFields(compiler, leaveDaysThatLowerPay) + beside.days);
    if (slot.SkladnikWzP && slot.SkladnikWz > 0 && counted.benefitDays > 0)
        counted.rateThenToNow = *slot.SkladnikWzP / slot.SkladnikWz;
    return counted;
}

// Thirtieths and hours don't add up: a month without work or leave could leave some pay.
bool isZeroedBySickness(const ReductionCodes &codes, const TSourceData &source) {
    constexpr int byUnpaidAndMaternityDays = 2;
    return MainVar::mainZerujChor && codes.POC != byUnpaidAndMaternityDays && source.GP + source.GU <= 0 &&
           codes.POC + codes.POU + codes.POP + codes.PON + codes.POZ + codes.POS > 0;
}

} // namespace

ComponentReduction ComponentReduction::of(const TCompiler &compiler, const ComponentSlot &slot,
                                          const ComponentDefinition &definition) {
    const TSourceData &source = compiler.Source;
    const ReductionCodes codes = {definition.Kod_POC, definition.Kod_POU, definition.Kod_POP,
                                  definition.Kod_PON, definition.Kod_POZ, definition.Kod_POS};
    if (!source.CountWsp)
        return {.codes = codes};
    const CountedAbsences counted = countedAbsences(compiler, slot, definition.Kod_POU);
    const AbsenceParts parts = absenceParts(codes, source, counted);
    return {codes, parts, isZeroedBySickness(codes, source) ? 0 : partLeft(codes, source, counted, parts)};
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
