// Contributions and tax are due for a month or a year, not for a position: what the others hold is read
// first.

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "main/firms/current_firm.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/diagnostic_log.h"
#include "payroll/interpreter/other_positions.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/net_pay.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

// Computed only where something is deducted, as it takes a net pay of its own.
Money payThatDeductionsLeave(const TCompiler &compiler) {
    if (ZDM->arrPotrcBufor.empty() &&
        !compiler.IstniejaSkladnikiWgKodu(kodRSK, warEqual, ComponentKind::deduction))
        return {};
    return PDM->ZatrT[u"IKW"].AsBoolean() ? PDM->ZatrT[u"KwotaWolna"].AsCurrency() : GetMinKraj(compiler);
}

} // namespace

void TCompiler::readSumsOfOtherPositions() {
    const diagnosticLog::Stopwatch stopwatch;
    static_cast<OtherPositions &>(Source) = {};
    const SumOptions options = {.KTU = Source.contract.title,
                                .garnishedByPayment = MainVar::mainKomorWypl,
                                .postedWorkers = currentFirmValue(u"Oddel").toBool()};
    LDM->addSumsOfOtherPositions(sumsOfOtherPositions(Source, options), Source);
    stopwatch.stop([] { return u"Query 1"_s; });
}

void TCompiler::FcsCalls() {
    Source.MKR = payThatDeductionsLeave(*this);
    const auto definitions = MmDM->components();
    for (int code = 1; code <= CodesInUse::lastLeaveCode; ++code) {
        Source.WPU[size_t(code)] = definitions.hasWPU(code);
        Source.WPE[size_t(code)] = definitions.hasWPE(code);
    }
    for (int engagement = 0; engagement <= CodesInUse::lastEngagement; ++engagement)
        Source.AngUrl[size_t(engagement)] =
            MainVar::mainUrlZmAng ? definitions.AngUrl(engagement) : std::vector<int>();
}
