#include "personnel/civil_contracts/document_numbers.h"

#include "foundation/messages.h"
#include "personnel/civil_contracts/number_layout.h"
#include "platform/system/format_number.h"
#include "tables/rado_table.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

// The documents among which the number of the current one must be unique.
struct DocumentNumbers::Series {
    const NumberedDocuments &documents;
    int id = documents.table[u"X_IRejestr"].AsInteger();
    TDateTime day = documents.table.FieldByName(documents.day).AsDateTime();
    DateParts date = decodeDate(day);
    QString layout = {};
    int first = 1;
    bool monthly = false;

    // The register as it is stored, wherever a host has left the component.
    explicit Series(const NumberedDocuments &documents) : documents(documents) {
        if (id == 0)
            return;
        const auto rows = rowByKey(
            u"SELECT [Uklad_numeru], [Pierwszy], [W_roku], [Mies] FROM %1"_s.arg(documents.registers), id);
        const TDataSet &row = *rows;
        layout = row[u"Uklad_numeru"].AsString();
        monthly = row[u"Mies"].AsBoolean();
        if (row[u"W_roku"].AsInteger() == date.year) // in which the firm begins to use the program
            first = row[u"Pierwszy"].AsInteger();
    }

    // Those of deleted employees have given their numbers back.
    std::vector<int> ask(QStringView what, QStringView more = {}, SqlParameters values = {}) const {
        const TDateTime from = encodeDate(date.year, monthly ? date.month : 1, 1);
        values.insert(values.end(), {{u"Register"_s, id},
                                     {u"From"_s, Variant::dateTime(from)},
                                     {u"Next"_s, Variant::dateTime(addMonths(from, monthly ? 1 : 12))}});
        const auto query =
            selectRows(u"SELECT %1 FROM %2 A %3 WHERE A.[X_IRejestr]=:Register AND A.[%4]>=:From "
                       u"AND A.[%4]<:Next AND B.[Skasowany]=0 %5"_s.arg(
                           what, documents.table.TableName, documents.employee, documents.day, more),
                       values);
        std::vector<int> numbers;
        for (const TDataSet &row : query)
            if (const TField &number = *row.Fields().front(); !number.IsNull())
                numbers.push_back(number.AsInteger());
        return numbers;
    }

    int nextNumber() const { return freeNumbers(ask(u"MAX(A.[X_Nr])"), first).LastNr; }
    int firstGap() const { return freeNumbers(ask(u"A.[X_Nr]", u"ORDER BY A.[X_Nr]"), first).FirstNr; }
    bool anotherHas(int number) const {
        return !ask(u"A.[X_Nr]", u"AND A.[X_Nr]=:Number AND A.[X_I]<>:Own",
                    {{u"Number"_s, number}, {u"Own"_s, documents.table[u"X_I"].AsInteger()}})
                    .empty();
    }
};

void DocumentNumbers::writeAsText() const {
    const RADOTable &table = documents.table;
    if (const int number = table[u"X_Nr"].AsInteger(); number > 0)
        table.FieldByName(documents.text)
            .SetAsString(formatFloat(table[u"X_Uklad"].AsString(), double(number)));
}

void DocumentNumbers::rememberNumber() {
    const RADOTable &table = documents.table;
    const DateParts day = decodeDate(table.FieldByName(documents.day).AsDateTime());
    beforeEdit = {.FreedRok = day.year,
                  .month = day.month,
                  .FreedRejestr = table[u"X_IRejestr"].AsInteger(),
                  .FreedNr = table[u"X_Nr"].AsInteger()};
}

bool DocumentNumbers::staysInSeries(const Series &series) const {
    return documents.table.State() == TDataSetState::Edit && series.id == beforeEdit.FreedRejestr &&
           series.date.year == beforeEdit.FreedRok &&
           (!series.monthly || series.date.month == beforeEdit.month);
}

void DocumentNumbers::FirstAndLastNr() {
    const RADOTable &table = documents.table;
    if (!table.Editing() || table[u"X_IRejestr"].AsInteger() == 0)
        return;
    const Series series(documents);
    table[u"X_Uklad"].SetAsString(layoutOn(series.layout, series.day));
    const bool returns = std::exchange(beforeEdit.hasLeft, !staysInSeries(series));
    if (beforeEdit.hasLeft)
        table[u"X_Nr"].SetAsInteger(series.nextNumber());
    else if (returns)
        table[u"X_Nr"].SetAsInteger(beforeEdit.FreedNr);
    writeAsText();
}

void DocumentNumbers::replaceTakenNumber() {
    const RADOTable &table = documents.table;
    const Series series(documents);
    const int number = table[u"X_Nr"].AsInteger();
    const bool untouched = staysInSeries(series) && number == beforeEdit.FreedNr;
    if (series.id == 0 || untouched || !series.anotherHas(number))
        return;
    const QString taken = table.FieldByName(documents.text).AsString();
    const int free = series.firstGap();
    FirstAndLastNr();
    InfoMsg(u"Numer umowy %1 jest już wykorzystany. Zostanie nadany pierwszy wolny (%2)"_s.arg(
        taken, QString::number(free)));
    table[u"X_Nr"].SetAsInteger(free);
}
