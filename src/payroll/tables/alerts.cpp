#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> daysOfMonth = {u"1",  u"2",  u"3",  u"4",  u"5",  u"6",  u"7",  u"8",
                                    u"9",  u"10", u"11", u"12", u"13", u"14", u"15", u"16",
                                    u"17", u"18", u"19", u"20", u"21", u"22", u"23", u"24",
                                    u"25", u"26", u"27", u"28", u"29", u"30", u"31"};

constexpr List<Code> daysOfWeek = {u"poniedziałek", u"wtorek", u"środa",    u"czwartek",
                                   u"piątek",       u"sobota", u"niedziela"};

constexpr Table alerts = {
    .name = u"PRACALERTS",
    .columns =
        {
            {.name = u"TABLENAME", .size = 30, .label = u"Nazwa tabeli"},
            {.name = u"FIELDNAME", .size = 35, .label = u"Nazwa pola"},
            {.name = u"SORTFIELD", .size = 35, .label = u"Pole sortujące"},
            {.name = u"FILTER", .size = 255, .label = u"Filtr"},
            {.name = u"TYPE", .type = Type::smallint, .label = u"Typ", .codes = {u"Termin", u"Inne ..."}},
            {.name = u"WHENCHECK",
             .type = Type::integer,
             .label = u"Jak często",
             .codes = {u"Codziennie", u"Raz w tygodniu", u"Raz w miesiącu"}},
            {.name = u"HOWALERT", .type = Type::smallint, .codes = {u"Przy uruchomieniu", u"Inne ..."}},
            {.name = u"WHENALERT", .type = Type::smallint},
            {.name = u"ALERTDAYMONTH", .type = Type::smallint, .label = u"Dz.m-ca", .codes = daysOfMonth},
            {.name = u"ALERTDAYWEEK", .type = Type::smallint, .label = u"Dz.tyg.", .codes = daysOfWeek},
            {.name = u"SENDMAILTO", .size = 255, .label = u"Adres e-mail"},
            {.name = u"ACTIVE", .type = Type::boolean, .label = u"Aktywne"},
            {.name = u"QUERY", .type = Type::memo},
            {.name = u"LASTCHECKDATE", .type = Type::date},
            {.name = u"KOMUNIKAT", .size = 255, .label = u"Komunikat"},
            {.name = u"X_JODDZIALOD, X_JODDZIALDO, X_JDZIALOD, X_JDZIALDO", .type = Type::integer},
            {.name = u"X_JZESPOLOD, X_JZESPOLDO, X_IGRUPA", .type = Type::integer},
            {.name = u"ZATRONLY", .type = Type::boolean},
            {.name = u"AKTYWNY", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"DURATION", .type = Type::integer},
        },
};

constexpr Table alertRights = {
    .name = u"UPRALERTS",
    .columns =
        {
            {.name = u"X_I_ZEST, X_I_GRUPY", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_X_I_ZEST", .columns = u"X_I_ZEST"}},
};

constexpr Table alertResults = {
    .name = u"ALERTRESULTS",
    .columns =
        {
            {.name = u"X_IPrac, X_IZatr, X_IAlert, X_IUser", .type = Type::integer},
            {.name = u"Termin", .type = Type::date},
            {.name = u"Diff", .type = Type::integer, .label = u"Różnica"},
            {.name = u"X_JOddzial, X_JDzial, X_JZespol, X_IGrupa, X_IOddzial", .type = Type::integer},
            {.name = u"X_IDzial, X_IZespol", .type = Type::integer},
        },
};

const Registration alertTables{alerts, alertRights, alertResults};

} // namespace tables
