/*
 * Describes the registers kept beside an employee's main row: education, military service, private
 * cars, medical examinations and safety training. Each table refers to the employee through
 * X_IPracownik, and the index on that column sets how many rows one employee may have. It is
 * unique for education and military service, which hold a single row, and not unique for the other
 * three, which collect rows over time. The code lists above the tables give the texts for numeric
 * columns, and the Registration at the end passes all five tables on.
 */
#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

// The numbers 11 to 50 are part of the text and not the stored codes. The entries give no code of
// their own, unlike those of academicDegrees, so only their order tells them apart: "31 - średnie
// zawodowe techniczne" is simply the fourth entry. Inserting or moving an entry can therefore
// change what existing rows mean.
constexpr List<Code> educationLevels = {
    u"11 - niepełne podstawowe",         u"12 - podstawowe ukończone",     u"20 - zasadnicze zawodowe",
    u"31 - średnie zawodowe techniczne", u"32 - średnie ogólnokształcące", u"40 - policealne",
    u"50 - wyższe (w tym licencjat)",
};

// The number in front of each text is what a row stores, and the order of the entries is
// independent of it. A stored 10 means "prof.dr hab.", although that is the sixth entry. The
// numbers 0 to 13 are each used once, so another degree needs a new one, such as 14, and can still
// be placed where it reads best. They give no ranking either: 13 is "lic." while 2 is "dr", so
// comparing them with less-than says nothing about the higher degree.
constexpr List<Code> academicDegrees = {{0, u"brak"},
                                        {1, u"mgr"},
                                        {2, u"dr"},
                                        {11, u"dr hab."},
                                        {3, u"prof."},
                                        {10, u"prof.dr hab."},
                                        {12, u"prof.zwyczajny"},
                                        {13, u"lic."},
                                        {7, u"inż."},
                                        {8, u"mgr inż."},
                                        {9, u"dr inż."},
                                        {4, u"lek.wet."},
                                        {5, u"lek.med."},
                                        {6, u"dr nauk med."}};

