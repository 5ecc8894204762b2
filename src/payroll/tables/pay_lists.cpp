#include "tables/description/table_data.h"

namespace tables {

constexpr Table payLists = {
    .name = u"Lista",
    .columns =
        {
            {.name = u"X_IDefList", .type = Type::integer, .required = true},
            {.name = u"X_IRejestr, X_JRejestr, X_IRodzaj, X_JRodzaj", .type = Type::integer},
            {.name = u"Numer", .size = 30},
            {.name = u"X_Nr", .type = Type::integer},
            {.name = u"X_Uklad", .size = 30}, // the register's layout with year and month filled in
            {.name = u"Data_wyplaty", .type = Type::date, .label = u"Data wypłaty"},
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"KpOd", .type = Type::date, .label = u"Karta pracy od"},
            {.name = u"KpDo", .type = Type::date, .label = u"Karta pracy do"},
            {.name = u"Kartoteka_z_miesiaca", .type = Type::integer, .label = u"Kartoteka z miesiąca"},
            {.name = u"Kartoteka_z_roku", .type = Type::integer, .label = u"Kartoteka z roku"},
            {.name = u"X_Data_kartoteki", .type = Type::date},
            {.name = u"Zamknieta", .type = Type::boolean},
            {.name = u"Korekta", .type = Type::boolean, .label = u"Wyrównanie"},
            {.name = u"X_IKorLista", .type = Type::integer},
            {.name = u"Korekta2", .type = Type::boolean, .label = u"Korekta"},
            {.name = u"X_IKorLista2", .type = Type::integer},
            {.name = u"Data_wyplaty_kor, Data_wyplaty_PIT, Data_wyplaty_ZUS", .type = Type::date},
            {.name = u"Data_przelewu, Data_wplaty", .type = Type::date},
            {.name = u"IdeZUS", .size = 8, .label = u"Identyfikator raportu ZUS"},
            {.name = u"X_Struktura_kosztow", .type = Type::smallint},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"X_IGrupa, X_ISzablon", .type = Type::integer},
            {.name = u"X_EnhSkl", .type = Type::boolean}, // X_Indeks counts 99 component slots, not 50
            {.name = u"X_Indeks", .type = Type::bytes, .size = 200}, // the slots in column order, a byte each
            {.name = u"X_ISys###", .type = Type::integer, .count = 100},
            {.name = u"X_ISkl##", .type = Type::integer, .count = 99},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"Do"}},
};

constexpr Table listRegisters = {
    .name = u"Rejestr",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 30},
            {.name = u"Uklad_numeru", .size = 20},
            {.name = u"Pierwszy", .type = Type::integer},
            {.name = u"W_roku", .type = Type::smallint}, // the year in which numbers start at Pierwszy
            {.name = u"Rodzaj",
             .type = Type::integer}, // which year counts: 0 of the card, 1 of Do, 2 of payment
            {.name = u"Mies", .type = Type::boolean}, // numbers start again every month
            {.name = u"X_P", .type = Type::integer},
        },
};

constexpr Table listKinds = {
    .name = u"Rodzlist",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 30},
            {.name = u"X_IOdDzialu, X_IDoDzialu, X_IOdOddzialu, X_IDoOddzialu", .type = Type::integer},
            {.name = u"X_IOdZespolu, X_IDoZespolu, X_IOdJednostki, X_IDoJednostki", .type = Type::integer},
            {.name = u"Rozdzial", .size = 5},
            {.name = u"Paragraf", .size = 4},
            {.name = u"Zadanie", .size = 3},
            {.name = u"Subkonto", .size = 20},
        },
};

const Registration payListTables{payLists, listRegisters, listKinds};

} // namespace tables
