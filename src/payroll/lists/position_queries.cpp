/*
 * Builds pieces of SQL for queries about positions of pay lists: the joined tables, conditions by
 * units, employers and group, and the rights of the user. The pieces fit together through the
 * table aliases that FromPozList gives, so an alias changed there must change in the conditions
 * too. Names chosen by the user are first turned into ranges of order numbers, and these into
 * text. The filter of the employees' window is a separate matter: it is cut out of a finished
 * text.
 */
#include "payroll/lists/position_queries.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "personnel/organisation/unit_names.h"
#include "personnel/personnel_module.h"
#include "tables/select/decoded_columns.h"

using namespace Qt::StringLiterals;

namespace {

// Opens each condition built from it, so that every further part can begin with AND, whichever
// parts are there.
constexpr QStringView everyPosition = u"(A.[X_I]>0) ";

OrderRange rangeOf(RADOTable &units, const QString &from, const QString &to,
                   const QString &nameColumn = u"Nazwa"_s) {
    // A name that isn't found counts like an empty one: that end of the range stays open.
    const auto numberOf = [&](const QString &name, int unbounded) {
        const Variant found = name.isEmpty() ? Variant() : valueOfNamedRow(units, nameColumn, name, u"X_J"_s);
        return found.isNull() ? unbounded : found.toInt();
    };
    return {numberOf(from, 0), numberOf(to, OrderRange::unbounded)};
}

// Order numbers of units have always been written as texts.
QString condition(QStringView alias, OrderRange range, QStringView quote = u"'") {
    // An open range must add nothing at all. The units come by LEFT JOIN, and a position without
    // one has NULL in X_J, which any comparison would drop.
    if (!range.restricts())
        return {};
    // Alias F with the range 3 to 7 gives AND (F.[X_J]>='3') AND (F.[X_J]<='7'). With an empty
    // quote, as for employers, the numbers stand bare.
    return u"AND (%1.[X_J]>=%2%3%2) AND (%1.[X_J]<=%2%4%2) "_s.arg(alias, quote, QString::number(range.from),
                                                                   QString::number(range.to));
}

// As a condition on the row's key: the text names its columns without an alias, and other tables of the
// statement have columns of the same names.
QString admitted(const RADOTable &table, QStringView alias) {
    if (table.RFilter.isEmpty())
        return {};
    return u"AND (%1.[X_I] IN (SELECT [X_I] FROM %2 WHERE (%3))) "_s.arg(alias, table.TableName,
                                                                         rado::rightsCondition(table));
}

} // namespace

// LEFT JOINs throughout, so a position stays in the result when its employee, employment or unit
// is missing. The test of Strukt belongs to the join of J: moved to a WHERE, it would drop the
// positions that have no such unit.
QString PositionQueries::FromPozList() {
    return u"NPOZLIST A LEFT JOIN LISTA B ON A.[X_ILista]=B.[X_I] "
           u"LEFT JOIN REJESTR D ON B.[X_IRejestr]=D.[X_I] LEFT JOIN RODZLIST I ON B.[X_IRodzaj]=I.[X_I] "
           u"LEFT JOIN PRACOWNK C ON A.[X_IPracownik]=C.[X_I] "
           u"LEFT JOIN HISTORIA H ON A.[X_IZatrudnienie]=H.[X_I] LEFT JOIN DZIAL E ON A.[X_IOddzial]=E.[X_I] "
           u"LEFT JOIN DZIAL F ON A.[X_IDzial]=F.[X_I] LEFT JOIN DZIAL G ON A.[X_IZespol]=G.[X_I] "
           u"LEFT JOIN DZIAL J ON A.[X_IJednostka]=J.[X_I] and (J.[Strukt]=-2) "
           u"LEFT JOIN PRACODAWCY PW ON H.[X_IPracodawcy]=PW.[X_I] "
           u"LEFT JOIN GRUPY X ON C.[X_IGrupa]=X.[X_I] "_s;
}

