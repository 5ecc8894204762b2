#include "payroll/lists/list_corrections.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

namespace {

std::optional<Variant> ofPosition(QStringView column, int list, int employment, int number) {
    if (list == 0)
        return {};
    return rado::firstValue(
        u"SELECT [%1] FROM NPOZLIST WHERE [X_ILista]=:List AND [X_IZatrudnienie]=:Employment "
        u"AND [X_NZatr]=:Number"_s.arg(column),
        {{u"List"_s, list}, {u"Employment"_s, employment}, {u"Number"_s, number}}, false);
}

Variant ofCorrectedPosition(QStringView column) {
    const PositionIdentity &computed = Compiler.Source;
    if (!computed.Korekta2)
        return {};
    return ofPosition(column, computed.IKorListy2, computed.IZatrudnienie, computed.NZatr)
        .value_or(Variant());
}

} // namespace

int ListCorrections::_GetKorPozycja2(int ILista, int IZatr, int NZatr) {
    return ofPosition(u"X_I", ILista, IZatr, NZatr).value_or(0).toInt();
}

int ListCorrections::GetKorPozycja2() { return ofCorrectedPosition(u"X_I").toInt(); }
bool ListCorrections::GetKorPodatRyczalt2() { return ofCorrectedPosition(u"PodatRyczalt").toBool(); }
Money ListCorrections::GetKorPodstUKS2() { return ofCorrectedPosition(u"PodstUKS").toMoney(); }

bool ListCorrections::isOnLaterList(TADOQuery &laterPositions) {
    if (ListaT[u"X_I"].AsInteger() == 0)
        return false;
    laterPositions.Close();
    laterPositions.Parameters.ParamByName(u"ILista").Value = ListaT[u"X_I"].Value();
    laterPositions.Parameters.ParamByName(u"IZatrudnienie").Value = PozListT[u"X_IZatrudnienie"].Value();
    laterPositions.Parameters.ParamByName(u"NZatr").Value = PozListT[u"X_NZatr"].Value();
    laterPositions.Open();
    return !laterPositions.Eof();
}

bool ListCorrections::CheckIsKor() { return isOnLaterList(*KorQ); }
bool ListCorrections::CheckIsKor2() { return isOnLaterList(*Kor2Q); }

bool ListCorrections::CheckWyplOffset() {
    const TDateTime payment = ListaT[u"Data_wyplaty"].AsDateTime();
    return rado::firstValue(
               u"SELECT TOP 1 L.[X_I] FROM NPOZLIST P JOIN Lista L ON L.[X_I]=P.[X_ILista] "
               u"JOIN %1 D ON D.[X_I]=L.[X_IDefList] "
               u"WHERE P.[X_IZatrudnienie]=:Employment AND D.[X_MAIN]=1 AND L.[Korekta]=0 "
               u"AND L.[Data_wyplaty]<:Payment AND L.[Data_wyplaty]>=:From "
               u"AND MONTH(L.[Data_wyplaty])<>L.[Kartoteka_z_miesiaca]"_s.arg(LDM->definitionsFromLists()),
               {{u"Employment"_s, PozListT[u"X_IZatrudnienie"].AsInteger()},
                {u"Payment"_s, Variant::dateTime(payment)},
                {u"From"_s, Variant::dateTime(addMonths(payment, -3))}},
               false)
        .has_value();
}
