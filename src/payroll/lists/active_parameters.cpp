#include "payroll/lists/active_parameters.h"

#include "foundation/messages.h"
#include "main/data.h"
#include "payroll/pay_component_module.h"
#include "payroll/system_fields/system_field.h"

using namespace Qt::StringLiterals;

void ActiveParameters::CheckActiveParameters(bool Silent) {
    const int list = ListaT[u"X_I"].AsInteger();
    if (ListaT[u"Zamknieta"].AsBoolean())
        return;
    CreateObjects();
    const auto sets = MmDM->parameterSets();
    if (list == LastListaId && *last == Check{list, sets, MmDM->setInFields().X_I})
        return;
    const TDateTime payment = ListaT[u"Data_wyplaty"].AsDateTime();
    const auto inForce = MmDM->setOn(payment);
    if (inForce && inForce->X_I != MmDM->activeSetIde() && !Silent &&
        Confirm(u"Aktywny zestaw parametrów jest niezgodny z datą wypłaty tej listy.\r\n"
                u"Ustawić zgodne parametry, aby przeliczenia były właściwe ?"_s) != answerYes)
        return;
    SetActiveParameters(payment);
    LastListaId = list;
    *last = {list, sets, MmDM->setInFields().X_I};
}

void ActiveParameters::SetActiveParameters(TDateTime ADate) {
    const auto set = MmDM->setOn(ADate);
    if (!set)
        return;
    CreateObjects();
    if (const ParameterSet &held = MmDM->setInFields(); held.X_I != set->X_I || held.amounts != set->amounts)
        MmDM->passToFields(*set);
    const QString section = u"Parametry"_s, key = u"Aktywny"_s;
    constexpr int notSet = -1;
    if (DM->ReadUserIniInt(section, key, notSet) == set->X_I)
        return;
    DM->WriteUserIniInt(section, key, set->X_I);
    if (MmDM->ParametrPolaSysT->Active())
        MmDM->ParametrPolaSysT->Requery();
}
