/*
 * Describes trainings and safety courses: their kinds, what positions require, and the trainings
 * with their participants. A training points to its kind through X_IRodzSzkol. The way from a
 * requirement to a participant who meets it leads through that column, because X_ISzkolenia holds
 * a kind in SZKWYM but a training in KARTSZK, and joining the two directly would match unrelated
 * rows. Safety courses have a separate table of kinds, the only one here that is given a first
 * row.
 */
#include "hr/tables/hr_codes.h"

namespace tables {

constexpr Table trainingKinds = {
    .name = u"RDZSZK",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"Nazwa", .size = 100},
            // Packed periods.
            {.name = u"Okres, PrzyslugujePo", .type = Type::integer},
        },
};

// X_ISzkolenia names a kind of training here, not a training.
constexpr Table requiredTrainings = {
    .name = u"SZKWYM",
    .columns =
        {
            {.name = u"X_IStanowiska, X_ISzkolenia", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_IStanowiska", .columns = u"X_IStanowiska"}},
};

// Limit has to be tested for null before it is compared: null means no limit, whereas 0 leaves no
// places at all. In SQL a comparison with null is never true, so a bare check that 12 participants
// are fewer than Limit would turn people away from an open training.
constexpr Table trainings = {
    .name = u"SZKOL",
    .columns =
        {
            {.name = u"X_IRodzSzkol", .type = Type::integer},
            {.name = u"Temat", .size = 100},
            {.name = u"Opis", .type = Type::memo},
            {.name = u"Prowadzacy, Miejsce", .size = 50},
            {.name = u"Od, Do", .type = Type::dateTime},
            {.name = u"Nazwa", .size = 100},
            {.name = u"Zadanie", .type = Type::memo},
            {.name = u"Wynik_max", .type = Type::real},
            {.name = u"Termin_zadania", .type = Type::date},
            {.name = u"X_IGrupa, X_OldI", .type = Type::integer},
            // Number of places, null when anybody may come.
            {.name = u"Limit", .type = Type::integer},
            {.name = u"Planowane", .type = Type::smallint, .codes = trainingStates},
            {.name = u"X_IOrganizator", .type = Type::integer, .defaultValue = u"0"},
        },
};

// Status defaults to 1, "zakwalifikowany", so code that records a mere application has to write 0.
// Obecnosc begins with an empty text, which keeps 0 for attendance not yet entered apart from 3,
// "N - nieobecny".
constexpr Table trainingParticipants = {
    .name = u"KARTSZK",
    .columns =
        {
            {.name = u"X_IPracownika, X_ISzkolenia", .type = Type::integer},
            {.name = u"WazneDo", .type = Type::date},
            {.name = u"Obecnosc",
             .type = Type::smallint,
             .codes = {u"", u"O - obecny", u"C - częściowo", u"N - nieobecny"}},
            {.name = u"Wynik", .type = Type::real},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Data_zadania", .type = Type::date},
            {.name = u"Status",
             .type = Type::smallint,
             .defaultValue = u"1",
             .codes = {u"zapisany", u"zakwalifikowany", u"odrzucony"}},
            {.name = u"Zatwierdzil_wniosek", .size = 50},
            {.name = u"Data_zatw", .type = Type::dateTime},
        },
    .indexes = {{.name = u"IX_X_ISzkolenia", .columns = u"X_ISzkolenia"},
                {.name = u"IX_X_IPracownika", .columns = u"X_IPracownika"}},
};

// Kind 1 is the basic course, whose intervals the law fixes.
constexpr Table safetyCourseKinds = {
    .name = u"KURSYBHPRODZAJ",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            // Packed periods: how long the initial training and the later ones hold.
            {.name = u"waznosc_sw, waznosc_so", .type = Type::integer},
        },
    .firstRows =
        {{{u"X_I", u"1"}, {u"Nazwa", u"'Podstawowy'"}, {u"waznosc_sw", u"0"}, {u"waznosc_so", u"0"}}},
};

// X_IRODZKURS holds the X_I of a row in safetyCourseKinds, so a row with 1 here asks for the basic
// course.
constexpr Table requiredSafetyCourses = {
    .name = u"ST_RODZKURS",
    .columns =
        {
            {.name = u"X_I_STANOWISKA, X_IRODZKURS", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_STANOWISKA", .columns = u"X_I_STANOWISKA"}},
};

const Registration trainingTables{trainingKinds,        requiredTrainings, trainings,
                                  trainingParticipants, safetyCourseKinds, requiredSafetyCourses};

} // namespace tables
