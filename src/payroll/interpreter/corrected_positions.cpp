#include "payroll/interpreter/corrected_positions.h"

#include "payroll/component_slots.h"
#include "payroll/lists/list_corrections.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

// By id. Only columns that the list's index names count, and of two with one id the first.
QHash<int, Money> storedValues(const QString &table, const QString &idColumn, int position,
                               const QByteArray &index, int codesBefore, int slots) {
    const auto rows =
        selectRows(u"SELECT [X_IP],[%1],[WW] FROM %2 WHERE [X_I_POZL]=:Position"_s.arg(idColumn, table),
                   {{u"Position"_s, position}});
    std::map<qsizetype, std::pair<int, Money>> inOrder;
    for (const TDataSet &row : rows) {
        const int slot = row[u"X_IP"].AsInteger();
        const qsizetype place = slot >= 1 && slot <= slots ? index.indexOf(char(codesBefore + slot)) : -1;
        if (place >= 0)
            inOrder[place] = {row.FieldByName(idColumn).AsInteger(), row[u"WW"].AsCurrency()};
    }
    QHash<int, Money> values;
    for (auto column = inOrder.rbegin(); column != inOrder.rend(); ++column)
        values.insert(column->second.first, column->second.second);
    return values;
}

} // namespace

CorrectedPositions::Stored CorrectedPositions::read(Place place) {
    const auto query = selectRows(
        u"SELECT TOP 1 P.[X_I],L.[X_Indeks],L.[Korekta],L.[X_IKorLista],%1 AS [Corrected] "
        u"FROM NPOZLIST P JOIN Lista L ON L.[X_I]=P.[X_ILista] "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND P.[X_ILista]=:List AND P.[X_NZatr]=:Number ORDER BY P.[X_I]"_s
            .arg(correctedListInSql),
        {{u"Employment"_s, place.employment},
         {u"List"_s, place.list},
         {u"Number"_s, place.employmentNumber}});
    const TDataSet &row = *query;
    if (row.Eof())
        return {};
    QByteArray index = row[u"X_Indeks"].AsBytes().left(ComponentSlots::MaxPola);
    if (const qsizetype end = index.indexOf('\0'); end >= 0)
        index.truncate(end);
    const int position = row[u"X_I"].AsInteger(), componentSlots = ComponentSlots::MaxSkladnik;
    return {.components = storedValues(u"POZLSKL"_s, u"X_I_SKL"_s, position, index, 0, componentSlots),
            .fields = storedValues(u"POZLSYS"_s, u"X_I_SYS"_s, position, index, componentSlots,
                                   ComponentSlots::MaxSystemowe),
            .corrects = row[u"Korekta"].AsBoolean() ? row[u"X_IKorLista"].AsInteger() : 0,
            .correctsAtSecondLevel = row.FieldByName(u"Corrected").AsInteger()};
}

Money CorrectedPositions::sum(Column column, int id, Place place, Chain chain) {
    Money total;
    for (std::set<int> met; place.list > 0 && met.insert(place.list).second;) {
        auto found = known.find(place);
        if (found == known.end())
            found = known.emplace(place, read(place)).first;
        const Stored &stored = found->second;
        total += (column == Column::component ? stored.components : stored.fields).value(id);
        place.list = chain == Chain::firstLevel    ? stored.corrects
                     : chain == Chain::secondLevel ? stored.correctsAtSecondLevel
                                                   : 0;
    }
    return total;
}
