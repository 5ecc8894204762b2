/*
 * Describes the allowances and equivalents granted to somebody for a period, from work clothes to
 * the use of a car. One table serves all of them, so the make, registration number and engine
 * class stand beside a general quantity and unit. Relabelling a column renames it for the
 * templates too: the label "Nr rejestr." becomes Nr_rejestr. there, with the space turned into an
 * underscore.
 */
#include "tables/description/common_codes.h"

namespace tables {

// Templates name these columns by their labels, as in #RY_Nr_rejestr.#.
constexpr Table lumpSums = {
    .name = u"RYCZALTY",
    .columns =
        {
            {.name = u"X_I_ZATR", .type = Type::integer},
            {.name = u"OD", .type = Type::date, .label = u"Od"},
            {.name = u"DO", .type = Type::date, .label = u"Do"},
            {.name = u"RODZAJ",
             .type = Type::smallint,
             .codes = {u"Ekwiwalent za odzież", u"Ekwiwalent za pranie", u"Ryczałt samochodowy",
                       u"Ryczałt #1", u"Ryczałt #2", u"Ryczałt #3", u"Ryczałt #4", u"Ryczałt #5"}},
            {.name = u"JEDNOSTKA", .type = Type::smallint, .codes = {u"zł", u"km", u"szt", u"kg", u"l"}},
            {.name = u"MARKA", .size = 20, .label = u"Marka"},
            {.name = u"NR_REJ", .size = 8, .label = u"Nr rejestr."},
            {.name = u"POJ_SKOKOWA", .type = Type::smallint, .codes = engineClasses},
            {.name = u"OPIS", .size = 50},
            {.name = u"ILOSC", .type = Type::real, .label = u"Ilość"},
            {.name = u"WARTOSC", .type = Type::currency},
            {.name = u"UMOWAOD", .type = Type::date, .label = u"Umowa od"},
            {.name = u"UMOWADO", .type = Type::date, .label = u"Umowa do"},
            {.name = u"Anuluj", .type = Type::boolean},
            {.name = u"X_ISamochod", .type = Type::integer, .defaultValue = u"0"},
        },
    .indexes = {{.name = u"IX_X_I_ZATR", .columns = u"X_I_ZATR"}},
};

// A constexpr table is visible in its own source file alone, so this object is what makes it known
// to the rest of the program.
const Registration lumpSumTables{lumpSums};

} // namespace tables
