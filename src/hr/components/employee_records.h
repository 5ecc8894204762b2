#pragma once

#include "tables/description/table_data.h"

// Views of the personnel module's tables, and the small registers kept beside them.

namespace tables::administration {

constexpr List<Field> schoolingFields = {
    {.name = u"X_IPracownik", .type = Type::integer},
    {.name = u"Od, Do", .type = Type::dateTime},
    {.name = u"Nazwa_zakladu", .size = 30},
    {.name = u"Okres_do_urlopu", .type = Type::integer},
};

constexpr List<Field> contractHistoryFields = {
    {.name = u"Stanowisko", .size = 50, .lookup = u"X_IStanowiska -> LkStanowiskaT.Nazwa"},
    {.name = u"Rodzaj_pracy", .size = 50, .lookup = u"X_IZawod -> DM.ZawodT.Nazwa"},
    {.name = u"Wymiar", .size = 10, .calculated = true},
    {.name = u"Etat", .type = Type::real, .calculated = true},
    {.name = u"Okres", .type = Type::integer, .calculated = true},
    {.name = u"Rodzaj_pracy_stanowisko", .size = 58, .calculated = true},
    {.name = u"Calc_Praca_w_szczeg_warunkach", .size = 40, .calculated = true},
};

constexpr List<Field> employmentLookupFields = {
    {.name = u"Kalendarz", .lookup = u"X_IKalendarz -> dtmTabele.tblLkKalendarz.NAZWA"},
    {.name = u"Stanowisko", .lookup = u"X_IStanowisko -> LkStanowiskaT.Nazwa"},
    {.name = u"X_JOddzial", .lookup = u"X_IOddzial -> LkOddzialT.X_J"},
    {.name = u"X_JDzial", .lookup = u"X_IDzial -> PDM.LkDzialT.X_J"},
    {.name = u"X_JZespol", .lookup = u"X_IZespol -> LkZespolT.X_J"},
};

constexpr Component HistZatrT = {
    .name = u"HistZatrT",
    .table = u"HISTORIA",
    .details = u"Historia i aktualne zatrudnienie razem",
    .order = u"X_IPracownik;Od",
    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
    .columns = u"X_IPracownik, X_I, Od, Do, Rodzaj_zatrudnienia, Sposob_ustania_stos_pracy, "
               u"Podst_prawna_zakoncz_prac, Zaliczyc_do_stazu, Zaliczyc_do_stazu_branz, Zaliczyc_do_urlopu, "
               u"Zaliczyc_do_jubileuszu, Zaliczyc_do_stanowiska, AktZatrudnienie, Wspolne_swiadectwo_pracy, "
               u"Tymczasowy, AzNazwa, Nazwa_zakladu",
    .lineNumbers = false};

constexpr Component PracDocT = {.name = u"PracDocT",
                                .table = u"DOKZAL",
                                .outwardName = u"ZAŁĄCZNIKI PRACOWNIKA",
                                .details = u"Dokumenty załączone pracownika",
                                .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                                .confirmDelete = true};

constexpr Component OkresHistZatrT = {
    .name = u"OkresHistZatrT",
    .table = u"OKRESHIS",
    .details = u"Nieobecności z historii i aktualego zatrudnienia",
    .master = {.source = u"HistZatrS", .column = u"X_IHistoria"},
    .columns = u"X_I, X_IHistoria, Od, Do, Pomniejsz_okres, Pomn_staz_staz, Pomn_staz_branz, "
               u"Pomn_staz_urlop, Pomn_staz_jubil, Pomn_staz_stanow",
    .lineNumbers = false};

constexpr Component UmPracaHistZatrT = {.name = u"UmPracaHistZatrT",
                                        .table = u"UmPraca",
                                        .details = u"Umowy o pracę z historii i aktualnego zatrudnienia",
                                        .master = {.source = u"HistZatrS", .column = u"X_IAktZatrudnienie"},
                                        .fields = contractHistoryFields,
                                        .lineNumbers = false};

constexpr Component LkZatrT = {
    .name = u"LkZatrT",
    .table = u"HISTORIA",
    .details = u"Aktualne zatrudnienie (lookup)",
    .filter = u"[AktZatrudnienie]=1",
    .columns = u"X_I, X_IPracownik, AzNazwa, X_IOddzial, X_IDzial, X_IZespol, X_IStanowisko, X_IKalendarz",
    .fields = employmentLookupFields};

constexpr Component RodzNieobUsprT = {.name = u"RodzNieobUsprT",
                                      .table = u"RODZNIEOBUSPR",
                                      .outwardName = u"RODZAJE NIEOBECNOŚCI USPR.",
                                      .details = u"Biblioteka rodzajów nieobecności uspr.",
                                      .confirmDelete = true};

constexpr Component tblZdarzenia = {
    .name = u"tblZdarzenia",
    .table = u"ZDARZ",
    .outwardName = u"ZDARZENIA",
    .details = u"Biblioteka zdarzeń",
    .source = u"dsZdarzenia",
    .fields = {{.name = u"Grupa", .size = 41, .lookup = u"X_I_Grupy -> GrupaT.Nazwa"}},
    .confirmDelete = true};

constexpr Component tblEwidZdarz = {
    .name = u"tblEwidZdarz",
    .table = u"EWID_ZDARZ",
    .outwardName = u"EWIDENCJA ZDARZEŃ",
    .details = u"Ewidencja zdzreń pracownika",
    .source = u"dsEwidZdarz",
    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
    .fields = {{.name = u"Zdarzenie", .lookup = u"X_IZdarzenia -> tblZdarzenia.Nazwa"}},
    .confirmDelete = true};

constexpr Component RejestrPracT = {.name = u"RejestrPracT",
                                    .table = u"RejestrPrac",
                                    .outwardName = u"REJESTRY PRACOWNIKÓW",
                                    .details = u"Biblioteka rejestrów pracownika",
                                    .order = u"X_J",
                                    .confirmDelete = true};

constexpr Component LkUmZlecT = {.name = u"LkUmZlecT",
                                 .table = u"UMZLEC",
                                 .outwardName = u"UMOWY ZLECENIA (LOOKUP)",
                                 .details = u"Umowy zlecenia (lookup)",
                                 .order = u"X_IHistoria;Data_zawarcia_umowy",
                                 .master = {.source = u"PDM.ZatrS", .column = u"X_IHistoria"},
                                 .filter = u"([Wg_kwoty]=0) OR (([Wg_kwoty]=1) AND ([Do_wyplaty]>0))"};

constexpr Component RejestrUZT = {
    .name = u"RejestrUZT",
    .table = u"RejestrUZ",
    .outwardName = u"REJESTRY UMÓW",
    .details = u"Rejestry umów",
    .order = u"X_J",
    .fields = {{.name = u"RodzKoszt", .lookup = u"X_IRodzKoszt -> dtmTabele.tblLkRodzKoszt[NR].NAZWA"}},
    .confirmDelete = true};

constexpr Component TmpZatrT = {.name = u"TmpZatrT",
                                .table = u"HISTORIA",
                                .details = u"Aktualne zatrudnienie - tabela pomocnicza",
                                .order = u"X_Default DESC",
                                .filter = u"[AktZatrudnienie]=1 AND [X_IPracownik]=:IPracownika"};

constexpr Component ZatrPolT = {.name = u"ZatrPolT",
                                .table = u"HISTORIA",
                                .details = u"Zbiegi zatrudnienia",
                                .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
                                .filter = u"[AktZatrudnienie]=1"};

constexpr Component RodzajeBadanT = {.name = u"RodzajeBadanT",
                                     .table = u"RODZBADAN",
                                     .outwardName = u"RODZAJE BADAŃ",
                                     .details = u"Biblioteka rodzjów badań"};

constexpr Component ZestawBadanT = {.name = u"ZestawBadanT",
                                    .table = u"ZESTAWBADAN",
                                    .outwardName = u"ZESTAWY BADAŃ",
                                    .details = u"Biblioteka zestawów badań",
                                    .confirmDelete = true};

constexpr Component NiepelnosprawnoscT = {.name = u"NiepelnosprawnoscT",
                                          .table = u"Niepelno",
                                          .outwardName = u"NIEPEŁNOSPRAWNOŚĆ",
                                          .details = u"Niepełnosprawność",
                                          .order = u"X_IPracownik;Okres_od;X_I",
                                          .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
                                          .confirmDelete = true};

constexpr Component EwidExceptT = {
    .name = u"EwidExceptT",
    .table = u"EWIDEXCEPT",
    .outwardName = u"WYJĄTKI ZAMYKANIA EWIDENCJI",
    .details = u"Wyjątki zamykania ewidencji",
    .fields = {{.name = u"User", .size = 30, .lookup = u"X_IUser -> DM.LkUserT.Nazwa"}},
    .confirmDelete = true};

constexpr Component PracKoszT = {.name = u"PracKoszT",
                                 .table = u"PRACOWNK",
                                 .outwardName = u"PRACOWNICY W KOSZU",
                                 .details = u"Pracownicy skasowani w koszu",
                                 .filter = u"[Skasowany]=1",
                                 .fields = {{.name = u"Nazwisko_Imie",
                                             .size = 70,
                                             .label = u"Nazwisko i imię",
                                             .readOnly = true,
                                             .origin = u"[Nazwisko]+' '+[Imie]"}}};

} // namespace tables::administration