// There is no key of its own (hasKey is false), so a row is identified by its employee, and the
// unique index allows one row for each. Code that saves education must update the existing row
// where there is one, since a second insert for the same X_IPracownik would break the index. Only
// one school and one degree fit in the row, while courses and other skills are free text in memos.
constexpr Table education = {
    .name = u"Wyksztal",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Wyksztalcenie",
             .type = Type::smallint,
             .label = u"Wykształcenie",
             .codes = educationLevels},
            {.name = u"Nazwa_szkoly", .size = 60, .label = u"Nazwa szkoły"},
            {.name = u"Ilosc_lat_szkoly", .type = Type::smallint, .label = u"Ilość lat szkoły"},
            {.name = u"Data_ukonczenia_szkoly", .type = Type::date, .label = u"Data ukończenia szkoły"},
            {.name = u"Stopien_naukowy",
             .type = Type::smallint,
             .label = u"Stopień naukowy",
             .codes = academicDegrees},
            {.name = u"Specjalizacja", .type = Type::smallint, .codes = {u"brak", u"I", u"II"}},
            {.name = u"Specjalnosc", .type = Type::boolean},
            {.name = u"Specjalnosc_wyuczona", .size = 30, .label = u"Specjalność wyuczona"},
            {.name = u"X_IZawod", .type = Type::integer},
            {.name = u"Ukonczone_kursy", .type = Type::memo, .label = u"Ukończone kursy"},
            {.name = u"Inne_umiejetnosci", .type = Type::memo, .label = u"Inne umiejętności"},
            {.name = u"Slaba_znajom_jez_obcych", .size = 50, .label = u"Słaba znajom.jęz.obcych"},
            {.name = u"Biegla_znajom_jez_obcyc", .size = 50, .label = u"Biegła znajom.jęz.obcych"},
            {.name = u"Prawo_jazdy", .label = u"Prawo jazdy"},
            {.name = u"Data_wazn_pr_jazdy", .type = Type::date},
            {.name = u"Nr_ZUS_ZLA, Nr_prawa_wyk_zawodu", .size = 10},
            {.name = u"Data_wyd_pr_zaw", .type = Type::date},
            {.name = u"Organ_wyd_pr_zaw", .size = 100},
            {.name = u"Nr_dyplomu", .size = 15},
            {.name = u"Data_otw_spec, Data_uzysk_spec", .type = Type::date},
            {.name = u"Okres_do_urlopu", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

// Follows the same pattern as education: no separate key and at most one row per employee,
// enforced by the unique index. The three states of Stosunek_do_obow_obrony are told apart by
// order alone, so "nieokreślony" has to stay first.
constexpr Table militaryService = {
    .name = u"ObowObr",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Stosunek_do_obow_obrony",
             .type = Type::smallint,
             .label = u"Stosunek do obow.obrony",
             .codes = {u"nieokreślony", u"uregulowany", u"nieuregulowany"}},
            {.name = u"Stopien_wojskowy", .label = u"Stopień wojskowy"},
            {.name = u"Specjalnosc_wojskowa", .label = u"Specjalność wojskowa"},
            {.name = u"Przynaleznosc_wojskowa", .label = u"Przynależność wojskowa"},
            {.name = u"Przydzial_mobilizacyjny", .label = u"Przydział mobilizacyjny"},
            {.name = u"Nr_ksiazeczki_wojskowej", .size = 15, .label = u"Nr książeczki wojskowej"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

// The index is not unique, so an employee may have several cars, and X_IPracownik alone does not
// pick out one row. Nr_rejestracyjny holds at most 8 characters, so a number typed with extra
// spaces may not fit.
constexpr Table privateCars = {
    .name = u"Samochod",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Nr_rejestracyjny", .size = 8},
            {.name = u"Marka"},
            {.name = u"Pojemnosc_skokowa", .type = Type::smallint, .codes = engineClasses},
            {.name = u"Termin_bad_techn", .type = Type::date},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

// Of the dates only the referral, Data_skierow, is required, so a row can be stored before the
// examination has taken place and its result be filled in later. Readers must expect Data_badan
// and Termin_badan to be missing. The codes of Rodzaj are explicit and out of sequence, for
// example 7 between 1 and 2, which lets "Inne" keep code 5 and still come last. Typ and
// Orzeczenie_o_zdolnosci have no explicit codes and depend on their order.
constexpr Table medicalExaminations = {
    .name = u"Badania",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Data_skierow", .type = Type::date, .required = true},
            {.name = u"Data_badan, Termin_badan", .type = Type::date},
            {.name = u"Orzeczenie_wydal", .size = 50},
            {.name = u"Orzeczenie_o_zdolnosci",
             .type = Type::smallint,
             .codes = {u"zdolny do pracy bez przeciwwskazań", u"zdolny do pracy z przeciwwskazaniami",
                       u"niezdolny do pracy"}},
            {.name = u"Przeciwwskazania, Zalecenia", .type = Type::memo},
            {.name = u"Rodzaj",
             .type = Type::smallint,
             .codes = {{0, u"Podstawowe"},
                       {1, u"Psychologiczne"},
                       {7, u"Psychiatryczne"},
                       {2, u"Kierowcy"},
                       {3, u"Sanepid"},
                       {4, u"Wysokościowe"},
                       {6, u"Broń"},
                       {5, u"Inne"}}},
            {.name = u"Typ", .type = Type::smallint, .codes = {u"Wstępne", u"Okresowe", u"Kontrolne"}},
            {.name = u"X_IZestawBadan, X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

// Two columns are easy to confuse. The one labelled "Typ kursu" is Rodzaj_kursu, a smallint with
// three fixed codes, while Typ_kursu is a separate integer without a code list. Data_kursu is
// required, but Termin_kursu is not, so code that looks for training falling due has to cope with
// rows that have no such date.
constexpr Table safetyTraining = {
    .name = u"KURSYBHP",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Data_kursu", .type = Type::date, .required = true, .label = u"Data kursu"},
            {.name = u"Termin_kursu", .type = Type::date},
            // Basic training is no longer offered, but older rows still hold it.
            {.name = u"Rodzaj_kursu",
             .type = Type::smallint,
             .label = u"Typ kursu",
             .codes = {{0, u"szkolenie wstępne"}, {2, u"szkolenie okresowe"}, {1, u"szkolenie podstawowe"}}},
            {.name = u"Typ_kursu", .type = Type::integer, .label = u"@Typ_kursu"},
            {.name = u"Instr_stan_od, Instr_stan_do", .type = Type::date},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

// A table declared above but left out of this list would compile all the same and simply not be
// passed on.
const Registration employeeRegisterTables{education, militaryService, privateCars, medicalExaminations,
                                          safetyTraining};

} // namespace tables
