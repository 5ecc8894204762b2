#include "main/data.h"
#include "main/firms/current_firm.h"
#include "payroll/interpreter/component_reduction.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/taken_amounts.h"
#include "payroll/sums/others_of_month.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/monthly_contribution.h"
#include "payroll/system_fields/minimum_pay/minimum_wage.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/tables/component_codes.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "personnel/pay_answers/other_jobs.h"
#include "personnel/personnel_module.h"
#include "platform/system/finally.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_month.h"
#include "worktime/work_context.h"

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

double employerPension(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    double rate = rateOf(TSklZaklZUS_E, u"proc_skladki_e_zakl");
    if (compiler.Sys(TSkladkiPlatnika) != 0)
        rate += rateOf(TSklPracZUS_E, u"proc_skladki_e_prac");
    const MonthlyContribution pension(s.PER, s.SZE, compiler.Sys(TPodstWymER), rate);
    return pension.storeIn(s.SklZaklZUS_E, std::tie(s.EZ_P, s.EZ_S, s.EZ_PS, s.EZ_SS, s.EZ_SKL));
}

double employerDisability(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    double rate = rateOf(TSklZaklZUS_R, u"proc_skladki_r_zakl");
    if (compiler.Sys(TSkladkiPlatnika) != 0)
        rate += rateOf(TSklPracZUS_R, u"proc_skladki_r_prac");
    const MonthlyContribution disability(s.PER, s.SZR, compiler.Sys(TPodstWymER), rate);
    return disability.storeIn(s.SklZaklZUS_R, std::tie(s.RZ_P, s.RZ_S, s.RZ_PS, s.RZ_SS, s.RZ_SKL));
}

double accidents(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    if (!isInsuredBy(compiler, ContributionBase::W, umzldzW, TUmWSiedzibie))
        return 0;
    const double ofFirm = firmAmountOn(u"Skladka_wypadkowa"_s, s.DataW).toDouble();
    const MonthlyContribution accident(s.PCW, s.SZW, compiler.Sys(TPodstWymCW),
                                       ofFirm > 0 ? ofFirm : rateOf(TSklZaklZUS_W, u"proc_skladki_w"));
    return accident.storeIn(s.SklZaklZUS_W, std::tie(s.WZ_P, s.WZ_S, s.WZ_PS, s.WZ_SS, s.WZ_SKL));
}

double employerSocialInsurance(TCompiler &compiler, const TPrzodek &, double) {
    return toGrosz(sumOfFields(compiler, {TSklZaklZUS_E, TSklZaklZUS_R, TSklZaklZUS_W}));
}

// --- The Labour Fund gets nothing for pay below the minimum wage

bool isJuvenile(const TSourceData &s) {
    PDM->ShowBrakUmowyOPraceError = false; // a contractor has none
    const Finally again([] { PDM->ShowBrakUmowyOPraceError = true; });
    return WorkerKind::isJuvenile(kindOfEmployee(s));
}

// On the month's other lists.
struct PaidBeside {
    int benefitDays = 0; // the most in another job: an illness keeps somebody from all of them at once
    Money ofContracts;   // that aren't jobs
};

PaidBeside readPaidBeside(const TSourceData &s) {
    if (s.DCH == 0 && s.PFP == Money())
        return {};
    const OthersOfMonth others = othersOfMonth(s);
    const auto row = selectRows(u"SELECT MAX(CASE WHEN P.[X_IZatrudnienie]<>%1 THEN P.[DniChor] END) AS Days,"
                                u"SUM(CASE WHEN P.[X_NazwaUmowy]<>%2 THEN P.[PodstFP] END) AS Contracts "
                                u"FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) "
                                u"ON L.[X_I]=P.[X_ILista] WHERE %3"_s.arg(s.IZatrudnienie)
                                    .arg(nuUmPraca)
                                    .arg(others.condition),
                                others.values);
    return {row->FieldByName(u"Days").AsInteger(), row->FieldByName(u"Contracts").AsCurrency()};
}

std::shared_ptr<const PaidBeside> paidBeside(const TSourceData &s) {
    static KeptForPosition<int, PaidBeside> kept;
    return kept.get(s.IPozListy, [&s] { return readPaidBeside(s); });
}

// One job can begin in a month in which another goes on: what all of them pay is measured by the days that
// all of them cover, or each would find the fund due or not by its own.
double partOutsideJobs(const TSourceData &s) {
    if (!otherJobs(s.IPracownik, s.IZatrudnienie, s.DataOd, s.DataDo).empty())
        return partWithoutJob(s.IPracownik, s.DataOd, s.DataDo);
    return s.NDP > 0 ? double(s.DNZ) / s.NDP : 0;
}

