/*
 * Reads the cost records of the current employment for a period and stores a finished split in
 * POZKOSZT. Both directions go by placeColumns, which pairs columns with members of CostPlace and
 * leaves out those that a setting turns off. costRecordsBetween gives the records with their days
 * cut to the period. storeCostStructure replaces the computed lines of a position and leaves rows
 * marked KOREKTA as they are.
 */
#include "worktime/costs/stored_costs.h"

#include "foundation/main_var.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "worktime/work_context.h"

using namespace Qt::StringLiterals;

namespace {

// The setting is held by pointer, so it is read at each use and not when the table is built.
struct PlaceColumn {
    QStringView name;
    int CostPlace::*member;
    const bool *setting = nullptr; // none: always part of the key

    bool isInKey() const { return !setting || *setting; }
};
constexpr PlaceColumn placeColumns[] = {
    {u"X_I_DZIALU", &CostPlace::I_DZIALU},
    {u"X_I_ZLEC", &CostPlace::I_ZLEC},
    {u"X_I_ODDZIALU", &CostPlace::I_ODDZIALU, &MainVar::mainExDzial},
    {u"X_I_ZESPOLU", &CostPlace::I_ZESPOLU, &MainVar::mainExDzial},
    {u"X_I_JEDNOSTKI", &CostPlace::I_JEDNOSTKI, &MainVar::mainExDzial},
    {u"X_I_PROJ_1", &CostPlace::I_PROJ_1, &MainVar::mainProjektywKosztach},
    {u"X_I_PROJ_2", &CostPlace::I_PROJ_2, &MainVar::mainProjektywKosztach},
    {u"X_I_PROJ_3", &CostPlace::I_PROJ_3, &MainVar::mainProjektywKosztach},
    {u"X_I_PRACODAWCY", &CostPlace::I_PRACODAWCY, &MainVar::mainPracodawcy},
};

// Members whose column is switched off stay 0, so they can't keep the places of two rows apart.
CostPlace costPlaceOf(const TDataSet &row) {
    CostPlace place;
    for (const PlaceColumn &column : placeColumns)
        if (column.isInKey())
            place.*column.member = row.FieldByName(column.name).AsInteger();
    return place;
}

CostRecord costRecordOf(const TDataSet &row, const DateRange &days) {
    CostRecord record;
    record.place = costPlaceOf(row);
    record.days = days;
    record.X_I_KARTY = row[u"X_I_KARTY"].AsInteger();
    record.X_I_AKORDU = row[u"X_I_AKORDU"].AsInteger();
    record.X_I_UZ = row[u"X_I_UZ"].AsInteger();
    record.X_I_UD = row[u"X_I_UD"].AsInteger();
    for (int kind = 1; kind <= mostCostKinds; ++kind) {
        const QString number = QString::number(kind);
        record.GP[kind] = row.FieldByName(u"GP"_s + number).AsInteger();
        record.KWOTA[kind] = row.FieldByName(u"KWOTA"_s + number).AsCurrency();
        record.PROCENT[kind] = row.FieldByName(u"PROCENT"_s + number).AsFloat();
    }
    return record;
}

// The double of the split becomes Money only here, line by line. KOREKTA false marks the line as
// computed, so the next storing may delete it.
void insertCostLine(const RADOTable &structure, int position, const TKoszt &line) {
    SqlParameters columns = {{u"X_I_POZL"_s, position},
                             {u"RODZAJ"_s, line.RODZAJ},
                             {u"KWOTA"_s, Money::fromDouble(line.KWOTA)},
                             {u"KOREKTA"_s, false}};
    for (const PlaceColumn &column : placeColumns)
        if (column.isInKey())
            columns.emplace_back(column.name.toString(), line.place.*column.member);
    insertRow(structure, columns);
}

} // namespace

std::vector<CostRecord> costRecordsBetween(TDateTime from, TDateTime to) {
    constexpr TDateTime neverEnding = 99999;
    // Missing dates leave a record open on that side, as does a last day of 0. A period without an
    // end asks with a far day instead.
    const auto rows = selectRows(
        u"SELECT * FROM KOSZTY WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment "
        u"AND ([OD_DATY] IS NULL OR [OD_DATY]<=:LastDay) "
        u"AND ([DO_DATY] IS NULL OR [DO_DATY]=:NoDay OR [DO_DATY]>=:FirstDay) ORDER BY [OD_DATY],[X_I]"_s,
        {{u"Employment"_s, worktime::employment()},
         {u"LastDay"_s, Variant::dateTime(to != 0 ? to : neverEnding)},
         {u"NoDay"_s, Variant::dateTime(0)},
         {u"FirstDay"_s, Variant::dateTime(from)}});
    std::vector<CostRecord> records;
    // The query only narrows the rows; ZawOkresy gives the shared days. A record from 10 January
    // to 20 February, asked for January, keeps the 10th to the 31st.
    for (const TDataSet &row : rows)
        if (const auto days = ZawOkresy(row[u"OD_DATY"].AsDateTime(), row[u"DO_DATY"].AsDateTime(), from, to))
            records.push_back(costRecordOf(row, *days));
    return records;
}

bool storeCostStructure(const RADOTable &structure, int position, TKosztArray lines) {
    const SqlParameters ofPosition = {{u"Position"_s, position}};
    bool wasComputed = false;
    for (const TDataSet &row :
         selectRows(u"SELECT * FROM POZKOSZT WITH (NOLOCK) WHERE [X_I_POZL]=:Position"_s, ofPosition)) {
        // A row marked KOREKTA stands in for the computed line of the same kind and place; storing
        // both would count the cost twice.
        if (row[u"KOREKTA"].AsBoolean())
            std::erase_if(lines, [&](const TKoszt &line) {
                return line.RODZAJ == row[u"RODZAJ"].AsInteger() && line.place == costPlaceOf(row);
            });
        else
            wasComputed = true;
    }
    std::erase_if(lines, [](const TKoszt &line) { return line.KWOTA == 0; });
    // An empty list doesn't end the work by itself: rows computed earlier still have to be
    // deleted.
    if (!wasComputed && lines.empty())
        return false;
    // Deletion and insertion share a transaction, so a failure can't leave the position with only
    // part of its lines. A KOREKTA of NULL counts as computed.
    inTransaction(companyDatabase, [&] {
        changeRows(u"DELETE FROM POZKOSZT WHERE [X_I_POZL]=:Position AND ISNULL([KOREKTA],0)=0"_s,
                   ofPosition);
        for (const TKoszt &line : lines)
            insertCostLine(structure, position, line);
    });
    return true;
}
