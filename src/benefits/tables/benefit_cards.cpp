#include "benefits/tables/benefit_kinds.h"

namespace tables {

constexpr List<Code> absenceKinds = {
    {12, u"niepłatne z tyt.nienabycia prawa do zas."},
    {9, u"niepłatne inne"},
    {0, u"chorobowe"},
    {8, u"chorobowe szpitalne"},
    {1, u"chorobowe 100%"},
    {2, u"chorobowe wypadkowe"},
    {3, u"świadczenie rehabilitacyjne"},
    {10, u"świadczenie rehabilitacyjne 100%"},
    {4, u"świadczenie rehabilitacyjne wypadkowe"},
    {5, u"opieka nad dzieckiem"},
    {21, u"opieka nad dzieckiem dod."},
    {6, u"opieka inne"},
    {7, u"macierzyński"},
    {13, u"macierzyński 80%"},
    {16, u"dodatkowy macierzyński"},
    {17, u"dodatkowy macierzyński 80%"},
    {11, u"ojcowski"},
    {14, u"rodzicielski 60%"},
    {15, u"rodzicielski 80%"},
    {19, u"rodzicielski 100%"},
    {18, u"zagraniczne"},
    {20, u"zagraniczne wypadek"},
};

constexpr List<Code> sicknessLetters = {u"-", u"A", u"B", u"C", u"D", u"E"};

constexpr List<Code> benefitPeriods = {u"---", u"01", u"02", u"03", u"04", u"05",
                                       u"06",  u"07", u"08", u"09", u"10"};

// A label that begins with "@" marks a column that users do not edit.
constexpr Table benefitCards = {
    .name = u"KART_ZAS",
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // its base rows are stored before the card
            {.name = u"X_I_HISTORII", .type = Type::integer, .label = u"@IHistoria"},
            {.name = u"OKRES_OD", .type = Type::date, .label = u"Od"},
            {.name = u"OKRES_DO", .type = Type::date, .label = u"Do"},
            {.name = u"KOREKTA", .type = Type::boolean, .label = u"Korekta"},
            {.name = u"R_NIEOB",
             .type = Type::smallint,
             .label = u"Rodzaj nieobecności",
             .codes = absenceKinds},
            {.name = u"KONTYNUACJA", .type = Type::boolean, .label = u"Kontynuacja"},
            {.name = u"RIP_ZASILKU",
             .type = Type::smallint,
             .label = u"Rodzaj i proc.zasiłku",
             .codes = benefitKinds},
            {.name = u"KOD_CHOR1", .type = Type::smallint, .label = u"@Kod chor.1", .codes = sicknessLetters},
            {.name = u"KOD_CHOR2", .type = Type::smallint, .label = u"@Kod chor.2", .codes = sicknessLetters},
            {.name = u"IL_DNI_ZAS", .type = Type::smallint, .label = u"Il.dni zasiłku"},
            {.name = u"NAJN_KRAJ", .type = Type::currency, .label = u"Najniższa krajowa"},
            {.name = u"PODST_WYM_ZAS", .type = Type::currency, .label = u"Podst.wym.zasiłku"},
            {.name = u"ZAS_DZ", .type = Type::currency, .label = u"Zasiłek dzienny"},
            {.name = u"ZAS_BRUTTO", .type = Type::currency, .label = u"Zasiłek brutto"},
            {.name = u"PRZYP_POD", .type = Type::currency, .label = u"Przypis podatku"},
            {.name = u"WYPL_NA_KOL_L", .type = Type::boolean, .label = u"Wypł.na kol.liście"},
            {.name = u"NR_L_PLAC", .size = 25, .label = u"@Nr listy płac", .tag = claimMark},
            {.name = u"POZ_L", .type = Type::integer, .label = u"@Poz.listy", .tag = claimMark},
            {.name = u"DATA_WYPL", .type = Type::date, .label = u"@Data wypłaty", .tag = claimMark},
            {.name = u"KOD_CHOR", .size = 6, .label = u"Kod choroby"},
            {.name = u"WYPL_ZA_DNI", .type = Type::smallint, .label = u"Wypł.za dni", .tag = claimMark},
            {.name = u"X_I_L", .type = Type::integer, .label = u"@ILista", .tag = claimMark},
            // The position whose pay the days reduced, and the one that paid the card.
            {.name = u"X_I_POZ_L_PD", .type = Type::integer, .label = u"@IPozListaPD", .tag = claimMark},
            {.name = u"X_I_POZ_L_WD", .type = Type::integer, .label = u"@IPozListaWD", .tag = claimMark},
            {.name = u"ZUS", .size = 8, .label = u"Zus"},
            {.name = u"X_IL4", .type = Type::integer, .label = u"@IZwolnienia"}, // split from this card
            {.name = u"SERIA", .size = 4, .label = u"Seria"},
            {.name = u"NR", .size = 10, .label = u"Nr"},
            {.name = u"X_I_OWNER", .type = Type::integer, .label = u"@IWłaściciel"},
            {.name = u"ZAL_13", .type = Type::boolean, .label = u"Zaliczyć 13-tkę"},
            {.name = u"PROC_ZAS", .type = Type::real, .label = u"Procent zasilku"},
            {.name = u"X_P", .type = Type::integer},
            {.name = u"X_KORZAS", .type = Type::boolean, .label = u"@Korekta zwolnienia"},
            {.name = u"X_I_KOR", .type = Type::integer, .label = u"@IKorZwolnienia"},
            {.name = u"X_I_KONT_DO", .type = Type::integer, .label = u"@IKontynuacjaDo"},
            {.name = u"X_DZIEN_NIEPLATNY", .type = Type::boolean, .label = u"@Dzień niepłatny"},
            {.name = u"X_ZAMIEN_NA_URLOP", .type = Type::boolean, .label = u"@Anuluj zwolnienie"},
            {.name = u"IL_DNI_ZWOL", .type = Type::integer, .label = u"Il.dni zwolnienia"},
            {.name = u"NIE_POMN_NA_KOL_L", .type = Type::boolean, .label = u"Nie pomn.dni na kol.liście"},
            {.name = u"ETAT", .type = Type::real, .label = u"Etat"},
            {.name = u"DATA_WPLYWU", .type = Type::date, .label = u"Data wpływu"},
            {.name = u"WSP_WALOR", .type = Type::real, .label = u"Wsp.walor."},
            {.name = u"DATA_PRZYZN", .type = Type::date, .label = u"Data przyznania"},
            {.name = u"NR_DECYZJI", .size = 30, .label = u"Nr decyzji"},
            {.name = u"NR_OKRESU", .type = Type::smallint, .label = u"Nr okresu", .codes = benefitPeriods},
            {.name = u"DATA_WYST", .type = Type::date, .label = u"Data wystawienia"},
            {.name = u"IL_M3", .type = Type::smallint, .label = u"@Il.M3"},
            {.name = u"IL_M6", .type = Type::smallint, .label = u"@Il.M6"},
            {.name = u"IL_M12", .type = Type::smallint, .label = u"@Il.M12"},
            {.name = u"KONT_OD", .type = Type::date, .label = u"@Kontynuacja od"},
            {.name = u"DATA_WNIOSKU", .type = Type::date, .label = u"Data wniosku"},
            {.name = u"P3", .type = Type::currency, .label = u"@P3"},
            {.name = u"P6", .type = Type::currency, .label = u"@P6"},
            {.name = u"P12", .type = Type::currency, .label = u"@P12"},
            {.name = u"WSP3", .type = Type::real, .label = u"@WSP3"},
            {.name = u"WSP6", .type = Type::real, .label = u"@WSP6"},
            {.name = u"WSP12", .type = Type::real, .label = u"@WSP12"},
            {.name = u"SP", .type = Type::currency, .label = u"@SP"},
            {.name = u"LM", .type = Type::integer, .label = u"@LM"},
            {.name = u"SSP", .type = Type::currency, .label = u"@SSP"},
            {.name = u"JD", .type = Type::currency, .label = u"@JD"},
            {.name = u"NR_STAT_CHOR", .size = 6, .label = u"Nr stat.chor."},
            {.name = u"WYR_MAC", .type = Type::currency, .label = u"Wyr.zas.macierz."},
            {.name = u"MAC_INNE", .type = Type::currency, .label = u"Zas.mac.inne"},
            {.name = u"X_I_WNIOSKU", .type = Type::integer, .label = u"@IWniosku"},
            {.name = u"E_ZLA", .type = Type::boolean, .label = u"e-ZLA"},
            {.name = u"E_ZLA_IDE", .type = Type::integer, .label = u"@eZLA_Ide"},
            {.name = u"X_I_DZIECKA", .type = Type::integer, .label = u"@IDziecka"},
            {.name = u"Kwarantanna, Izolacja, OpiekaDzieckoZamknieciePlacowki", .type = Type::boolean},
            {.name = u"Uwagi", .type = Type::memo},
            // Whether somebody has typed in the base or an amount, and the days. Earlier versions don't say,
            // and keep what is there.
            {.name = u"X_PODST_WPISANA",
             .type = Type::boolean,
             .defaultValue = u"1",
             .label = u"@PodstWpisana"},
            {.name = u"X_DNI_WPISANE", .type = Type::boolean, .defaultValue = u"1", .label = u"@DniWpisane"},
            // The benefit that somebody has chosen, whatever the rules say. While the card earns another one:
            // the one before it, with the percentage and the amounts that were typed in for it.
            {.name = u"X_WPISANE_RIP", .type = Type::integer, .label = u"@WpisaneRip"},
            {.name = u"X_WPISANE_PROC", .type = Type::real, .label = u"@WpisaneProc"},
            {.name = u"X_WPISANE_ZAS_DZ", .type = Type::currency, .label = u"@WpisaneZasDz"},
            {.name = u"X_WPISANE_BRUTTO", .type = Type::currency, .label = u"@WpisaneBrutto"},
            // As which benefit a list has paid it. None: as the one that it has.
            {.name = u"X_WYPLACONE_RIP", .type = Type::integer, .label = u"@WyplaconeRip", .tag = claimMark},
        },
    .indexes = {{.name = u"IX_2", .columns = u"X_I_HISTORII;OKRES_OD;OKRES_DO"}},
};

// Twelve rows for each card: the months before the incapacity.
constexpr Table benefitBaseMonths = {
    .name = u"POZ_KRTZ",
    .columns =
        {
            {.name = u"X_I_KARTY", .type = Type::integer},
            {.name = u"MC, ROK, NDP, DPU", .type = Type::smallint},
            {.name = u"PODST_CHOR, PODST_CHOR3, PODST_CHOR6, PODST_CHOR12", .type = Type::currency},
            {.name = u"PROC_SKL, PROC_SKL12, WSP_REWAL", .type = Type::real},
            {.name = u"ZAL", .type = Type::boolean}, // the month counts into the base
            {.name = u"KOREKTA", .type = Type::boolean},
            {.name = u"BO", .type = Type::boolean}, // taken from the opening balance
            {.name = u"WYJ", .type = Type::memo},
            {.name = u"ETAT", .type = Type::real},
            {.name = u"NIEOB", .type = Type::smallint}, // kind of absence plus one, 0 for none
            {.name = u"FZAL", .type = Type::boolean},   // the month is forced to count
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_KARTY"}},
};

const Registration benefitCardTables{benefitCards, benefitBaseMonths};

} // namespace tables
