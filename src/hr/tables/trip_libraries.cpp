/*
 * Describes the libraries that trips draw on: currencies with their exchange rates, destinations,
 * company cars, routes and names of expenses. Currencies and destinations share currencyCodes with
 * the trip tables, so a currency's number means the same in all of them.
 */
#include "hr/tables/hr_codes.h"
#include "tables/description/common_codes.h"

namespace tables {

constexpr Table currencies = {
    .name = u"WALUTY",
    .columns =
        {
            {.name = u"NAZWA_NUM", .type = Type::smallint, .codes = currencyCodes},
            {.name = u"NAZWA", .size = 30},
        },
};

// The index covers the currency alone, so a search for the rate of a given day filters that
// currency's rows by DATA.
constexpr Table exchangeRates = {
    .name = u"WALPOZ",
    .columns =
        {
            {.name = u"X_I_WALUTY", .type = Type::integer},
            {.name = u"DATA", .type = Type::date},
            {.name = u"KURS", .type = Type::real},
            {.name = u"TABELA"},
        },
    .indexes = {{.name = u"IX_X_I_WALUTY", .columns = u"X_I_WALUTY"}},
};

// Stawka_pod is a percentage although its type is currency: 15 stands for 15%, so the tax on 200
// is 200 * 15 / 100 = 30.
constexpr Table destinations = {
    .name = u"KRAJEDOC",
    .columns =
        {
            {.name = u"PANSTWO", .size = 50},
            {.name = u"X_I_WALUTY", .type = Type::integer},
            {.name = u"WALUTA", .type = Type::smallint, .codes = currencyCodes},
            {.name = u"DIETA, NOCLEG", .type = Type::currency},
            {.name = u"Aktywny", .type = Type::boolean},
            // The rate of tax that the treaty with the country sets, in percent.
            {.name = u"Stawka_pod", .type = Type::currency},
        },
};

constexpr Table companyCars = {
    .name = u"RODZ_SAMOCH",
    .columns =
        {
            {.name = u"NR_REJ"},
            {.name = u"MARKA", .size = 30},
            {.name = u"POJEMNOSC", .type = Type::smallint, .codes = engineClasses},
            {.name = u"UWAGI", .type = Type::memo},
        },
};

// SKAD and DOKAD are as wide here as in tripLegs, 50 characters, so a route's places fit into a
// leg. Widening them here alone would break that. ILOSC_KM has the type currency in both tables,
// which leaves room for fractions such as 12.5 km.
constexpr Table routes = {
    .name = u"TRASY_DEL",
    .columns =
        {
            {.name = u"SKAD, DOKAD", .size = 50},
            {.name = u"OPIS", .size = 100},
            {.name = u"ILOSC_KM", .type = Type::currency},
            {.name = u"CZAS", .type = Type::time},
        },
};

constexpr Table expenseNames = {
    .name = u"WYDBIBL_DELEG",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
        },
};

const Registration tripLibraryTables{currencies,  exchangeRates, destinations,
                                     companyCars, routes,        expenseNames};

} // namespace tables
