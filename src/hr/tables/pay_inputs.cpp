/*
 * Describes what feeds the calculation of pay besides the contract: component amounts, awards,
 * penalties and tax deductions. Columns tagged claimMark record which pay list has used a row, so
 * they belong to the lists and not to the user's input. A deduction is used up bit by bit: of 1200
 * with slots of 100 and 100, 1000 is left.
 */
#include "tables/description/table_data.h"

namespace tables {

// X_ISkl## and Skl## are two rows of fifty columns that belong together by number, the component
// in one and its amount in the other. Raise both counts together.
constexpr Table calculationData = {
    .name = u"Donalicz",
    .columns =
        {
            {.name = u"X_IAktZatrudnienie", .type = Type::integer},
            {.name = u"OdDaty", .type = Type::date, .label = u"Od"},
            {.name = u"DoDaty", .type = Type::date, .label = u"Do"},
            {.name = u"X_IGrupaDN", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_SkladnikCount", .type = Type::integer},
            {.name = u"X_ISkl##", .type = Type::integer, .count = 50},
            {.name = u"Skl##", .type = Type::currency, .count = 50},
        },
    .indexes = {{.name = u"IX_X_IAktZatrudnienie", .columns = u"X_IAktZatrudnienie"}},
};

// One row for each component and period, so their number has no limit such as the fifty of
// calculationData.
constexpr Table periodicComponents = {
    .name = u"SKLAD_OKR",
    .columns =
        {
            {.name = u"X_P, X_IHistoria, X_ISkladnik", .type = Type::integer},
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"Kwota", .type = Type::currency},
        },
    .indexes = {{.name = u"IX_X_IHistoria", .columns = u"X_IHistoria"}},
};

// Read Rodzaj first: 0 is a penalty and 1 an award. Przyczyna_Kary has no code for "none", since 0
// is already a breach of order, so its value means something only for a penalty. X_I_LISTY and
// X_I_POZ_LISTY are 0 until a pay list takes the row.
constexpr Table awardsAndPenalties = {
    .name = u"Nagrody",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"kara", u"nagroda"}},
            // Penalties and awards each have their own list of kinds, so its texts depend on Rodzaj.
            {.name = u"Rodzaj_Kary_Nagr", .type = Type::smallint},
            {.name = u"Przyczyna_Kary",
             .type = Type::smallint,
             .codes = {u"niezachowanie ustalonego porządku", u"złamanie regulaminu pracy",
                       u"złamanie przepisów bezpieczeństwa i higieny pracy",
                       u"złamanie przepisów przeciwpożarowych", u"nieobecność nieusprawiedliwiona"}},
            {.name = u"Data, Termin, Data_r, Od, Do", .type = Type::date},
            {.name = u"Kwota", .type = Type::currency},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"WYPL_NA_KOL_L", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
            {.name = u"X_I_POZ_LISTY, X_I_LISTY",
             .type = Type::integer,
             .defaultValue = u"0",
             .tag = claimMark},
        },
    .indexes = {{.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"}},
};

// One row for each employment. A slot holds a pay-list position and what it has deducted of KWOTA.
constexpr Table taxDeductions = {
    .name = u"Odlicz",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_I_HISTORII", .type = Type::integer},
            {.name = u"DATA", .type = Type::date},
            {.name = u"OPIS", .size = 50},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"X_I_POZ_L#", .type = Type::integer, .tag = claimMark, .count = 36},
            {.name = u"ODL#", .type = Type::currency, .tag = claimMark, .count = 36},
        },
    .indexes = {{.name = u"IX_X_I_HISTORII", .columns = u"X_I_HISTORII"}},
};

const Registration payInputTables{calculationData, periodicComponents, awardsAndPenalties, taxDeductions};

} // namespace tables
