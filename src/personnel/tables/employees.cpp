/*
 * Describes the main table of employees and the table of candidates for a post. Both hold the name
 * as encrypted columns, but their keys are separate series, so the related tables they share tell
 * them apart by sign: the rows of candidate 17 stand under -17 and cannot meet those of employee
 * 17. An employee's row also carries flags for each kind of contract and date spans beside them,
 * so that a list of employees can be read from this one table. Since rows stay after deletion, a
 * query for current staff has to leave out those with Skasowany set.
 */
#include "tables/description/table_data.h"

namespace tables {

// An employee is never deleted, only marked Skasowany: pay lists and documents go on naming the row.
constexpr Table employees = {
    .name = u"PRACOWNK",
    .columns =
        {
            {.name = u"X_P", .type = Type::integer},
            {.name = u"Imie", .required = true, .label = u"Imię", .encrypted = true},
            {.name = u"Nazwisko", .size = 50, .required = true, .encrypted = true},
            {.name = u"Identyfikator", .size = 30},
            {.name = u"Umowa_o_prace", .type = Type::boolean, .label = u"Umowa o pracę"},
            {.name = u"Umowa_zlecenie", .type = Type::boolean, .label = u"Umowa zlecenia"},
            {.name = u"Umowa_o_dzielo", .type = Type::boolean, .label = u"Umowa o dzieło"},
            {.name = u"Umowa_org_stanowiace", .type = Type::boolean, .label = u"Umowa org.stanowiące"},
            {.name = u"Umowa_o_prakt_abs", .type = Type::boolean, .label = u"Umowa o prakt.absolw."},
            {.name = u"Umowa_wspolpracy", .type = Type::boolean},
            {.name = u"Data_zatrudnienia", .type = Type::date, .label = u"Data zatr."},
            {.name = u"Data_zwolnienia", .type = Type::date, .label = u"Data zwol."},
            // Spans of the civil contracts (Z) and of the cooperation agreements (B).
            {.name = u"ZOd, ZDo, BOd, BDo", .type = Type::date},
            {.name = u"X_IDzial", .type = Type::integer, .label = u"X_IDział"},
            {.name = u"X_JDzial", .type = Type::integer, .label = u"X_JDział"},
            {.name = u"X_IOddzial, X_JOddzial, X_IZespol, X_JZespol", .type = Type::integer},
            {.name = u"X_IJednostka, X_JJednostka", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_IStanowisko, X_JStanowisko", .type = Type::integer},
            {.name = u"X_IPracodawcy, X_JPracodawcy", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_IGrupa, X_IKalendarz", .type = Type::integer},
            {.name = u"NrKartyRCP", .size = 30, .label = u"Nr karty RCP"},
            {.name = u"X_IPrzelozony", .type = Type::integer},
            {.name = u"X_AktZRecCount", .type = Type::integer, .label = u"Ilość zatr."},
            {.name = u"Zwolniony", .type = Type::boolean},
            {.name = u"X_Aktywny", .type = Type::integer},
            {.name = u"N#", .size = 10, .count = 8},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Data_Od, Data_Do", .type = Type::date},
            {.name = u"X_Nr, X_IRejestr", .type = Type::integer},
            {.name = u"X_Uklad"},
            {.name = u"Skasowany", .type = Type::boolean},
            {.name = u"Login"},
            {.name = u"Password", .tag = 32},
            {.name = u"Shared", .type = Type::boolean},
            {.name = u"LDAP", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"X_FirstLogin", .type = Type::boolean},
            {.name = u"X_LastPassDate", .type = Type::date},
        },
    // For the checks of each post.
    .indexes = {{.name = u"IX_Nazwisko", .columns = u"Nazwisko;Imie"},
                {.name = u"IX_Identyfikator", .columns = u"Identyfikator"},
                {.name = u"IX_Login", .columns = u"Login"},
                {.name = u"IX_Nr", .columns = u"X_IRejestr;X_Nr"}},
};

// Personal data and addresses of a candidate stand in the tables of employees, under the negated X_I.
constexpr Table candidates = {
    .name = u"REKRUT",
    .columns =
        {
            {.name = u"X_I, X_P", .type = Type::integer},
            {.name = u"Nazwisko", .size = 50, .required = true, .encrypted = true},
            {.name = u"Imie", .required = true, .label = u"Imię", .encrypted = true},
            {.name = u"Identyfikator", .size = 10},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"X_IStanowisko", .type = Type::integer},
            {.name = u"Data_zgloszenia", .type = Type::date, .label = u"Data zgłoszenia"},
            {.name = u"Status", .type = Type::smallint, .codes = {u"Rekrutacja", u"Przyjęty", u"Odrzucony"}},
            {.name = u"Etap", .type = Type::smallint, .codes = {u"I", u"II", u"III", u"IV", u"V"}},
            {.name = u"Ocena", .type = Type::real, .label = u"Ocena na stanowisko"},
            {.name = u"OcenaDod", .type = Type::real, .label = u"Ocena dodatkowa"},
            {.name = u"Password", .tag = 32},
            {.name = u"Data_zamk", .type = Type::date, .label = u"Data zamknięcia"},
            {.name = u"Zgoda_przetw_danych_rekr",
             .type = Type::boolean,
             .label = u"Zgoda na przetw.danych.rekr."},
        },
};

// Passes on both tables, which differ in ways that matter when data moves between them.
// Identyfikator holds 30 characters for an employee but only 10 for a candidate, so a candidate's
// value fits an employee's row while the reverse may not. Candidates declares X_I itself as a
// plain integer and has neither a Skasowany column nor indexes. None of the indexes on employees
// is unique, so the database accepts a repeated Login or Identyfikator and the checks have to find
// it. IX_Nr begins with X_IRejestr, so it helps a search within one register and not one by X_Nr
// alone.
const Registration employeeTables{employees, candidates};

} // namespace tables
