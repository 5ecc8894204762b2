/*
 * Works out, for a position that replaces earlier ones, what those have already charged and paid,
 * so that a correction is set against the right year's limit. Amounts of the replaced positions
 * come through compiler, and sums over the employee's other positions through LDM. pensionBaseLeft
 * gives what the limit still allows, and baseWithLaterPay adds no more than that to what earlier
 * years charged. warnOfMonthsPastLimit changes no amounts: it compares the old charge with the new
 * one and names the later months to correct.
 */
#include "payroll/system_fields/contributions/corrected_pay.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/employee_warnings.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/contributions/months_past_limit.h"
#include "payroll/system_fields/field_values.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "tables/row_by_key.h"

#include <algorithm>

using namespace SysField;
using namespace Qt::StringLiterals;

namespace {

// Starts after the list's own month, so December gives an empty result and October gives entries
// for 11 and 12.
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

// Reads the row on which ListaT stands, so it depends on that being the list under computation.
// The overload below takes a list by its key instead.
TDateTime dayForInsurer() { return LDM->ListaT[u"Data_wyplaty_ZUS"].AsDateTime(); }
TDateTime dayForInsurer(int list) {
    return valueByKey(u"SELECT [Data_wyplaty_ZUS] FROM Lista"_s, list).toDateTime();
}

struct EarlierBase {
    double charged, paid; // in earlier years
    double left;          // of the limit, where the correction counts
};

// The search stops at the first corrected list whose insurer's day falls in an earlier year, which
// is the latest such list because correctedBy has to give the newest first. Without one, 0 is
// passed as the list.
EarlierBase readEarlierBase(TCompiler &compiler) {
    const TSourceData &s = compiler.Source;
    const TDateTime day = dayForInsurer();
    const int year = decodeDate(day).year;
    const auto corrected = LDM->correctedBy(s);
    const auto last = std::ranges::find_if(corrected, [year](const CorrectedPosition &position) {
        return decodeDate(dayForInsurer(position.X_ILista)).year < year;
    });
    const int earlier = last == corrected.end() ? 0 : last->X_ILista;
    const double charged = onCorrected(compiler, TPodstWymER, earlier);
    // The larger of the two keeps paid from falling below charged. With 1000 charged and
    // TPodstWymCW at 0, a base of 1000 would otherwise count once as charged and again as an
    // addition. The remainder is cut at 0 because std::clamp in baseWithLaterPay needs an upper
    // bound no lower than 0.
    return {charged, std::max(charged, onCorrected(compiler, TPodstWymCW, earlier)),
            notNegative(pensionBaseLeft(s, day)).toDouble()};
}

} // namespace

void warnOfMonthsPastLimit(TCompiler &compiler, Money left, Money due) {
    const TSourceData &s = compiler.Source;
    if (!s.Korekta2 || !compiler.LastLoop || compiler.CG.Enabled)
        return;
    // With an unchanged charge, later months have the same remainder as before, so there is
    // nothing to tell. Otherwise, with 5000 left, 3000 charged before and 4000 now, the months are
    // compared for remainders of 2000 and 1000.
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
    return onCorrected(compiler, field, compiler.Source.IKorListy2);
}
double onCorrected(TCompiler &compiler, int field, int list) {
    const TSourceData &s = compiler.Source;
    return compiler.GetKorSystemoweWw2(field, list, s.NZatr, s.IZatrudnienie);
}

double componentsOnCorrected(TCompiler &compiler, int SlotCodes::*code, int value) {
    const TSourceData &s = compiler.Source;
    double sum = 0;
    // Slots are numbered from 1, so the last one is SkladnikCount() itself.
    for (int i = 1; i <= compiler.SkladnikCount(); ++i)
        if (const ComponentSlot &slot = compiler.componentAt(i); slot.codes.*code == value)
            sum += compiler.GetKorSkladnikWw2(slot.Skladnik, s.IKorListy2, s.NZatr, s.IZatrudnienie);
    return sum;
}

std::vector<PaidPart> partsByPayday(const TCompiler &compiler, double pay,
                                    const std::function<double(int list)> &paidUntil) {
    const TSourceData &s = compiler.Source;
    if (!s.Korekta2)
        return {{s.DataW, pay}};
    // Each round splits the last part at what had been paid by that list. Pay of 1000, with 800
    // paid until the newest list and 500 until the one before, becomes 200, 300 and 500.
    std::vector<PaidPart> parts{{s.OrgDataW, pay}};
    for (const CorrectedPosition &position : LDM->correctedBy(s)) {
        // The minimum lets a reduction use up the newest parts first: if pay is only 600 in that
        // example, the parts are 0, 100 and 500, and still add up to the pay.
        const double earlier = std::min(parts.back().pay, paidUntil(position.X_ILista));
        parts.back().pay = toGrosz(parts.back().pay - earlier);
        parts.push_back({position.paid, earlier});
    }
    return parts;
}

Money chargedInYear(const TSourceData &source, TDateTime day, int column) {
    const DateParts until = decodeDate(day);
    return LDM->pzlstSumaPolaWgNumeruIDatyWyplatyIKodu(
        column, source.IPozListy, source.IPracownik, wholeMonths(1, until.year, until.month, until.year), {});
}

Money pensionBaseLeft(const TSourceData &source, TDateTime day) {
    return MmDM->PobierzWartParametru(u"Ogr_podst_wym", day) -
           pensionBaseFromElsewhere(source.IPracownik, day) - chargedInYear(source, day, TPodstWymER) -
           chargedInYear(source, day, TPodstWymERB);
}

bool countsInAnotherMonth(const TSourceData &source) {
    if (!source.Korekta2)
        return false;
    const DateParts counted = decodeDate(dayForInsurer());
    return counted.year != source.YearW || counted.month != source.MonthW;
}

double baseWithLaterPay(TCompiler &compiler, double base) {
    static KeptForPosition<int, EarlierBase> kept;
    const auto earlier = kept.get(compiler.Source.IPozListy, [&] { return readEarlierBase(compiler); });
    // With 8000 charged, 10000 paid and 1500 left, a base of 12000 gives 8000 + 1500 = 9500. A
    // base of 9000 adds nothing and gives 8000, and one of 7000 lowers the charge to 7000.
    return toGrosz(std::min(earlier->charged, base) + std::clamp(base - earlier->paid, 0., earlier->left));
}
