#include "tables/description/table_data.h"

namespace tables {

// The key is no identity, as the first year of a calendar is stored before the calendar. A new employment
// takes the first calendar, so every company begins with one; its years are made when a card first needs
// them.
constexpr Table calendars = {
    .name = u"KALENDAR",
    .columns =
        {
            {.name = u"X_I, X_P", .type = Type::integer},
            {.name = u"NAZWA", .size = 30, .label = u"Nazwa"},
            {.name = u"ETAT", .type = Type::boolean, .label = u"Wylicz ngp z etatu"},
            {.name = u"DZIEN", .type = Type::real, .label = u"Godz/dzień"},
            {.name = u"WSP", .type = Type::real, .label = u"Wsp.ekwiwalentu"},
            {.name = u"DlOkrRozlicz", .type = Type::smallint, .label = u"Dł.okr.rozl."},
            {.name = u"DobowaNormaCzPr", .type = Type::real, .label = u"Dob.norm.cz.pr."},
            {.name = u"TygodniowaNormaCzPr", .type = Type::real, .label = u"Tyg.norm.cz.pr."},
            {.name = u"TygNormaNadg", .type = Type::real, .label = u"Tyg.norm.nadg."},
            {.name = u"PierwszyOkrRozl", .type = Type::date},
            {.name = u"PERIOD", .type = Type::smallint, .label = u"Okr.powt."},
            {.name = u"NadgodzinyRok", .type = Type::integer, .label = u"Nadgodziny/rok"},
            {.name = u"Dynamiczny", .type = Type::boolean},
            {.name = u"X_J", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint},
            {.name = u"Nadg100P", .type = Type::boolean, .label = u"Nadg.100% w dni pracy"},
            {.name = u"Nadg2003", .type = Type::boolean, .label = u"Pierw.2 nadg.50%"},
            {.name = u"Nadg100", .type = Type::boolean, .label = u"Nadg.100% w dni wolne"},
            {.name = u"Nadg100D", .type = Type::boolean, .label = u"Nadg.pow.normy dob.50%"},
            {.name = u"NadgPD", .type = Type::boolean, .label = u"Nadg.pow.norm.dob."},
            {.name = u"Indywidualne", .type = Type::boolean},
            {.name = u"SystemCzasuPracy",
             .type = Type::smallint,
             .label = u"System czasu pracy",
             .codes = {u"podstawowy", u"równoważny", u"ruch ciągły", u"przerywany", u"zadaniowy",
                       u"skrócony tydzień", u"weekendowy"}},
            {.name = u"NadgKod", .type = Type::boolean, .label = u"Nadg.w okr.rozl."},
            {.name = u"LDZIEN", .type = Type::real, .label = u"Ngp"},
            {.name = u"Gnpp100, Tacho, NadgPDW, Aktywny, DOBA_PRAC, NadgPDR, First50", .type = Type::boolean},
            {.name = u"OKRES_ROZL", .type = Type::boolean},
        },
    .firstRows = {{{u"X_I", u"1"},
                   {u"X_J", u"1"},
                   {u"NAZWA", u"'Główny'"},
                   {u"ETAT", u"1"},
                   {u"DZIEN", u"8"},
                   {u"LDZIEN", u"8"},
                   {u"DobowaNormaCzPr", u"8"},
                   {u"TygodniowaNormaCzPr", u"40"},
                   {u"TygNormaNadg", u"8"},
                   {u"DlOkrRozlicz", u"1"},
                   {u"PierwszyOkrRozl", u"'2000-01-01'"}, // the same in every order of dates
                   {u"PERIOD", u"7"},
                   {u"NadgodzinyRok", u"150"},
                   {u"Rodzaj", u"1"},
                   {u"Aktywny", u"1"},
                   {u"DOBA_PRAC", u"1"},
                   {u"OKRES_ROZL", u"1"}}},
};

constexpr Table calendarYears = {
    .name = u"LATA_KAL",
    .columns =
        {
            {.name = u"X_I_KALENDARZA, ROK", .type = Type::integer},
            // Two bytes a day: 0 day off, 9999 holiday, else the minutes of a working day.
            {.name = u"STYCZEN", .type = Type::bytes, .size = 62},
            {.name = u"LUTY", .type = Type::bytes, .size = 58},
            {.name = u"MARZEC", .type = Type::bytes, .size = 62},
            {.name = u"KWIECIEN", .type = Type::bytes, .size = 60},
            {.name = u"MAJ", .type = Type::bytes, .size = 62},
            {.name = u"CZERWIEC", .type = Type::bytes, .size = 60},
            {.name = u"LIPIEC, SIERPIEN", .type = Type::bytes, .size = 62},
            {.name = u"WRZESIEN", .type = Type::bytes, .size = 60},
            {.name = u"PAZDZIERNIK", .type = Type::bytes, .size = 62},
            {.name = u"LISTOPAD", .type = Type::bytes, .size = 60},
            {.name = u"GRUDZIEN", .type = Type::bytes, .size = 62},
            {.name = u"WSP", .type = Type::real, .label = u"Wsp.ekwiwalentu"},
            {.name = u"GNOD, GNDO, GSWOD, GSWDO, DOBAOD", .type = Type::time},
            {.name = u"Czas_letni, Czas_zimowy", .type = Type::dateTime},
            {.name = u"GNOMWE", .type = Type::time},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KALENDARZA;ROK"}},
};

constexpr Table calendarRosters = {
    .name = u"Grafik_Kal",
    .columns =
        {
            {.name = u"X_I_KALENDARZA", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_KALENDARZA", .columns = u"X_I_KALENDARZA"}},
};

const Registration calendarTables{calendars, calendarYears, calendarRosters};

} // namespace tables
