/*
 * Describes the electronic sick notes, each with the person as the note names him, the days of
 * incapacity and of hospital, and its state. X_IPracownik ties a note to an employee, apart from
 * the identity document and the name written in it.
 */
#include "tables/description/table_data.h"

namespace tables {

// KodA to KodE are five separate flags, so a note can carry them in any combination, while a
// benefit card has room for two letters, in KOD_CHOR1 and KOD_CHOR2. Seria and Nr are as long as
// on the card, 4 and 10 characters, so they fit there uncut; keep the sizes equal. Zatw starts as
// 1, so a note counts as approved until somebody says otherwise. In Kod_pokrewienstwa the commas
// belong to one text, which is a single code for all those relatives.
constexpr Table sickNotes = {
    .name = u"EZLA",
    .columns =
        {
            {.name = u"X_IPracownik, X_P", .type = Type::integer},
            {.name = u"TypId", .type = Type::smallint, .codes = {u"PESEL", u"Paszport"}},
            {.name = u"Identyfikator", .size = 15},
            {.name = u"Imie", .size = 20},
            {.name = u"Nazwisko", .size = 40},
            {.name = u"Seria", .size = 4},
            {.name = u"Nr", .size = 10},
            {.name = u"Status",
             .type = Type::smallint,
             .codes = {u"Wystawione", u"Anulowane", u"Skorygowane", u"Wsteczne-do wyjaśnienia",
                       u"Wsteczne–uzasadnione", u"Wsteczne-nie uzasadnione"}},
            {.name = u"Data_wystawienia", .type = Type::date},
            {.name = u"Data_ZUS", .type = Type::date, .label = u"Data ZUS"},
            {.name = u"Data_od, Data_do, Data_szp_od, Data_szp_do", .type = Type::date},
            {.name = u"KodA, KodB, KodC, KodD, KodE", .type = Type::boolean},
            {.name = u"Wskazania", .type = Type::smallint, .codes = {u"musi leżeć", u"może chodzić"}},
            {.name = u"Miejsce_ubezp",
             .type = Type::smallint,
             .codes = {u"ZUS", u"KRUS", u"w Polsce", u"inny kraj"}},
            {.name = u"Anulowane", .type = Type::boolean},
            {.name = u"Kod_pokrewienstwa",
             .type = Type::smallint,
             .codes = {u"-", u"dziecko",
                       u"małżonek,rodzice,ojczym,macocha,teściowie,dziadkowie,wnuki,rodzeństwo",
                       u"inne osoby"}},
            {.name = u"Data_ur_opiek", .type = Type::date},
            {.name = u"Zatw", .type = Type::boolean, .defaultValue = u"1"}, // approved for the benefit card
            {.name = u"Tag", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"}},
};

const Registration sickNoteTables{sickNotes};

} // namespace tables
