#include "payroll/pay_list_components.h"

#include "foundation/dates/date_settings.h"
#include "payroll/interpreter/compiler.h"
#include "personnel/contracts/approved_contracts.h"
#include "tables/description/table_data.h"

namespace tables {

// 01-2024 for one month, 01:03-2024 within a year, else 12-2023:01-2024.
constexpr Field listPeriod = {
    .name = u"Okres",
    .size = 15,
    .origin = u"case when year([Od])=year([Do]) and month([Od])=month([Do]) then (case when month([Od])<10 "
              u"then '0'+cast(month([Od]) as varchar(2)) else cast(month([Od]) as varchar(2)) "
              u"end)+'-'+cast(year([Od]) as varchar(4)) when year([Od])=year([Do]) then (case when "
              u"month([Od])<10 then '0'+cast(month([Od]) as varchar(2)) else cast(month([Od]) as varchar(2)) "
              u"end)+':'+(case when month([Do])<10 then '0'+cast(month([Do]) as varchar(2)) else "
              u"cast(month([Do]) as varchar(2)) end)+'-'+cast(year([Od]) as varchar(4)) else (case when "
              u"month([Od])<10 then '0'+cast(month([Od]) as varchar(2)) else cast(month([Od]) as varchar(2)) "
              u"end)+'-'+cast(year([Od]) as varchar(4))+':'+(case when month([Do])<10 then "
              u"'0'+cast(month([Do]) as varchar(2)) else cast(month([Do]) as varchar(2)) "
              u"end)+'-'+cast(year([Do]) as varchar(4)) end",
};

// The handler computes both; the expression serves statements that ask for them.
constexpr Field wageYear = {.name = u"Rok_wynagrodzenia",
                            .type = Type::integer,
                            .calculated = true,
                            .origin = u"dbo.fn_LP_Okres_Wynagr([X_I],0)"};
constexpr Field wageMonth = {.name = u"Mc_wynagrodzenia",
                             .type = Type::integer,
                             .calculated = true,
                             .origin = u"dbo.fn_LP_Okres_Wynagr([X_I],1)"};

constexpr List<Field> positionParameters = {{.name = u"ILista", .type = Type::integer},
                                            {.name = u"IZatrudnienie", .type = Type::integer},
                                            {.name = u"NZatr", .type = Type::integer}};

constexpr Module payListModule = {
    .name = u"LDM",
    .className = u"TLDM",
    .unit = u"LData",
    .position = 7,
    .components =
        {
            {.name = u"DefListT",
             .table = u"DEFLIST",
             .outwardName = u"DEFINICJE LIST PŁAC",
             .details = u"Definicje list płac",
             .order = u"X_J",
             .confirmDelete = true,
             .confirmPost = true},
            {.name = u"ListaT",
             .table = u"Lista",
             .outwardName = u"LISTY PŁAC",
             .details = u"Listy płac",
             .fields =
                 {
                     {.name = u"Definicja", .lookup = u"X_IDefList -> LkDefListT.Nazwa"},
                     {.name = u"Rejestr", .lookup = u"X_IRejestr -> RejestrT.Nazwa"},
                     {.name = u"Rodzaj", .lookup = u"X_IRodzaj -> RodzListT.Nazwa"},
                     wageYear,
                     wageMonth,
                     {.name = u"NrKorListy",
                      .size = 30,
                      .origin = u"select top 1 A.[Numer] from LISTA A with (nolock) where "
                                u"A.[X_I]=LISTA.[X_IKorLista]"},
                     {.name = u"NrKorListy2",
                      .size = 30,
                      .origin = u"select top 1 A.[Numer] from LISTA A with (nolock) where "
                                u"A.[X_I]=LISTA.[X_IKorLista2]"},
                     listPeriod,
                     {.name = u"Grupa", .lookup = u"X_IGrupa -> BDM.GrupaT.Nazwa"},
                 },
             .confirmDelete = true,
             .confirmPost = true},
            {.name = u"RejestrT",
             .table = u"Rejestr",
             .outwardName = u"REJESTRY LIST PŁAC",
             .details = u"Rejestry list płac",
             .order = u"X_J",
             .confirmDelete = true},
            {.name = u"RodzListT",
             .table = u"Rodzlist",
             .outwardName = u"RODZAJE LIST PŁAC",
             .details = u"Rodzaje list płac",
             .order = u"X_J",
             .fields =
                 {
                     {.name = u"OdDzialu", .lookup = u"X_IOdDzialu -> PDM.LkDzialT.Nazwa"},
                     {.name = u"DoDzialu", .lookup = u"X_IDoDzialu -> PDM.LkDzialT.Nazwa"},
                     {.name = u"OdOddzialu", .lookup = u"X_IOdOddzialu -> BDM.LkOddzialT.Nazwa"},
                     {.name = u"DoOddzialu", .lookup = u"X_IDoOddzialu -> BDM.LkOddzialT.Nazwa"},
                     {.name = u"OdZespolu", .lookup = u"X_IOdZespolu -> BDM.LkZespolT.Nazwa"},
                     {.name = u"DoZespolu", .lookup = u"X_IDoZespolu -> BDM.LkZespolT.Nazwa"},
                     {.name = u"OdJednostki", .lookup = u"X_IOdJednostki -> BDM.LkJednostkaT.Nazwa"},
                     {.name = u"DoJednostki", .lookup = u"X_IDoJednostki -> BDM.LkJednostkaT.Nazwa"},
                 },
             .confirmDelete = true},
            {.name = u"PozListT",
             .table = u"NPOZLIST",
             .outwardName = u"POZYCJE LISTY",
             .details = u"Pozycje list płac",
             .order = u"X_ILista;X_I",
             .master = {.source = u"ListaS", .column = u"X_ILista", .custom = true, .handlersWait = true},
             .fields =
                 {
                     {.name = u"Nazwisko_Imie", .lookup = u"X_IPracownik -> LkPracownikT.Nazwisko_Imie"},
                     {.name = u"Nazwisko_Imie_2",
                      .size = 71,
                      .readOnly = true,
                      .origin = u"[Nazwisko]+' '+[Imie]"},
                 },
             .confirmDelete = true},
            {.name = u"TmpListaT",
             .table = u"Lista",
             .details = u"Listy płac - tabela pomocnicza",
             .order = u"Data_wyplaty",
             .fields =
                 {
                     {.name = u"Rejestr", .lookup = u"X_IRejestr -> RejestrT.Nazwa"},
                     {.name = u"X_IGrupaDN", .lookup = u"X_IDefList -> LkDefListT.X_IGrupaDN"},
                 },
             .refresh = false},
            {.name = u"TmpPozListT",
             .table = u"NPOZLIST",
             .details = u"Pozycje list płac - tabela pomocnicza",
             .order = u"X_I"},
            {.name = u"LkHistoriaT",
             .table = u"HISTORIA",
             .details = u"Lookup do aktualnego zatrudnienia i historii",
             .filter = u"[AktZatrudnienie]=1",
             .columns = u"X_I, AzNazwa"},
            {.name = u"LkPracownikT",
             .table = u"PRACOWNK",
             .outwardName = u"PRACOWNICY (LOOKUP)",
             .details = u"Lookup do pracowników",
             .order = u"Nazwisko;Imie",
             .filter = u"[Skasowany]=0",
             .columns = u"X_I, Imie, Nazwisko, Identyfikator, X_IDzial, X_JDzial, X_IOddzial, X_JOddzial, "
                        u"X_IZespol, X_JZespol, X_IJednostka, X_JJednostka, X_IStanowisko, X_JStanowisko, "
                        u"X_IPracodawcy, Zwolniony, N1, N2, N3, N4, N5, N6, N7, N8, Password",
             .fields =
                 {
                     // Leaves room for the employer, which follows the name where employers are firms.
                     {.name = u"Nazwisko_Imie",
                      .size = 124,
                      .label = u"Nazwisko i imię",
                      .readOnly = true,
                      .origin = u"[Nazwisko]+' '+[Imie]"},
                 }},
            {.name = u"PozLSklT",
             .table = u"POZLSKL",
             .outwardName = u"WARTOŚCI SKŁADNIKÓW",
             .details = u"Wartości składników na pozycjach list",
             .filter = u"[X_I_POZL]=:IPozL",
             .lineNumbers = false},
            {.name = u"PozLSysT",
             .table = u"POZLSYS",
             .outwardName = u"WARTOŚCI PÓL SYSTEMOWYCH",
             .details = u"Wartości pól systemowych na pozycjach list",
             .filter = u"[X_I_POZL]=:IPozL",
             .lineNumbers = false},
            {.name = u"LkListaT",
             .table = u"Lista",
             .outwardName = u"LISTY PŁAC (LOOKUP)",
             .details = u"Lookup do list płac",
             .order = u"Data_wyplaty",
             .columns = u"X_I, X_IDefList, X_IRejestr, X_JRejestr, X_IRodzaj, X_JRodzaj, Numer, X_Nr, "
                        u"Data_wyplaty, Od, Do, KpOd, KpDo, Kartoteka_z_miesiaca, Kartoteka_z_roku, "
                        u"X_Data_kartoteki, Zamknieta, Korekta, X_IKorLista, Korekta2, X_IKorLista2, "
                        u"Data_wyplaty_kor, Data_wyplaty_PIT, Data_wyplaty_ZUS",
             .fields = {wageYear, wageMonth, listPeriod}},
            {.name = u"LkPozListT",
             .table = u"NPOZLIST",
             .details = u"Lookup do pozycji list",
             .columns = u"X_I, X_ILista, X_Lp, Kod_tytulu_ubezpieczenia, ProgPodat"},
            {.name = u"PozListExT",
             .table = u"EXPOZLIST",
             .outwardName = u"WYJAŚNIENIA POZYCJI LISTY",
             .details = u"Wyjaśnienia pozycji list płac",
             .filter = u"[X_IPozListy]=:IPozListy",
             .lineNumbers = false},
            {.name = u"LkDefListT",
             .table = u"DEFLIST",
             .details = u"Lookup do definicji list",
             .columns = u"X_I, Nazwa, X_IGrupaDN"},
            {.name = u"DefFirmT",
             .table = u"DEFFIRM",
             .details = u"Definicje list dostępne w firmie",
             .order = u"X_IFirma;X_IDefinicja",
             .master = {.source = u"DM.FirmS", .column = u"X_IFirma"}},
            {.name = u"TmpUmPracaT",
             .table = u"UMPRACA",
             .details = u"Umowy o pracę - tabela pomocnicza",
             .order = u"X_IAktZatrudnienie;Data_zawarcia_umowy;X_I",
             .master = {.source = u"PDM.ZatrS", .column = u"X_IAktZatrudnienie", .custom = true},
             .filter = approvedContracts},
            {.name = u"SzablonT",
             .table = u"SZABLON",
             .outwardName = u"SZABLONY DEFINICJI",
             .confirmDelete = true},
            {.name = u"GrupaSzablT", .table = u"GRUPASZABL", .outwardName = u"ZESTAWY SZABLONÓW"},
            {.name = u"PozListPracT",
             .table = u"NPOZLIST",
             .outwardName = u"POZYCJE LIST PRACOWNIKA",
             .order = u"X_IPracownik",
             .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
             .fields =
                 {
                     {.name = u"Od", .lookup = u"X_ILista -> LkListaT.Od"},
                     {.name = u"Do", .lookup = u"X_ILista -> LkListaT.Do"},
                     {.name = u"Data_wyplaty", .lookup = u"X_ILista -> LkListaT.Data_wyplaty"},
                     {.name = u"X_Data_kartoteki", .lookup = u"X_ILista -> LkListaT.X_Data_kartoteki"},
                     {.name = u"X_JRejestr", .lookup = u"X_ILista -> LkListaT.X_JRejestr"},
                 }},
        },
    .memoryTables =
        {
            {.name = u"DefListPolaT",
             .fields =
                 {
                     {.name = u"Rodzaj_pola", .type = Type::smallint, .codes = {u"składnik", u"systemowe"}},
                     {.name = u"X_IPole", .type = Type::integer},
                     {.name = u"Nazwa_pola", .size = 65},
                     {.name = u"X_Pos, Lp", .type = Type::integer},
                 }},
            {.name = u"ParamsT",
             .fields =
                 {
                     {.name = u"Y, M", .type = Type::integer},
                     {.name = u"proc_skladki_e_prac, proc_skladki_r_prac", .type = Type::currency},
                     {.name = u"proc_skladki_ch", .type = Type::currency},
                 }},
        },
    .queries =
        {
            {.name = u"ListaQ"},
            {.name = u"SklQ"},
            {.name = u"SklIQ"},
            {.name = u"SklWgASQ"},
            {.name = u"PolaQ"},
            {.name = u"PolaWgNDKQ"},
            {.name = u"SklNomQ"},
            {.name = u"LPracQ"},
            {.name = u"PolaWgOWQ"},
            {.name = u"PozLQ"},
            {.name = u"AktZatrQ"},
            {.name = u"KorQ",
             .sql = u"select A.[X_I] from NPOZLIST A left join LISTA B on A.[X_ILista]=B.[X_I] where "
                    u"B.[X_IKorLista]=:ILista and A.[X_IZatrudnienie]=:IZatrudnienie and "
                    u"A.[X_NZatr]=:NZatr",
             .parameters = positionParameters},
            {.name = u"Kor2Q",
             .sql = u"select A.[X_I] from NPOZLIST A left join LISTA B on A.[X_ILista]=B.[X_I] where "
                    u"ISNULL(A.[X_IKorLista2],B.[X_IKorLista2])=:ILista and "
                    u"A.[X_IZatrudnienie]=:IZatrudnienie and "
                    u"A.[X_NZatr]=:NZatr",
             .parameters = positionParameters},
        },
};

const Registration payListComponents{payListModule};

} // namespace tables

// The interpreter that computes positions begins anew with the module, which may belong to other databases.
PayListComponents::PayListComponents() : TableModule(u"LDM") {
    SetDateFieldsEditMask(*this);
    Compiler = {};
}
