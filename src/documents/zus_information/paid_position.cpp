/*
 * Reads the current employee's pay list positions whose ZUS payment date lies within a month, with
 * the amount of each list column. One query yields the rows; positionOf turns each into a record,
 * and columnOf fetches the amount of each column through the position values, so definitions and
 * remembered values are refreshed before the first row. The keys gathered on the way go through a
 * visibility check before the result is returned.
 */
#include "documents/zus_information/paid_position.h"

#include "documents/engine/counted_rows.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// A component whose definition is not found counts towards no contribution base, yet its amount is
// kept.
PaidPosition::Column columnOf(int position, ListColumn column, const ListLayout &layout) {
    if (column.kind == rpSystemowe) {
        pozlistWartoscSys value;
        pzlstGetSys(position, column.slot, value);
        return {.systemField = layout.idIn(column), .amount = value.ww};
    }
    pozlistWartoscSkl value;
    pzlstGetSkl(position, column.slot, value);
    const auto component = MmDM->component(value.I);
    return {.amount = value.ww, .contributionBases = component ? component->Kod_WPN : 0};
}

int yearOf(const TField &date) { return decodeDate(date.AsDateTime()).year; }

// The two years can differ: Od in December 2024 with Data_wyplaty_ZUS in January 2025 gives 2024
// and 2025.
PaidPosition positionOf(const TDataSet &row) {
    PaidPosition position = {.position = row.FieldByName(u"Position").AsInteger(),
                             .yearEarned = yearOf(row[u"Od"]),
                             .yearPaid = yearOf(row[u"Data_wyplaty_ZUS"]),
                             .hasReachedSicknessLimit = row[u"PrzekrC"].AsBoolean(),
                             .isOfCivilContract = row[u"X_NazwaUmowy"].AsInteger() != nuUmPraca,
                             .baseOfMaternity = row[u"PodstWymERBudz"].AsCurrency(),
                             .columns = {}};
    const ListLayout layout = ListLayout::of(row);
    for (const ListColumn column : layout.columns())
        position.columns.push_back(columnOf(position.position, column, layout));
    return position;
}

} // namespace

std::vector<PaidPosition> paidPositions(const DayRange &month, bool onlyCurrentEmployments) {
    MmDM->lookForChangedDefinitions();
    forgetPositionValues(); // another program may have computed a position since
    // B.* brings the list's own X_I, so the key of the position needs the alias Position. With
    // :All at 1 the test of AktZatrudnienie is bypassed.
    const auto rows = selectRows(
        u"SELECT A.[X_I] AS [Position], A.[PrzekrC], A.[X_NazwaUmowy], A.[PodstWymERBudz], B.* FROM "
        u"NPOZLIST A "
        "INNER JOIN Lista B ON A.[X_ILista]=B.[X_I] "
        "INNER JOIN HISTORIA D ON A.[X_IZatrudnienie]=D.[X_I] AND D.[X_IPracownik]=A.[X_IPracownik] "
        "WHERE A.[X_IPracownik]=:Employee AND B.[Data_wyplaty_ZUS] BETWEEN :From AND :To "
        "AND (:All=1 OR D.[AktZatrudnienie]=1) ORDER BY B.[X_Data_kartoteki], A.[X_I]"_s,
        {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
         {u"From"_s, Variant::dateTime(month.from)},
         {u"To"_s, Variant::dateTime(month.to)},
         {u"All"_s, int(!onlyCurrentEmployments)}});
    std::vector<PaidPosition> positions;
    // A list's key repeats here when the employee has two positions on it.
    std::vector<int> keys, keysOfLists;
    for (const TDataSet &row : rows) {
        positions.push_back(positionOf(row));
        keys.push_back(positions.back().position);
        keysOfLists.push_back(row.FieldByName(u"X_I").AsInteger());
    }
    requireVisible(*LDM->PozListT, keys);
    requireVisible(*LDM->ListaT, keysOfLists);
    return positions;
}
