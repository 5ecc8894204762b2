/*
 * Describes the benefits of a social fund, their kinds and the income brackets, and registers the
 * three tables together.
 */
#include "tables/description/table_data.h"

namespace tables {

// Status defaults to 1, which is "zatwierdzony", so code that stores a mere application has to
// write 0 itself. X_I_POZ_LISTY and X_I_LISTY carry the tag claimMark like the list columns of
// trips, but have no default of 0 as those do, so a test for an unclaimed row shouldn't count on 0
// alone.
constexpr Table socialBenefits = {
    .name = u"KART_SWIAD",
    .columns =
        {
            {.name = u"X_I_HISTORII, X_I_SWIADCZ", .type = Type::integer},
            {.name = u"DATA_PRZYZNANIA", .type = Type::date, .label = u"Data przyznania"},
            {.name = u"KWOTA", .type = Type::currency},
            {.name = u"WYPL_NA_KOL_L", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
            {.name = u"X_I_POZ_LISTY, X_I_LISTY", .type = Type::integer, .tag = claimMark},
            {.name = u"UWAGI", .type = Type::memo},
            {.name = u"DATA_WPLYWU", .type = Type::date, .label = u"Data wpływu"},
            {.name = u"DATA_REALIZACJI", .type = Type::date, .label = u"Data realizacji"},
            {.name = u"Status",
             .type = Type::smallint,
             .defaultValue = u"1",
             .codes = {u"wnioskowany", u"zatwierdzony", u"odrzucony"}},
            {.name = u"Data_zatw", .type = Type::dateTime, .label = u"Data zatw."},
            {.name = u"Zatwierdzil_wniosek", .size = 50, .label = u"Zatwierdził wniosek"},
            {.name = u"X_ICr#", .type = Type::integer, .defaultValue = u"0", .count = 5},
            {.name = u"X_IDochody", .type = Type::integer, .defaultValue = u"0"},
        },
    .indexes = {{.name = u"IX_X_I_HISTORII", .columns = u"X_I_HISTORII"}},
};

constexpr Table socialBenefitKinds = {
    .name = u"RODZ_SWIAD",
    .columns =
        {
            {.name = u"NAZWA", .size = 50},
            {.name = u"OPIS", .type = Type::memo},
            {.name = u"Dochod", .type = Type::boolean, .label = u"Dochód"},
            {.name = u"Rodzina", .type = Type::boolean},
        },
};

// Whether Od and Do belong to their bracket isn't declared. With brackets of 0 to 1000 and 1000 to
// 2000, an income of exactly 1000 goes where the comparing code puts it.
constexpr Table incomeBrackets = {
    .name = u"DOCH_SWIAD",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Od, Do", .type = Type::currency},
        },
};

const Registration socialFundTables{socialBenefits, socialBenefitKinds, incomeBrackets};

} // namespace tables
