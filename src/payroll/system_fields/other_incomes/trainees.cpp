// The pay of apprentices and of graduates on an internship.

#include "benefits/benefits_module.h"
#include "foundation/main_var.h"
#include "payroll/interpreter/absence_parts.h"
#include "payroll/system_fields/field_values.h"
#include "payroll/system_fields/pay_routines.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/system/exception.h"
#include "worktime/cards/contract_days.h"
#include "worktime/months/buffered_days.h"
#include "worktime/worktime_module.h"

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

double monthlyPayOfApprentice(const TSourceData &s) {
    switch (kindOfEmployee(s)) {
    case WorkerKind::juvenileFirstYear:
        return amountOf(TWynagrUczniow, u"wyn_uczniow_1");
    case WorkerKind::juvenileSecondYear:
        return amountOf(TWynagrUczniow, u"wyn_uczniow_2");
    case WorkerKind::juvenileThirdYear:
        return amountOf(TWynagrUczniow, u"wyn_uczniow_3");
    default:
        return 0;
    }
}

// As a new component of basic pay.
double partOfBasicPay(const TCompiler &compiler) {
    constexpr ReductionCodes codes = {.POC = 1, .POP = 2, .PON = 2, .POZ = 2};
    const TSourceData &s = compiler.Source;
    if (!s.CountWsp)
        return 1;
    if (MainVar::mainZerujChor && wasAwayAllMonth(s))
        return 0;
    const CountedAbsences counted = {.benefitDays = compiler.Sys(TDnZas)};
    return partLeft(codes, s, counted, absenceParts(codes, s, counted));
}

double payOfApprentice(TCompiler &compiler, const TPrzodek &, double) {
    const double pay = monthlyPayOfApprentice(compiler.Source);
    return pay != 0 ? toGrosz(pay * partOfBasicPay(compiler)) : 0;
}

// Of the month's pay: by days at work where there is a work card, else by the days of the agreement.
double partOfWagePeriod(const TSourceData &s, WholeDays internship) {
    const bool byCard = PDM->ZatrT[u"EnableKP"].AsBoolean();
    const int all = byCard ? s.NDP : s.NDM;
    if (all == 0)
        throw Exception(u"Brak dni w okresie wynagrodzenia"_s);
    const double counted = byCard ? dtmTabele->GetDaysOdDo(internship.from, internship.to, kpDniPracy,
                                                           workingDays, MainVar::mainSklZmAng)
                                  : internship.to - internship.from + 1;
    return counted / all;
}

double payOfInterns(TCompiler &compiler, const TPrzodek &, double) {
    const TSourceData &s = compiler.Source;
    double pay = 0;
    for (const auto &agreement :
         DetailRows(*ZDM->PraktAbsT, u"Data_zawarcia_umowy, X_I"_s, s.IZatrudnienie)) {
        const WholeDays shared = WholeDays::between(agreement[u"Data_rozpoczecia_pracy"].toDateTime(),
                                                    agreement[u"Data_zakonczenia_pracy"].toDateTime())
                                     .within(WholeDays::between(s.DataOd, s.DataDo));
        if (!shared.isEmpty())
            pay += agreement[u"Kwota"].toMoney().toDouble() * partOfWagePeriod(s, shared);
    }
    return toGrosz(pay);
}

const FieldRules traineeRules{{TWynagrUczniow, payOfApprentice}, {TWynagrPraktAbs, payOfInterns}};

} // namespace
