/*
 * Describes packages of transfers, the kinds of transfers and the table that links the two. Of the
 * three, only the kinds are marked Database::either.
 */
#include "tables/description/table_data.h"

namespace tables {

// The index begins with Data, so it serves a search by date or by date and X_IWCiezar, but hardly
// one by X_IWCiezar alone. Columns of an index are parted by semicolons, unlike the commas between
// names of fields.
constexpr Table transferPackages = {
    .name = u"Paczka",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 25},
            {.name = u"Data", .type = Type::date, .required = true},
            {.name = u"X_IWCiezar, X_ILista", .type = Type::integer},
            {.name = u"Numer", .type = Type::smallint, .defaultValue = u"0"},
        },
    .indexes = {{.name = u"IX_Data", .columns = u"Data;X_IWCiezar"}},
};

// A predefined kind is best found by X_IPredefined and not by X_I: PPK has 6 there, but its row
// may have any key, such as 23. The texts of Rodz_rach have to keep the order of CreditedAccount,
// whose values 0, 1 and 2 are their places in the list.
constexpr Table transferKinds = {
    .name = u"RodzPrze",
    .database = Database::either,
    .columns =
        {
            {.name = u"Nazwa", .size = 30, .required = true},
            {.name = u"X_IKontrahent", .type = Type::integer},
            {.name = u"Tytulem_1, Tytulem_2", .size = 54},
            {.name = u"X_P, X_IPole", .type = Type::integer},
            {.name = u"Nazwa_pola", .size = 40},
            {.name = u"Rodzaj_pola", .type = Type::smallint},
            {.name = u"Laczyc_przelewy", .type = Type::boolean},
            // See TransferKind.
            {.name = u"X_IPredefined", .type = Type::smallint},
            {.name = u"Rodz_rach",
             .type = Type::smallint,
             .codes = {u"inny", u"rachunek pracownika 1", u"rachunek pracownika 2"}},
            {.name = u"Tag", .type = Type::integer},
        },
};

// One row for each pair of package and kind that a transfer uses.
constexpr Table kindsInPackages = {
    .name = u"Rodzaje",
    .columns =
        {
            {.name = u"X_IPaczka, X_IRodzPrzel", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_IPaczka", .columns = u"X_IPaczka"}},
};

const Registration transferPackageTables{transferPackages, transferKinds, kindsInPackages};

} // namespace tables