// The part of the month without benefits and unpaid absences, on which the minimum wage is due.
double partOfMonthWorked(const TCompiler &compiler) {
    constexpr double daysOfBenefitMonth = 30;
    const TSourceData &s = compiler.Source;
    const auto part = [](int days, int ofDays) { return ofDays > 0 ? double(days) / ofDays : 0; };
    const double sick = std::max(benefitDaysOfMonth(compiler), double(paidBeside(s)->benefitDays));
    const double left = 1 - std::min(sick / daysOfBenefitMonth, 1.) - part(s.DNP30, s.NDM) -
                        part(s.DNO, s.NDP) - partOutsideJobs(s);
    return partDue(s,
                   {.byThirtieths = left, .byWorkingTime = partOfTimeWorked(s, sick), .benefitDays = sick});
}

// Whatever somebody earns who works full time, or for whom the user wants it. The fund is settled for all his
// jobs together, so each asks about the others.
bool isChargedInAnotherJob(const TSourceData &s) {
    return std::ranges::any_of(otherJobs(s.IPracownik, s.IZatrudnienie, s.DataOd, s.DataDo),
                               [](const OtherJob &job) { return job.fraction >= 1 || job.Wymus_FP; });
}

// The month's pay before late absences were taken off it, by this position or his others.
double takenForOtherMonths(const TSourceData &s) {
    double taken = s.debts.takenFromComponents();
    for (const PositionThatTook &other : positionsThatTook(s.IZatrudnienie))
        if (other.position != s.IPozListy && CardMonth::of(other.card) == CardMonth{s.YearWyn, s.MonthWyn})
            for (const auto &[what, amount] : other.taken)
                taken += what.second > 0 ? amount : 0;
    return taken;
}

bool isFreeOfLabourFund(const TCompiler &compiler, double baseOfMonth) {
    if (!optionOf(TSklFP, u"kontrol_fp"))
        return false;
    const TSourceData &s = compiler.Source;
    const double fraction = PDM->compEtat(u"Etat", s.DataOd, s.DataDo, false).toDouble();
    if (fraction >= 1 && !isJuvenile(s))
        return false;
    const bool paysContract = compiler.hasAnyField({TKwUmZlec, TKwUmDzielo});
    const double ofContracts =
        paidBeside(s)->ofContracts.toDouble() + (paysContract ? compiler.Sys(TPodstWymFP) : 0);
    // A job that lasts for a part of the month is measured by that part. A contract's pay counts as it is,
    // and so does what is paid for a month without work.
    const double worked = fraction == 0 && paysContract ? 1 : partOfMonthWorked(compiler),
                 part = worked > 0 ? worked : 1;
    return baseOfMonth + takenForOtherMonths(s) - ofContracts * (1 - part) < minimumWage(s) * part &&
           !DM->GetBooleanValueFromHist(PDM->ZatrT[u"Wymus_FP"], s.DataW, s.DataW) &&
           !isChargedInAnotherJob(s);
}

double labourFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    MonthlyContribution fund(s.PFP, s.SFP, compiler.Sys(TPodstWymFP),
                             rateOf(TPodstWymFP, u"proc_skladki_fp"));
    if (isFreeOfLabourFund(compiler, fund.base))
        fund.setWhole(0);
    return fund.storeIn(s.SklFP, std::tie(s.FP_P, s.FP_S, s.FP_PS, s.FP_SS, s.FP_SKL));
}

double guaranteeFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution fund(s.PFG, s.SFG, compiler.Sys(TPodstWymFGSP),
                                   rateOf(TPodstWymFGSP, u"proc_skladki_fgsp"));
    return fund.storeIn(s.SklFGSP, std::tie(s.FG_P, s.FG_S, s.FG_PS, s.FG_SS, s.FG_SKL));
}

double bridgingPensionFund(TCompiler &compiler, const TPrzodek &, double) {
    TSourceData &s = compiler.Source;
    const MonthlyContribution fund(s.PFEP, s.SFEP, compiler.Sys(TPodstWymFEP),
                                   rateOf(TPodstWymFEP, u"proc_skladki_fep"));
    s.SklFEP = Money::fromDouble(fund.due);
    return fund.due;
}

const FieldRules employerContributions{
    {TSklZaklZUS_E, employerPension},
    {TSklZaklZUS_R, employerDisability},
    {TSklZaklZUS_W, accidents},
    {TSklZaklZUS, employerSocialInsurance},
    {TSklFP, labourFund},
    {TSklFGSP, guaranteeFund},
    {TSklFEP, bridgingPensionFund},
};

} // namespace
