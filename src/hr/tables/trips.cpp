/*
 * Describes a business trip as one wide row of trips and four tables of details: legs, expenses,
 * breaks and working times, whose rows name the trip in X_I_DELEGACJE. The wide row stores the
 * counts, rates and totals of the settlement instead of leaving them to be worked out on reading,
 * so code that changes a leg, an expense or a break has to bring that row up to date as well.
 * STATUS and STATUS_RACH keep two separate states, with different codes. The columns tagged
 * claimMark tie a trip to the list that pays it.
 */
#include "hr/tables/hr_codes.h"

namespace tables {

// The place in the list is the stored number, counted from 0, so "pojazd służbowy" is 0 and
// "pociąg" is 5. Both trips and tripLegs store these numbers, and publicTransport repeats four of
// them. A text inserted in the middle would shift the ones after it and change what stored trips
// say, so new means belong at the end. A private car has three codes: 1 below 900 cm3, 2 from 900
// upwards, so that exactly 900 is 2, and 9 when the capacity isn't known.
constexpr List<Code> meansOfTransport = {
    u"pojazd służbowy",
    u"samochód prywatny poniżej 900cm3",
    u"samochód prywatny 900cm3 i więcej",
    u"motocykl",
    u"motorower",
    u"pociąg",
    u"samolot",
    u"autobus",
    u"inny",
    u"samochód prywatny (pojemność nieokr.)",
};
// The numbers are written out because this is a part of meansOfTransport that keeps its numbering.
// Without them the list would count from 0, and "pociąg" would be stored as 0, which the full list
// reads as "pojazd służbowy". As it is, 6 means "samolot" in SRODEK_LOK and in SRODEK_LOK_2 alike,
// and a value can pass from the second to the first unchanged. The other way round, only 5 to 8
// have a text here. A change to these four entries has to be made in both lists.
constexpr List<Code> publicTransport = {{5, u"pociąg"}, {6, u"samolot"}, {7, u"autobus"}, {8, u"inny"}};

// X_I is no identity: legs, expenses and breaks are stored before their trip and need its key.
constexpr Table trips = {
    .name = u"DELEGACJE",
    .columns =
        {
            {.name = u"X_I, X_P, X_I_HISTORII", .type = Type::integer},
            {.name = u"DATA_ZLECENIA, CZAS_OD, CZAS_DO, CZAS_OD_KP, CZAS_DO_KP", .type = Type::dateTime},
            {.name = u"NUMER", .size = 40},
            {.name = u"GDZIE, W_CELU", .type = Type::memo},
            {.name = u"UWAGI", .type = Type::memo, .label = u"Uwagi"},
            // What new legs begin with.
            {.name = u"RODZ_SRODKA_LOK",
             .type = Type::smallint,
             .codes = {u"służbowy", u"prywatny", u"publiczny", u"różne"}},
            {.name = u"SRODEK_LOK", .type = Type::smallint, .codes = meansOfTransport},
            {.name = u"SRODEK_LOK_2", .type = Type::smallint, .codes = publicTransport},
            {.name = u"RODZAJ_BILETU", .size = 60},
            {.name = u"X_I_SAM_SLUZB", .type = Type::integer},
            {.name = u"X_I_SAM_PRYW", .type = Type::integer, .defaultValue = u"0"},
            // The country, with copies of its rates: later changes of the library leave old trips as they
            // are.
            {.name = u"PODROZ", .type = Type::smallint, .codes = {u"Krajowa", u"Zagraniczna"}},
            {.name = u"X_I_KRAJDOC, X_I_WALUTY", .type = Type::integer},
            {.name = u"WALUTA_KRAJU",
             .type = Type::smallint,
             .label = u"Waluta kraju",
             .codes = currencyCodes},
            {.name = u"DIETA_KRAJU, NOCLEG_KRAJU", .type = Type::currency},
            {.name = u"KURS", .type = Type::real},
            {.name = u"KURSY_WG",
             .type = Type::smallint,
             .codes = {u"oddzielne - wg daty wydatków", u"wspólne - z daty rozliczenia delegacji",
                       u"wspólne oprócz kursu zaliczki", u"wspólne - z kursu zaliczki"}},
            {.name = u"KURSY_WCZORAJ, KOR_KURS", .type = Type::boolean},
            {.name = u"DATA_RACH", .type = Type::dateTime},
            // Advance.
            {.name = u"ZALICZKA_KRAJ", .type = Type::currency, .label = u"Zaliczka krajowa"},
            {.name = u"X_I_WALUTY_ZAL", .type = Type::integer},
            {.name = u"WALUTA_ZAL_NUM", .type = Type::smallint, .label = u"Waluta zal.num."},
            {.name = u"KWOTA_ZAL", .type = Type::currency, .label = u"Kwota zaliczki"},
            {.name = u"KURS_ZAL", .type = Type::real},
            {.name = u"KOR_ZAL", .type = Type::boolean},
            {.name = u"DATA_ZALICZKI", .type = Type::dateTime},
            {.name = u"ZALICZKA_ZAGR", .type = Type::currency, .label = u"Zaliczka zagr."},
            {.name = u"ZALICZKA", .type = Type::currency},
            // Travel. Counts (IL_) are money where they hold halves and thirds of a day.
            {.name = u"SUMA_PRZEJAZDOW, IL_RYCZ_DOJAZD, STAWKA_RYCZ_DOJAZD", .type = Type::currency},
            {.name = u"RYCZ_DOJAZD", .type = Type::currency},
            {.name = u"IL_RYCZ_DOJAZD_DWORZEC",
             .type = Type::currency,
             .label = u"Il.rycz.za dojazd na dworzec"},
            {.name = u"KWOTA_RYCZ_DOJAZD_DWORZEC",
             .type = Type::currency,
             .label = u"Kwota rycz.za dojazd na dworzec"},
            {.name = u"RYCZ_DOJAZD_DWORZEC",
             .type = Type::currency,
             .label = u"Ryczałt za dojazd na dworzec"},
            {.name = u"IL_RYCZ_DOJAZD_KOM", .type = Type::currency, .label = u"Il.rycz.za dojazd kom."},
            {.name = u"KWOTA_RYCZ_DOJAZD_KOM", .type = Type::currency, .label = u"Kwota rycz.za dojazd kom."},
            {.name = u"RYCZ_DOJAZD_KOM", .type = Type::currency, .label = u"Ryczałt za dojazd kom."},
            {.name = u"RYCZ_DOJAZD_RAZEM", .type = Type::currency, .label = u"Ryczałt za dojazdy razem"},
            {.name = u"RAZEM_PRZEJAZDY", .type = Type::currency},
            // Per diems, less the breakfasts (S), dinners (O) and suppers (K) that were provided.
            {.name = u"IL_DIETY", .type = Type::currency, .label = u"Il.diet"},
            {.name = u"IL_POTR_S, IL_POTR_O, IL_POTR_K", .type = Type::integer},
            {.name = u"STAWKA_DIETY, DIETY, DIETY_NOM", .type = Type::currency},
            {.name = u"IL_DIETY_ZAGR", .type = Type::currency, .label = u"Il.diet zagranicznych"},
            {.name = u"IL_POTR_ZAGR_S", .type = Type::integer, .label = u"Il.potr.zagr.S"},
            {.name = u"IL_POTR_ZAGR_O", .type = Type::integer, .label = u"Il.potr.zagr.O"},
            {.name = u"IL_POTR_ZAGR_K", .type = Type::integer, .label = u"Il.potr.zagr.K"},
            {.name = u"IL_POTR_ZAGR_I", .type = Type::integer, .label = u"Il.potr.zagr.I"},
            {.name = u"KWOTA_DIETY_ZAGR", .type = Type::currency, .label = u"Kwota diety zagr."},
            {.name = u"KWOTA_DIETY_ZAGR_NOM", .type = Type::currency},
            {.name = u"DIETY_ZAGR", .type = Type::currency, .label = u"Diety zagraniczne"},
            {.name = u"DIETY_RAZEM", .type = Type::currency, .label = u"Diety razem"},
            // Older versions counted the meals that were not provided.
            {.name = u"IL_DIETY_S", .type = Type::real, .label = u"Il.diet S", .format = u"0.####"},
            {.name = u"IL_DIETY_O", .type = Type::real, .label = u"Il.diet O", .format = u"0.####"},
            {.name = u"IL_DIETY_K", .type = Type::real, .label = u"Il.diet K", .format = u"0.####"},
            {.name = u"IL_DIETY_ZAGR_S", .type = Type::real, .label = u"Il.diet zagr.S", .format = u"0.####"},
            {.name = u"IL_DIETY_ZAGR_O", .type = Type::real, .label = u"Il.diet zagr.O", .format = u"0.####"},
            {.name = u"IL_DIETY_ZAGR_K", .type = Type::real, .label = u"Il.diet zagr.K", .format = u"0.####"},
            {.name = u"IL_DIETY_ZAGR_I", .type = Type::real, .label = u"Il.diet zagr.I", .format = u"0.####"},
            // Accommodation.
            {.name = u"NOCLEGI_RACH", .type = Type::currency},
            {.name = u"IL_NOCLEGI_RYCZ", .type = Type::integer},
            {.name = u"STAWKA_NOCLEGU, NOCLEGI_RYCZ", .type = Type::currency},
            {.name = u"IL_NOCLEGI_RYCZ_ZAGR", .type = Type::integer, .label = u"Il.rycz.za nocleg zagr."},
            {.name = u"KWOTA_NOCLEGI_RYCZ_ZAGR",
             .type = Type::currency,
             .label = u"Kwota rycz.za nocleg zagr."},
            {.name = u"NOCLEGI_RYCZ_ZAGR", .type = Type::currency, .label = u"Ryczałt za nocleg zagr."},
            {.name = u"IL_NOCLEGI_RYCZ_SZPITAL",
             .type = Type::integer,
             .label = u"Il.rycz.za nocleg w szpitalu"},
            {.name = u"KWOTA_NOCLEGI_RYCZ_SZPITAL",
             .type = Type::currency,
             .label = u"Kwota rycz.za nocleg w szpitalu"},
            {.name = u"NOCLEGI_RYCZ_SZPITAL",
             .type = Type::currency,
             .label = u"Ryczałt za nocleg w szpitalu"},
            {.name = u"NOCLEGI_RYCZ_RAZEM", .type = Type::currency, .label = u"Ryczałt za noclegi razem"},
            {.name = u"PONAD_LIMIT", .type = Type::currency},
            // What the legs entitle to. Only shown: the entered counts may be higher.
            {.name = u"MAX_RYCZ_DOJAZD, MAX_NOCLEGI_RYCZ", .type = Type::integer},
            {.name = u"MAX_RYCZ_DOJAZD_DWORZEC, MAX_RYCZ_DOJAZD_KOM", .type = Type::integer},
            {.name = u"MAX_NOCLEGI_RYCZ_ZAGR", .type = Type::integer},
            {.name = u"MAX_DIETY, MAX_DIETY_ZAGR", .type = Type::real},
            // Totals.
            {.name = u"INNE_WYD, OGOLEM, DO_ZAPLATY", .type = Type::currency},
            {.name = u"ROZLICZENIE",
             .type = Type::smallint,
             .label = u"Rozliczenie",
             .codes = {u"w złotówkach (PLN)", u"w walucie kraju docelowego"}},
            {.name = u"DYSPOZYCJA_WAL", .type = Type::currency},
            {.name = u"KWOTA_ROZLICZENIA", .type = Type::currency, .label = u"Kwota rozliczenia"},
            // Durations of the trip and of its breaks, in days.
            {.name = u"OKR, OKR_KRAJ, OKR_ZAGR, PRZER, PRZER_KRAJ, PRZER_ZAGR", .type = Type::dateTime},
            {.name = u"ZALACZNIK", .type = Type::boolean},
            {.name = u"IL_ZAL", .type = Type::integer},
            {.name = u"PON_8H", .type = Type::boolean, .label = u"Ponad 8h"},
            // Approval.
            {.name = u"STATUS",
             .type = Type::smallint,
             .codes = {{0, u"planowana"}, {1, u"zatwierdzona"}, {2, u"odrzucona"}}},
            {.name = u"Zatw_wyj, Zatw_rach", .type = Type::boolean},
            {.name = u"Zatw_wstepnie_wyjazd, Zatwierdzil_wyjazd, Zatwierdzil_rachunek", .size = 50},
            {.name = u"Data_wstepnie_zatw, Data_zatw, Data_zatw_rach", .type = Type::dateTime},
            {.name = u"STATUS_RACH",
             .type = Type::smallint,
             .codes = {{0, u"otwarty"}, {1, u"zamknięty"}, {2, u"zatwierdzony"}, {3, u"odrzucony"}}},
            {.name = u"X_IRejestr, X_Nr", .type = Type::integer},
            {.name = u"X_Uklad", .size = 40},
            {.name = u"X_I_LISTY, X_I_POZLISTY",
             .type = Type::integer,
             .defaultValue = u"0",
             .tag = claimMark},
            // Since when the list that had paid it is gone.
            {.name = u"X_ZWOLNIONA", .type = Type::dateTime, .tag = claimMark},
        },
    .indexes = {{.name = u"IX_X_I_HISTORII", .columns = u"X_I_HISTORII"},
                {.name = u"IX_Numer", .columns = u"X_IRejestr;DATA_ZLECENIA"}},
};

// A leg keeps dates and times in separate columns, while trips has them together in CZAS_OD and
// CZAS_DO. Order and length therefore need both parts: a leg that leaves at 22:00 and arrives at
// 6:00 seems to run backwards until the dates are added. RODZ_SRODKA_LOK has the first three codes
// of the trip's column but not 3, "różne", so a trip with mixed transport offers no value that a
// new leg could take over as it stands. Currency, rate and cost are stored for each leg, so two
// legs of one trip can have different rates.
constexpr Table tripLegs = {
    .name = u"POZ_DELEG",
    .columns =
        {
            {.name = u"X_I_DELEGACJE", .type = Type::integer},
            {.name = u"DATA_WYJAZDU", .type = Type::date},
            {.name = u"GODZ_WYJAZDU", .type = Type::time},
            {.name = u"SKAD", .size = 50},
            {.name = u"DATA_PRZYJAZDU", .type = Type::date},
            {.name = u"GODZ_PRZYJAZDU", .type = Type::time},
            {.name = u"DOKAD", .size = 50},
            {.name = u"RODZ_SRODKA_LOK",
             .type = Type::smallint,
             .codes = {u"służbowy", u"prywatny", u"publiczny"}},
            {.name = u"SRODEK_LOK", .type = Type::smallint, .codes = meansOfTransport},
            {.name = u"SRODEK_LOK_2", .type = Type::smallint, .codes = publicTransport},
            {.name = u"RODZAJ_BILETU", .size = 60},
            {.name = u"ILOSC_KM, STAWKA_ZA_KM, KWOTA_BILETU", .type = Type::currency},
            {.name = u"X_I_WALUTY", .type = Type::integer},
            {.name = u"WALUTA", .type = Type::smallint, .codes = currencyCodes},
            {.name = u"KURS", .type = Type::real},
            {.name = u"KOR_KURS", .type = Type::boolean},
            {.name = u"KOSZTY_PRZEJAZDU", .type = Type::currency},
            {.name = u"X_I_SAM_SLUZB", .type = Type::integer},
            {.name = u"X_I_SAM_PRYW", .type = Type::integer, .defaultValue = u"0"},
            {.name = u"ZAGRANICA, ZALACZNIK", .type = Type::boolean},
            // The leg closes a settlement period.
            {.name = u"ROZDZIEL", .type = Type::boolean},
            // Its cost counts.
            {.name = u"ROZL", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_X_I_DELEGACJE", .columns = u"X_I_DELEGACJE"}},
};

// RODZAJ packs two facts into one number: 0 and 1 are expenses at home, 2 and 3 abroad, while the
// even ones are accommodation and the odd ones other expenses. So 2 is accommodation abroad. The
// order has to stay as it is, since stored rows hold the numbers. The spaces after "noclegi kraj"
// pad it to 17 characters, the length of the other three texts; they belong to the text, so a
// comparison with the unpadded words fails. ROZL has the same name as the flag in tripLegs, but
// here it concerns an expense.
constexpr Table tripExpenses = {
    .name = u"WYD_DELEG",
    .columns =
        {
            {.name = u"X_I_DELEGACJE", .type = Type::integer},
            {.name = u"DATA", .type = Type::date},
            {.name = u"RODZAJ",
             .type = Type::smallint,
             .codes = {u"noclegi kraj     ", u"inne wydatki kraj", u"noclegi zagranica",
                       u"inne wydatki zagr"}},
            {.name = u"OPIS", .size = 100},
            {.name = u"X_IWydatek, IL_NOCLEGOW", .type = Type::integer},
            {.name = u"KWOTA_WYDATKU", .type = Type::currency},
            {.name = u"X_I_WALUTY", .type = Type::integer},
            {.name = u"WALUTA", .type = Type::smallint, .codes = currencyCodes},
            {.name = u"KURS", .type = Type::real},
            {.name = u"KOR_KURS", .type = Type::boolean},
            {.name = u"KOSZT_WYDATKU, KWOTA_PONAD_LIMIT, PONAD_LIMIT", .type = Type::currency},
            {.name = u"ZALACZNIK, ROZL", .type = Type::boolean},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_DELEGACJE"}},
};

// Start and end each need a date and a time, as a break may run past midnight: from 18:00 to 6:00
// on the next day is 12 hours. Since trips keeps durations in days, that break adds 0.5 there.
// ZAGRANICA tells whether a break falls abroad, and trips has separate columns for the two cases,
// PRZER_KRAJ and PRZER_ZAGR, beside PRZER. Changing the flag of a stored break therefore concerns
// these columns too, even though the length stays the same.
constexpr Table tripBreaks = {
    .name = u"PRZER_DELEG",
    .columns =
        {
            {.name = u"X_I_DELEGACJE", .type = Type::integer},
            {.name = u"DATA_OD", .type = Type::date},
            {.name = u"GODZ_OD", .type = Type::time},
            {.name = u"DATA_DO", .type = Type::date},
            {.name = u"GODZ_DO", .type = Type::time},
            {.name = u"ZAGRANICA", .type = Type::boolean},
            {.name = u"OPIS", .size = 100},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_I_DELEGACJE"}},
};

// One DATA serves both times, so unlike a leg or a break a row has no separate date for its end.
// From 22:00 to 2:00, the end is smaller than the start, and subtracting gives -20 hours instead
// of 4, so whoever reads such a row has to allow for midnight. The format HH:mm shows hours from
// 00 to 23 and leaves out seconds: 14:05:30 appears as 14:05.
constexpr Table tripWorkTimes = {
    .name = u"CZAS_DELEG",
    .columns =
        {
            {.name = u"X_I_DELEGACJE", .type = Type::integer},
            {.name = u"DATA", .type = Type::date},
            {.name = u"CZAS_OD, CZAS_DO", .type = Type::time, .format = u"HH:mm"},
            {.name = u"OPIS", .size = 100},
        },
    .indexes = {{.name = u"IX_X_I_DELEGACJE", .columns = u"X_I_DELEGACJE"}},
};

// Index names repeat among these tables: IX_1 belongs to tripExpenses and to tripBreaks,
// IX_X_I_DELEGACJE to tripLegs and to tripWorkTimes. An index is therefore identified only by its
// table and name together, and code that looks for one by name alone would confuse them.
const Registration tripTables{trips, tripLegs, tripExpenses, tripBreaks, tripWorkTimes};

} // namespace tables