UnitRanges PositionQueries::NazwyDzialowToInt(const QString &OdOddzialu, const QString &DoOddzialu,
                                              const QString &OdDzialu, const QString &DoDzialu,
                                              const QString &OdZespolu, const QString &DoZespolu,
                                              const QString &OdPracodawcy, const QString &DoPracodawcy,
                                              const QString &Grupa, const QString &OdJednostki,
                                              const QString &DoJednostki) {
    // No group, or one that isn't found, ends as 0, for which WherePozList adds no condition.
    // Unlike the ranges, this is the key X_I and not an order number.
    const Variant group =
        Grupa.isEmpty() ? Variant() : valueOfNamedRow(*BDM->GrupaT, u"Nazwa"_s, Grupa, u"X_I"_s);
    return {.branches = rangeOf(*BDM->OddzialT, OdOddzialu, DoOddzialu),
            .departments = rangeOf(*PDM->DzialT, OdDzialu, DoDzialu),
            .teams = rangeOf(*BDM->ZespolT, OdZespolu, DoZespolu),
            .units = rangeOf(*BDM->JednostkaT, OdJednostki, DoJednostki),
            .employers = rangeOf(*BDM->LkPracodawcyT, OdPracodawcy, DoPracodawcy, u"Pracodawca"_s),
            .group = group.isNull() ? 0 : group.toInt()};
}

QString PositionQueries::WherePozList(const QString &OdOddzialu, const QString &DoOddzialu,
                                      const QString &OdDzialu, const QString &DoDzialu,
                                      const QString &OdZespolu, const QString &DoZespolu,
                                      const QString &OdPracodawcy, const QString &DoPracodawcy,
                                      const QString &Grupa, const QString &OdJednostki,
                                      const QString &DoJednostki) {
    const UnitRanges ranges =
        NazwyDzialowToInt(OdOddzialu, DoOddzialu, OdDzialu, DoDzialu, OdZespolu, DoZespolu, OdPracodawcy,
                          DoPracodawcy, Grupa, OdJednostki, DoJednostki);
    QString where = everyPosition.toString();
    // Without mainExDzial the names of branches, teams and units have no effect; employers,
    // departments and the group restrict in either case.
    if (MainVar::mainExDzial)
        where +=
            condition(u"E", ranges.branches) + condition(u"G", ranges.teams) + condition(u"J", ranges.units);
    where += condition(u"PW", ranges.employers, u"") + condition(u"F", ranges.departments);
    if (ranges.group > 0)
        where += u"AND (X.[X_I]=%1) "_s.arg(ranges.group);
    return where;
}

// Uses the aliases A and B of FromPozList. Where neither table has a filter of rights, just the
// opening condition is left.
QString PositionQueries::RightsPozList() const {
    return everyPosition.toString() + admitted(*PozListT, u"A") + admitted(*ListaT, u"B");
}

// A filter made by the window of employees begins with what the user chose, and goes on with his rights.
QString PositionQueries::MakePozListFilter() {
    const RADOTable &employees = *PDM->PracownikT;
    // The text AND (1=1) marks where the user's part ends; without it the whole filter is taken as
    // his.
    const qsizetype end = employees.CFilter.indexOf(u"AND (1=1)"_s);
    QString filter = employees.CFilter.left(end < 0 ? employees.CFilter.size() : end).trimmed();
    // Both forms mean that there is no choice to hand on, and the caller gets an empty filter.
    if (employees.CFilter == u"[X_I]=0" || filter.startsWith(u"(1=1)"_s))
        return {};
    // The cut may lose the closing bracket: of ([X_IGrupa]=4 AND (1=1) AND ...) the part
    // ([X_IGrupa]=4 is left, and gets its bracket back here.
    if (end >= 0 && filter.startsWith(u'(') && !filter.endsWith(u')'))
        filter += u')';
    if (const qsizetype at = filter.indexOf(employees.C1Filter); !employees.C1Filter.isEmpty() && at >= 0)
        filter.remove(at, employees.C1Filter.size());
    return filter;
}
