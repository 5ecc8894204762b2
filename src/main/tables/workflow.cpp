#include "tables/description/table_data.h"

namespace tables {

constexpr Table workflowActions = {
    .name = u"OBIEGDOK",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Tabela", .size = 40},
            {.name = u"Warunek", .type = Type::memo},
            {.name = u"Pytanie", .type = Type::memo},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"E-mail", u"E-mail/WWW"}},
            {.name = u"Tytul", .type = Type::memo},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"Aktywna", .type = Type::boolean},
            {.name = u"Pokazuj", .type = Type::boolean},
            {.name = u"Zalacznik", .type = Type::memo},
            {.name = u"Email", .type = Type::memo},
            {.name = u"Email_DW", .type = Type::memo},
            {.name = u"Komunikat", .type = Type::memo},
            {.name = u"X_IGrupa", .type = Type::integer},
            {.name = u"X_DefFrom", .type = Type::memo},
            {.name = u"X_DefTo", .type = Type::memo},
            {.name = u"Email_UDW", .type = Type::memo},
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
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_IAction", .type = Type::integer},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Pole_1", .size = 30},
            {.name = u"Pole_2", .size = 30},
            {.name = u"Pole_3", .size = 30},
            {.name = u"SQL", .type = Type::memo},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"Wartosc_1", .size = 255},
            {.name = u"Wartosc_2", .size = 255},
            {.name = u"Wartosc_3", .size = 255},
            {.name = u"Komunikat", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_X_IAction", .columns = u"X_IAction"}},
};

constexpr Table workflowGroups = {
    .name = u"GRUPAOBIEGDOK",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"Nazwa", .size = 50},
        },
};

constexpr Table workflowHistory = {
    .name = u"HISTOBIEGDOK",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_IFrom", .type = Type::integer},
            {.name = u"X_ITo", .type = Type::integer},
            {.name = u"Data", .type = Type::dateTime},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"X_IGrupa", .type = Type::integer},
            {.name = u"TableName", .size = 40},
            {.name = u"X_IRec", .type = Type::integer},
            {.name = u"Tag", .type = Type::integer},
            {.name = u"X_IPracownik", .type = Type::integer},
        },
};

const Registration workflowTables{workflowActions, workflowSteps, workflowGroups, workflowHistory};

} // namespace tables
