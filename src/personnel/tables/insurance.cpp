#include "personnel/tables/personnel_codes.h"
#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

constexpr List<Code> registrationPurposes = {u"Zgłoszenie", u"Zmiana danych",
                                             u"Korekta danych osoby ubezpieczonej"};

constexpr Table zusRegistrations = {
    .name = u"ZUSUBEZP",
    .columns =
        {
            {.name = u"X_I_PRACOWNIK", .type = Type::integer},
            {.name = u"RODZAJ", .type = Type::smallint, .codes = {u"ZUA", u"ZZA", u"ZWUA"}},
            {.name = u"DATA_REJESTR, DATA_WYREJ", .type = Type::date},
            {.name = u"KOD_UBEZP", .size = 6, .mask = insuranceTitleMask},
            {.name = u"ZUA_UBEZP",
             .type = Type::smallint,
             .codes = {u"Zgłoszenie do ubezpieczeń społecznych i zdrowotnych",
                       u"Zgłoszenie do ubezpieczeń społecznych"}},
            {.name = u"ZUA_RODZAJ", .type = Type::smallint, .codes = registrationPurposes},
            {.name = u"ZZA_RODZAJ", .type = Type::smallint, .codes = registrationPurposes},
            {.name = u"ZWUA_RODZAJ",
             .type = Type::smallint,
             .codes = {u"Wyrejestrowanie z ubezpieczeń społ.i zdrowotnych",
                       u"Wyrejestrowanie z ubezpieczeń społ.", u"Wyrejestrowanie z ubezpieczeń zdrowotnych"}},
            {.name = u"ZWUA_KOREKTA", .type = Type::boolean},
            {.name = u"ZWUA_KOD_WYREJESTROWANIA", .type = Type::smallint, .codes = deregistrationReasons},
            {.name = u"DATA", .type = Type::date},
            {.name = u"EXP", .type = Type::boolean, .label = u"E"},
            {.name = u"X_IUmowa, X_IUZ", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_PRACOWNIK"}},
};

constexpr List<Code> healthFunds = {
    u"Brak",
    u"01R DOLNOŚLĄSKI",
    u"02R KUJAWSKO-POMORSKI",
    u"03R LUBELSKI",
    u"04R LUBUSKI",
    u"05R ŁÓDZKI",
    u"06R MAŁOPOLSKI",
    u"07R MAZOWIECKI",
    u"08R OPOLSKI",
    u"09R PODKARPACKI",
    u"10R PODLASKI",
    u"11R POMORSKI",
    u"12R ŚLĄSKI",
    u"13R ŚWIĘTOKRZYSKI",
    u"14R WARMIŃSKO-MAZURSKI",
    u"15R WIELKOPOLSKI",
    u"16R ZACHODNIOPOMORSKI",
    u"",
};

// The texts of family members' kinship, but stored by their place: the two series of codes differ.
constexpr List<Code> kinshipsInOrder = {
    u"brak",
    u"01 - małżonek",
    u"11 - dziecko",
    u"21 - wnuk lub dziecko na wychowaniu",
    u"30 - matka",
    u"31 - ojciec",
    u"32 - macocha",
    u"33 - ojczym",
    u"40 - babka",
    u"41 - dziadek",
    u"50 - osoby przysp.os.ubezp.",
    u"60 - inni krewni wsp.gosp.",
};

constexpr Table insuranceData = {
    .name = u"Ubezpiec",
    .hasKey = false,
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Data_przyst_do_kasy_chor", .type = Type::date},
            {.name = u"Kasa_chorych", .type = Type::smallint, .codes = healthFunds},
            {.name = u"Dobr_ubezp_emerytalne_od, Dobr_ubezp_rentowe_od", .type = Type::date},
            {.name = u"Dobr_ubezp_chorobowe_od, Dobr_ubezp_zdrowotne_od", .type = Type::date},
            {.name = u"Kwota_pierwszej_skladki", .type = Type::currency},
            {.name = u"Pokrewienstwo", .type = Type::smallint, .codes = kinshipsInOrder},
            {.name = u"Wspolne_gospodarstwo", .type = Type::boolean},
            {.name = u"Prawo_do_emerytury_renty", .type = Type::smallint, .codes = pensionRights},
            {.name = u"Numer_emerytury_renty", .size = 30},
            {.name = u"Data_emerytury_renty", .type = Type::date},
            {.name = u"X_IOddzialZUS", .type = Type::integer},
            {.name = u"Termin_EKUZ", .type = Type::date},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik", .unique = true}},
};

constexpr Table pensions = {
    .name = u"EMERYTURY",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Prawo_do_emerytury_renty", .type = Type::smallint, .codes = pensionRights},
            {.name = u"Numer_emerytury_renty", .size = 30},
            {.name = u"Data_emerytury_renty_OD, Data_emerytury_renty_DO", .type = Type::date},
            {.name = u"Rezygnacja", .type = Type::boolean, .label = u"R"},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

constexpr Table capitalPlanDeclarations = {
    .name = u"PPK",
    .columns =
        {
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"Zgłoszenie", u"Zmiana", u"Rezygnacja"}},
            {.name = u"Data_dekl", .type = Type::date, .label = u"Data deklaracji"},
            {.name = u"Data", .type = Type::date, .label = u"Data obowiąz."},
            {.name = u"Proc_PPK", .type = Type::real, .label = u"Składka PPK podst."},
            {.name = u"Proc_PPK_Dod", .type = Type::real, .label = u"Składka PPK dod."},
            {.name = u"Proc_PPK_Zakl", .type = Type::real, .label = u"Składka PPK pracod."},
            {.name = u"Uwagi", .type = Type::memo},
            {.name = u"Status", .type = Type::smallint, .defaultValue = u"0", .codes = approvalStates},
            {.name = u"Zatwierdzil_wniosek", .size = 50, .label = u"Zatwierdził wniosek"},
            {.name = u"Data_zatw", .type = Type::dateTime, .label = u"Data zatw."},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPracownik"}},
};

const Registration insuranceTables{zusRegistrations, insuranceData, pensions, capitalPlanDeclarations};

} // namespace tables
