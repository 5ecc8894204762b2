#include "personnel/civil_contracts/contract_numbers.h"

#include "foundation/messages.h"
#include "personnel/civil_contracts/contract_register.h"
#include "personnel/civil_contracts/number_layout.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

// The contracts among which the number of a table's current row must be unique.
struct ContractNumbers::Series {
    const RADOTable &table;
    int id = table[u"X_IRejestr"].AsInteger();
    TDateTime concluded = table[u"Data_zawarcia_umowy"].AsDateTime();
    DateParts date = decodeDate(concluded);
    ContractRegister rules = ContractRegister::read(id);

    // Those of deleted employees have given their numbers back.
    std::vector<int> ask(QStringView what, QStringView more = {}, SqlParameters values = {}) const {
        const TDateTime from = encodeDate(date.year, rules.monthly ? date.month : 1, 1);
        values.insert(values.end(),
                      {{u"Register"_s, id},
                       {u"From"_s, Variant::dateTime(from)},
                       {u"Next"_s, Variant::dateTime(addMonths(from, rules.monthly ? 1 : 12))}});
        const auto query = ParseSQL(
            u"SELECT %1 FROM %2 A JOIN PRACOWNK B ON A.[X_IPracownik]=B.[X_I] "
            u"WHERE A.[X_IRejestr]=:Register AND A.[Data_zawarcia_umowy]>=:From "
            u"AND A.[Data_zawarcia_umowy]<:Next AND B.[Skasowany]=0 %3"_s.arg(what, table.TableName, more),
            values, false, rado::statementTimeout);
        std::vector<int> numbers;
        for (; !query->Eof(); query->Next())
            if (const TField &number = *query->Fields().front(); !number.IsNull())
                numbers.push_back(number.AsInteger());
        return numbers;
    }

    int start() const { return date.year == rules.yearOfFirstNumber ? rules.firstNumber : 1; }
    int nextNumber() const { return freeNumbers(ask(u"MAX(A.[X_Nr])"), start()).LastNr; }
    int firstGap() const { return freeNumbers(ask(u"A.[X_Nr]", u"ORDER BY A.[X_Nr]"), start()).FirstNr; }
    bool anotherHas(int number) const {
        return !ask(u"A.[X_Nr]", u"AND A.[X_Nr]=:Number AND A.[X_I]<>:Own",
                    {{u"Number"_s, number}, {u"Own"_s, table[u"X_I"].AsInteger()}})
                    .empty();
    }
};

namespace {

void writeNumberAsText(TDataSet &contract) {
    if (const int number = contract[u"X_Nr"].AsInteger(); number > 0)
        contract[u"Numer"].SetAsString(formatFloat(contract[u"X_Uklad"].AsString(), double(number)));
}

} // namespace

ContractNumbers::ContractNumbers() {
    for (const ModuleTable table : {UmPracaT, UmZlecT, UmDzieloT}) {
        table[u"X_IRejestr"].OnChange = [this, table](TField &) {
            if (!PDM->isCopyingBaseContract())
                FirstAndLastNr(*table);
        };
        table[u"X_Nr"].OnChange = [table](TField &) {
            if (!PDM->isCopyingBaseContract())
                writeNumberAsText(*table);
        };
    }
}

void ContractNumbers::rememberNumber(RADOTable &DataSet) {
    const DateParts concluded = decodeDate(DataSet[u"Data_zawarcia_umowy"].AsDateTime());
    beforeEdit[&DataSet] = {.FreedRok = concluded.year,
                            .month = concluded.month,
                            .FreedRejestr = DataSet[u"X_IRejestr"].AsInteger(),
                            .FreedNr = DataSet[u"X_Nr"].AsInteger()};
}

bool ContractNumbers::staysInSeries(const Series &series) const {
    const NumberBeforeEdit before = beforeEdit.value(&series.table);
    return series.table.State() == TDataSetState::Edit && series.id == before.FreedRejestr &&
           series.date.year == before.FreedRok &&
           (!series.rules.monthly || series.date.month == before.month);
}

void ContractNumbers::FirstAndLastNr(RADOTable &DataSet) {
    if (!DataSet.Editing() || DataSet[u"X_IRejestr"].AsInteger() == 0)
        return;
    const Series series{DataSet};
    DataSet[u"X_Uklad"].SetAsString(layoutOn(series.rules.layout, series.concluded));
    if (!staysInSeries(series))
        DataSet[u"X_Nr"].SetAsInteger(series.nextNumber());
    writeNumberAsText(DataSet);
}

void ContractNumbers::replaceTakenNumber(RADOTable &DataSet) {
    const Series series{DataSet};
    const int number = DataSet[u"X_Nr"].AsInteger();
    const bool untouched = staysInSeries(series) && number == beforeEdit.value(&DataSet).FreedNr;
    if (series.id == 0 || untouched || !series.anotherHas(number))
        return;
    const QString taken = DataSet[u"Numer"].AsString();
    const int free = series.firstGap();
    FirstAndLastNr(DataSet);
    InfoMsg(u"Numer umowy %1 jest już wykorzystany. Zostanie nadany pierwszy wolny (%2)"_s.arg(
        taken, QString::number(free)));
    DataSet[u"X_Nr"].SetAsInteger(free);
}
