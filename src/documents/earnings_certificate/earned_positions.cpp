/*
 * Picks the pay-list positions of the current employee that a certificate counts and turns each
 * into amounts keyed by tag name. earnedPositions comes first: it queries by the chosen date and
 * register range, drops position values remembered earlier and returns the positions in date
 * order. That result goes to earningsOf, which reads the layout of each position's list and adds
 * up its columns. The choice depends on the rows where PracownikT and ZatrT stand, so the caller
 * must be on the right employee and employment.
 */
#include "documents/earnings_certificate/earned_positions.h"

#include "benefits/benefit_base/paid_elsewhere.h"
#include "documents/catalogue/category_sources.h"
#include "documents/earnings_certificate/certified_absences.h"
#include "documents/engine/counted_rows.h"
#include "documents/shared_tags.h"
#include "foundation/messages.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/format_date.h"
#include "tables/record_selection.h"
#include "tables/rows_by_sql.h"

#include <climits>

using namespace Qt::StringLiterals;

namespace {

// By the date that the issuer has chosen. A wage period counts only as a whole.
struct CountingDates {
    // SQL fragments on alias B, the list: what is selected as [Data], and the filter that uses
    // :From and :To.
    QStringView date, condition;
};
// A list from 15 January to 14 February counts by wage period in a January to February
// certificate, under January, but in neither month alone. An unknown basis falls back to the
// payment date here; CountedLists::check is what refuses it.
CountingDates datesBy(int basis) {
    switch (basis) {
    case CountedLists::byWagePeriod:
        return {u"B.[Od]", u"B.[Od]>=:From AND B.[Do]<=:To"};
    case CountedLists::byCard:
        return {u"B.[X_Data_kartoteki]", u"B.[X_Data_kartoteki]>=:From AND B.[X_Data_kartoteki]<=:To"};
    default:
        return {u"B.[Data_wyplaty]", u"B.[Data_wyplaty]>=:From AND B.[Data_wyplaty]<=:To"};
    }
}

// Its place among the registers, which bound the certificate by their order.
int placeOfRegister(const QString &name, int withoutBound) {
    // The caller passes 0 for the lower end and INT_MAX for the upper, so one SQL range also
    // serves a certificate without bounds.
    if (name.isEmpty())
        return withoutBound;
    const auto place =
        findValue(u"SELECT [X_J] FROM Rejestr WITH (NOLOCK) WHERE [Nazwa]=:Name"_s, {{u"Name"_s, name}});
    // Falling back to the open bound for an unknown name would count lists outside the range that
    // was asked for.
    if (!place)
        throw Exception(u"Zaświadczenie: nie ma rejestru list płac \"%1\""_s.arg(name));
    return place->toInt();
}

// Empty for a component without a definition, which makes earningsOf pass over its column.
QString componentTag(int component) {
    const auto definition = MmDM->component(component);
    return definition ? commonTagName(ctZasw, definition->Nazwa) : QString();
}

// Amounts are added, so two columns with the same tag, of 100 and 50, give 150. Columns of other
// kinds and system fields with an unknown id are left out.
PositionEarnings earningsOf(const EarnedPosition &earned, const ListLayout &layout) {
    PositionEarnings earnings{.date = earned.date};
    for (const ListColumn &column : layout.columns()) {
        const int id = layout.idIn(column);
        if (column.kind == rpSystemowe && SysField::exists(id)) {
            pozlistWartoscSys value;
            pzlstGetSys(earned.position, column.slot, value);
            earnings.amounts[systemFieldTagName(ctZasw, id)] += value.ww;
        } else if (const QString tag = column.kind == rpSkladnik ? componentTag(id) : QString();
                   !tag.isEmpty()) {
            pozlistWartoscSkl value;
            pzlstGetSkl(earned.position, column.slot, value);
            earnings.amounts[tag] += value.ww;
        }
    }
    return earnings;
}

// The latest date among the certified employments decides. For a period from 1 March, pay made
// elsewhere until 28 February gives no warning, until 1 March it does. The certificate goes on
// either way.
void warnOfPayElsewhere(TDateTime from, bool inAllEmployments) {
    TDateTime until = 0;
    for (const int employment : certifiedEmployments(inAllEmployments))
        until = std::max(until, paidElsewhereUntil(employment));
    if (until >= from)
        WarningMsg(u"Zaświadczenie nie obejmuje zarobków do %1, które wypłacił inny program"_s.arg(
            dateToStr(until)));
}

} // namespace

std::vector<EarnedPosition> earnedPositions(const CountedLists &lists, bool ofAllEmployments) {
    const CountingDates dates = datesBy(lists.basis);
    // With :All=1 the employment condition is always met. The order by date is what
    // earningsByMonth relies on; the key settles equal dates.
    const QString statement =
        u"SELECT A.[X_I], %1 AS [Data], B.[X_I] FROM %2 A WITH (NOLOCK) INNER JOIN %3 B WITH (NOLOCK) ON "
        u"A.[X_ILista]=B.[X_I] "
        "WHERE A.[X_IPracownik]=:Employee AND (:All=1 OR A.[X_IZatrudnienie]=:Employment) AND %4 "
        "AND B.[X_JRejestr]>=:First AND B.[X_JRejestr]<=:Last%5 ORDER BY [Data], A.[X_I]"_s.arg(
            dates.date, bracketed(LDM->PozListT->TableName), bracketed(LDM->ListaT->TableName),
            dates.condition,
            lists.selectedOnly ? u" AND "_s + SelectedRecordsFilter(u"B"_s, LDM->ListaT->Name) : QString());
    const DayRange period = lists.period();
    const auto rows = selectRows(statement, {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()},
                                             {u"All"_s, int(ofAllEmployments)},
                                             {u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                                             {u"From"_s, Variant::dateTime(period.from)},
                                             {u"To"_s, Variant::dateTime(period.to)},
                                             {u"First"_s, placeOfRegister(lists.registerFrom, 0)},
                                             {u"Last"_s, placeOfRegister(lists.registerTo, INT_MAX)}});
    forgetPositionValues(); // another program may have computed them since
    std::vector<EarnedPosition> positions;
    std::vector<int> keys, keysOfLists;
    for (const TDataSet &row : rows) {
        positions.push_back({row.Fields()[0]->AsInteger(), row.Fields()[1]->AsDateTime()});
        keys.push_back(positions.back().position);
        keysOfLists.push_back(row.Fields()[2]->AsInteger());
    }
    // Both the positions and their lists must be visible to the user before anything is summed, as
    // a partial sum would look like a full one.
    requireVisible(*LDM->PozListT, keys);
    requireVisible(*LDM->ListaT, keysOfLists);
    warnOfPayElsewhere(period.from, ofAllEmployments);
    return positions;
}

std::vector<PositionEarnings> earningsOf(const std::vector<EarnedPosition> &positions) {
    // Has to precede the loop, since componentTag takes the tag names from these definitions.
    MmDM->lookForChangedDefinitions();
    std::vector<PositionEarnings> earnings;
    for (const EarnedPosition &earned : positions) {
        // Each position needs the row of its own list, because the columns and their slots may
        // differ from list to list.
        const auto list =
            selectRows(u"SELECT B.* FROM %1 A WITH (NOLOCK) INNER JOIN %2 B WITH (NOLOCK) "
                       "ON A.[X_ILista]=B.[X_I] WHERE A.[X_I]=:Position"_s.arg(
                           bracketed(LDM->PozListT->TableName), bracketed(LDM->ListaT->TableName)),
                       {{u"Position"_s, earned.position}});
        earnings.push_back(earningsOf(earned, ListLayout::of(*list)));
    }
    return earnings;
}
