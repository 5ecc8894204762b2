// The payslip of one position of a pay list: that on which "POZYCJE LISTY" stands.

#include "documents/payslips/filed_positions.h"
#include "documents/payslips/payslip_tags.h"
#include "documents/values/pay_columns.h"
#include "documents/values/position_lines.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

void setList(BuiltInDocument &document, const FiledPosition &filed) {
    document.set(u"#Lista_Numer#", filed.listNumber);
    document.setDate(u"#Lista_Data_wypłaty#", filed.paid);
    document.set(u"#Lista_Kartoteka#", monthName(filed.cardMonth));
    document.set(u"#Lista_Okres#", periodText(filed.wages.from, filed.wages.to));
    setInsuranceTitles(document, filed.insuranceTitle);
}

// The payslip adds up to what was paid, also when a later list has corrected the position.
void setAmounts(BuiltInDocument &document, int position, const ListLayout &layout) {
    PayslipLines lines = emptyPayslip();
    for (const temp_list &line : linesOf(position, layout, PrintedOn::payslip))
        AddPasekLine(lines, line);
    PayslipSummary summary(payslipSummaryPlaces);
    for (const auto &[field, amount] : fieldsOf(position, layout))
        AddPasekSysSum(summary, field, MmDM->nameOfField(field), amount.toDouble());
    setPay(document, lines, summary);
}

void fillPositionPayslip(BuiltInDocument &document) {
    const auto filed = filedPosition(LDM->PozListT[u"X_I"].AsInteger());
    if (!filed)
        throw Exception(u"Nie znaleziono pozycji listy płac"_s);
    forgetWhatWasPrinted();
    PrepareKolSklLista(filed->definition);

    document.SetTagValue(u"#HTMLTitle#"_s, u"Paski rozszerzone"_s);
    setList(document, *filed);
    setEmployee(document, filed->wages);
    setAmounts(document, filed->position, filed->layout);

    const PayslipSettings settings = PayslipSettings::read();
    const auto definition = LDM->definition(filed->definition);
    const bool showsTime = settings.showTime() && definition && definition->X_MAIN;
    setSettings(document, settings, showsTime);
    if (showsTime)
        setWorkingTime(document, filed->wages, settings, OvertimeToPay::of(filed->position, filed->wages.to));
    if (settings.SLD)
        setBalances(document, {filed->wages.from, filed->paid});
}

const DocumentContent::Registration positionPayslip{{
    .document = 33,
    .tags = payslipTags(),
    .fill = fillPositionPayslip,
    .around = goToEmployeeOfPosition,
}};

} // namespace
