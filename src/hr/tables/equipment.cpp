/*
 * Describes work equipment from the catalogue through entitlement to issue. An item has general
 * terms of use, an entitlement sets terms for a position, and a record has the terms of one issue,
 * so the same period columns stand in all three tables. Features such as sizes are kept apart: an
 * item names up to three of them, and a record pairs each with a chosen value.
 */
#include "hr/tables/hr_codes.h"

namespace tables {

// Periods (Okres_..., Okr_..., Przysluguje_po) are packed: years in the low 16 bits, then months, then days.

constexpr List<Code> writeOffKinds = {u"Połowa wartości", u"Miesięczny", u"Miesięczny 75%"};

// A packed period must be unpacked before it is compared or added. Two years and six months are 2
// + 6 * 65536 = 393218, while a single month is 65536 and so exceeds five years, stored as 5.
// Sorting or filtering by the raw column therefore doesn't follow the length of time.
// Rodz_okr_uzytkow stores places in writeOffKinds: 0 for half the value, 1 for monthly and 2 for
// monthly at 75%.
constexpr Table equipmentItems = {
    .name = u"WYPOSAZ",
    .columns =
        {
            {.name = u"Nazwa", .size = 50, .required = true},
            {.name = u"Okres_uzytkowania", .type = Type::integer, .label = u"Okres użytkowania"},
            {.name = u"Przysluguje_po", .type = Type::integer, .label = u"Przysługuje po"},
            {.name = u"Okres_pol_war", .type = Type::integer, .label = u"Okres połowy wartości"},
            {.name = u"Okres_zwrotu", .type = Type::integer, .label = u"Okres zwrotu"},
            {.name = u"Cena", .type = Type::currency},
            {.name = u"Jedn_miary", .type = Type::smallint, .codes = unitsOfMeasure},
            {.name = u"Rodz_okr_uzytkow", .type = Type::smallint, .codes = writeOffKinds},
            {.name = u"X_ICechy#", .type = Type::integer, .count = 3},
            {.name = u"Nieruchomosc", .type = Type::boolean},
            // First and last month of the season, 0 without one.
            {.name = u"S_Mc_od, S_Mc_do", .type = Type::smallint},
            {.name = u"Uwzglednij_etat", .type = Type::boolean},
        },
};

// Ties an item to a position, with the terms that hold for it there. The index serves the usual
// question, what a given position is entitled to. The period columns are packed as in
// equipmentItems, but Ilosc in the same entry is a plain number.
constexpr Table equipmentEntitlements = {
    .name = u"POZ_WYP",
    .columns =
        {
            {.name = u"X_IStanowiska, X_IWyposazenia, Okres_uzytkowania", .type = Type::integer},
            {.name = u"Przysluguje_po, Okres_pol_war, Okres_zwrotu, Ilosc", .type = Type::integer},
            {.name = u"Rodz_okr_uzytkow", .type = Type::smallint, .codes = writeOffKinds},
        },
    .indexes = {{.name = u"IX_X_IStanowiska", .columns = u"X_IStanowiska"}},
};

// Issues to employments and, with X_IZatrudnienia 0, deliveries to the warehouse: the stock is their balance.
constexpr Table equipmentRecords = {
    .name = u"KART_WYP",
    .columns =
        {
            {.name = u"X_P, X_IZatrudnienia, X_IWyposazenia, X_IStanowiska", .type = Type::integer},
            {.name = u"Data_wydania, Termin, Data_likwidacji", .type = Type::date},
            {.name = u"Przyczyny_likwidacji, Uwagi", .type = Type::memo},
            {.name = u"Ilosc", .type = Type::integer, .label = u"Ilość"},
            {.name = u"Ilosc_dost", .type = Type::integer},
            {.name = u"Cena", .type = Type::currency},
            {.name = u"Okres_uzytkowania, Okres_pol_war, Okres_zwrotu", .type = Type::integer},
            {.name = u"Okr_przedl_uzytk", .type = Type::integer},
            {.name = u"Rodz_okr_uzytkow", .type = Type::smallint, .codes = writeOffKinds},
            {.name = u"X_ICechy#", .type = Type::integer, .count = 3},
            {.name = u"X_IWarCechy#", .type = Type::integer, .count = 3},
            {.name = u"Wartosc_likw", .type = Type::currency, .label = u"Wartość zlikwidowana"},
            {.name = u"Ekwiwalent", .type = Type::boolean},
            {.name = u"Ilosc_ekw", .type = Type::integer},
            {.name = u"Ilosc_mies_ekw", .type = Type::integer, .label = u"Il.m-cy ekwiwalentu"},
            {.name = u"Nie_wina_pracownika", .type = Type::boolean},
            {.name = u"Koszt_pracownika", .type = Type::currency},
            {.name = u"Mce_nieobecnosci", .type = Type::integer, .label = u"Il.m-cy nieobecności"},
        },
    .indexes = {{.name = u"IX_X_IZatrudnienia", .columns = u"X_IZatrudnienia"},
                {.name = u"IX_X_IWyposazenia", .columns = u"X_IWyposazenia"}},
};

// Sizes and the like.
constexpr Table features = {
    .name = u"Cechy",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Cecha_pracownicza", .type = Type::boolean},
        },
};

// The values that a feature can take, found through X_I_CECHY. In equipmentRecords, X_ICechy# and
// X_IWarCechy# belong together by number, so both must keep the same count, and equipmentItems the
// same again.
constexpr Table featureValues = {
    .name = u"CechyWar",
    .columns =
        {
            {.name = u"X_J, X_I_CECHY", .type = Type::integer},
            {.name = u"WARTOSC, OPIS", .size = 50},
        },
    .indexes = {{.name = u"IX_X_I_CECHY", .columns = u"X_I_CECHY"}},
};

const Registration equipmentTables{equipmentItems, equipmentEntitlements, equipmentRecords, features,
                                   featureValues};

} // namespace tables
