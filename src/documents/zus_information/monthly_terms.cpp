#include "documents/zus_information/monthly_terms.h"

#include "documents/zus_information/reported_absences.h"
#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "foundation/rounding.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "personnel/employments/last_day.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"

using namespace Qt::StringLiterals;

namespace {

Money parameter(const ReportedMonth &report, QStringView name) {
    return MmDM->PobierzWartParametruOd(name, report.year, report.month, false);
}

bool isInMonth(const ReportedMonth &report, QStringView firmsDate) {
    return report.days.has(dateOf(DM->FirmT->FieldByName(firmsDate).AsDateTime()));
}

CapitalPlanIncome capitalPlanIncome(const ReportedMonth &report) {
    if (isInMonth(report, u"PPK_D0"))
        return {.ofThisPay = false};
    if (!DM->FirmT[u"PPKPM"].AsBoolean())
        return {};
    return {.ofThisPay = isInMonth(report, u"PPK_D2"), .ofPayBefore = true};
}

} // namespace

MonthlyTerms monthlyTerms(const ReportedMonth &report) {
    const auto rate = [&](QStringView name) { return parameter(report, name); };
    const auto sum = [&](QStringView ofPayer, QStringView ofInsured) {
        return MyRound((rate(ofPayer) + rate(ofInsured)).toDouble(), -2);
    };
    MonthlyTerms terms = {.rates = {.pension = sum(u"proc_skladki_e_zakl", u"proc_skladki_e_prac"),
                                    .disability = sum(u"proc_skladki_r_zakl", u"proc_skladki_r_prac"),
                                    .health = rate(u"proc_skladki_z").toDouble()},
                          .averageWage = rate(u"przec_wynagr_2")};
    if (terms.averageWage == Money())
        terms.averageWage = rate(u"przec_wynagr");
    terms.freePensionProgramme = freePensionProgramme(AverageWage::exact);
    terms.capitalPlan = capitalPlanIncome(report);
    return terms;
}

ChildcareLeave childcareLeave(const ReportedMonth &report) {
    static constexpr QStringView titles[] = {u"1210", u"1211", u"1220", u"1230"}; // by KTU
    const TDateTime last = std::min(report.days.to, lastDayOfEmployment(currentEmployment()));
    if (last < report.days.from)
        return {};
    for (const auto &absence : rowsOfEmployment(*PDM->OkresZatrT, u"Od, X_I"_s)) {
        if (absence[u"Rodzaj_nieobecnosci"].toInt() != int(AbsenceKind::parentalLeave) || !isInForce(absence))
            continue;
        const auto common =
            ZawOkresy(absence[u"Od"].toDateTime(), absence[u"Do"].toDateTime(), report.days.from, last);
        if (!common)
            continue;
        const int title = absence[u"KTU"].toInt();
        ChildcareLeave leave = {.days = common->days};
        if (title >= 0 && title < std::ssize(titles))
            leave.title = titleIn(report, titles[title].toString());
        if (const Variant base = absence[u"Podst_ER_wych"]; !base.isNull())
            leave.ownBase = base.toMoney();
        return leave;
    }
    return {};
}

ChildcareBases childcareBases(const ReportedMonth &report) {
    const Money usualHealthBase = Money::fromInteger(420);
    ChildcareBases bases = {.social = parameter(report, u"podst_skl_wych"),
                            .health = parameter(report, u"podst_skl_wych_zdrow")};
    if (bases.social == Money())
        InfoMsg(u"Raport ZUS: Nie wprowadzona podstawa składek społecznych dla zasiłków wychowawczych "
                "(parametry naliczania)"_s);
    if (bases.health == Money()) {
        InfoMsg(u"Raport ZUS: Nie wprowadzona podstawa składek zdrowotnych dla zasiłków wychowawczych "
                "(parametry naliczania)"_s);
        bases.health = usualHealthBase;
    }
    return bases;
}
