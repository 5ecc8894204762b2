#include "tables/description/table_data.h"

namespace tables {

// One row for each employment and month. The key is no identity, as positions, schedule days and
// registrations are stored while a new card is still being entered.
constexpr Table workCards = {
    .name = u"NKART_PR",
    .columns =
        {
            {.name = u"X_I, X_I_HISTORII, X_I_KALENDARZA, X_P, ROK", .type = Type::integer},
            {.name = u"MIESIAC", .type = Type::smallint},
            {.name = u"KOREKTA", .type = Type::boolean},
            // Two bytes for each of 31 days: nominal kind, the calendar's minutes, the employee's, day code.
            {.name = u"NDP, NGPK, NGP, DP", .type = Type::bytes, .size = 62},
            {.name = u"WYLICZ_NADG, NADG_MIES", .type = Type::boolean},
            {.name = u"ETAT", .type = Type::boolean, .label = u"Etat"},
            {.name = u"DONALICZ, ZERO_ODPRAC", .type = Type::boolean},
            {.name = u"ZAPL_50, ZAPL_100", .type = Type::integer},
            {.name = u"X_IPOZLIST", .type = Type::integer, .tag = claimMark},
            {.name = u"X_TIMESTAMP", .type = Type::dateTime},
            {.name = u"WYPL_NA_KL, WYPL_KOREKTA", .type = Type::boolean},
            {.name = u"ODD_50, ODD_100", .type = Type::integer},
            {.name = u"URL_MOD, USR_MOD", .type = Type::boolean},
            {.name = u"ECP_KOR, OKR_100", .type = Type::integer},
            // A bit for each day: its nominal time is its own; it holds just what was planned; the work plan
            // had no shift for it.
            {.name = u"X_DNI_WLASNE, X_DNI_WG_PLANU, X_DNI_BEZ_ZMIANY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_HISTORII;ROK;MIESIAC"},
                {.name = u"IX_2", .columns = u"ROK;MIESIAC"},
                {.name = u"IX_X_IPOZLIST", .columns = u"X_IPOZLIST"}},
};

// The minutes of card row X_N: for each day (X_G, two bytes a day) and for the month (X_S).
constexpr Table cardPositions = {
    .name = u"POZKART",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"X_N", .type = Type::smallint},
            {.name = u"X_G", .type = Type::bytes, .size = 62},
            {.name = u"X_S", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;X_N"}},
};

// The rows of every card, in the order of X_I. The first three are taken for hours worked and overtime
// whatever they are called, so they must be there before a user adds one.
constexpr Table cardParameters = {
    .name = u"PARAM_KA",
    .database = Database::either,
    .columns =
        {
            {.name = u"NAZWA", .size = 30},
            {.name = u"RODZAJ", .type = Type::smallint},
            {.name = u"DEFINICJA", .size = 255},
            {.name = u"GPU, GN, GNUP, GNUN, GNNN, GODB, GII, GPOS, GDYZ, GKDP", .type = Type::boolean},
            {.name = u"X_I_RODZKOSZT", .type = Type::integer},
            {.name = u"Drukuj", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"Skrot", .size = 5},
            {.name = u"Pokazuj", .type = Type::boolean},
        },
    .firstRows =
        {{{u"NAZWA", u"'Godz.pracy'"},
          {u"RODZAJ", u"0"},
          {u"Skrot", u"'Gp'"},
          {u"Pokazuj", u"1"},
          {u"GPU", u"1"}},
         {{u"NAZWA", u"'Godz.nadl.50%'"}, {u"RODZAJ", u"0"}, {u"Skrot", u"'G50'"}, {u"Pokazuj", u"1"}},
         {{u"NAZWA", u"'Godz.nadl.100%'"}, {u"RODZAJ", u"0"}, {u"Skrot", u"'G100'"}, {u"Pokazuj", u"1"}}},
};

constexpr Table cardDayNotes = {
    .name = u"KPINFO",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"DZIEN", .type = Type::smallint},
            {.name = u"OPIS", .size = 50},
            {.name = u"GWE, GWY, GDWE, GDWY", .type = Type::time},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}},
};

constexpr Table cardImportNumbers = {
    .name = u"KPNRIMP",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"DZIEN", .type = Type::smallint},
            {.name = u"NR", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}},
};

// DATA is when the time worked on that day of the card was given back.
constexpr Table daysGivenBack = {
    .name = u"KPODD",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"DZIEN", .type = Type::smallint},
            {.name = u"X_I_ZATR", .type = Type::integer},
            {.name = u"DATA", .type = Type::date},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}},
};

constexpr Table cardRequests = {
    .name = u"KPWNIOSKI",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"DZIEN, RODZAJ", .type = Type::smallint},
            // Here 1 is approved, unlike the status of leave and absences.
            {.name = u"STATUS, OLD_STATUS", .type = Type::smallint},
            {.name = u"OD", .type = Type::time, .label = u"Od", .format = u"HH:mm"},
            {.name = u"DO", .type = Type::time, .label = u"Do", .format = u"HH:mm"},
            {.name = u"IL_GODZ", .type = Type::time, .label = u"Il.godz.", .format = u"HH:mm"},
            {.name = u"IL_FAKT", .type = Type::time},
            {.name = u"OPIS", .type = Type::memo},
            // When the time is worked off.
            {.name = u"DataOdpr#", .type = Type::dateTime, .count = 4},
            {.name = u"OdOdpr#", .type = Type::time, .format = u"HH:mm", .count = 4},
            {.name = u"DoOdpr#", .type = Type::time, .format = u"HH:mm", .count = 4},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}},
};

// The hours of a contract of mandate (X_IZlec), a row for each day.
constexpr Table mandateHours = {
    .name = u"UMZLECCZAS",
    .columns =
        {
            {.name = u"X_P, X_IZlec", .type = Type::integer},
            {.name = u"Data", .type = Type::date},
            {.name = u"Czas", .type = Type::time, .format = u"HH:mm"},
            {.name = u"Uwagi", .size = 50},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IZlec"}},
};

const Registration workCardTables{workCards,         cardPositions, cardParameters, cardDayNotes,
                                  cardImportNumbers, daysGivenBack, cardRequests,   mandateHours};

} // namespace tables
