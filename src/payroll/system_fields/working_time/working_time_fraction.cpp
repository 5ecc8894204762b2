#include "payroll/system_fields/working_time/working_time_fraction.h"

#include "foundation/main_var.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/tables/component_codes.h"
#include "personnel/personnel_module.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

double workingTime(TCompiler &compiler, const TPrzodek &field, double) {
    return workingTimeOfGivenValues(compiler.Source, field.i_pola, true);
}

double isPaidByHour(TCompiler &compiler, const TPrzodek &, double) { return hasHourlyPay(compiler.Source); }

const FieldRules workingTimeFractionRules{{SysField::TEtatLicznik, workingTime},
                                          {SysField::TEtatMianownik, workingTime},
                                          {SysField::TEtat, workingTime},
                                          {SysField::TIsPracGodz, isPaidByHour}};

} // namespace

double workingTimeOfGivenValues(const TSourceData &source, int field, bool choosesContract) {
    const QStringView term = field == SysField::TEtat          ? u"Etat"
                             : field == SysField::TEtatLicznik ? u"Etat-licznik"
                                                               : u"Etat-mianownik";
    return PDM->compEtat(term, source.SklDataOd, source.SklDataDo, choosesContract).toDouble();
}

bool hasHourlyPay(const TSourceData &source) {
    constexpr int hourlyKinds = 1;
    const CardMonth month = {source.YearWyn, source.MonthWyn};
    return PDM->SkladnikZAktZatrWOkresieWgKodu(0, source.IZatrudnienie, month.first(), month.last(), kodRSK,
                                               warEqual, ComponentKind::hourlyPay,
                                               MainVar::mainUrlZmAng ? ssklZAngazu : ssklWszystkie,
                                               wwwzWyliczony, false, true, hourlyKinds) != 0;
}
