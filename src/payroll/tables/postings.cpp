#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> amountSplits = {
    u"Pole standardowe",        u"Rozbij wg struktury",
    u"Rozbij wg pracownika",    u"Rozbij wg struktury/pracownika",
    u"Rozbij wg odbiorcy",      u"Rozbij wg odbiorcy/pracownika",
    u"Rozbij wg rodzaju listy", u"Rozbij wg listy/pracownika",
    u"Rozbij wg listy",
};

constexpr Table postings = {
    .name = u"DEKRET",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its lines are stored before the posting
            {.name = u"NAZWA", .size = 30, .label = u"Nazwa"},
            {.name = u"R", .type = Type::boolean},
        },
};

constexpr Table postingLines = {
    .name = u"POZDEKR",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I_DEKRET, LP", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint}, // IDE is: 0 a system field, 1 a pay component
            {.name = u"IDE", .type = Type::integer},
            {.name = u"ROZBIJ", .type = Type::smallint, .codes = amountSplits},
            {.name = u"WNMA", .type = Type::smallint, .codes = {u"", u"Wn", u"Ma"}},
            {.name = u"POLE, KONTO, PROJEKT, MPK, WYROZNIK, MPK_2, PRZEKROJ4, PRZEKROJ5", .size = 30},
            {.name = u"WARUNEK", .size = 100},
            {.name = u"OPIS", .size = 35},
        },
    .indexes = {{.name = u"IX_X_I_DEKRET", .columns = u"X_I_DEKRET"}},
};

constexpr Table exportedPostings = {
    .name = u"EXPDEKR",
    .columns =
        {
            {.name = u"DATA", .type = Type::date, .label = u"Data"},
            {.name = u"KONTO", .size = 30, .label = u"Konto"},
            {.name = u"WN", .type = Type::currency, .label = u"Wn"},
            {.name = u"MA", .type = Type::currency, .label = u"Ma"},
            {.name = u"TRESC", .size = 50, .label = u"Treść"},
            {.name = u"PROJEKT", .size = 30, .label = u"Projekt"},
            {.name = u"MPK", .size = 30},
            {.name = u"MPK_2", .size = 30, .label = u"MPK 2"},
            {.name = u"PRZEKROJ4", .size = 30, .label = u"Przekrój 4"},
            {.name = u"PRZEKROJ5", .size = 30, .label = u"Przekrój 5"},
            {.name = u"WYROZNIK", .size = 30, .label = u"Wyróżnik"},
        },
};

const Registration postingTables{postings, postingLines, exportedPostings};

} // namespace tables
