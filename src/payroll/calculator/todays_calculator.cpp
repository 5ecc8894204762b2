#include "payroll/calculator/todays_calculator.h"

#include "foundation/law.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"

using namespace Qt::StringLiterals;

namespace {

constexpr std::pair<TkpParametry, QStringView> columnsOfRates[] = {
    {kpSklZUSPracEProc, u"Proc_skladki_E_prac"},   {kpSklZUSPracRProc, u"Proc_skladki_R_prac"},
    {kpSklZUSPracCProc, u"Proc_skladki_Ch"},       {kpSklZUSZaklEProc, u"Proc_skladki_E_zakl"},
    {kpSklZUSZaklRProc, u"Proc_skladki_R_zakl"},   {kpSklFPProc, u"Proc_skladki_FP"},
    {kpSklFGSPProc, u"Proc_skladki_FGSP"},         {kpPodatProc, u"Procent1"},
    {kpSklZdroProc, u"Proc_skladki_Z_odl"},        {kpSklZdrProc, u"Proc_skladki_Z"},
    {kpPrawaAutorskieProc, u"K_prawa_autor_proc"}, {kpUmZlecProc, u"K_um_zlec_proc"},
    {kpProgNalKosztow, u"Prog_nal_kosztow"},       {kpPodatProcRycz, u"Ryczalt"},
    {kpPodatProcRyczZagr, u"Ryczalt_zagr"},
};

int taxExponent() {
    const int choice = tab_ob[SysField::TPodatDoch]->Element(eInteger, eReq, u"jak_zaokr_pod").toInt();
    return choice == 1 || choice == 2 ? choice - 2 : -2; // grosze, tens of them, złoty
}

} // namespace

TKalkulatorPlacowy calculatorFor(TDateTime day) {
    CreateObjects();
    const auto set = MmDM->setOn(day);
    if (set && !set->covers(day))
        MmDM->tellOfMissingSet([] { ErrorMsg(u"Brak aktywnego zestawu parametrów naliczania."_s); });
    const auto amountOf = [set](QStringView column) { return set ? (*set)[column] : Money(); };

    TKalkulatorPlacowy calculator({
        .basicCosts = amountOf(u"K_podst"),
        .raisedCosts = amountOf(u"K_podwyz"),
        .monthlyRelief = amountOf(u"Kwota_ulgi"),
        .from2022 = set && set->Od >= taxRulesOf2022From,
        .roundsTaxBase = tab_ob[SysField::TPodstOpodat]->Element(eBoolean, eReq, u"zaokr_podst").toBool(),
        .taxExponent = taxExponent(),
    });
    for (const auto &[slot, column] : columnsOfRates)
        calculator.sDane(slot, amountOf(column));
    calculator.sDane(kpSklZUSZaklWProc, accidentRateToday());
    if (currentFirmValue(u"NieNalFGSP").toBool())
        calculator.sDane(kpSklFGSPProc, {});
    return calculator;
}

Money accidentRateToday() {
    if (const Money own = firmAmountOn(u"Skladka_wypadkowa"_s, MainVar::mainCurDate); own != Money())
        return own;
    const DateParts date = decodeDate(MainVar::mainCurDate);
    return MmDM->PobierzWartParametruDo(u"Proc_skladki_W", date.year, date.month, false);
}
