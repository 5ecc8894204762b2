/*
 * Describes a dictionary of event kinds, the dated events of employees that refer to it, and a
 * separate dictionary of excused absences.
 */
#include "tables/description/table_data.h"

namespace tables {

constexpr Table eventKinds = {
    .name = u"ZDARZ",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"X_I_Grupy", .type = Type::integer},
        },
};

// Found by employee through the index; X_IZdarzenia points to the kind.
constexpr Table employeeEvents = {
    .name = u"EWID_ZDARZ",
    .columns =
        {
            {.name = u"X_IPracownik, X_IZdarzenia", .type = Type::integer},
            {.name = u"Data, Termin", .type = Type::date},
            {.name = u"Opis", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"}},
};

// Unlike the two tables above, it lives in the common database, so a change to it isn't confined
// to one company's data.
constexpr Table excusedAbsenceKinds = {
    .name = u"RODZNIEOBUSPR",
    .database = Database::common,
    .columns =
        {
            {.name = u"Rodzaj", .size = 100},
            {.name = u"Kod", .size = 4},
        },
};

const Registration eventTables{eventKinds, employeeEvents, excusedAbsenceKinds};

} // namespace tables
