// The position's title of insurance.

#include "foundation/messages.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/interpreter/insurance_title.h"
#include "payroll/pay_list_module.h"
#include "payroll/system_fields/system_field.h"
#include "payroll/tables/component_codes.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

bool endedBeforeMonthOf(TDateTime paid, bool civil) {
    const TField &start = civil ? PDM->ZatrT[u"ZOd"] : PDM->ZatrT[u"Od"];
    const TField &end = civil ? PDM->ZatrT[u"ZDo"] : PDM->ZatrT[u"Do"];
    return start.IsNull() || (!end.IsNull() && end.AsDateTime() < dateOf(paid) - decodeDate(paid).day + 1);
}

QString stemOfCurrentAppointment() {
    const auto has = [](umorOps what) { return PDM->compUmOrgStan(what).toBool(); };
    return appointmentStem(has(umorPowolanie), has(umorNalSklZus), has(umorNalKasaChor));
}

bool isAgreed(const TitleChoice &choice, const QString &ofContract, TDateTime paid, bool deregisterUnasked) {
    using enum TitleChoice::Question;
    if (choice.question == takeRegistered)
        return Confirm(u"Inny kod tytułu ubezpieczenia w umowach i rejestracji do ZUS\r\n"
                       u"Zmienić kod tytułu ubezpieczenia z %1 na %2 ?"_s.arg(ofContract, choice.code),
                       buttonsYesNoCancel | defaultNo) == answerYes;
    if (choice.question == none || deregisterUnasked)
        return true;
    return Confirm(
               u"Pracownik %1 na dzień %2 jest %3 wyrejestrowany z ZUS\r\nPodstawić kod tytułu ubezpieczenia \"3000\" ?"_s
                   .arg(PDM->PracownikT[u"Nazwisko_Imie"].AsString(), dateToStr(paid),
                        choice.question == deregistered ? u"już" : u"prawdopodobnie"),
               buttonsYesNoCancel) == answerYes;
}

} // namespace

void TCompiler::checkInsuranceTitle() {
    PaidContract &contract = Source.contract;
    const TDateTime paid = Source.DataW; // a correction has the title of the month that it corrects
    const bool hasBase = hasAnyField({SysField::TPodstWymER, SysField::TPodstWymCW, SysField::TPodstWymZdr});
    const bool civilList = hasAnyField({SysField::TKwUmZlec, SysField::TKwUmDzielo});
    const TitleFacts facts = {
        .ofContract = contract.title,
        .registered = PDM->ZUSTGetLKU(paid, paid).left(6),
        .needsTitle = hasBase || hasAnyField({SysField::TZasRodz, SysField::TZasPiel, SysField::TZasWych}),
        .hasBase = hasBase,
        .civilList = civilList,
        .paysAppointment = IstniejePole(SysField::TKwOrgStan) ||
                           IstniejaSkladnikiWgKodu(kodWPO, warEqual, IncomeKind::statutoryBody),
        .everRegistered = [] { return PDM->ZUSTWasRegistered(); },
        .storedAsDeregistered =
            [] {
                return LDM->PozListT->Active() &&
                       LDM->PozListT[u"Kod_tytulu_ubezpieczenia"].AsString().startsWith(deregisteredStem);
            },
        .employmentEnded = [=] { return endedBeforeMonthOf(paid, civilList); },
        .ofAppointment = stemOfCurrentAppointment,
    };
    if (const TitleChoice choice = chooseInsuranceTitle(facts);
        isAgreed(choice, facts.ofContract, paid, Mode == compOther)) {
        contract.title = choice.code;
        if (choice.isStem)
            PDM->ktuSetEndOfKod(contract.title, Source.DataOd);
        contract.hasOtherTitle |= choice.changed;
    }
    if (!facts.needsTitle)
        contract.title.clear();
}
