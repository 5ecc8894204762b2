/*
 * Describes the library of qualifications with its kinds and sets, and the tables that use it:
 * what positions require, assessments of employees and stages of recruitment. Assessments and
 * stages are built alike, from a head row and grade rows that name the head and a qualification.
 * The head's key has to be chosen before anything is written, because the grades go in first. The
 * priority columns of sets, positions and grades share the codes of ranks, so a number means the
 * same in all of them.
 */
#include "hr/tables/hr_codes.h"

namespace tables {

// Zakres_od and Zakres_do are whole numbers, while Ocena_odn is real and can hold a fraction such
// as 3.5. The ends of the priority range default to 0; those of the grade range have no default,
// so readers have to expect them empty.
constexpr Table qualifications = {
    .name = u"KWALIFIKACJE",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"NAZWA", .size = 100},
            {.name = u"OPIS", .type = Type::memo},
            {.name = u"X_IRodzaj", .type = Type::integer},
            {.name = u"Zakres_od", .type = Type::smallint, .label = u"Zakr.oceny od"},
            {.name = u"Zakres_do", .type = Type::smallint, .label = u"Zakr.oceny do"},
            {.name = u"Ocena_odn", .type = Type::real, .label = u"Ocena odniesienia"},
            {.name = u"OpisStr", .size = 255},
            {.name = u"Zakr_prior_od",
             .type = Type::smallint,
             .defaultValue = u"0",
             .label = u"Zakr.prior.od"},
            {.name = u"Zakr_prior_do",
             .type = Type::smallint,
             .defaultValue = u"0",
             .label = u"Zakr.prior.do"},
        },
};

constexpr Table qualificationKinds = {
    .name = u"KWAL_RODZ",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .type = Type::memo},
        },
};

// A set is just a name and a description here. Its contents are rows of qualificationsOfSets,
// found by X_IZestawu through the index there.
constexpr Table qualificationSets = {
    .name = u"KWAL_ZEST",
    .columns =
        {
            {.name = u"Nazwa", .size = 50},
            {.name = u"Opis", .type = Type::memo},
        },
};

// Priorytet defaults to 0, the first entry of ranks, whereas PRIORYTET in
// qualificationsOfPositions has no default. Code that fills a position from a set therefore has to
// pass the priority on explicitly.
constexpr Table qualificationsOfSets = {
    .name = u"KWAL_ZEST_KW",
    .columns =
        {
            {.name = u"X_IZestawu, X_IKwalifikacji", .type = Type::integer},
            {.name = u"Priorytet", .type = Type::smallint, .defaultValue = u"0", .codes = ranks},
        },
    .indexes = {{.name = u"IX_X_IZestawu", .columns = u"X_IZestawu"}},
};

// X_#E with a count of 5 stands for five flags, as many as Etap in recruitmentStages has codes, so
// a sixth stage would need both enlarged. These flags and X_OC default to 1: a newly linked
// qualification is graded in every stage and in assessments until a flag is cleared.
constexpr Table qualificationsOfPositions = {
    .name = u"ST_KWAL",
    .columns =
        {
            {.name = u"X_I_STANOWISKA, X_I_KWAL", .type = Type::integer},
            {.name = u"PRIORYTET", .type = Type::smallint, .codes = ranks},
            // Graded in that stage of a recruitment, and in assessments.
            {.name = u"X_#E", .type = Type::boolean, .defaultValue = u"1", .count = 5},
            {.name = u"X_OC", .type = Type::boolean, .defaultValue = u"1"},
        },
    .indexes = {{.name = u"IX_X_I_STANOWISKA", .columns = u"X_I_STANOWISKA"}},
};

