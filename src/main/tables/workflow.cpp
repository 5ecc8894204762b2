/*
 * Describes the tables of document workflow: actions, their steps, groups and a history. Steps
 * point to their action through X_IAction, which is indexed for that search. The first three
 * tables are declared for either database, while the history names none and takes the default of
 * Table. The Registration at the end takes all four.
 */
#include "tables/description/table_data.h"

namespace tables {

// Trigger has numbers of its own that must not be mixed with those of USERTRIGGERS: AfterPost is 0
// here and 5 there, AfterDelete is 2 here and 7 there. A new action starts with 0 in Trigger and
// in Rodzaj, thus AfterPost and E-mail.
constexpr Table workflowActions = {
    .name = u"OBIEGDOK",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Tabela", .size = 40},
            {.name = u"Warunek, Pytanie", .type = Type::memo},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"E-mail", u"E-mail/WWW"}},
            {.name = u"Tytul, Tresc", .type = Type::memo},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"Aktywna, Pokazuj", .type = Type::boolean},
            {.name = u"Zalacznik, Email, Email_DW, Komunikat", .type = Type::memo},
            {.name = u"X_IGrupa", .type = Type::integer},
            {.name = u"X_DefFrom, X_DefTo, Email_UDW", .type = Type::memo},
            {.name = u"X_IModul", .type = Type::integer},
            {.name = u"Trigger",
             .type = Type::smallint,
             .codes = {{0, u"AfterPost"}, {2, u"AfterDelete"}, {1, u"AfterPrint"}, {3, u"OnClick"}}},
            {.name = u"X_IDoc", .type = Type::integer},
            {.name = u"Print", .type = Type::boolean},
            {.name = u"DocFile", .type = Type::picture},
            {.name = u"DocName", .size = 80},
            {.name = u"SMS", .type = Type::boolean},
        },
};

constexpr Table workflowSteps = {
    .name = u"POZOBIEGDOK",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_IAction", .type = Type::integer},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Pole_1, Pole_2, Pole_3", .size = 30},
            {.name = u"SQL, Tresc", .type = Type::memo},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"Wartosc_1, Wartosc_2, Wartosc_3", .size = 255},
            {.name = u"Komunikat", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_X_IAction", .columns = u"X_IAction"}},
};

constexpr Table workflowGroups = {
    .name = u"GRUPAOBIEGDOK",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
        },
};

// X_IRec alone doesn't identify a record, as different tables can use the same number; TableName
// has to be read with it.
constexpr Table workflowHistory = {
    .name = u"HISTOBIEGDOK",
    .columns =
        {
            {.name = u"X_IFrom, X_ITo", .type = Type::integer},
            {.name = u"Data", .type = Type::dateTime},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"X_IGrupa", .type = Type::integer},
            {.name = u"TableName", .size = 40},
            {.name = u"X_IRec, Tag, X_IPracownik", .type = Type::integer},
        },
};

const Registration workflowTables{workflowActions, workflowSteps, workflowGroups, workflowHistory};

} // namespace tables
