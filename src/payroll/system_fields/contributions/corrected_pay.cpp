#include "payroll/system_fields/contributions/corrected_pay.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/months_past_limit.h"
#include "payroll/system_fields/field_values.h"
#include "personnel/pay_answers/kept_for_position.h"

#include <QScopedValueRollback>

#include <algorithm>

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

std::vector<ChargedMonth> laterMonthsOfYear(const TSourceData &s) {
    std::vector<ChargedMonth> months;
    for (int month = s.MonthW + 1; month <= 12; ++month) {
        const auto charged = [&](int field) {
            return LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(
                field, s.IPozListy, s.IPracownik, wholeMonths(month, s.YearW, month, s.YearW), {});
        };
        months.push_back({month, charged(TPodstWymER), charged(TPodstWymCW)});
    }
    return months;
}

TDateTime dayForInsurer() { return LDM->ListaT[u"Data_wyplaty_ZUS"].AsDateTime(); }

// What the year of that day has charged by its month, also on the positions that the computed one replaces.
Money chargedInYear(const TSourceData &source, TDateTime day, int field) {
    const QScopedValueRollback withReplaced(GlobalIKorListy2, 0);
    const DateParts until = decodeDate(day);
    return LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(
        field, source.IPozListy, source.IPracownik, wholeMonths(1, until.year, until.month, until.year), {});
}

struct CorrectedBase {
    double charged = 0, paid = 0, left = 0; // the last of the limit, where the correction counts
};

CorrectedBase readCorrectedBase(TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    const TDateTime day = dayForInsurer();
    const Money left = MmDM->PobierzWartParametru(u"Ogr_podst_wym", day) -
                       pensionBaseFromElsewhere(s.IPracownik, day) - chargedInYear(s, day, TPodstWymER) -
                       chargedInYear(s, day, TPodstWymERB);
    const double charged = onCorrected(compiler, TPodstWymER);
    return {charged, std::max(charged, onCorrected(compiler, TPodstWymCW)), notNegative(left).toDouble()};
}

} // namespace

void warnOfMonthsPastLimit(TCompiler &compiler, Money left, Money due) {
    const TSourceData &s = compiler.Source;
    if (!s.Korekta2 || !compiler.LastLoop || compiler.CG.Enabled)
        return;
    const Money corrected = Money::fromDouble(onCorrected(compiler, TPodstWymER));
    if (corrected == due)
        return;
    QStringList months;
    for (const int month : monthsPastLimit(laterMonthsOfYear(s), left - corrected, left - due))
        months += u"%1.%2"_s.arg(month, 2, 10, QChar(u'0')).arg(s.YearW);
    if (!months.empty())
        askForWorkInLastLap(
            compiler, aboutEmployee(u"Ta korekta przesuwa miesiąc, w którym podstawa składek E-R przekracza "
                                    u"roczne ograniczenie. Skoryguj też listy wypłacone w miesiącu: %1"_s.arg(
                                        months.join(u", "))));
}

double onCorrected(TCompiler &compiler, int field) {
    const TSourceData &s = compiler.Source;
    return compiler.GetKorSystemoweWw2(field, s.IKorListy2, s.NZatr, s.IZatrudnienie);
}

bool countsInAnotherMonth(const TSourceData &source) {
    if (!source.Korekta2)
        return false;
    const DateParts counted = decodeDate(dayForInsurer());
    return counted.year != source.YearW || counted.month != source.MonthW;
}

double baseWithLaterPay(TCompiler &compiler, double base) {
    static KeptForPosition<int, CorrectedBase> kept;
    const auto corrected = kept.get(compiler.Source.IPozListy, [&] { return readCorrectedBase(compiler); });
    return toGrosz(std::min(corrected->charged, base) +
                   std::clamp(base - corrected->paid, 0., corrected->left));
}
