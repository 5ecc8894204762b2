#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

// All levels in one table, told apart by Strukt: 1 branch, 0 or null department, -1 team, -2 unit.
constexpr Table organisationUnits = {
    .name = u"Dzial",
    .columns =
        {
            {.name = u"X_J, X_P", .type = Type::integer},
            {.name = u"Nazwa", .size = 80},
            {.name = u"Strukt", .type = Type::integer},
            {.name = u"Aktywny", .type = Type::boolean},
            {.name = u"Subkonto"},
            {.name = u"Ilosc_etatow", .type = Type::real, .label = u"Ilość etatów"},
            {.name = u"Ilosc_vacatow", .type = Type::real, .label = u"Ilość wakatów"},
            {.name = u"fund_osobowy", .type = Type::currency, .label = u"Fund.osobowy"},
            {.name = u"fund_staz", .type = Type::currency},
            {.name = u"fund_bezosobowy", .type = Type::currency, .label = u"Fund.bezosobowy"},
            {.name = u"X_IPracownika", .type = Type::integer},
            // Work-time options, named as the firm's. They count only with Indywidualne.
            {.name = u"Indywidualne, ECP, ECPN, NadgOdprac, DelToKP, SGK, KPI, KPD", .type = Type::boolean},
            {.name = u"K1D, RemoteRCP, KFECP, DelGPIns, DelGPDel, OdpracNom, KPW", .type = Type::boolean},
            {.name = u"DelECP", .type = Type::boolean},
            {.name = u"RWP", .type = Type::boolean, .defaultValue = u"1"},
            {.name = u"LNPOB, O2NS, PZToKP", .type = Type::boolean},
            // Address, and the unit as an employer in documents.
            {.name = u"Gmina", .size = 30},
            {.name = u"Ulica", .size = 40},
            {.name = u"Nr_domu", .size = 5, .label = u"Nr domu"},
            {.name = u"Nr_lokalu", .size = 5, .label = u"Nr lokalu"},
            {.name = u"Kod_pocztowy", .size = 6, .label = u"Kod pocztowy"},
            {.name = u"Poczta, Powiat", .size = 30},
            {.name = u"Miejscowosc", .size = 25, .label = u"Miejscowość"},
            {.name = u"Kod_GUS_gminy", .size = 8},
            {.name = u"X_I_Kraj", .type = Type::integer},
            {.name = u"Wojewodztwo", .type = Type::smallint, .codes = voivodeships},
            {.name = u"Telefon, Telex, Fax"},
            {.name = u"Email", .size = 35, .label = u"E-mail"},
            {.name = u"P_Nazwa", .size = 80, .label = u"Nazwa pracodawcy"},
            {.name = u"NIP", .size = 13},
            // Invoicing.
            {.name = u"X_ISkladnik", .type = Type::integer},
            {.name = u"Marza", .type = Type::currency},
            {.name = u"Forma_platnosci",
             .type = Type::smallint,
             .codes = {u"Gotówka", u"Przelew", u"Karta", u"Kompensata"}},
            {.name = u"Termin", .type = Type::smallint},
            {.name = u"Numer_F", .size = 25},
            {.name = u"Wystawil, Odebral", .size = 50},
            {.name = u"Makieta"},
            // Only of branches.
            {.name = u"Imie_os_reprez"},
            {.name = u"Nazwisko_os_reprez", .size = 40},
            {.name = u"Stanowisko_os_reprez", .size = 100},
            {.name = u"Imie_os_PIT"},
            {.name = u"Nazwisko_os_PIT", .size = 40},
            {.name = u"Stanowisko_os_PIT", .size = 100},
            {.name = u"Siedz_Kom_Pojedn", .size = 50, .label = u"Siedz.Kom.Pojedn."},
            {.name = u"Siedz_Sadu_Pracy", .size = 50, .label = u"Siedz.Sądu Pracy"},
            {.name = u"GNOD, GNDO, GSWOD, GSWDO", .type = Type::time},
        },
};

constexpr Table unitAccountSymbols = {
    .name = u"SK_DzialT",
    .columns =
        {
            {.name = u"X_I_Dzial, X_I_SymbKonta", .type = Type::integer},
            {.name = u"Subkonto", .size = 50},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_Dzial"}},
};

// The posts of the units. One whose X_IUmowy is 0 is vacant.
constexpr Table staffingPlan = {
    .name = u"HR_STANOW",
    .columns =
        {
            {.name = u"X_IDzialu, X_IOddzialu", .type = Type::integer},
            {.name = u"X_IOddzialu2", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"X_IZespolu, X_IStanowiska", .type = Type::integer},
            {.name = u"Etat", .type = Type::real},
            {.name = u"F_osobowy, F_stazowy", .type = Type::currency},
            {.name = u"Opis", .size = 50},
            {.name = u"X_IUmowy", .type = Type::integer},
            {.name = u"DataOd, DataDo", .type = Type::date},
            {.name = u"W_Oddziale", .type = Type::integer},
            {.name = u"X_IDzialu2", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"W_Dziale", .type = Type::integer},
            // Older versions marked copies of posts with them; the one-time repair of the plan deletes those
            // rows.
            {.name = u"X_IIDzialu, X_IIZespolu", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IDzialu"},
                {.name = u"IX_X_IOddzialu", .columns = u"X_IOddzialu"},
                {.name = u"IX_X_IZespolu", .columns = u"X_IZespolu"},
                {.name = u"IX_X_IUmowy", .columns = u"X_IUmowy"}},
};

const Registration organisationTables{organisationUnits, unitAccountSymbols, staffingPlan};

} // namespace tables
