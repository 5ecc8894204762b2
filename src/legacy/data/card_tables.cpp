/*
 * Joins steps to the events of two kinds of tables. Before the card parameters open, their
 * definitions are placed, missing columns are added and the first rows are completed, in that
 * order, because the rows are written with the [Skrot] column that the step before them creates.
 * Before a row of days is posted, its times are rounded. Both go through runBefore, so the
 * handlers that the events had already run afterwards.
 */
#include "legacy/data/card_tables.h"

#include "foundation/dates/calendar_dates.h"
#include "legacy/data/joined_handlers.h"
#include "payroll/definition_tables.h"
#include "tables/description/upkeep.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr struct {
    QStringView name, abbreviation;
} firstParameters[] = {{u"Godz.pracy", u"Gp"}, {u"Godz.nadl.50%", u"G50"}, {u"Godz.nadl.100%", u"G100"}};

void addColumns(RADOTable &parameters) {
    upkeep::addColumns(parameters, {u"Drukuj", u"GPOS"});
    // The abbreviations are filled in only when the column has just been added. At later openings
    // this returns, and what has been entered there since stays.
    if (!upkeep::addColumn(parameters, u"Skrot"))
        return;
    for (const auto &[name, abbreviation] : firstParameters)
        changeRows(parameters, u"UPDATE PARAM_KA SET [Skrot]=:Abbreviation WHERE [NAZWA]=:Name"_s,
                   {{u"Abbreviation"_s, abbreviation.toString()}, {u"Name"_s, name.toString()}});
    changeRows(parameters, u"UPDATE PARAM_KA SET [Skrot]='Gn' WHERE [GN]=True"_s);
}

void completeRows(RADOTable &parameters) {
    storeFirstRows(parameters, int(std::size(firstParameters)), [](int number) -> SqlParameters {
        // Numbers count from 1 and the array from 0: number 1 takes "Godz.pracy", the one row that
        // gets GPU as true.
        const auto &[name, abbreviation] = firstParameters[number - 1];
        return {{u"NAZWA"_s, name.toString()},
                {u"RODZAJ"_s, 0},
                {u"GPU"_s, number == 1},
                {u"Skrot"_s, abbreviation.toString()}};
    });
    // The row with the lowest X_I must carry GPU, also where the rows were there before. An empty
    // table is left as it is.
    const auto first =
        selectRows(databaseOf(parameters), u"SELECT [X_I], [GPU] FROM PARAM_KA ORDER BY [X_I]"_s);
    if (!first->IsEmpty() && !(*first)[u"GPU"].AsBoolean())
        changeRows(parameters, u"UPDATE PARAM_KA SET [GPU]=True WHERE [X_I]=:First"_s,
                   {{u"First"_s, (*first)[u"X_I"].AsInteger()}});
}

} // namespace

void keepCardParameters(RADOTable &parameters) {
    runBefore(parameters.BeforeOpen, [&parameters](TDataSet &) {
        placeDefinitions(parameters);
        addColumns(parameters);
        completeRows(parameters);
    });
}

void roundToMinutes(const ModuleTable &notesOfDays) {
    runBefore(notesOfDays->BeforePost, [](TDataSet &note) {
        // A time that was not entered stays null.
        for (TField *time : {&note[u"GWE"], &note[u"GWY"], &note[u"GDWE"], &note[u"GDWY"]})
            if (!time->IsNull())
                time->SetAsDateTime(MyRoundMin(time->AsDateTime()));
    });
}
