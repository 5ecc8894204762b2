/*
 * Describes, as constant data, the components and queries through which work cards, schedules,
 * registrations, leave and costs are read and edited. Filters and field lists come first, feed the
 * list of components, and meet the queries in one module description, which a registration object
 * hands over. Several components may stand on one table, each with its own filter, order or
 * read-only flag. A lookup is written as key -> component.column and may reach components of other
 * modules, so those names are part of the contract. An origin is SQL, and where it names its outer
 * table, as PROCESKRYTPRAC, the field list fits only a component on that table.
 */
#include "worktime/worktime_components.h"

#include "worktime/tables/day_codes.h"

namespace tables {

// Narrows a table to one day of one card. It is shared by the components over HCP, ECP, ORIGINECP,
// KPINFO, KPNRIMP, KPODD and KPWNIOSKI, which all have both columns and an index on them in this
// order. A further table can use it only if it has X_I_KARTY and DZIEN too. Whoever sets the
// parameters does so for IKarty and NDzien, so renaming either one here touches all of these
// components at once.
constexpr QStringView dayOfCard = u"([X_I_KARTY]=:IKarty) AND ([DZIEN]=:NDzien)";
// A calendar's day needs three keys where a card's needs two: a card already stands for one month,
// while HCP_KAL hangs on the row of a whole year and keeps the month beside the day. For 5 March
// the card of March is asked for DZIEN 5, but the calendar for its row of that year, MIESIAC 3 and
// DZIEN 5. Without the month the filter would give the fifth day of every month that has one. The
// columns follow those of the table's index.
constexpr QStringView dayOfCalendar =
    u"([X_I_ROKU]=:IRokKalendarza) AND ([MIESIAC]=:NMiesiac) AND ([DZIEN]=:NDzien)";

// The payroll fields form a chain: the stored X_IPOZLIST finds the list position, from which
// X_ILISTA is taken, and X_ILISTA in turn is the key for NR_LISTY and L_ZAMK. Dropping X_ILISTA
// would leave the other two without a key. Okres joins year and month as text, and the casts are
// needed because + on numbers would add them. For 2024 and 3 it takes the last two characters of
// '03' and gives 2024-03; for 12 it cuts '012' to 12. The result fits size 7 and sorts as text in
// order of time.
constexpr List<Field> workCardFields = {
    {.name = u"X_ILISTA", .lookup = u"X_IPOZLIST -> LDM.LkPozListT.X_ILista"},
    {.name = u"NR_LISTY", .lookup = u"X_ILISTA -> LDM.LkListaT.Numer"},
    {.name = u"L_ZAMK", .lookup = u"X_ILISTA -> LDM.LkListaT.Zamknieta"},
    {.name = u"Okres",
     .size = 7,
     .origin = u"cast([ROK] as varchar(4))+'-'+right('0'+cast([MIESIAC] as varchar(2)),2)"},
    // They hold nothing: through them the texts of the day codes reach the table of codes, where SQL finds
    // them.
    {.name = u"NAZWA_DNIA", .type = Type::smallint, .codes = dayNames, .origin = u"(0)"},
    {.name = u"SKROT_DNIA", .type = Type::smallint, .codes = dayAbbreviations, .origin = u"(0)"},
};

// Here the payroll list and its position are found by two separate keys, X_I_LISTY and
// X_I_POZ_LISTY, not by a chain as on the work card, so one can be filled without the other. The
// N_ fields take their value from the column named in origin and have no storage of their own; a
// new value belongs in that column, such as IL_GODZ for N_IL_GODZ. Only tblKartUrl carries these
// fields: tblTmpKartUrl reads the same table without them.
constexpr List<Field> leaveCardFields = {
    {.name = u"LK_POZ_L",
     .type = Type::integer,
     .label = u"Poz.listy",
     .lookup = u"X_I_POZ_LISTY -> LDM.LkPozListT.X_Lp"},
    {.name = u"LK_DATA_WYPL", .label = u"Data wypłaty", .lookup = u"X_I_LISTY -> LDM.LkListaT.Data_wyplaty"},
    {.name = u"LK_NR_LISTY_P", .label = u"Nr listy płac", .lookup = u"X_I_LISTY -> LDM.LkListaT.Numer"},
    {.name = u"LK_L_ZAMK", .label = u"Lista zamk.", .lookup = u"X_I_LISTY -> LDM.LkListaT.Zamknieta"},
    // The same minutes once more, to be shown as hours.
    {.name = u"N_IL_GODZ", .type = Type::integer, .label = u"Ilość godz.", .origin = u"[IL_GODZ]"},
    {.name = u"N_LIMIT_GODZ", .type = Type::integer, .label = u"Limit godz.", .origin = u"[LIMIT_GODZ]"},
    {.name = u"N_POZOSTALO_GODZ",
     .type = Type::integer,
     .label = u"Pozostało godz.",
     .origin = u"[POZOSTALO_GODZ]"},
    {.name = u"N_KOR_POZOST_GODZ",
     .type = Type::integer,
     .label = u"Kor.pozost.godz.",
     .origin = u"[KOR_POZOST_GODZ]"},
    {.name = u"Zastepca", .lookup = u"X_IZastepca -> LDM.LkPracownikT.Nazwisko_Imie"},
};

// clang-format off
#define COST_PLACE_NAMES \
    {.name = u"DZIAL", .lookup = u"X_I_DZIALU -> PDM.LkDzialT.Nazwa"}, \
    {.name = u"ZLECENIE", .lookup = u"X_I_ZLEC -> tblZlec.NAZWA"}, \
    {.name = u"ODDZIAL", .lookup = u"X_I_ODDZIALU -> BDM.LkOddzialT.Nazwa"}, \
    {.name = u"ZESPOL", .lookup = u"X_I_ZESPOLU -> BDM.LkZespolT.Nazwa"}, \
    {.name = u"JEDNOSTKA", .lookup = u"X_I_JEDNOSTKI -> BDM.LkJednostkaT.Nazwa"}, \
    {.name = u"PROJEKT_1", .lookup = u"X_I_PROJ_1 -> tblProjKoszty1.NAZWA"}, \
    {.name = u"PROJEKT_2", .lookup = u"X_I_PROJ_2 -> tblProjKoszty2.NAZWA"}, \
    {.name = u"PROJEKT_3", .lookup = u"X_I_PROJ_3 -> tblProjKoszty3.NAZWA"}, \
    {.name = u"PRACODAWCA", .lookup = u"X_I_PRACODAWCY -> BDM.LkPracodawcyT.Pracodawca"}
// clang-format on

// clang-format off
#define UNIT_OF_EMPLOYEE(unit, shown) \
    {.name = u"X_I" unit, .type = Type::integer, \
     .origin = u"select top 1 A.[X_I" unit "] from PRACOWNK A with (nolock) where " \
               u"A.[X_I]=PROCESKRYTPRAC.[X_I_Pracownik]"}, \
    {.name = u"" unit, .size = 80, .label = u"" shown, \
     .origin = u"select top 1 B.[Nazwa] from PRACOWNK A with (nolock) join DZIAL B with (nolock) on " \
               u"B.[X_I]=A.[X_I" unit "] where A.[X_I]=PROCESKRYTPRAC.[X_I_Pracownik]"}
// clang-format on

constexpr List<Field> processStaffFields = {
    {.name = u"Nazwisko",
     .label = u"Nazwisko i imię",
     .lookup = u"X_I_Pracownik -> LDM.LkPracownikT.Nazwisko_Imie"},
    {.name = u"Kalendarz", .size = 30, .lookup = u"X_I_Zatr -> BDM.LkZatrT.Kalendarz"},
    {.name = u"Zatrudnienie", .lookup = u"X_I_Zatr -> BDM.LkZatrT.AzNazwa"},
    {.name = u"Stanowisko", .size = 100, .lookup = u"X_I_Zatr -> BDM.LkZatrT.Stanowisko"},
    UNIT_OF_EMPLOYEE("Oddzial", "Oddział"),
    UNIT_OF_EMPLOYEE("Dzial", "Dział"),
    UNIT_OF_EMPLOYEE("Zespol", "Zespół"),
};

// A master's source must be the name another component gives as its source: KalendarzS comes from
// tblKalendarz and ZlecS from tblZlec. tblListaObecn keeps the row with the lowest month of its
// year, so cards for March, April and May show as the March row. tblTmpKartaPracy reads only the
// columns it lists, so X_P or ETAT is not there. tblKosztyKP takes costs lying wholly within its
// dates: for 1 to 31 March, one from 28 February to 3 March is left out. In orders such as
// GFWE;X_I, the key settles equal times.
constexpr List<Component> worktimeComponents = {
    {.name = u"tblKalendarz",
     .table = u"KALENDAR",
     .outwardName = u"KALENDARZE",
     .details = u"Biblioteka kalendarzy",
     .source = u"KalendarzS",
     .order = u"X_J",
     .autoTransact = true,
     .confirmDelete = true},
    {.name = u"tblLataKalendarza",
     .table = u"LATA_KAL",
     .outwardName = u"LATA KALENDARZA",
     .details = u"Pozycje biblioteki kalendarzy",
     .master = {.source = u"KalendarzS", .column = u"X_I_KALENDARZA"},
     .filter = u"[ROK] IS NOT NULL",
     .lineNumbers = false},
    {.name = u"tblLkKalendarz",
     .table = u"KALENDAR",
     .outwardName = u"KALENDARZE (LOOKUP)",
     .details = u"Lookup do biblioteki kalendarzy",
     .order = u"X_J",
     .confirmDelete = true},
    {.name = u"tblRokKalend",
     .table = u"LATA_KAL",
     .filter = u"[X_I_KALENDARZA]=:IKalendarza AND [ROK]=:NRok",
     .readOnly = true},
    {.name = u"tblParKartyPracy",
     .table = u"PARAM_KA",
     .outwardName = u"PARAMETRY KARTY",
     .details = u"Parametry karty pracy",
     .fields =
         {
             {.name = u"RODZKOSZT", .lookup = u"X_I_RODZKOSZT -> tblLkRodzKoszt.NAZWA"},
             {.name = u"NUMKOSZT", .lookup = u"X_I_RODZKOSZT -> tblLkRodzKoszt.NR"},
         },
     .confirmDelete = true},
    {.name = u"tblKartaPracy",
     .table = u"NKART_PR",
     .outwardName = u"KARTA PRACY",
     .details = u"Karta pracy",
     .order = u"X_I_HISTORII;ROK;MIESIAC",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII", .custom = true, .handlersWait = true},
     .fields = workCardFields,
     .confirmDelete = true,
     .confirmPost = true,
     .lineNumbers = false},
    {.name = u"tblTmpKartaPracy",
     .table = u"NKART_PR",
     .details = u"Karta pracy - tabela pomocnicza",
     .order = u"X_I_HISTORII;ROK;MIESIAC",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII", .custom = true},
     .filter = u"[ROK]=:Rok AND [MIESIAC]=:Miesiac",
     .columns = u"X_I, X_I_HISTORII, X_I_KALENDARZA, ROK, MIESIAC, NDP, NGPK, NGP, DP, KOREKTA, ZAPL_50, "
                u"ZAPL_100, X_IPOZLIST, WYPL_NA_KL, WYPL_KOREKTA, DONALICZ, ODD_50, ODD_100, URL_MOD, "
                u"USR_MOD, OKR_100, X_DNI_WLASNE, X_DNI_WG_PLANU, X_DNI_BEZ_ZMIANY",
     .refresh = false},
    // The yearly card: one row for each year of the employment, which its first month stands for.
    {.name = u"tblListaObecn",
     .table = u"NKART_PR",
     .outwardName = u"LISTA OBECNOŚCI",
     .order = u"X_I_HISTORII;ROK;MIESIAC",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII", .custom = true},
     .filter = u"[MIESIAC]=(select min(A.[MIESIAC]) from NKART_PR A with (nolock) where "
               u"A.[X_I_HISTORII]=NKART_PR.[X_I_HISTORII] and A.[ROK]=NKART_PR.[ROK])",
     // Without a field of this name the employer context adds an aggregate, which only a GROUP BY allows.
     .fields = {{.name = u"X_IPCD", .type = Type::integer, .origin = u"(0)"}},
     .readOnly = true},
    {.name = u"tblPozKP",
     .table = u"POZKART",
     .outwardName = u"POZYCJE KART PRACY",
     .details = u"Pozycje karty pracy",
     .filter = u"[X_I_KARTY]=:IPozKp",
     .refresh = false,
     .lineNumbers = false},
    {.name = u"tblKartUrl",
     .table = u"KART_URL",
     .outwardName = u"KARTA URLOPOWA",
     .details = u"Karta urlopowa",
     .order = u"X_I_HISTORII;OD;X_L;X_I",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII"},
     .fields = leaveCardFields,
     .confirmDelete = true,
     .confirmPost = true},
    {.name = u"tblTmpKartUrl",
     .table = u"Kart_url",
     .details = u"Karta urlopowa - tabela pomocnicza",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII", .custom = true},
     .filter = u"[L]=0"},
    {.name = u"tblZlec",
     .table = u"ZLEC",
     .outwardName = u"ZLECENIA",
     .details = u"Biblioteka zleceń",
     .source = u"ZlecS",
     .order = u"X_J",
     .fields = {{.name = u"GRUPA", .lookup = u"X_I_GRUPY -> tblGrupZlec.Nazwa"}},
     .autoTransact = true,
     .confirmDelete = true,
     .confirmPost = true},
    {.name = u"tblGrupZlec", .table = u"GRUPZLEC", .outwardName = u"GRUPY ZLECEŃ"},
    {.name = u"SK_ZlecT",
     .table = u"SK_ZlecT",
     .outwardName = u"SYMBOLE KONT ZLECEŃ",
     .details = u"Symbole kont zleceń",
     .order = u"X_I_Dzial;X_I_SymbKonta",
     .master = {.source = u"ZlecS", .column = u"X_I_Dzial", .custom = true},
     .fields = {{.name = u"Nazwa", .lookup = u"X_I_SymbKonta -> BDM.SymboleKontT.Nazwa"}},
     .confirmDelete = true},
    {.name = u"tblRodzKoszt",
     .table = u"RODZ_KO",
     .outwardName = u"RODZAJE KOSZTÓW",
     .details = u"Biblioteka rodzajów kosztów",
     .order = u"X_I",
     .fields = {{.name = u"RODZ_PROP", .lookup = u"X_IRODZAJ -> tblLkRodzKoszt.NAZWA"}},
     .confirmDelete = true},
    {.name = u"tblLkRodzKoszt", .table = u"RODZ_KO"},
    {.name = u"tblKoszty",
     .table = u"KOSZTY",
     .outwardName = u"EWIDENCJA KOSZTÓW",
     .details = u"Ewidencja kosztów",
     .order = u"X_I_HISTORII;OD_DATY",
     .master = {.source = u"PDM.ZatrS", .column = u"X_I_HISTORII"},
     .fields =
         {
             COST_PLACE_NAMES,
             // Minutes, amount or percentage, whichever the method of the kind uses.
             {.name = u"P#", .type = Type::currency, .count = 16, .calculated = true},
         },
     .confirmDelete = true},
    {.name = u"tblKosztyKP",
     .table = u"KOSZTY",
     .outwardName = u"EWIDENCJA KOSZTÓW Z KP",
     .details = u"Ewidencja kosztów z karty pracy",
     .order = u"OD_DATY",
     .filter = u"([X_I_HISTORII]=:IHistorii) AND ([X_I_KARTY]=:IKarty) AND ([OD_DATY]>=:D_DataOd) AND "
               u"([DO_DATY]<=:D_DataDo)",
     .fields = {COST_PLACE_NAMES},
     .confirmDelete = true},
    {.name = u"tblPozKoszt",
     .table = u"POZKOSZT",
     .outwardName = u"STRUKTURA KOSZTÓW",
     .details = u"Struktura kosztów",
     .master = {.source = u"LDM.PozListS", .column = u"X_I_POZL"},
     .fields =
         {
             COST_PLACE_NAMES,
             {.name = u"NAZWA", .lookup = u"RODZAJ -> tblLkRodzKoszt.NAZWA"},
         }},
    {.name = u"tblFKoszty",
     .table = u"FKoszty",
     .outwardName = u"KOSZTY STAŁE",
     .details = u"Koszty stałe",
     .order = u"X_I",
     .confirmDelete = true},
    {.name = u"tblProjKoszty1",
     .table = u"KOSZTY_PROJEKT",
     .outwardName = u"PROJEKT KOSZTY 1",
     .details = u"Biblioteka projektów 1",
     .filter = u"[TYP]=1",
     .autoTransact = true,
     .confirmDelete = true},
    {.name = u"tblProjKoszty2",
     .table = u"KOSZTY_PROJEKT",
     .outwardName = u"PROJEKT KOSZTY 2",
     .details = u"Biblioteka projektów 2",
     .filter = u"[TYP]=2",
     .autoTransact = true,
     .confirmDelete = true},
    {.name = u"tblProjKoszty3",
     .table = u"KOSZTY_PROJEKT",
     .outwardName = u"PROJEKT KOSZTY 3",
     .details = u"Biblioteka projektów 3",
     .filter = u"[TYP]=3",
     .autoTransact = true,
     .confirmDelete = true},
    {.name = u"tblStaze",
     .table = u"Staze",
     .outwardName = u"STAŻE",
     .details = u"Definicje stażów",
     .confirmDelete = true},
    {.name = u"tblHCPKalendarza",
     .table = u"HCP_KAL",
     .outwardName = u"HARMONOGRAM KALENDARZA",
     .details = u"Harmonogram czasu pracy kalendarza",
     .filter = dayOfCalendar},
    {.name = u"tblLkHCPKal", .table = u"HCP_KAL", .filter = dayOfCalendar},
    {.name = u"tblHCP",
     .table = u"HCP",
     .outwardName = u"HARMONOGRAM CZASU PRACY",
     .details = u"Harmonogram czasu pracy pracowników",
     .filter = dayOfCard},
    {.name = u"tblLkHCP",
     .table = u"HCP",
     .details = u"Lookup do szablonów harmonogramów",
     .filter = dayOfCard,
     .readOnly = true},
    {.name = u"tblECP",
     .table = u"ECP",
     .outwardName = u"EWIDENCJA CZASU PRACY",
     .details = u"Ewidencja czasu pracy",
     .order = u"GFWE;X_I",
     .filter = dayOfCard},
    {.name = u"tblLkECP", .table = u"ECP", .order = u"GFWE;X_I", .filter = dayOfCard, .readOnly = true},
    {.name = u"tblOriginECP",
     .table = u"ORIGINECP",
     .details = u"Ewidencja czasu pracy z importu z czytnika",
     .order = u"GFWE;X_I",
     .filter = dayOfCard},
    {.name = u"tblKPInfo",
     .table = u"KPINFO",
     .outwardName = u"OPIS KARTY PRACY",
     .details = u"Opisy karty pracy",
     .filter = dayOfCard},
    {.name = u"tblLkKPInfo", .table = u"KPINFO", .filter = dayOfCard, .readOnly = true},
    {.name = u"tblKPNrImp",
     .table = u"KPNRIMP",
     .details = u"Numery importu z czytnika",
     .filter = dayOfCard},
    {.name = u"tblKPOdd", .table = u"KPODD", .filter = dayOfCard},
    {.name = u"tblKPWnioski",
     .table = u"KPWNIOSKI",
     .outwardName = u"WNIOSKI KARTY PRACY",
     .filter = dayOfCard,
     .confirmDelete = true},
    {.name = u"tblLkKPWnioski", .table = u"KPWNIOSKI", .filter = dayOfCard, .readOnly = true},
    {.name = u"tblHCPTempl",
     .table = u"HCP_TEMPL",
     .outwardName = u"SZABLON HARMONOGRAMU CZASU PRACY",
     .details = u"Szablony harmonogramów czasu pracy",
     .order = u"NAZWA"},
    {.name = u"tblGrafikKal",
     .table = u"Grafik_Kal",
     .details = u"Grafiki kalendarza",
     .master = {.source = u"KalendarzS", .column = u"X_I_KALENDARZA"}},
    {.name = u"tblUmPraca", // the approved ones only: CardContracts
     .table = u"UMPRACA",
     .order = u"Data_zawarcia_umowy;X_I",
     .filter = u"([X_IAktZatrudnienie]=:IZatr)",
     .columns =
         u"X_I, X_IAktZatrudnienie, Typ_umowy, Data_zawarcia_umowy, Data_rozpoczecia_pracy, "
         u"Data_zakonczenia_pracy, OkresOd, OkresDo, Etat_licznik, Etat_mianownik, Etat_okres, X_IAngaz",
     .readOnly = true},
    {.name = u"tblNieobecn",
     .table = u"OkresHis",
     .order = u"Od;X_I",
     .filter = u"[X_IHistoria]=:IHist",
     .readOnly = true},
    {.name = u"tblCzasUmZlec",
     .table = u"UMZLECCZAS",
     .outwardName = u"CZAS UMOWY ZLECENIA",
     .order = u"Data",
     .master = {.source = u"PDM.UmZlecS", .column = u"X_IZlec"}},
    {.name = u"ProcesKrytT",
     .table = u"PROCESKRYT",
     .outwardName = u"PROCESY KRYTYCZNE",
     .order = u"X_I",
     .autoTransact = true,
     .confirmDelete = true},
    {.name = u"ProcesKrytPracT",
     .table = u"PROCESKRYTPRAC",
     .outwardName = u"POZYCJE PROCESÓW KRYTYCZNYCH",
     .master = {.source = u"ProcesKrytS", .column = u"X_I_Proces", .custom = true},
     .fields = processStaffFields,
     .confirmDelete = true},
};

// One row of FKoszty turned into a list, a row for each kind of cost.
constexpr List<Field> fixedKeyFields = {
    {.name = u"X_I", .type = Type::identity},
    {.name = u"X_N", .type = Type::smallint},
    {.name = u"X_I_Z", .type = Type::integer},
    {.name = u"Zlecenie", .lookup = u"X_I_Z -> tblZlec.NAZWA"},
    {.name = u"X_I_D", .type = Type::integer},
    {.name = u"Dzial", .lookup = u"X_I_D -> PDM.LkDzialT.Nazwa"},
    {.name = u"X_I_O", .type = Type::integer},
    {.name = u"Oddzial", .lookup = u"X_I_O -> BDM.LkOddzialT.Nazwa"},
    {.name = u"X_I_ZS", .type = Type::integer},
    {.name = u"Zespol", .lookup = u"X_I_ZS -> BDM.LkZespolT.Nazwa"},
};

// One entry declares four integer parameters, as its name is a list divided by commas. Four
// queries share it, the _1 and _2 forms of qryPozKP50 and qryPozKP100, so a name changed here
// changes for all of them and has to change with it in their SQL and wherever the values are set.
constexpr List<Field> overtimeParameters = {
    {.name = u"IZatr, Year1, Year2, Month", .type = Type::integer},
};

// Only qryGetOddDate has its SQL here. The other queries declare a name, some with parameters, and
// need their text before they can be opened. qryGetOddDate gives the date on which the time worked
// on one day of a card was given back, matching the employment as well as the card and the day. It
// returns no row when KPODD holds nothing for that day, so a caller has to expect an empty result.
// With nolock it does not wait for writers and can see a row that is not yet committed.
constexpr List<Query> worktimeQueries = {
    {.name = u"qryPozKP"},
    {.name = u"qryPozKP50_1", .parameters = overtimeParameters, .readOnly = true},
    {.name = u"qryPozKP50_2", .parameters = overtimeParameters, .readOnly = true},
    {.name = u"qryPozKP100_1", .parameters = overtimeParameters, .readOnly = true},
    {.name = u"qryPozKP100_2", .parameters = overtimeParameters, .readOnly = true},
    {.name = u"qryGetOddDate",
     .sql = u"select [DATA] from KPODD with (nolock) where [DZIEN]=:Dzien and [X_I_ZATR]=:IZatr and "
            u"[X_I_KARTY]=:IKarty",
     .parameters =
         {
             {.name = u"Dzien, IZatr, IKarty", .type = Type::integer},
         },
     .readOnly = true},
    {.name = u"qryPozKP50"},
    {.name = u"qryPozKP100"},
    {.name = u"qryKartUrl"},
};

// Gathers the lists above under one name. tblTmpFKoszty is a memory table, so its columns come
// wholly from fixedKeyFields and no table name is given for it, yet its lookups still go to
// tblZlec and to the PDM and BDM modules. A component or query added to its list is taken in here
// without a further change, while a new list has to be named here.
constexpr Module worktimeModule = {
    .name = u"dtmTabele",
    .className = u"TdtmTabele",
    .unit = u"KrtData",
    .position = 10,
    .components = worktimeComponents,
    .memoryTables = {{.name = u"tblTmpFKoszty", .fields = fixedKeyFields}},
    .queries = worktimeQueries,
};
// Built during static initialisation, as it stands at namespace scope; nothing else here refers to
// it, its construction being its whole purpose. The module it is given is constexpr and therefore
// complete before any dynamic initialisation runs, so the order in which source files are
// initialised cannot hand over a half-built description.
const Registration worktimeRegistration{worktimeModule};

} // namespace tables

// The name has to stay equal to the one in worktimeModule, as it is all that the base class is
// told about which module this is. The body is empty: no component gets its table, filter or order
// here, so such settings are changed in the lists above and not in the constructor.
WorktimeComponents::WorktimeComponents() : TableModule(u"dtmTabele") {}
