/*
 * Describes the positions, a library of tasks and the table that links the two, and registers them
 * together. A task is tied to a position by a row of positionTasks, which holds both keys and a
 * rank and share of time of its own.
 */
#include "hr/tables/hr_codes.h"

namespace tables {

// A text's place in a list of codes is its stored number, counted from 0: in RodzajBHP the empty
// text is 0 and "służba bezpieczeństwa i higieny" is 5. New texts belong at the end, since one put
// in the middle would change the meaning of rows already stored.
constexpr Table positions = {
    .name = u"STANOW",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 100},
            {.name = u"NazwaUmowa", .size = 100, .label = u"Nazwa do umowy"},
            {.name = u"X_IZawodu", .type = Type::integer},
            // Examinations that the position needs: psychological, driver's, sanitary, for work at height,
            // other, for weapons, psychiatric.
            {.name = u"BD_P, BD_K, BD_S, BD_W, BD_I, BD_B, BD_R", .type = Type::boolean},
            {.name = u"GrupaBHP", .size = 30, .label = u"Grupa BHP"},
            {.name = u"RodzajBHP",
             .type = Type::smallint,
             .codes = {u"", u"pracodawca lub kierownik", u"robotnicze", u"robotnicze z zagrożeniem",
                       u"inżynieryjno-techniczne", u"służba bezpieczeństwa i higieny",
                       u"administracyjno-biurowe"}},
            {.name = u"Par#", .type = Type::real, .count = 3},
            {.name = u"Aktywne", .type = Type::boolean},
            {.name = u"BD_OpisStanowiska, Opis, Uwagi", .type = Type::memo},
            {.name = u"X_IZestawBadan", .type = Type::integer},
            {.name = u"Wakat", .type = Type::boolean},
        },
};

constexpr Table taskKinds = {
    .name = u"ZADANIA",
    .columns =
        {
            {.name = u"Nazwa", .size = 100},
            {.name = u"Opis, Warunki, Kryteria", .type = Type::memo},
            {.name = u"Waznosc", .type = Type::smallint, .codes = ranks},
            {.name = u"Proc_czasu", .type = Type::integer},
        },
};

// Waznosc and Proc_czasu stand here as well as in taskKinds, so one task can weigh differently in
// two positions. Both Waznosc columns use ranks, which keeps their numbers comparable.
constexpr Table positionTasks = {
    .name = u"OPISST",
    .columns =
        {
            {.name = u"X_IStanowiska, X_IZadania, Proc_czasu", .type = Type::integer},
            {.name = u"Waznosc", .type = Type::smallint, .codes = ranks},
        },
    .indexes = {{.name = u"IX_X_IStanowiska", .columns = u"X_IStanowiska"}},
};

const Registration positionTables{positions, taskKinds, positionTasks};

} // namespace tables
