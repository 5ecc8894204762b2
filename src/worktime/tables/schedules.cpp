#include "tables/description/table_data.h"

namespace tables {

// Start and end of work, planned overtime, tolerances of entry and exit, start and end of duty.
// clang-format off
#define SCHEDULE_TIMES \
    {.name = u"GWE, GWY, NPLUS, NMINUS, KWEPLUS, KWEMINUS, KWYPLUS, KWYMINUS, GDWE", .type = Type::time}, \
    {.name = u"GDWY", .type = Type::time}
// clang-format on

// A calendar's day is copied to an employee's by these names. X_IHARM is the template it came from.
// clang-format off
#define SCHEDULE_DAY \
    {.name = u"DZIEN", .type = Type::smallint}, \
    SCHEDULE_TIMES, \
    {.name = u"GPB, GPE, GPB2, GPE2", .type = Type::time}, \
    {.name = u"X_IHARM", .type = Type::integer}, \
    {.name = u"KOREKTA", .type = Type::boolean}, \
    {.name = u"KOREKTA_KAL", .type = Type::boolean}
// clang-format on

constexpr Table scheduleTemplates = {
    .name = u"HCP_TEMPL",
    .columns =
        {
            {.name = u"X_J", .type = Type::integer},
            {.name = u"NAZWA", .size = 30, .label = u"Nazwa"},
            {.name = u"Kolor", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"dzień pracy", u"dzień wolny", u"święto"}},
            {.name = u"NGP", .type = Type::time},
            SCHEDULE_TIMES,
        },
};

constexpr Table calendarSchedule = {
    .name = u"HCP_KAL",
    .columns =
        {
            // The row of LATA_KAL.
            {.name = u"X_I_ROKU", .type = Type::integer},
            {.name = u"MIESIAC", .type = Type::smallint},
            SCHEDULE_DAY,
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_ROKU;MIESIAC;DZIEN"}},
};

constexpr Table cardSchedule = {
    .name = u"HCP",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            SCHEDULE_DAY,
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}},
};

constexpr List<Field> registrationColumns = {
    {.name = u"X_I_KARTY", .type = Type::integer},
    {.name = u"DZIEN", .type = Type::smallint},
    // Entry and exit as they happened, and as they count.
    {.name = u"GFWE, GFWY, GZALWE, GZALWY", .type = Type::time},
    // Counted time by kind.
    {.name = u"GPFAKT, G50FAKT, G100FAKT, GNFAKT, GNUP, GNUN, GNNN, GODB, GDYZ", .type = Type::time},
    {.name = u"REJESTR",
     .type = Type::smallint,
     .codes = {u"praca", u"wyjście służbowe", u"inna praca", u"nieob.uspr.płatna", u"nieob.uspr.niepłatna",
               u"nieob.nieuspr.", u"odbiór godzin", u"przerwa płatna", u"dyżur"}},
    {.name = u"RODZAJ",
     .type = Type::smallint,
     .codes = {u"ręczny", u"czytnik", u"czytnik-korekta", u"delegacja", u"wniosek", u"uzupełniony"}},
    {.name = u"OPIS", .size = 50},
    {.name = u"X_IZLEC, X_IDEL", .type = Type::integer},
    {.name = u"X_WLASNE", .type = Type::boolean}, // was given its hours: no plan changes them
};

constexpr List<Index> byCardDay = {{.name = u"IX_1", .columns = u"X_I_KARTY;DZIEN"}};

constexpr Table registrations = {.name = u"ECP", .columns = registrationColumns, .indexes = byCardDay};

// As they came from the time clock, before anybody corrected them.
constexpr Table importedRegistrations = {
    .name = u"ORIGINECP", .columns = registrationColumns, .indexes = byCardDay};

const Registration scheduleTables{scheduleTemplates, calendarSchedule, cardSchedule, registrations,
                                  importedRegistrations};

} // namespace tables
