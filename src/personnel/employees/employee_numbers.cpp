#include "personnel/employees/employee_numbers.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "platform/system/format_number.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// None in an empty register.
std::optional<Variant> highestNumberIn(int series, const Variant &apartFrom = {}) {
    SqlParameters values = {{u"Series"_s, series}};
    if (!apartFrom.isNull())
        values.emplace_back(u"Own"_s, apartFrom);
    return findValue(u"SELECT TOP 1 [X_Nr] FROM PRACOWNK WITH (NOLOCK) WHERE [X_IRejestr]=:Series AND "
                     u"[Skasowany]=0 AND [X_Nr] IS NOT NULL%1 ORDER BY [X_Nr] DESC"_s.arg(
                         apartFrom.isNull() ? u"" : u" AND [X_Nr]<>:Own"),
                     values);
}

void writeIdentifier(TDataSet &employee) {
    if (const int number = employee[u"X_Nr"].AsInteger(); number > 0)
        employee[u"Identyfikator"].SetAsString(formatFloat(employee[u"X_Uklad"].AsString(), double(number)));
}

} // namespace

EmployeeNumbers::EmployeeNumbers() {
    PracownikT->BeforeEdit = [this](TDataSet &) {
        FreedRejestr = PracownikT[u"X_IRejestr"].AsInteger();
        FreedNr = PracownikT[u"X_Nr"].AsInteger();
    };
    PracownikT[u"X_IRejestr"].OnChange = [this](TField &) {
        if (mainAutoIdent)
            FirstAndLastNrPrac(*PracownikT);
    };
    PracownikT[u"X_Nr"].OnChange = [this](TField &) {
        if (mainAutoIdent)
            writeIdentifier(*PracownikT);
    };
}

bool EmployeeNumbers::staysInRegister(const TDataSet &employee) const {
    return employee.State() == TDataSetState::Edit && employee[u"X_IRejestr"].AsInteger() == FreedRejestr;
}

void EmployeeNumbers::FirstAndLastNrPrac(TDataSet &DataSet) {
    const int series = DataSet[u"X_IRejestr"].AsInteger();
    if (series == 0 || !DataSet.Editing())
        return;
    const auto ofSeries = [&](const QString &column) {
        return BDM->RejestrPracT->Lookup(u"X_I"_s, series, column, true);
    };
    const bool stays = staysInRegister(DataSet);
    const int highest = highestNumberIn(series, stays ? Variant(FreedNr) : Variant()).value_or(0).toInt();
    LastNr = std::max(highest + 1, ofSeries(u"Pierwszy"_s).toInt());
    DataSet[u"X_Uklad"].SetAsString(ofSeries(u"Uklad_numeru"_s).toString());
    if (!stays)
        DataSet[u"X_Nr"].SetAsInteger(LastNr);
    writeIdentifier(DataSet);
}

void EmployeeNumbers::renumberWhenTaken() {
    const int series = PracownikT[u"X_IRejestr"].AsInteger(), number = PracownikT[u"X_Nr"].AsInteger();
    if (!mainAutoIdent || series <= 0 || (staysInRegister(*PracownikT) && number == FreedNr))
        return;
    if (const std::optional<Variant> highest = highestNumberIn(series); !highest || highest->toInt() < number)
        return;
    const QString identifier = PracownikT[u"Identyfikator"].AsString();
    FirstAndLastNrPrac(*PracownikT);
    InfoMsg(u"Identyfikator pracownika %1 jest lub był już wykorzystany. Zostanie nadany kolejny wolny (%2)"_s
                .arg(identifier, QString::number(LastNr)));
    PracownikT[u"X_Nr"].SetAsInteger(LastNr);
}
