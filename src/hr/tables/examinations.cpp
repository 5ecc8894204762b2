/*
 * Describes the kinds of medical examination and the sets of workplace hazards that referrals
 * print. The kinds come with their first rows, whose values are written as SQL literals: text
 * brings its own quotes and numbers have none. Their Tag doesn't follow the order of the rows, as
 * the third row has 7. The hazard table is built from macros, each adding the columns that one
 * sort of hazard needs, so the names of its columns follow a fixed pattern.
 */
#include "tables/description/table_data.h"

namespace tables {

// Tag is the code that examinations store. Users rename the kinds, but can neither add nor delete one.
constexpr Table examinationKinds = {
    .name = u"RODZBADAN",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Tag", .type = Type::integer},
        },
    .firstRows =
        {
            {{u"Nazwa", u"'Podstawowe'"}, {u"Tag", u"0"}},
            {{u"Nazwa", u"'Psychologiczne'"}, {u"Tag", u"1"}},
            {{u"Nazwa", u"'Psychiatryczne'"}, {u"Tag", u"7"}},
            {{u"Nazwa", u"'Kierowcy'"}, {u"Tag", u"2"}},
            {{u"Nazwa", u"'Sanepid'"}, {u"Tag", u"3"}},
            {{u"Nazwa", u"'Wysokościowe'"}, {u"Tag", u"4"}},
            {{u"Nazwa", u"'Broń'"}, {u"Tag", u"6"}},
            {{u"Nazwa", u"'Inne'"}, {u"Tag", u"5"}},
        },
};

// The columns of one hazard: whether it occurs, and what the referral says about it.
// clang-format off
#define HAZARD_COLUMN(factor, suffix, kind) {.name = u"B_" factor "_" suffix, .type = Type::kind}
// The compiler joins the adjacent literals, so OCCURS("wykopy") gives the boolean column
// B_wykopy_czy. The factor must therefore be a string literal, and changing its spelling or case
// changes the name of the column.
#define OCCURS(factor) HAZARD_COLUMN(factor, "czy", boolean)
// Adds a text to the flag: MEASURED("hiv") gives B_hiv_czy and B_hiv_pomiary.
#define MEASURED(factor) OCCURS(factor), HAZARD_COLUMN(factor, "pomiary", memo)
// As MEASURED, but the text column ends in _opis. Moving a factor from one macro to the other
// would thus rename its column and leave the stored texts under the old name.
#define DESCRIBED(factor) OCCURS(factor), HAZARD_COLUMN(factor, "opis", memo)
// For driving and similar permissions, with the category as text: LICENSED("kiersam") gives
// B_kiersam_czy and B_kiersam_kat.
#define LICENSED(factor) OCCURS(factor), HAZARD_COLUMN(factor, "kat", memo)
// Has no flag of its own, so it is used only inside the next two macros, which put OCCURS before
// it.
#define EXPOSURE(factor) HAZARD_COLUMN(factor, "czas", time), HAZARD_COLUMN(factor, "pomiary", memo)
// Three columns for a hazard: TIMED("halas") gives B_halas_czy, B_halas_czas and B_halas_pomiary.
// The time has a type of its own, while the measurements are free text.
#define TIMED(factor) OCCURS(factor), EXPOSURE(factor)
// Four columns, because the substance has to be named by the user. The numbered factors are fixed
// places, three for dusts and six for chemicals, so a set can't hold a seventh chemical without
// another entry in the table.
#define SUBSTANCE(factor) OCCURS(factor), HAZARD_COLUMN(factor, "nazwa", memo), EXPOSURE(factor)
// clang-format on

// The hazards of a workplace, printed on referrals to examinations.
constexpr Table examinationSets = {
    .name = u"ZESTAWBADAN",
    .columns =
        {
            {.name = u"B_nazwa", .size = 50, .label = u"Nazwa"},
            {.name = u"B_opis", .type = Type::memo, .label = u"Opis"},
            TIMED("halas"),
            TIMED("ultradz"),
            TIMED("wibrmiej"),
            TIMED("wibrogol"),
            TIMED("promjona"),
            TIMED("promjonb"),
            TIMED("promelektrom"),
            TIMED("promnadf"),
            TIMED("prompodcz"),
            TIMED("promlaser"),
            TIMED("monitor"),
            TIMED("niedostoswiet"),
            TIMED("nadmieroswiet"),
            TIMED("mikrokgoracy"),
            TIMED("mikrokzimny"),
            TIMED("zmiennewar"),
            TIMED("cisnienie"),
            TIMED("promwidz"),
            SUBSTANCE("pyl1"),
            SUBSTANCE("pyl2"),
            SUBSTANCE("pyl3"),
            SUBSTANCE("czynnchem1"),
            SUBSTANCE("czynnchem2"),
            SUBSTANCE("czynnchem3"),
            SUBSTANCE("czynnchem4"),
            SUBSTANCE("czynnchem5"),
            SUBSTANCE("czynnchem6"),
            MEASURED("wzwb"),
            MEASURED("wzwc"),
            MEASURED("hiv"),
            MEASURED("brucella"),
            MEASURED("grzyby"),
            MEASURED("innebio"),
            MEASURED("gruzlica"),
            MEASURED("kzm"),
            MEASURED("Borrelia"),
            MEASURED("maszyny_pojazdy"),
            MEASURED("kierowanie_pojazdy"),
            MEASURED("inne_niebezpieczne"),
            MEASURED("inne_uciazliwe"),
            MEASURED("nie_wystepuja"),
            LICENSED("kierowpojazdkat"),
            LICENSED("kierpojuprz"),
            LICENSED("kiersam"),
            DESCRIBED("sprawnosc"),
            DESCRIBED("zmianowa"),
            DESCRIBED("fizyczna"),
            DESCRIBED("innyniebezp1"),
            DESCRIBED("innyniebezp2"),
            DESCRIBED("innyniebezp3"),
            DESCRIBED("innyniebezp4"),
            DESCRIBED("innyniebezp5"),
            DESCRIBED("innyniebezp6"),
            OCCURS("czynnpsychosp"),
            OCCURS("dopinf"),
            OCCURS("standec"),
            OCCURS("narazenie"),
            OCCURS("monotonia"),
            OCCURS("wozekwidlowy"),
            OCCURS("sprzetbudow"),
            OCCURS("uprzzaswprac"),
            OCCURS("uprzzaswkomun"),
            OCCURS("kiersamzaswprac"),
            OCCURS("kiersamzaswkomun"),
            OCCURS("pracazbronia"),
            OCCURS("wysokoscdo3m"),
            OCCURS("wysokoscpow3m"),
            OCCURS("wysokoscmaszty"),
            OCCURS("wykopy"),
            OCCURS("wykopydo3m"),
            OCCURS("wykopypow3m"),
            OCCURS("wymuszpoz"),
            OCCURS("sluchawki"),
            OCCURS("monotyp"),
            OCCURS("wysglosowy"),
            OCCURS("organizacja"),
            DESCRIBED("wysokosc"),
        },
};

// The tables have internal linkage and other source files can't name them, so this object is what
// hands them on.
const Registration examinationTables{examinationKinds, examinationSets};

} // namespace tables
