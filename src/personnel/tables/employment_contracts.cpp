/*
 * Describes the table of employment contracts and a small table of locks on contracts, after the
 * code lists that give meaning to the numeric columns. The rows of one employment are tied
 * together by X_IAktZatrudnienie, and Typ_umowy says whether a row is a contract, a change, a
 * notice or a termination. As each row repeats all the terms, a reader can take the state at some
 * point from a single row, but a writer adding a row must carry over the terms that stay the same.
 * The lists come first because a constexpr table can only use constants already declared.
 */
#include "personnel/tables/personnel_codes.h"
#include "personnel/tables/termination_codes.h"
#include "tables/description/common_codes.h"
#include "tables/description/table_data.h"

namespace tables {

// Rows store the number, so the texts can be put in another order or reworded without touching
// data, but a number must not be given a new meaning. The numbers 0 to 6 are all taken, which
// leaves 7 as the next free one. Related kinds are not neighbours: the two for substitution are 4
// and 6, with "do dnia porodu" at 5 between them, so a test for substitution has to name both
// numbers and not use a range. Zero is a real kind, "nieokreślony", and does not mean that nothing
// was chosen.
constexpr List<Code> contractKinds = {
    {0, u"nieokreślony"},          {1, u"określony"},  {3, u"okres próbny"},  {2, u"wykonania pracy"},
    {6, u"zastępstwa nieokreśl."}, {4, u"zastępstwa"}, {5, u"do dnia porodu"}};

// The code is no measure of length. From 0 to 6 it happens to equal the days, but 7 is one week, 8
// two weeks and 10 one month, while 13 stands for "7 dni" and 14 for "3 dni robocze". Comparing
// codes would thus put 13, seven days, after 12, three months. Anything that works out the end of
// a notice has to map each code to its own unit, and must keep working days, calendar days, weeks
// and months apart. Both Okres_wypow_war and Okres_wypow_um use this list, so a new period becomes
// available to changes of terms and to terminations alike.
constexpr List<Code> noticePeriods = {
    {0, u"0 dni"},      {1, u"1 dzień"},    {2, u"2 dni"},      {3, u"3 dni"},       {14, u"3 dni robocze"},
    {4, u"4 dni"},      {5, u"5 dni"},      {6, u"6 dni"},      {13, u"7 dni"},      {7, u"1 tydzień"},
    {8, u"2 tygodnie"}, {9, u"3 tygodnie"}, {10, u"1 miesiąc"}, {11, u"2 miesiące"}, {12, u"3 miesiące"},
};

// The entries read from left to right, row by row, and their position is the only thing here that
// distinguishes them. The two columns of the layout have no meaning. A new kind belongs at the
// end, after "skazany", because putting it among the apprentices, where it might read better,
// would shift the kinds behind it and with them the meaning of stored rows.
constexpr List<Code> workerKinds = {
    u"stanowisko nierobotnicze",    u"stanowisko robotnicze",
    u"młodociany 1 rok nauki",      u"młodociany 2 rok nauki",
    u"młodociany 3 rok nauki",      u"uczeń",
    u"chałupnik (praca nakładcza)", u"członek spółdzielni rolniczej",
    u"stypendysta sportowy",        u"skazany",
};

// The stored code is one less than the numeral: 0 is category I, 9 is X and 24 is XXV. Zero is
// therefore a real category, and "no category" has its own code, 99, shown as a single space. Code
// that fills a row without setting a category must write 99, since a plain zero would be read as
// category I. A further category, XXVI, would take 25 to keep the rule.
constexpr List<Code> payCategories = {
    {99, u" "},   {0, u"I"},     {1, u"II"},     {2, u"III"},   {3, u"IV"},     {4, u"V"},    {5, u"VI"},
    {6, u"VII"},  {7, u"VIII"},  {8, u"IX"},     {9, u"X"},     {10, u"XI"},    {11, u"XII"}, {12, u"XIII"},
    {13, u"XIV"}, {14, u"XV"},   {15, u"XVI"},   {16, u"XVII"}, {17, u"XVIII"}, {18, u"XIX"}, {19, u"XX"},
    {20, u"XXI"}, {21, u"XXII"}, {22, u"XXIII"}, {23, u"XXIV"}, {24, u"XXV"},
};

// These are the texts for Stopien_awansu_zawodowego. They stand in rising order of grade and have
// no explicit codes, so the order has to be kept for stored rows to go on naming the same grade.
// The list has no entry for someone who is not a teacher.
constexpr List<Code> teacherGrades = {u"Stażysta", u"Nauczyciel kontraktowy", u"Nauczyciel mianowany",
                                      u"Nauczyciel dyplomowany"};

// The leading digits 1 to 4 belong to the text shown for Kwalifikacje and are not given as codes.
// Code that needs the level should work from the stored value through this list and not assume
// that it equals the digit. As the digits also follow the order of the entries, adding a level in
// between would mean renumbering the texts and would shift the stored meaning too.
constexpr List<Code> teacherQualifications = {
    u"1-stopień naukowy dr lub dr hab.,tytuł mgra z przygot.pedagog.",
    u"2-tytuł mgra bez przygot.pedagog.,tytuł licencjata z przygot.pedagog.",
    u"3-tytuł licencjata bez przygot.pedagog.,dyplom kolegium naucz.",
    u"4-pozostałe kwalifikacje",
};

// The semicolons split the mask into three parts: the second repeats the first with a minus in
// front, and the third is a lone #. Both pay series of the contract use it, X_##Zadany, which is
// real, and X_##Wyliczony, which is currency, so the value entered and the value worked out look
// alike side by side. These two and X_ISkl## are parallel series with a count of 20 each, where
// the same position in all three describes one pay item. Changing the count of one means changing
// the others too.
constexpr QStringView payItemFormat = u"###########0,.00;-###########0,.00;#";

// The chain of an employment: each contract, change of terms, notice and termination is a row with all terms.
constexpr Table employmentContracts = {
    .name = u"UMPRACA",
    .columns =
        {
            {.name = u"X_IPracownik, X_IAktZatrudnienie", .type = Type::integer},
            {.name = u"Typ_umowy", .type = Type::smallint, .label = u"Typ umowy", .codes = contractRowKinds},
            {.name = u"X_ZmianaDoI", .type = Type::integer},
            {.name = u"Rodzaj_umowy",
             .type = Type::smallint,
             .label = u"Rodzaj umowy",
             .codes = contractKinds},
            {.name = u"Status", .type = Type::smallint, .defaultValue = u"0", .codes = approvalStates},
            {.name = u"Zatwierdzil_wniosek", .size = 50, .label = u"Zatwierdził wniosek"},
            {.name = u"Data_zatw", .type = Type::dateTime, .label = u"Data zatwierdzenia"},
            {.name = u"X_Sym", .type = Type::boolean},
            {.name = u"Data_zawarcia_umowy", .type = Type::date, .label = u"Data zawarcia umowy"},
            {.name = u"Data_rozpoczecia_pracy", .type = Type::date, .label = u"Data rozpoczęcia pracy"},
            {.name = u"Data_zakonczenia_pracy", .type = Type::date, .label = u"Data zakończenia pracy"},
            {.name = u"Dzien_rozp_pracy", .type = Type::date, .label = u"Dzień rozpoczęcia pracy"},
            {.name = u"OkresOd", .type = Type::date, .label = u"Okres od"},
            {.name = u"OkresDo", .type = Type::date, .label = u"Okres do"},
            // Change of terms and its notice.
            {.name = u"Data_zmiany_warunkow", .type = Type::date, .label = u"Data zmiany warunków"},
            {.name = u"Data_obowiaz_nowych_war", .type = Type::date, .label = u"Data obowiąz.nowych war."},
            {.name = u"Data_wypow_war", .type = Type::date, .label = u"Data wypow.war."},
            {.name = u"Okres_wypow_war",
             .type = Type::smallint,
             .label = u"Okres wypow.war.",
             .codes = noticePeriods},
            {.name = u"Data_pocz_wypow_war", .type = Type::date, .label = u"@Data pocz.wypow.war."},
            {.name = u"Data_konc_wypow_war", .type = Type::date, .label = u"Data końc.wypow.war."},
            {.name = u"Przyczyny_wypow_war", .type = Type::memo, .label = u"Przyczyny wypow.war."},
            // Termination.
            {.name = u"Sposob_ustania_stos_pracy",
             .type = Type::smallint,
             .label = u"Sposób ustania stos.pracy",
             .codes = waysOfEnding},
            {.name = u"Tryb_wypow_um",
             .type = Type::smallint,
             .label = u"Tryb wypow.um.",
             .codes = dissolutionModes},
            {.name = u"Data_wypow_um", .type = Type::date, .label = u"Data wypow.um."},
            {.name = u"Okres_wypow_um",
             .type = Type::smallint,
             .label = u"Okres wypow.um.",
             .codes = noticePeriods},
            {.name = u"Skr_okres_wypow_um",
             .type = Type::smallint,
             .label = u"Skr.okres wypow.um.",
             .codes = {u"brak", u"1 miesiąc", u"2 miesiące"}},
            {.name = u"Podst_prawna_wypow_um", .type = Type::memo, .label = u"Podst.prawna wypow.um."},
            {.name = u"Przyczyny_wypow_um", .type = Type::memo, .label = u"Przyczyny wypow.um."},
            {.name = u"KodZusRW",
             .type = Type::smallint,
             .defaultValue = u"0",
             .label = u"Kod ZUS rozwiązania",
             .codes = zusTerminationCodes},
            {.name = u"KodZusPodst",
             .type = Type::smallint,
             .defaultValue = u"0",
             .label = u"Kod ZUS podstawy prawnej",
             .codes = zusLegalBasisCodes},
            {.name = u"KodZUSRP", .type = Type::boolean, .label = u"Kod ZUS rozw.prac."},
            {.name = u"KodWyrejestr",
             .type = Type::smallint,
             .defaultValue = u"0",
             .codes = deregistrationReasons},
            {.name = u"LikwidacjaStanowiskaCOVID19", .type = Type::boolean, .label = u"@Likw.stanow.COVID19"},
            // Terms of work.
            {.name = u"Kod_tytulu_ubezpieczenia",
             .size = 6,
             .label = u"Kod tytułu ubezpieczenia",
             .mask = insuranceTitleMask},
            {.name = u"Rodzaj_pracownika",
             .type = Type::smallint,
             .label = u"Rodzaj pracownika",
             .codes = workerKinds},
            {.name = u"X_IZawod", .type = Type::integer, .label = u"X_IZawód"},
            {.name = u"X_IStanowiska", .type = Type::integer},
            {.name = u"X_IDzial", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"Grupa_zaszeregowania", .size = 10, .label = u"Grupa zaszeregowania"},
            {.name = u"Kategoria_zaszeregowania",
             .type = Type::smallint,
             .label = u"Kategoria zaszeregowania",
             .codes = payCategories},
            {.name = u"Etat_licznik", .type = Type::real, .label = u"Etat-licznik"},
            {.name = u"Etat_mianownik", .type = Type::real, .label = u"Etat-mianownik"},
            {.name = u"Etat_okres",
             .type = Type::smallint,
             .label = u"Etat-okres",
             .codes = {u"-", u"tygodniowo", u"miesięcznie"}},
            {.name = u"Praca_sezonowa", .type = Type::boolean, .label = u"Praca sezonowa"},
            {.name = u"Praca_interwencyjna", .type = Type::boolean, .label = u"Praca interwencyjna"},
            {.name = u"Praca_dodatkowa", .type = Type::boolean, .label = u"Praca dodatkowa"},
            {.name = u"Zatrudniony_za_granica", .type = Type::boolean, .label = u"Zatrudniony za granicą"},
            {.name = u"Praca_w_porze_nocnej", .type = Type::boolean, .label = u"Praca w porze nocnej"},
            {.name = u"Praca_w_szczeg_warunkach", .type = Type::memo, .label = u"Praca w szczeg.warunkach"},
            {.name = u"Kod_pracy_w_szczeg_war", .size = 9, .label = u"Kod pracy w szczeg.war."},
            {.name = u"Kod_pracy_w_szczeg_char", .size = 9, .label = u"Kod pracy w szczeg. char."},
            {.name = u"Kod_pracy_w_szczeg_war_char", .size = 3, .label = u"Kod pracy w szczeg. war./ char."},
            {.name = u"FEP", .type = Type::boolean},
            {.name = u"WZ", .type = Type::boolean, .label = u"War.zagrożenia"},
            {.name = u"Czynniki_szkodliwe", .type = Type::memo, .label = u"Czynniki szkodliwe"},
            {.name = u"Miejsce_wykonywania_pracy", .size = 60, .label = u"Miejsce wykonywania pracy"},
            {.name = u"Miejsce_wykonywania_pracy2", .size = 60, .label = u"Miejsce wykonywania pracy 2"},
            {.name = u"Miejsce_wykonywania_pracy3", .size = 60, .label = u"Miejsce wykonywania pracy 3"},
            {.name = u"Inne_warunki_zatrudnienia", .type = Type::memo, .label = u"Inne warunki zatrudnienia"},
            {.name = u"Swiadczenia", .size = 50, .label = u"Świadczenia"},
            {.name = u"Informacje_uzupelniajace", .type = Type::memo, .label = u"Informacje uzupełniające"},
            {.name = u"Informacje_uzupelniajace2",
             .type = Type::memo,
             .label = u"Informacje uzupełniające 2"},
            {.name = u"Nadgodziny_powyzej", .type = Type::smallint, .label = u"Nadgodziny powyżej"},
            {.name = u"Poziom_wyksztalcenia", .size = 30, .label = u"Poziom wykształcenia"},
            {.name = u"Stopien_awansu_zawodowego",
             .type = Type::smallint,
             .label = u"Stopień awansu zawodowego",
             .codes = teacherGrades},
            {.name = u"Kwalifikacje", .type = Type::smallint, .codes = teacherQualifications},
            {.name = u"Kierownik, Manager", .type = Type::boolean},
            {.name = u"Staz_stan", .type = Type::boolean, .label = u"Staż stanowiskowy"},
            {.name = u"Staz_off", .type = Type::boolean, .label = u"Staż wyłączony"},
            {.name = u"PierwszaPraca", .type = Type::boolean, .label = u"@PierwszaPraca"},
            {.name = u"Przyczyny_zawarcia_um_okr",
             .type = Type::memo,
             .label = u"Przyczyny uzasadniające zawarcie  umowy"},
            {.name = u"OchronaStosPracy", .type = Type::boolean, .label = u"Ochrona stosunku pracy"},
            {.name = u"Telepraca", .type = Type::boolean},
            {.name = u"Signed", .type = Type::boolean, .label = u"Podpisany"},
            {.name = u"NieKontChor, ImpSap", .type = Type::boolean},
            {.name = u"Data_autom_wypelnienia", .type = Type::dateTime, .label = u"@Data_autom_wypelnienia"},
            // Pay.
            {.name = u"X_IAngaz", .type = Type::integer, .label = u"X_IAngaż"},
            {.name = u"X_AngDyn", .type = Type::boolean},
            {.name = u"X_SkladnikCount", .type = Type::integer},
            {.name = u"X_ISkl##", .type = Type::integer, .count = 20},
            {.name = u"X_##Zadany", .type = Type::real, .format = payItemFormat, .count = 20},
            {.name = u"X_##Wyliczony", .type = Type::currency, .format = payItemFormat, .count = 20},
            {.name = u"Numer"},
            {.name = u"X_Nr, X_IRejestr", .type = Type::integer},
            {.name = u"X_Uklad"},
            {.name = u"X_IKraj, X_IWaluta", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"Uwagi", .size = 50},
            {.name = u"Uwagi_1", .type = Type::memo, .label = u"Uwagi 1"},
            {.name = u"Uwagi_2", .type = Type::memo, .label = u"Uwagi 2"},
            {.name = u"X_Wpisane", .type = Type::memo}, // see later_terms.h
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IAktZatrudnienie"},
                {.name = u"IX_X_IPracownik", .columns = u"X_IPracownik"},
                numberSeries},
};

// Declares no index, required column or code list, so the description itself sets no limits on the
// rows: which combinations may stand together, and when a row goes away, is up to the code that
// writes them. Rodzaj is a bare number here, and its values have to agree between all users of the
// table.
constexpr Table contractLocks = {
    .name = u"UMLOCK",
    .columns =
        {
            {.name = u"IUmowa", .type = Type::integer},
            {.name = u"Rodzaj", .type = Type::smallint},
            {.name = u"IPozList", .type = Type::integer},
        },
};

// The code lists are not passed on by themselves: they reach the outside only through the columns
// that refer to them, so a list that no column uses would have no effect.
const Registration employmentContractTables{employmentContracts, contractLocks};

} // namespace tables
