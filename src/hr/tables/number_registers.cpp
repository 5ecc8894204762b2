/*
 * Describes the registers that number employees, contracts and trips. Each row is one register,
 * with a name, a layout for its numbers and the first number to give.
 */
#include "tables/description/table_data.h"

namespace tables {

constexpr Table employeeNumberRegisters = {
    .name = u"RejestrPrac",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 30},
            {.name = u"Uklad_numeru", .size = 15},
            {.name = u"Pierwszy", .type = Type::integer},
        },
};

// Adds to the employee register the settings W_roku and Mies. W_roku is a smallint and Mies a
// boolean, so the two aren't read alike.
constexpr Table contractNumberRegisters = {
    .name = u"RejestrUZ",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 30},
            {.name = u"Uklad_numeru", .size = 15},
            {.name = u"Pierwszy", .type = Type::integer},
            {.name = u"W_roku", .type = Type::smallint},
            {.name = u"Mies", .type = Type::boolean},
            // NR of the kind of cost, not its X_I.
            {.name = u"X_IRodzKoszt", .type = Type::integer, .defaultValue = u"0"},
        },
};

// Uklad_numeru takes 25 characters here but 15 in the other two registers, so a layout copied from
// here may not fit there.
constexpr Table tripNumberRegisters = {
    .name = u"RejestrD",
    .columns =
        {
            {.name = u"X_J, X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 30},
            {.name = u"Uklad_numeru", .size = 25},
            {.name = u"Pierwszy", .type = Type::integer},
            {.name = u"W_roku", .type = Type::smallint},
            {.name = u"Mies", .type = Type::boolean},
            // Its trips may overlap other periods.
            {.name = u"Nakl", .type = Type::boolean},
        },
};

const Registration numberRegisterTables{employeeNumberRegisters, contractNumberRegisters,
                                        tripNumberRegisters};

} // namespace tables
