// The payslip of one position of a pay list: that on which "POZYCJE LISTY" stands.

#include "documents/payslips/payslip_tags.h"
#include "documents/values/pay_columns.h"
#include "documents/values/position_lines.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

void setList(BuiltInDocument &document, const TDataSet &list) {
    document.set(u"#Lista_Numer#", list[u"Numer"].AsString());
    document.setDate(u"#Lista_Data_wypłaty#", list[u"Data_wyplaty"].AsDateTime());
    document.set(u"#Lista_Kartoteka#", monthName(list[u"Kartoteka_z_miesiaca"].AsInteger()));
    document.set(u"#Lista_Okres#", periodText(list[u"Od"].AsDateTime(), list[u"Do"].AsDateTime()));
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
    const TDataSet &list = *LDM->ListaT, &position = *LDM->PozListT;
    const int id = position[u"X_I"].AsInteger();
    const DayRange period = {list[u"Od"].AsDateTime(), list[u"Do"].AsDateTime()};
    forgetWhatWasPrinted();
    PrepareKolSklLista(list[u"X_IDefList"].AsInteger());

    document.SetTagValue(u"#HTMLTitle#"_s, u"Paski rozszerzone"_s);
    setList(document, list);
    document.set(u"#Kod_tytułu_ubezpieczenia#", position[u"Kod_tytulu_ubezpieczenia"].AsString());
    setEmployee(document, period);
    setAmounts(document, id, ListLayout::of(list));

    const PayslipSettings settings = PayslipSettings::read();
    const auto definition = LDM->definitionOfList();
    const bool showsTime = settings.showTime() && definition && definition->X_MAIN;
    setSettings(document, settings, showsTime);
    if (showsTime)
        setWorkingTime(document, period, settings, OvertimeToPay::of(id, period.to));
    if (settings.SLD)
        setBalances(document, {period.from, list[u"Data_wyplaty"].AsDateTime()});
}

const DocumentContent::Registration positionPayslip{{
    .document = 33,
    .tags = payslipTags(),
    .fill = fillPositionPayslip,
    .around = goToEmployeeOfPosition,
}};

} // namespace
