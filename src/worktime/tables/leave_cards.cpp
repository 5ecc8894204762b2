#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> leaveKinds = {
    {0, u"urlop wypoczynkowy"},    {5, u"urlop wyp.na żądanie"},       {6, u"ekwiwalent za url.wypocz."},
    {1, u"urlop okolicznościowy"}, {2, u"urlop-opieka nad dzieckiem"}, {7, u"urlop szkoleniowy"},
    {3, u"urlop dodatkowy"},       {10, u"urlop rehabilitacyjny"},     {8, u"ekwiwalent za url.dod."},
    {4, u"nieobecność płatna"},    {9, u"nieobecność płatna(uw)"},     {11, u"nieobecność płatna(ekw)"},
};

// A row is either a limit (L), which holds from OD on, or a leave from OD to DO.
constexpr Table leaveCard = {
    .name = u"KART_URL",
    .columns =
        {
            {.name = u"X_I_HISTORII", .type = Type::integer, .label = u"@IHistoria"},
            {.name = u"KOREKTA", .type = Type::boolean, .label = u"Korekta"},
            {.name = u"R_DNIA", .type = Type::smallint, .label = u"Rodzaj nieobecności", .codes = leaveKinds},
            {.name = u"OD", .type = Type::date, .label = u"Od"},
            {.name = u"DO", .type = Type::date, .label = u"Do"},
            {.name = u"LIMIT", .type = Type::integer, .label = u"@Limit"},
            {.name = u"WYPL_NA_KOL_L", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
            {.name = u"WYPL_ZA_DNI", .type = Type::integer, .label = u"Wypł.za dni", .tag = claimMark},
            {.name = u"POZOSTALO", .type = Type::integer, .label = u"@Pozostało"},
            {.name = u"L", .type = Type::boolean},
            {.name = u"X_I_POZ_LISTY", .type = Type::integer, .label = u"@IPozycjaListy", .tag = claimMark},
            {.name = u"NR_LISTY_P", .size = 30, .label = u"@Nr listy płac", .tag = claimMark},
            {.name = u"IL_DNI", .type = Type::integer, .label = u"@Ilość dni"},
            {.name = u"X_I_LISTY", .type = Type::integer, .label = u"@ILista", .tag = claimMark},
            {.name = u"POZ_L", .type = Type::integer, .label = u"@Poz.listy", .tag = claimMark},
            {.name = u"DATA_WYPL", .type = Type::date, .label = u"@Data wypłaty", .tag = claimMark},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"WYJ", .type = Type::memo, .label = u"@Wyjaśnienia"},
            {.name = u"EKWIWALENT", .type = Type::boolean, .label = u"@Ekwiwalent"},
            // Minutes, which people read as days and hours.
            {.name = u"IL_GODZ", .type = Type::integer, .label = u"Ilość dni"},
            {.name = u"LIMIT_GODZ", .type = Type::integer, .label = u"Limit dni"},
            {.name = u"POZOSTALO_GODZ", .type = Type::integer, .label = u"Pozostało dni"},
            {.name = u"WYPL_ZA_GODZ", .type = Type::integer, .label = u"@Wypł.za.godz.", .tag = claimMark},
            {.name = u"STATUS",
             .type = Type::smallint,
             .defaultValue = u"0",
             .label = u"Status",
             .codes = approvalStates},
            {.name = u"OPIS", .size = 50, .label = u"Opis"},
            {.name = u"KOR_POZOST_GODZ", .type = Type::integer, .label = u"@Kor.pozost.godz."},
            {.name = u"KOR_POZOST", .type = Type::boolean, .label = u"@Kor.pozostało"},
            {.name = u"MOD", .type = Type::real, .label = u"Modulo"},
            {.name = u"KWOTA", .type = Type::currency, .label = u"Kwota wynagr."},
            {.name = u"KONTYNUACJA", .type = Type::boolean, .label = u"K"},
            {.name = u"SR_GODZ", .type = Type::currency, .label = u"Śr.godz."},
            {.name = u"KOR", .type = Type::boolean, .label = u"Kor.średniej"},
            {.name = u"WYPL_NM", .type = Type::boolean, .label = u"@Wypł.nast.mies."},
            {.name = u"R_DOD",
             .type = Type::smallint,
             .label = u"Rodzaj url.dodatkowego",
             .codes = {u"", u"dla niepełnosprawnych", u"dla weteranów", u"inny"}},
            {.name = u"Zatwierdzil_wniosek", .size = 50, .label = u"Zatwierdził wniosek"},
            // Not L: it sorts a limit before the leave of the same day.
            {.name = u"X_L", .type = Type::boolean},
            {.name = u"ANULUJ", .type = Type::boolean, .label = u"@Anuluj urlop"},
            {.name = u"Data_zatw", .type = Type::dateTime, .label = u"Data zatwierdzenia"},
            {.name = u"X_IZastepca", .type = Type::integer},
            {.name = u"Status2", .type = Type::smallint, .label = u"S"},
            {.name = u"Z", .type = Type::boolean},
            {.name = u"Warning", .size = 255, .label = u"@Warning"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_POZ_LISTY"},
                {.name = u"IX_2", .columns = u"X_I_HISTORII;OD;DO"},
                {.name = u"IX_3", .columns = u"X_IZastepca"}},
};

// Work that needs IlPrac of its people present, so that not all of them get leave at once. The key is no
// identity, as they are stored while the process is still being entered.
constexpr Table criticalProcesses = {
    .name = u"PROCESKRYT",
    .columns =
        {
            {.name = u"X_I, X_J", .type = Type::integer},
            {.name = u"Nazwa", .size = 50},
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"IlPrac", .type = Type::integer},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"IlPracProces", .type = Type::integer},
        },
};

constexpr Table criticalProcessStaff = {
    .name = u"PROCESKRYTPRAC",
    .columns =
        {
            {.name = u"X_I_Proces, X_I_Pracownik, X_I_Zatr, X_J", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_Proces"}},
};

const Registration leaveTables{leaveCard, criticalProcesses, criticalProcessStaff};

} // namespace tables
