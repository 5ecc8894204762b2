#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> foreignerStates = {u"nie", u"karta stałego pobytu", u"karta tymczasowego pobytu",
                                        u"ob.Polski na stałe za granicą", u"rezydent podatkowy"};

constexpr List<Code> foreignDocuments = {
    {1, u"Numer identyfikacyjny TIN"},
    {2, u"Numer ubezpieczeniowy"},
    {3, u"Paszport"},
    {4, u"Urzędowy dokument stwierdzający tożsamość"},
    {8, u"Inny rodzaj identyfikacji podatkowej"},
    {9, u"Inny dokument potwierdzający tożsamość"},
};

constexpr Table personalData = {
    .name = u"PracDane",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Drugie_imie", .label = u"Drugie imię"},
            {.name = u"Nazwisko_rodowe", .size = 50, .label = u"Nazwisko rodowe", .encrypted = true},
            {.name = u"Imie_ojca", .label = u"Imię ojca"},
            {.name = u"Imie_matki", .label = u"Imię matki"},
            {.name = u"Nazwisko_rodowe_matki",
             .size = 50,
             .label = u"Nazwisko rodowe matki",
             .encrypted = true},
            {.name = u"Data_urodzenia", .type = Type::date, .label = u"Data urodzenia"},
            {.name = u"Miejsce_urodzenia", .size = 30, .label = u"Miejsce urodzenia"},
            {.name = u"NIP", .size = 13, .encrypted = true},
            {.name = u"PESEL", .size = 11, .encrypted = true},
            {.name = u"Seria_i_nr_DO", .size = 10, .label = u"Seria i nr DO", .encrypted = true},
            {.name = u"Organ_wydajacy_DO", .size = 100},
            {.name = u"Data_wyd_DO, Data_wazn_DO", .type = Type::date},
            {.name = u"Paszport", .size = 11},
            {.name = u"Data_wyd_P, Data_wazn_P", .type = Type::date},
            {.name = u"X_IKrajW", .type = Type::integer},
            {.name = u"RodzajDok", .type = Type::smallint, .codes = foreignDocuments},
            {.name = u"RodzDok", .size = 15, .label = u"@RodzDok"},
            {.name = u"NrDokNIP", .size = 15},
            {.name = u"Narodowosc, Obywatelstwo"},
            // Even codes are a man's forms, odd ones a woman's; the empty one suits both.
            {.name = u"Stan_cywilny",
             .type = Type::smallint,
             .label = u"Stan cywilny",
             .codes = {u"kawaler", u"panna", u"żonaty", u"mężatka", u"wolny", u"wolna", u""}},
            {.name = u"Cudzoziemiec", .type = Type::smallint, .codes = foreignerStates},
            {.name = u"Plec", .type = Type::smallint, .label = u"Płeć", .codes = genders},
            {.name = u"Data_tym_pob", .type = Type::date},
            {.name = u"Zdjecie, Podpis", .type = Type::picture},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"ZgodaPrzetwDanych", .type = Type::boolean, .label = u"Zgoda na przetw.danych"},
            {.name = u"ZgodaPrzetwDanychMarket",
             .type = Type::boolean,
             .label = u"Zgoda na przetw.danych w celach market."},
            {.name = u"X_IRekrut", .type = Type::integer},
            {.name = u"X_ICechy##", .type = Type::integer, .count = 20},
            {.name = u"X_IWarCechy##", .type = Type::integer, .count = 20},
            {.name = u"X_SkladnikCount", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

// One address. It is copied to another kind by the names of its columns, and documents find it by the letter
// with which its labels begin.
// clang-format off
#define ADDRESS(kind, coded, flatSize, mailSize) \
    {.name = u"X_I_" kind "_Kraj", .type = Type::integer}, \
    {.name = u"" kind "_Kod_zagr", .label = u"" kind " Kod zagr."}, \
    {.name = u"" kind "_Wojewodztwo", .type = Type::smallint, .label = u"" kind " Województwo", \
     .codes = voivodeships}, \
    {.name = u"" kind "_Powiat", .size = 25, .label = u"" kind " Powiat"}, \
    {.name = u"" kind "_Gmina", .size = 25, .label = u"" kind " Gmina"}, \
    {.name = u"" kind "_Kod_GUS_gminy", .size = 8, .label = u"" kind " Kod GUS gminy"}, \
    {.name = u"" kind "_Miejscowosc", .size = 30, .label = u"" kind " Miejscowość", .encrypted = coded}, \
    {.name = u"" kind "_Ulica", .size = 30, .label = u"" kind " Ulica", .encrypted = coded}, \
    {.name = u"" kind "_Nr_domu", .size = 12, .label = u"" kind " Nr domu"}, \
    {.name = u"" kind "_Nr_lokalu", .size = flatSize, .label = u"" kind " Nr lokalu"}, \
    {.name = u"" kind "_Kod_pocztowy", .size = 10, .label = u"" kind " Kod pocztowy", .encrypted = coded}, \
    {.name = u"" kind "_Poczta", .size = 30, .label = u"" kind " Poczta", .encrypted = coded}, \
    {.name = u"" kind "_Telefon", .label = u"" kind " Telefon", .encrypted = coded}, \
    {.name = u"" kind "_Telkom", .size = 10, .label = u"" kind " Tel.kom.", .encrypted = coded}, \
    {.name = u"" kind "_Fax", .label = u"" kind " Fax"}, \
    {.name = u"" kind "_E_mail", .size = mailSize, .label = u"" kind " E-mail", .encrypted = coded}, \
    {.name = u"" kind "_RM", .type = Type::smallint, .label = u"@" kind " RM"}
// clang-format on

constexpr Table addresses = {
    .name = u"ADRES",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            // Registered, residence, correspondence, whom to tell of an accident, for the tax forms.
            ADDRESS("M", true, 4, 50),
            ADDRESS("Z", true, 4, 50),
            ADDRESS("K", true, 4, 50),
            ADDRESS("W", true, 4, 50),
            ADDRESS("P", false, 8, 51),
            {.name = u"W_Imie", .label = u"W Imię", .encrypted = true},
            {.name = u"W_Nazwisko", .size = 50, .label = u"W Nazwisko", .encrypted = true},
            // Which other address a kind repeats. The four columns share one series of codes.
            {.name = u"X_ZOps",
             .type = Type::smallint,
             .codes = {{0, u"jak zameldowania"}, {1, u"inny adres"}}},
            {.name = u"X_POps",
             .type = Type::smallint,
             .codes = {{2, u"jak zameldowania"}, {3, u"jak zamieszkania"}, {4, u"inny adres"}}},
            {.name = u"X_KOps",
             .type = Type::smallint,
             .codes = {{5, u"jak zameldowania"},
                       {6, u"jak zamieszkania"},
                       {7, u"jak do PIT"},
                       {8, u"inny adres"}}},
            {.name = u"X_WOps",
             .type = Type::smallint,
             .codes = {{9, u"jak zameldowania"},
                       {10, u"jak zamieszkania"},
                       {11, u"jak do PIT"},
                       {12, u"jak korespondencji"},
                       {13, u"inny adres"}}},
            {.name = u"Data_zameldowania", .type = Type::date},
            {.name = u"Siedz_Sadu_Pracy", .size = 150, .label = u"Siedz.Sądu Pracy"},
            {.name = u"Siedz_Kom_Pojedn", .size = 150, .label = u"Siedz.Kom.Pojedn."},
            {.name = u"X_IRekrut", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

constexpr Table familyMembers = {
    .name = u"DZIECI",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Rodzaj",
             .type = Type::smallint,
             .required = true,
             .label = u"Pokrewieństwo",
             .codes = kinships},
            {.name = u"Imie", .required = true, .label = u"Imię", .encrypted = true},
            {.name = u"Nazwisko", .size = 50, .encrypted = true},
            {.name = u"Data_urodzenia", .type = Type::date, .label = u"Data urodzenia"},
            {.name = u"PESEL", .size = 11, .encrypted = true},
            {.name = u"NIP", .size = 13, .encrypted = true},
            {.name = u"Seria_i_nr_DO", .size = 10, .encrypted = true},
            {.name = u"Paszport", .size = 11},
            {.name = u"Uczy_sie", .type = Type::boolean, .label = u"Uczy się"},
            {.name = u"Przysluguje_zasilek_rodz, Przysluguje_zasilek_piel", .type = Type::boolean},
            {.name = u"ZasRodzOd, ZasRodzDo, ZasPielOd, ZasPielDo", .type = Type::date},
            {.name = u"Kwota_obn_zas_rodz, Kwota_obn_zas_piel", .type = Type::currency},
            {.name = u"Podwojny_zas_rodz, Podwojny_zas_piel, D_dni_url_nad_dzieckiem", .type = Type::boolean},
            {.name = u"D_DniUrlOd, D_DniUrlDo", .type = Type::date},
            {.name = u"Rehabilit", .type = Type::boolean},
            {.name = u"RehabilitOd, RehabilitDo", .type = Type::date},
            {.name = u"RozpRoku", .type = Type::boolean},
            {.name = u"RozpRokuOd, RozpRokuDo", .type = Type::date},
            {.name = u"NaukaWSzkole", .type = Type::boolean},
            {.name = u"NaukaWSzkoleOd, NaukaWSzkoleDo", .type = Type::date},
            {.name = u"NaukaWSzkoleRodz", .type = Type::smallint},
            {.name = u"Wychow_dziecka", .type = Type::boolean},
            {.name = u"Wychow_dzieckaOd, Wychow_dzieckaDo", .type = Type::date},
            {.name = u"Kwota_wychow_dziecka", .type = Type::currency},
            {.name = u"UzyskanieUprawnien, UtrataUprawnien", .type = Type::dateTime},
            {.name = u"EksportZgloszenie, EksportWyrejestr, WspolneGosp", .type = Type::boolean},
            {.name = u"KodNiepelnospr", .type = Type::smallint, .codes = familyDisabilityDegrees},
            {.name = u"Ulica", .size = 30, .encrypted = true},
            {.name = u"Nr_domu", .size = 12},
            {.name = u"Nr_lokalu", .size = 4},
            {.name = u"Kod_pocztowy", .size = 10, .encrypted = true},
            {.name = u"Miejscowosc", .size = 30, .encrypted = true},
            {.name = u"Gmina", .size = 25},
            {.name = u"X_I_Kraj", .type = Type::integer},
            {.name = u"Telefon", .encrypted = true},
            {.name = u"Data_przysposob", .type = Type::date},
            {.name = u"Odrocz_szkoly", .type = Type::boolean},
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

const Registration personalDataTables{personalData, addresses, familyMembers};

} // namespace tables
