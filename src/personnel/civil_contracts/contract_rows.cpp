#include "personnel/civil_contracts/contract_rows.h"

#include "foundation/lib_general.h"
#include "personnel/seniority/period_length.h"

using namespace Qt::StringLiterals;

void setLengthOfWork(TDataSet &contract) {
    const TOkres length = coCountOkres(contract[u"Data_rozpoczecia_pracy"].AsDateTime(),
                                       contract[u"Data_zakonczenia_pracy"].AsDateTime());
    contract[u"Okres"].SetAsInteger(length.toColumn());
}

void requireEndAfterConclusion(const TField &end) {
    const TField &concluded = (*end.DataSet())[u"Data_zawarcia_umowy"];
    if (!end.IsNull() && end.AsDateTime() < concluded.AsDateTime())
        Lib::RaiseException(
            u"Data zakończenia pracy nie może być wcześniejsza od daty zawarcia umowy (%1)"_s.arg(
                concluded.AsString()));
}

void CheckIPozListy(const TDataSet &DataSet) {
    if (DataSet[u"X_IPozList"].AsInteger() > 0)
        Lib::RaiseException(u"Nie można poprawić ani usunąć umowy, do której sporządzono już listę płac"_s);
}
