/*
 * Describes the tables of work plans and of leave plans as compile-time constants and hands them
 * to one Registration. Each group has a table of plans, one of the employees in a plan and one of
 * its days, and the employees and days name their plan in X_I_GrafikP; work plans have templates
 * as well. That column bears the same name in both groups, so its value means something only
 * together with its table.
 */
#include "tables/description/table_data.h"

namespace tables {

// Shared by workPlanEmployees and leavePlanEmployees, so a column added or changed here alters
// both tables. The first four columns have no default, while the others start at 0.
constexpr List<Field> plannedEmployeeColumns = {
    {.name = u"X_J, X_I_Pracownik, X_I_GrafikP, X_I_Zatr", .type = Type::integer},
    {.name = u"X_IOddzial, X_IDzial, X_IZespol, X_IJednostka", .type = Type::integer, .defaultValue = u"0"},
    {.name = u"X_IPrzelozony, X_P", .type = Type::integer, .defaultValue = u"0"},
};

constexpr Table workPlans = {
    .name = u"GRAFIKPPLANY",
    .columns =
        {
            {.name = u"X_J, Rok", .type = Type::integer},
            {.name = u"Mc", .type = Type::smallint},
            {.name = u"Nazwa", .size = 50},
            {.name = u"LStan", .type = Type::integer, .defaultValue = u"0", .label = u"L.stan."},
        },
};

constexpr Table workPlanEmployees = {.name = u"GRAFIKPPRAC",
                                     .columns = plannedEmployeeColumns,
                                     .indexes = {{.name = u"IX_X_I_GrafikP", .columns = u"X_I_GrafikP"}}};

constexpr Table workPlanTemplates = {
    .name = u"GRAFIKPHCP",
    .columns =
        {
            {.name = u"X_I_HCP, X_I_GrafikP", .type = Type::integer},
            {.name = u"GDWE, GDWY", .type = Type::time},
        },
    .indexes = {{.name = u"IX_X_I_GrafikP", .columns = u"X_I_GrafikP"}},
};

// Dzien is a number and not a date, so the year and the month have to come from the plan's Rok and
// Mc. GDWE and GDWY are plain times in workPlanTemplates but need a date here: a shift from 22:00
// to 6:00 ends on the next day, which the times alone don't tell.
constexpr Table workPlanDays = {
    .name = u"GRAFIKPDZIEN",
    .columns =
        {
            {.name = u"X_I_Pracownik, X_I_Zatr, X_I_GrafikP", .type = Type::integer},
            {.name = u"Dzien", .type = Type::smallint},
            {.name = u"X_I_HCP", .type = Type::integer},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"Maska", .type = Type::boolean},
            // The day has the times below instead of its template's. Entries and exits hold their date too.
            {.name = u"KOREKTA", .type = Type::boolean},
            {.name = u"GWE, GWY", .type = Type::dateTime},
            {.name = u"NPLUS, NMINUS, KWEPLUS, KWEMINUS, KWYPLUS, KWYMINUS", .type = Type::time},
            {.name = u"GDWE, GDWY", .type = Type::dateTime},
        },
    .indexes = {{.name = u"IX_X_I_GrafikP", .columns = u"X_I_GrafikP"},
                {.name = u"IX_X_I_Zatr", .columns = u"X_I_Zatr"}},
};

constexpr Table leavePlans = {
    .name = u"GRAFIKURLPLANY",
    .columns =
        {
            {.name = u"X_J, Rok", .type = Type::integer},
            {.name = u"Mc", .type = Type::smallint},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Prac", .type = Type::boolean},
        },
};

constexpr Table leavePlanEmployees = {.name = u"GRAFIKURLPRAC",
                                      .columns = plannedEmployeeColumns,
                                      .indexes = {{.name = u"IX_X_I_GrafikP", .columns = u"X_I_GrafikP"}}};

constexpr Table leavePlanDays = {
    .name = u"GRAFIKUDZIEN",
    .columns =
        {
            {.name = u"X_I_GrafikP, X_I_Zatr, X_I_Pracownik", .type = Type::integer},
            {.name = u"Dzien, Rodzaj", .type = Type::smallint},
        },
    .indexes = {{.name = u"IX_X_I_GrafikP", .columns = u"X_I_GrafikP"}},
};

// The tables above have internal linkage, so this list is what takes them out of the file. A new
// table has to be added here too.
const Registration planTables{workPlans,  workPlanEmployees,  workPlanTemplates, workPlanDays,
                              leavePlans, leavePlanEmployees, leavePlanDays};

} // namespace tables
