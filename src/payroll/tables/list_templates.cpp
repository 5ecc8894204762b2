#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> relativeMonths = {
    u"Miesiąc +1", u"Miesiąc",     u"Miesiąc -1",  u"Miesiąc -2",  u"Miesiąc -3",
    u"Miesiąc -4", u"Miesiąc -5",  u"Miesiąc -6",  u"Miesiąc -7",  u"Miesiąc -8",
    u"Miesiąc -9", u"Miesiąc -10", u"Miesiąc -11", u"Miesiąc -12",
};

constexpr Table listTemplates = {
    .name = u"SZABLON",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"X_IGrupaSzabl, X_IDefList, X_IRejestr, X_IRodzaj", .type = Type::integer},
            {.name = u"X_IOddzialOd, X_IOddzialDo, X_IDzialOd, X_IDzialDo", .type = Type::integer},
            {.name = u"X_IZespolOd, X_IZespolDo, X_IGrupa", .type = Type::integer},
            {.name = u"DzienWyplaty", .type = Type::smallint},
            {.name = u"MiesWyplaty",
             .type = Type::smallint,
             .codes = {u"Miesiąc +1", u"Miesiąc", u"Miesiąc -1"}},
            {.name = u"DzienWynagrOd, DzienWynagrDo", .type = Type::smallint},
            {.name = u"MiesWynagrOd", .type = Type::smallint, .codes = relativeMonths},
            {.name = u"MiesWynagrDo", .type = Type::smallint, .codes = relativeMonths},
            {.name = u"DzienNieobOd, DzienNieobDo", .type = Type::smallint},
            {.name = u"MiesNieobOd", .type = Type::smallint, .codes = relativeMonths},
            {.name = u"MiesNieobDo", .type = Type::smallint, .codes = relativeMonths},
            {.name = u"MiesKartoteki", .type = Type::smallint, .codes = relativeMonths},
            {.name = u"UmPraca, UmZlec, UmDzielo, UmOrg, UmPrakt, ZUS, NoZeroUmowy", .type = Type::boolean},
            {.name = u"DefZatrOnly, InsertPrac, CountPrac, Multiple, OtherList", .type = Type::boolean},
            {.name = u"Print, Przel, Socj, Rycz, Clear, Sel, Paczki", .type = Type::boolean},
            // With branches and teams (setting "ExDzial") the values from 2 up mean other orders.
            {.name = u"Order",
             .type = Type::smallint,
             .codes = {u"Nazwisko i imię", u"Identyfikator", u"Dział/Nazwisko", u"Dział/Identyfikator"}},
            {.name = u"X_IBankAcc", .type = Type::integer},
            {.name = u"Tytulem", .size = 108}, // two lines of a transfer
            {.name = u"NazwaKonta", .size = 50},
            {.name = u"X_J", .type = Type::integer},
        },
};

constexpr Table listTemplateSets = {
    .name = u"GRUPASZABL",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
        },
};

const Registration listTemplateTables{listTemplates, listTemplateSets};

} // namespace tables
