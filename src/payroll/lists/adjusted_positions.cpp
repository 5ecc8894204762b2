#include "payroll/lists/adjusted_positions.h"

#include "payroll/interpreter/adjusted_list.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/lists/list_corrections.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/sums/position_selection.h"
#include "payroll/system_fields/kept_for_each.h"
#include "payroll/tables/component_codes.h"
#include "tables/row_by_key.h"
#include "tables/rows_by_sql.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// As of a quarterly bonus. Wage periods may begin on any day.
bool isOfSeveralMonths(const DayRange &period) { return period.to + 1 >= addMonths(period.from, 2); }

// With which the month of a list began: adjustments may have a definition of their own. Empty where a list
// between is deleted.
struct FirstList {
    int X_I = 0, X_IDefList = 0;
    DayRange period;

    static FirstList of(int list) { // a position asks for the same ones several times
        static KeptForEach<int, FirstList> kept;
        return kept.get(list, [list] { return read(list); });
    }
    static FirstList read(int list) {
        for (QSet<int> met; !met.contains(list);) {
            met.insert(list);
            const auto found =
                rowByKey(u"SELECT [X_IDefList],[X_IKorLista],[X_IKorLista2],[Od],[Do] FROM Lista"_s, list);
            if (found->Eof())
                return {};
            const TDataSet &row = *found;
            const int corrected = row[u"X_IKorLista2"].AsInteger(),
                      earlier = corrected > 0 ? corrected : row[u"X_IKorLista"].AsInteger();
            if (earlier <= 0)
                return {
                    list, row[u"X_IDefList"].AsInteger(), {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()}};
            list = earlier;
        }
        return {};
    }

    bool isOfWages() const {
        const auto definition = LDM->definition(X_IDefList);
        return !definition || definition->X_MAIN;
    }
    // A copy of the wages' definition keeps its mark, also where it pays nothing but bonuses.
    bool computesWages() const {
        const auto definition = LDM->definition(X_IDefList);
        return !definition || (definition->X_MAIN &&
                               std::ranges::any_of(definition->layout.ids[rpSkladnik], [](int component) {
                                   return component > 0 && !isOnlyTypedIn(component);
                               }));
    }
    bool hasPaidSomebody() const {
        return findValue(u"SELECT TOP 1 [X_I] FROM NPOZLIST WHERE [X_ILista]=:List"_s, {{u"List"_s, X_I}})
            .has_value();
    }
    bool hasPaid(const PositionIdentity &employed) const {
        return findValue(u"SELECT TOP 1 [X_I] FROM NPOZLIST WHERE [X_ILista]=:List AND "
                         u"[X_IZatrudnienie]=:Employment AND [X_NZatr]=:Number"_s,
                         {{u"List"_s, X_I},
                          {u"Employment"_s, employed.IZatrudnienie},
                          {u"Number"_s, employed.NZatr}})
            .has_value();
    }
};

// A register may give an amount for the quarter, which no month has paid.
bool isOfPeriod(const ComponentDefinition &component) {
    return component.Kod_POB == ValueSource::periodicComponents;
}

} // namespace

