#include "tables/description/table_data.h"

namespace tables {

constexpr Table transferTitles = {
    .name = u"Tresc",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 255},
            {.name = u"X_Owner", .type = Type::smallint},
            {.name = u"Opis", .type = Type::wideMemo},
        },
};

constexpr Table transfers = {
    .name = u"NPrzelew",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"Lk", .size = 2},
            {.name = u"Nr_banku", .size = 8},
            {.name = u"WP", .size = 1},
            {.name = u"Waluta", .size = 3},
            {.name = u"Kwota", .type = Type::currency},
            {.name = u"Nr_rachunku_zleceniodawcy", .size = 52},
            {.name = u"Zus", .type = Type::boolean},
            {.name = u"Nazwa_odbiorcy_1", .size = 54, .label = u"Nazwa odbiorcy", .encrypted = true},
            {.name = u"Nazwa_odbiorcy_2", .size = 54, .label = u"Nazwa odbiorcy", .encrypted = true},
            {.name = u"Nazwa_zleceniodawcy_1, Nazwa_zleceniodawcy_2", .size = 54},
            {.name = u"Tytulem_1", .size = 54, .label = u"Tytułem"},
            {.name = u"Tytulem_2", .size = 54, .label = u"Tytułem", .encrypted = true},
            {.name = u"Data", .type = Type::date},
            {.name = u"Nr_rachunku_ZUS", .size = 2},
            {.name = u"Typ_ident_uzupeln, Typ_wplaty", .size = 1},
            {.name = u"ZLk", .size = 2},
            {.name = u"NIP_platnika", .size = 10, .encrypted = true},
            {.name = u"Identyfikator_uzupeln", .size = 14},
            {.name = u"Deklaracja", .size = 6},
            {.name = u"Numer_deklaracji", .size = 2},
            {.name = u"Wyeksportowany", .type = Type::boolean},
            {.name = u"Nr_rachunku_odbiorcy", .size = 44},
            {.name = u"X_IOdbiorca, X_IZleceniodawca", .type = Type::integer},
            {.name = u"X_Kontrahent", .type = Type::boolean},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"Zwykły", u"Podatki", u"ZUS", u"PPK"}},
            {.name = u"Rok", .type = Type::integer, .format = u"00"},
            {.name = u"Typ_okresu", .size = 1},
            {.name = u"Nr_okresu", .size = 4},
            {.name = u"Typ_identyfikatora", .size = 1},
            {.name = u"X_IRodzajRachunku",
             .type = Type::smallint,
             .codes = {u"CIT", u"VAT", u"PIT", u"INNE"}},
            {.name = u"X_IRodzPrzel, X_IPaczka, X_IRodzaje, X_IPozList, X_ILista", .type = Type::integer},
            {.name = u"X_IBankAccZlec", .type = Type::integer},
            {.name = u"Rozdzial", .size = 5},
            {.name = u"Paragraf", .size = 4},
            {.name = u"Zadanie", .size = 3},
            {.name = u"X_IOddzial, X_IDzial, X_IZespol, X_IJednostka, X_JOddzial", .type = Type::integer},
            {.name = u"X_JDzial, X_JZespol, X_JJednostka", .type = Type::integer},
            {.name = u"Kod_kraju", .size = 2},
            {.name = u"Identyfikator", .size = 30},
            {.name = u"X_IPracodawca", .type = Type::integer},
            {.name = u"Kartoteka", .size = 7},
        },
    .indexes = {{.name = u"IX_X_IPaczka", .columns = u"X_IPaczka;X_IRodzPrzel"}},
};

const Registration transferTables{transferTitles, transfers};

} // namespace tables
