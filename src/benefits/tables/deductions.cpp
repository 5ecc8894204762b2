/*
 * Describes what is held back from an employee's pay and how it is paid off. A deduction is one
 * row of the first table, and its instalments are rows of the second that point back to it through
 * X_I_POTR. An entry may name several columns, parted by commas, which then share its type and
 * tag.
 */
#include "tables/description/table_data.h"

namespace tables {

// No number stands beside these texts, so a kind is known by its place in the list. Add new ones
// at the end: a text put in before Komornik would move it from third place to fourth, and stored
// rows would show another kind.
constexpr List<Code> deductionKinds = {
    u"Pożyczka KZP",   u"Pożyczka mieszkaniowa", u"Komornik",       u"Inne pożyczki",  u"Potrącenie #1",
    u"Potrącenie #2",  u"Potrącenie #3",         u"Potrącenie #4",  u"Potrącenie #5",  u"Potrącenie #6",
    u"Potrącenie #7",  u"Potrącenie #8",         u"Potrącenie #9",  u"Potrącenie #10", u"Potrącenie #11",
    u"Potrącenie #12", u"Potrącenie #13",        u"Potrącenie #14", u"Potrącenie #15",
};

constexpr Table deductions = {
    .name = u"POTRCN",
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its instalments are stored before the deduction
            {.name = u"X_I_HISTORII", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = deductionKinds},
            {.name = u"DATA", .type = Type::date, .label = u"Od"},
            {.name = u"OPIS", .size = 100},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"N_PLAN", .type = Type::boolean, .label = u"Raty"},
            {.name = u"PROC_BRUTTO", .type = Type::real},
            {.name = u"N_MIN, N_MAX", .type = Type::currency},
            {.name = u"IL_RAT", .type = Type::integer},
            {.name = u"SALDO", .type = Type::currency},
            {.name = u"X_IKomornik", .type = Type::integer},
            {.name = u"ZAWIESZ_OD", .type = Type::date, .label = u"Zawieszone od"},
            {.name = u"ZAWIESZ_DO", .type = Type::date, .label = u"Zawieszone do"},
            {.name = u"NK", .type = Type::boolean, .label = u"Spr.najn.kraj."},
            {.name = u"UWAGI", .size = 255},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_HISTORII;DATA"}},
};

// The tag is on the position and the list, but not on X_ZAPL and X_DATA_ZAPL, so code that picks
// columns by the tag passes over a payment made outside the lists.
constexpr Table instalments = {
    .name = u"Poz_potr",
    .columns =
        {
            {.name = u"X_I_POTR", .type = Type::integer},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"X_I_POZ_L, X_I_L", .type = Type::integer, .tag = claimMark},
            {.name = u"X_ZAPL", .type = Type::boolean, .label = u"Z"}, // paid outside a pay list
            {.name = u"X_DATA_ZAPL", .type = Type::date},
            {.name = u"SALDO", .type = Type::currency},
            {.name = u"KOR", .type = Type::boolean},
            {.name = u"X_IKomornik, X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_POTR"}},
};

const Registration deductionTables{deductions, instalments};

} // namespace tables
