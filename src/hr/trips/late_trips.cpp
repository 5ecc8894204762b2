/*
 * Finds the last payroll list before a period that could have paid an employment's trips, and when
 * it was computed and paid. It first collects the list definitions with a component whose formula
 * calls dlg(, then takes the newest matching list position.
 */
#include "hr/trips/late_trips.h"

#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "platform/system/joined_numbers.h"
#include "tables/rows_by_sql.h"

#include <set>

using namespace Qt::StringLiterals;

namespace {

std::vector<int> definitionsThatPayTrips() {
    std::set<int> payers;
    // Each of the three formulas may hold the call, and the set keeps a component that has it
    // twice from counting twice.
    for (const ComponentDefinition &component : MmDM->components())
        for (const QString *formula : {&component.Definicja, &component.Definicja1, &component.Definicja2})
            if (formula->contains(u"dlg("))
                payers.insert(component.X_I);
    std::vector<int> definitions;
    for (const ListDefinition &definition : *LDM->allDefinitions())
        if (std::ranges::any_of(definition.layout.ids[rpSkladnik],
                                [&](int component) { return payers.contains(component); }))
            definitions.push_back(definition.X_I);
    return definitions;
}

} // namespace

// Corrections don't count: they look only at what they correct.
TripListBefore TripListBefore::of(int employment, TDateTime from) {
    TripListBefore before = {.from = from};
    const std::vector<int> definitions = definitionsThatPayTrips();
    // An empty IN () would be no valid SQL. The result keeps computed at 0, so exists() is false.
    if (definitions.empty())
        return before;
    // Only lists that end before from qualify. The latest end comes first, and among equal ends
    // the highest position.
    const auto rows = selectRows(
        u"SELECT TOP 1 P.[X_F6DataCzas], P.[X_F7DataCzas], L.[Data_wyplaty], L.[Zamknieta] "
        u"FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L WITH (NOLOCK) ON L.[X_I]=P.[X_ILista] "
        u"WHERE P.[X_IZatrudnienie]=:Employment AND L.[Do]<:From AND L.[Korekta2]=0 "
        u"AND L.[X_IDefList] IN (%1) ORDER BY L.[Do] DESC, P.[X_I] DESC"_s.arg(joinedNumbers(definitions)),
        {{u"Employment"_s, employment}, {u"From"_s, Variant::dateTime(from)}});
    if (const TDataSet &row = *rows; !rows->IsEmpty()) {
        // The later of the two times counts, so a position with only one of them filled still
        // exists.
        before.computed = std::max(row[u"X_F6DataCzas"].AsDateTime(), row[u"X_F7DataCzas"].AsDateTime());
        before.paid = row[u"Data_wyplaty"].AsDateTime();
        before.isClosed = row[u"Zamknieta"].AsBoolean();
    }
    return before;
}