// X_I is no identity: the grades are stored before their assessment and need its key.
constexpr Table assessments = {
    .name = u"OCENA",
    .columns =
        {
            {.name = u"X_I, X_IPracownika", .type = Type::integer},
            {.name = u"Data", .type = Type::date},
            {.name = u"Wsp", .type = Type::real, .label = u"Współczynnik"},
            {.name = u"Uwagi", .type = Type::memo},
            // Results are texts because they are stored scrambled.
            {.name = u"OcenaPrzel", .size = 50, .label = u"Ocena stan.przeł."},
            {.name = u"OcenaPrzelDod", .size = 50, .label = u"Ocena dod.przeł."},
            {.name = u"OcenaPrac", .size = 50, .label = u"Ocena stan.prac."},
            {.name = u"OcenaPracDod", .size = 50, .label = u"Ocena dod.prac."},
            {.name = u"OcenaOdnPrzel", .type = Type::real, .label = u"Ocena odn.stan.przeł."},
            {.name = u"OcenaOdnPrzelDod", .type = Type::real, .label = u"Ocena odn.dod.przeł."},
            {.name = u"OcenaOdnPrac", .type = Type::real, .label = u"Ocena odn.stan.prac."},
            {.name = u"OcenaOdnPracDod", .type = Type::real, .label = u"Ocena odn.dod.prac."},
            {.name = u"OcenaPrzelProc", .size = 50, .label = u"Ocena proc.stan.przeł."},
            {.name = u"OcenaPrzelDodProc", .size = 50, .label = u"Ocena proc.dod.przeł."},
            {.name = u"OcenaPracProc", .size = 50, .label = u"Ocena proc.stan.prac."},
            {.name = u"OcenaPracDodProc", .size = 50, .label = u"Ocena proc.dod.prac."},
            {.name = u"SumOcenaPrzel", .size = 50, .label = u"Sum.ocena.przeł."},
            {.name = u"SumOcenaOdnPrzel", .type = Type::real, .label = u"Sum.ocena.odn.przeł."},
            {.name = u"SumOcenaPrzelProc", .size = 50, .label = u"Sum.ocena.proc.przeł."},
            {.name = u"SumOcenaPrac", .size = 50, .label = u"Sum.ocena.prac."},
            {.name = u"SumOcenaOdnPrac", .type = Type::real, .label = u"Sum.ocena.odn.prac."},
            {.name = u"SumOcenaPracProc", .size = 50, .label = u"Sum.ocena.proc.prac."},
        },
    .indexes = {{.name = u"IX_X_IPracownika", .columns = u"X_IPracownika"}},
};

// Reading a grade takes two steps in this order: unscramble the text, then subtract one. A grade
// of 0 goes in as 1 and a grade of 7 as 8. Since the column holds scrambled text, a query can't
// usefully sum it or sort by it, and that work falls to the program. OCENA in recruitmentGrades is
// a plain number from 0 to 10, so values can't be moved between the two tables as they stand.
constexpr Table assessmentGrades = {
    .name = u"OCENAKWAL",
    .columns =
        {
            {.name = u"X_IOceny, X_IKwalifikacji", .type = Type::integer},
            {.name = u"Priorytet", .type = Type::smallint, .codes = ranks},
            // The grade plus one, scrambled.
            {.name = u"Ocena", .size = 50},
            {.name = u"Stanowisko, Przelozony", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_X_IOceny", .columns = u"X_IOceny"}},
};

// X_I is no identity: the grades are stored before their stage and need its key.
constexpr Table recruitmentStages = {
    .name = u"REKRETAP",
    .columns =
        {
            {.name = u"X_I, X_I_REKRUT, X_P", .type = Type::integer},
            {.name = u"Etap", .type = Type::smallint, .codes = {u"I", u"II", u"III", u"IV", u"V"}},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Ocena", .type = Type::real, .label = u"Ocena na stanowisko"},
            {.name = u"OcenaDod", .type = Type::real, .label = u"Ocena dod."},
            {.name = u"X_IProwadzacy#", .type = Type::integer, .count = 2},
            {.name = u"Status",
             .type = Type::smallint,
             .codes = {u"W trakcie", u"Zakwalifikowany do nast.etapu", u"Odrzucony"}},
            {.name = u"Data_rozp", .type = Type::date, .label = u"Data rozp."},
            {.name = u"Data_zak", .type = Type::date, .label = u"Data zak."},
        },
    .indexes = {{.name = u"IX_X_I_REKRUT", .columns = u"X_I_REKRUT"}},
};

// X_I_REKRUT names the stage here, not the recruitment.
constexpr Table recruitmentGrades = {
    .name = u"REKRKWAL",
    .columns =
        {
            {.name = u"X_I_REKRUT, X_I_KWAL", .type = Type::integer},
            {.name = u"PRIORYTET", .type = Type::smallint, .codes = ranks},
            {.name = u"OCENA",
             .type = Type::smallint,
             .codes = {u"0", u"1", u"2", u"3", u"4", u"5", u"6", u"7", u"8", u"9", u"10"}},
            {.name = u"STANOWISKO", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_X_I_REKRUT", .columns = u"X_I_REKRUT"}},
};

// Of these tables, assessments and recruitmentStages declare X_I among their own columns. Code
// that inserts into either has to supply the key itself.
const Registration qualificationTables{qualifications,       qualificationKinds,        qualificationSets,
                                       qualificationsOfSets, qualificationsOfPositions, assessments,
                                       assessmentGrades,     recruitmentStages,         recruitmentGrades};

} // namespace tables
