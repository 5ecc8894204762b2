// Statutory rates and amounts, and the parameters of the employee and his position.

#include "foundation/main_var.h"
#include "foundation/rounding.h"
#include "main/firms/current_firm.h"
#include "payroll/built_ins/built_in.h"
#include "payroll/built_ins/contract_dates.h"
#include "payroll/built_ins/parameter_numbers.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/pay_routines.h"
#include "payroll/system_fields/system_field.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;
using namespace formulaPeriods;

namespace {

double parameterIn(QStringView column, Month month) {
    return MmDM->PobierzWartParametruOd(column, month.year, month.month, true).toDouble();
}

Month usualParameterMonth(Call call) {
    return call.onList() ? Month{call.Source.YearWyn, call.Source.MonthWyn} : monthOf(contractPeriodStart());
}

double parameter(Call call) {
    constexpr int firmsAccidentRate = 1106;
    if (call.count() < 1 || call.count() > 2)
        return 0;
    const bool byComponentPeriod = call.onList() && call.count() == 2 && call.lastWhole() == 0;
    const Month month = byComponentPeriod ? monthOf(call.Source.SklDataOd) : usualParameterMonth(call);
    if (const QString column = parameterColumn(call.arguments[0]); !column.isEmpty())
        return parameterIn(column, month);
    if (!call.onList() || wholeNumber(call.arguments[0]) != firmsAccidentRate)
        return 0;
    const Money ofFirm = firmAmountOn(u"Skladka_wypadkowa"_s, month.firstDay());
    return ofFirm != Money() ? ofFirm.toDouble() : parameterIn(u"Proc_skladki_W", month);
}

double ownersBase(Call call) {
    constexpr QStringView columns[] = {u"podst_wlasciciel_er", u"podst_wlasciciel_cw", u"podst_wlasciciel_z",
                                       u"podst_wlasciciel_er_obn", u"podst_wlasciciel_cw_obn"};
    const auto wanted = size_t(call.lastWhole());
    return wanted < std::size(columns) ? parameterIn(columns[wanted], monthOf(call.paymentDay())) : 0;
}

double apprenticePay(Call call) {
    constexpr int firstYear = 2, thirdYear = 4; // kinds of employee
    const int year =
        call.onList()
            ? wholeNumber(call.ofContracts(ContractItem::employeeKind, call.listPeriod(), wwwzWyliczony))
            : PDM->UmPracaT[u"Rodzaj_pracownika"].AsInteger(); // a contract that is being entered too
    if (year < firstYear || year > thirdYear)
        return 0;
    return MyRound(parameterIn(u"wyn_uczniow_%1"_s.arg(year - firstYear + 1), usualParameterMonth(call)), -2);
}

double taxAmount(Call call) {
    enum { costs = 1, relief = 2 };
    enum { basicCosts = 1, raisedCosts = 2 };
    // Outside a list the fields hold the rates of whichever list was looked at last.
    const auto amount = [&](int field, ParameterKey key) {
        return call.onList() ? systemField(field).Element(eCurrency, eReq, key).toDouble()
                             : parameterIn(key->key, usualParameterMonth(call));
    };
    const TDateTime paid = call.paymentDay();
    if (call.lastOne() == double(relief))
        return amount(SysField::TUlgaPodat, u"kwota_ulgi") *
               taxChoiceOn(paid, taxSettings()[u"Ulga_podatkowa"]);
    if (call.lastOne() != double(costs))
        return 0;
    const int kind = taxChoiceOn(paid, taxSettings()[u"Koszty_uzyskania"]);
    return kind == basicCosts    ? amount(SysField::TKosztUzysk, u"k_podst")
           : kind == raisedCosts ? amount(SysField::TKosztUzysk, u"k_podwyz")
                                 : 0;
}

double jobParameter(Call call) {
    const int number = call.lastWhole();
    if (number < 1 || number > 3)
        return 0;
    return call.ofContracts(ContractItem::jobParameter1 - (number - 1),
                            call.onList() ? call.listPeriod() : contractWork(), wwwzWyliczony);
}

double bonusTable(Call call) {
    const auto [table, mode] = call.last<2>();
    const std::optional<Days> days = !call.onList() ? Days{contractPeriodStart(), contractPeriodStart()}
                                     : mode == 0    ? Days{call.paymentDay(), call.paymentDay()}
                                                    : call.periodBy(mode - 1);
    return days ? MmDM->OdczytajWartosc_TabPremii(wholeNumber(table), days->from, days->to).toDouble() : 0;
}

constexpr BuiltIn parameterFamily[] = {
    {u"par", parameter},     {u"pstw", ownersBase, 0}, {u"wynu", apprenticePay},
    {u"ppar", taxAmount, 0}, {u"stan", jobParameter},  {u"tab", bonusTable},
};

} // namespace

std::span<const BuiltIn> parameterBuiltIns() { return parameterFamily; }