// Behind the earlier ones stand adjustments and corrections that came since, where the position is computed
// again: they have paid the month, too.
std::vector<EarlierPosition> ListCorrections::adjustedBy(int position,
                                                         const std::vector<CorrectedPosition> &corrected) {
    const auto rows = selectRows(
        u"SELECT P.[X_I],P.[X_ILista],L.[Korekta],L.[Korekta2],L.[Od],L.[Do],Own.[X_I] AS [OwnList],"
        u"Own.[Od] AS [OwnOd],Own.[Do] AS [OwnDo],CASE WHEN P.[X_I]>Last.[X_I] THEN 1 ELSE 0 END AS "
        u"[IsLater] "
        u"FROM NPOZLIST Last JOIN Lista Own ON Own.[X_I]=Last.[X_ILista] JOIN NPOZLIST P ON "
        u"P.[X_IZatrudnienie]=Last.[X_IZatrudnienie] AND P.[X_NZatr]=Last.[X_NZatr] AND P.[X_I]<>Last.[X_I] "
        u"JOIN Lista L ON L.[X_I]=P.[X_ILista] AND L.[Od]<=Own.[Do] AND L.[Do]>=Own.[Od] AND "
        u"(P.[X_I]<Last.[X_I] OR L.[Korekta]=1 OR L.[Korekta2]=1) "
        u"WHERE Last.[X_I]=:Position AND (Own.[Korekta]=1 OR (Own.[Korekta2]=1 AND L.[Korekta]=1)) "
        u"ORDER BY [IsLater],P.[X_I] DESC"_s,
        {{u"Position"_s, position}});
    if (rows->IsEmpty())
        return {};
    const DayRange own = {rows->FieldByName(u"OwnOd").AsDateTime(), rows->FieldByName(u"OwnDo").AsDateTime()};
    const FirstList first = FirstList::of(corrected.empty() ? rows->FieldByName(u"OwnList").AsInteger()
                                                            : corrected.front().X_ILista);
    std::vector<EarlierPosition> sameList, sameKind;
    for (const TDataSet &row : rows) {
        const EarlierPosition paid = {.X_I = row[u"X_I"].AsInteger(),
                                      .X_ILista = row[u"X_ILista"].AsInteger(),
                                      .holdsWholeMonth =
                                          row[u"Korekta"].AsBoolean() && !row[u"Korekta2"].AsBoolean()};
        if (std::ranges::count(corrected, paid.X_I, &CorrectedPosition::X_I))
            continue;
        const DayRange period = {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime()};
        if (isOfSeveralMonths(period) != isOfSeveralMonths(own))
            continue;
        const FirstList other = FirstList::of(paid.X_ILista);
        if (other.X_I == first.X_I)
            sameList.push_back(paid); // also where somebody has set another period
        else if (!own.has(period.from) || !own.has(period.to))
            continue;
        if (other.X_IDefList == first.X_IDefList || (other.isOfWages() && first.isOfWages()))
            sameKind.push_back(paid);
    }
    // The wages of a month are one, whatever lists pay them. Bonuses, advances and mandates are paid beside
    // them, and beside each other: another list counts only for whom the named one has left out.
    const bool isLeftOut = corrected.empty() && sameList.empty();
    return first.isOfWages() || isLeftOut ? sameKind : sameList;
}

void markThoseBeside(TSourceData &adjustment) {
    if (adjustment.adjusted.empty())
        return;
    const auto corrected = LDM->correctedBy(adjustment);
    const FirstList first = FirstList::of(corrected.empty() ? adjustment.ILista : corrected.front().X_ILista);
    const auto hasPaidWages = [&](const FirstList &list) {
        return list.period.from <= adjustment.DataDo && list.period.to >= adjustment.DataOd &&
               list.hasPaid(adjustment);
    };
    for (EarlierPosition &each : adjustment.adjusted) {
        const FirstList other = FirstList::of(each.X_ILista);
        const bool isInItsPlace =
            first.computesWages() && other.computesWages() && !(hasPaidWages(first) && hasPaidWages(other));
        each.isBeside = other.X_I != first.X_I && !isInItsPlace;
    }
}

bool isOnlyTypedIn(int component) {
    const auto definition = MmDM->component(component);
    return definition && definition->Kod_POB == 0 && definition->Definicja.isEmpty() &&
           definition->Definicja1.isEmpty() && definition->Definicja2.isEmpty();
}

void refuseMonthsPaidApart(TCompiler &adjustment) {
    const TSourceData &s = adjustment.Source;
    if (!s.Korekta || !isOfSeveralMonths({s.DataOd, s.DataDo}))
        return;
    if (const FirstList first = FirstList::of(s.ILista);
        isOfSeveralMonths(first.period) && first.hasPaidSomebody())
        return;
    for (int i = 1; i <= adjustment.SkladnikCount(); ++i) {
        const ComponentSlot &slot = adjustment.componentAt(i);
        const auto definition = MmDM->component(slot.Skladnik);
        if (definition && definition->Kod_KOR == AdjustedPay::difference && !isOnlyTypedIn(slot.Skladnik) &&
            !(slot.SkladnikKorekta & computedValueFixed) &&
            ((slot.wholeMonth != 0 && !isOfPeriod(*definition)) || adjustment.onAdjusted(slot) != 0))
            throw Exception(u"Wyrównanie nie może objąć naraz kilku miesięcy, które wypłaciły osobne listy: "
                            u"każdy z nich trzeba wyrównać osobno"_s);
    }
}
