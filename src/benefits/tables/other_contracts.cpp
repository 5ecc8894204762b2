/*
 * Describes two kinds of agreement other than a contract of employment: internships, and
 * cooperation with a firm. Rows of both hang on X_IHistoria, which is indexed, and carry
 * X_IPracownik as well, which is not. Labels matter as much as names, because templates go by
 * them: Data_wypow_um is reached through its label "Data wypow.umowy", with the space turned into
 * an underscore and the full stop kept.
 */
#include "tables/description/common_codes.h"

namespace tables {

// Templates name these columns by their labels, as in #UPA_Data_wypow.umowy#.
constexpr Table internships = {
    .name = u"PRAKTABS",
    .columns =
        {
            {.name = u"X_P, X_IPracownik, X_IHistoria", .type = Type::integer},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"Kwota", .type = Type::currency},
            {.name = u"Wymiar", .type = Type::real},
            {.name = u"X_IZawod", .type = Type::integer},
            {.name = u"Data_zawarcia_umowy", .type = Type::date, .label = u"Data zawarcia umowy"},
            {.name = u"Data_rozpoczecia_pracy", .type = Type::date, .label = u"Data rozpoczęcia prakt."},
            {.name = u"Data_zakonczenia_pracy", .type = Type::date, .label = u"Data zakończenia prakt."},
            {.name = u"Nabyte_umiejetnosci", .type = Type::memo, .label = u"Nabyte umiejętności"},
            {.name = u"Data_wypow_um", .type = Type::date, .label = u"Data wypow.umowy"},
            // The first text begins with the letter O, and hosts enter it so.
            {.name = u"Okres_wypow_um",
             .type = Type::smallint,
             .label = u"Okres wypow.umowy",
             .codes = {u"O dni", u"1 tydzień"}},
            {.name = u"X_IStanowiska", .type = Type::integer},
            {.name = u"Miejsce_wykonywania_pracy", .size = 40, .label = u"Miejsce wykonywania pracy"},
            {.name = u"X_IKierownik", .type = Type::integer},
            {.name = u"Tryb_rozw_um",
             .type = Type::smallint,
             .label = u"Tryb rozw.umowy",
             .codes = {u"", u"za porozumieniem stron", u"za wypowiedzeniem"}},
        },
    .indexes = {{.name = u"IX_X_IHistoria", .columns = u"X_IHistoria"}},
};

// The firm's name, address and register entry are kept as text in the contract itself, so two
// contracts with one firm hold them twice, and a correction in one leaves the other as it was. The
// country is a reference and the voivodeship a code. NIP has room for its ten digits and three
// hyphens, 13 characters in all. The labels differ from those of internships even where the column
// names agree: Data_rozpoczecia_pracy is "Data od" here.
constexpr Table cooperationContracts = {
    .name = u"UMWSPOLPRACY",
    .columns =
        {
            {.name = u"X_IHistoria, X_IPracownik", .type = Type::integer},
            {.name = u"Data_Zawarcia_Umowy", .type = Type::date, .label = u"Data umowy"},
            {.name = u"Data_rozpoczecia_pracy", .type = Type::date, .label = u"Data od"},
            {.name = u"Data_zakonczenia_pracy", .type = Type::date, .label = u"Data do"},
            {.name = u"NIP", .size = 13},
            {.name = u"REGON", .size = 20},
            {.name = u"NazwaFirmy", .size = 100},
            {.name = u"Tresc", .type = Type::memo},
            {.name = u"X_IKraj", .type = Type::integer},
            {.name = u"Wojewodztwo", .type = Type::smallint, .codes = voivodeships},
            {.name = u"Miejscowosc", .size = 50},
            {.name = u"Powiat", .size = 40},
            {.name = u"Kod_GUS_gminy", .size = 8},
            {.name = u"Gmina", .size = 40},
            {.name = u"Ulica", .size = 50},
            {.name = u"Nr_Domu, Nr_Lokalu, KodPocztowy", .size = 10},
            {.name = u"Poczta", .size = 50},
            {.name = u"Telefon, Fax", .size = 30},
            {.name = u"Email", .size = 50},
            {.name = u"OrganRejestrowy, NazwaRejestru", .size = 40},
            {.name = u"DataRejestracji", .type = Type::date},
            {.name = u"NumerWRejestrze", .size = 15},
        },
    .indexes = {{.name = u"IX_X_IHistoria", .columns = u"X_IHistoria"}},
};

// Both tables are registered by this one object. A table added above must be listed here as well,
// since defining it doesn't register it.
const Registration otherContractTables{internships, cooperationContracts};

} // namespace tables
