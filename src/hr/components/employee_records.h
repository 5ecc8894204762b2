#pragma once

#include "tables/description/table_data.h"

// Views of the personnel module's tables, and the small registers kept beside them.

namespace tables::administration {

constexpr List<Field> schoolingFields = {
    {.name = u"X_IPracownik", .type = Type::integer},
    {.name = u"Od", .type = Type::dateTime},
    {.name = u"Do", .type = Type::dateTime},
    {.name = u"Nazwa_zakladu", .size = 30},
    {.name = u"Okres_do_urlopu", .type = Type::integer},
};

constexpr List<Field> contractHistoryFields = {
    {.name = u"Stanowisko",
     .size = 50,
     .lookup = {.key = u"X_IStanowiska", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    {.name = u"Rodzaj_pracy",
     .size = 50,
     .lookup = {.key = u"X_IZawod", .component = u"DM.ZawodT", .result = u"Nazwa"}},
    {.name = u"Wymiar", .size = 10, .calculated = true},
    {.name = u"Etat", .type = Type::real, .calculated = true},
    {.name = u"Okres", .type = Type::integer, .calculated = true},
    {.name = u"Rodzaj_pracy_stanowisko", .size = 58, .calculated = true},
    {.name = u"Calc_Praca_w_szczeg_warunkach", .size = 40, .calculated = true},
};

constexpr List<Field> employmentLookupFields = {
    {.name = u"Kalendarz",
     .lookup = {.key = u"X_IKalendarz", .component = u"dtmTabele.tblLkKalendarz", .result = u"NAZWA"}},
    {.name = u"Stanowisko",
     .lookup = {.key = u"X_IStanowisko", .component = u"LkStanowiskaT", .result = u"Nazwa"}},
    {.name = u"X_JOddzial", .lookup = {.key = u"X_IOddzial", .component = u"LkOddzialT", .result = u"X_J"}},
    {.name = u"X_JDzial", .lookup = {.key = u"X_IDzial", .component = u"PDM.LkDzialT", .result = u"X_J"}},
    {.name = u"X_JZespol", .lookup = {.key = u"X_IZespol", .component = u"LkZespolT", .result = u"X_J"}},
};

constexpr Component HistZatrT = {
    .name = u"HistZatrT",
    .table = u"HISTORIA",
    .details = u"Historia i aktualne zatrudnienie razem",
    .source = u"HistZatrS",
    .order = u"X_IPracownik;Od",
    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
    .columns = {u"X_IPracownik", u"X_I", u"Od", u"Do", u"Rodzaj_zatrudnienia", u"Sposob_ustania_stos_pracy",
                u"Podst_prawna_zakoncz_prac", u"Zaliczyc_do_stazu", u"Zaliczyc_do_stazu_branz",
                u"Zaliczyc_do_urlopu", u"Zaliczyc_do_jubileuszu", u"Zaliczyc_do_stanowiska",
                u"AktZatrudnienie", u"Wspolne_swiadectwo_pracy", u"Tymczasowy", u"AzNazwa", u"Nazwa_zakladu"},
    .lineNumbers = false};

constexpr Component PracDocT = {.name = u"PracDocT",
                                .table = u"DOKZAL",
                                .outwardName = u"ZAŁĄCZNIKI PRACOWNIKA",
                                .details = u"Dokumenty załączone pracownika",
                                .source = u"PracDocS",
                                .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownika"},
                                .confirmDelete = true};

constexpr Component OkresHistZatrT = {.name = u"OkresHistZatrT",
                                      .table = u"OKRESHIS",
                                      .details = u"Nieobecności z historii i aktualego zatrudnienia",
                                      .source = u"OkresHistZatrS",
                                      .master = {.source = u"HistZatrS", .column = u"X_IHistoria"},
                                      .columns = {u"X_I", u"X_IHistoria", u"Od", u"Do", u"Pomniejsz_okres",
                                                  u"Pomn_staz_staz", u"Pomn_staz_branz", u"Pomn_staz_urlop",
                                                  u"Pomn_staz_jubil", u"Pomn_staz_stanow"},
                                      .lineNumbers = false};

constexpr Component UmPracaHistZatrT = {.name = u"UmPracaHistZatrT",
                                        .table = u"UmPraca",
                                        .details = u"Umowy o pracę z historii i aktualnego zatrudnienia",
                                        .source = u"UmPracaHistZatrS",
                                        .master = {.source = u"HistZatrS", .column = u"X_IAktZatrudnienie"},
                                        .fields = contractHistoryFields,
                                        .lineNumbers = false};

constexpr Component LkZatrT = {.name = u"LkZatrT",
                               .table = u"HISTORIA",
                               .details = u"Aktualne zatrudnienie (lookup)",
                               .source = u"LkZatrS",
                               .filter = u"[AktZatrudnienie]=1",
                               .columns = {u"X_I", u"X_IPracownik", u"AzNazwa", u"X_IOddzial", u"X_IDzial",
                                           u"X_IZespol", u"X_IStanowisko", u"X_IKalendarz"},
                               .fields = employmentLookupFields};

constexpr Component RodzNieobUsprT = {.name = u"RodzNieobUsprT",
                                      .table = u"RODZNIEOBUSPR",
                                      .outwardName = u"RODZAJE NIEOBECNOŚCI USPR.",
                                      .details = u"Biblioteka rodzajów nieobecności uspr.",
                                      .source = u"RodzNieobUsprS",
                                      .confirmDelete = true};

constexpr Component tblZdarzenia = {
    .name = u"tblZdarzenia",
    .table = u"ZDARZ",
    .outwardName = u"ZDARZENIA",
    .details = u"Biblioteka zdarzeń",
    .source = u"dsZdarzenia",
    .fields = {{.name = u"Grupa",
                .size = 41,
                .lookup = {.key = u"X_I_Grupy", .component = u"GrupaT", .result = u"Nazwa"}}},
    .confirmDelete = true};

constexpr Component tblEwidZdarz = {
    .name = u"tblEwidZdarz",
    .table = u"EWID_ZDARZ",
    .outwardName = u"EWIDENCJA ZDARZEŃ",
    .details = u"Ewidencja zdzreń pracownika",
    .source = u"dsEwidZdarz",
    .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
    .fields = {{.name = u"Zdarzenie",
                .lookup = {.key = u"X_IZdarzenia", .component = u"tblZdarzenia", .result = u"Nazwa"}}},
    .confirmDelete = true};

constexpr Component RejestrPracT = {.name = u"RejestrPracT",
                                    .table = u"RejestrPrac",
                                    .outwardName = u"REJESTRY PRACOWNIKÓW",
                                    .details = u"Biblioteka rejestrów pracownika",
                                    .source = u"RejestrPracS",
                                    .order = u"X_J",
                                    .confirmDelete = true};

constexpr Component LkUmZlecT = {.name = u"LkUmZlecT",
                                 .table = u"UMZLEC",
                                 .outwardName = u"UMOWY ZLECENIA (LOOKUP)",
                                 .details = u"Umowy zlecenia (lookup)",
                                 .source = u"LkUmZlecS",
                                 .order = u"X_IHistoria;Data_zawarcia_umowy",
                                 .master = {.source = u"PDM.ZatrS", .column = u"X_IHistoria"},
                                 .filter = u"([Wg_kwoty]=0) OR (([Wg_kwoty]=1) AND ([Do_wyplaty]>0))"};

constexpr Component RejestrUZT = {.name = u"RejestrUZT",
                                  .table = u"RejestrUZ",
                                  .outwardName = u"REJESTRY UMÓW",
                                  .details = u"Rejestry umów",
                                  .source = u"RejestrUZS",
                                  .order = u"X_J",
                                  .fields = {{.name = u"RodzKoszt",
                                              .lookup = {.key = u"X_IRodzKoszt",
                                                         .component = u"dtmTabele.tblLkRodzKoszt",
                                                         .column = u"NR",
                                                         .result = u"NAZWA"}}},
                                  .confirmDelete = true};

constexpr Component TmpZatrT = {.name = u"TmpZatrT",
                                .table = u"HISTORIA",
                                .details = u"Aktualne zatrudnienie - tabela pomocnicza",
                                .source = u"TmpZatrS",
                                .order = u"X_Default DESC",
                                .filter = u"[AktZatrudnienie]=1 AND [X_IPracownik]=:IPracownika"};

constexpr Component ZatrPolT = {.name = u"ZatrPolT",
                                .table = u"HISTORIA",
                                .details = u"Zbiegi zatrudnienia",
                                .source = u"ZatrPolS",
                                .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
                                .filter = u"[AktZatrudnienie]=1"};

constexpr Component RodzajeBadanT = {.name = u"RodzajeBadanT",
                                     .table = u"RODZBADAN",
                                     .outwardName = u"RODZAJE BADAŃ",
                                     .details = u"Biblioteka rodzjów badań",
                                     .source = u"RodzajeBadanS"};

constexpr Component ZestawBadanT = {.name = u"ZestawBadanT",
                                    .table = u"ZESTAWBADAN",
                                    .outwardName = u"ZESTAWY BADAŃ",
                                    .details = u"Biblioteka zestawów badań",
                                    .source = u"ZestawBadanS",
                                    .confirmDelete = true};

constexpr Component NiepelnosprawnoscT = {.name = u"NiepelnosprawnoscT",
                                          .table = u"Niepelno",
                                          .outwardName = u"NIEPEŁNOSPRAWNOŚĆ",
                                          .details = u"Niepełnosprawność",
                                          .source = u"NiepelnosprawnoscS",
                                          .order = u"X_IPracownik;Okres_od;X_I",
                                          .master = {.source = u"PDM.PracownikS", .column = u"X_IPracownik"},
                                          .confirmDelete = true};

constexpr Component EwidExceptT = {
    .name = u"EwidExceptT",
    .table = u"EWIDEXCEPT",
    .outwardName = u"WYJĄTKI ZAMYKANIA EWIDENCJI",
    .details = u"Wyjątki zamykania ewidencji",
    .source = u"EwidExceptS",
    .fields = {{.name = u"User",
                .size = 30,
                .lookup = {.key = u"X_IUser", .component = u"DM.LkUserT", .result = u"Nazwa"}}},
    .confirmDelete = true};

constexpr Component PracKoszT = {.name = u"PracKoszT",
                                 .table = u"PRACOWNK",
                                 .outwardName = u"PRACOWNICY W KOSZU",
                                 .details = u"Pracownicy skasowani w koszu",
                                 .source = u"PracKoszS",
                                 .filter = u"[Skasowany]=1",
                                 .fields = {{.name = u"Nazwisko_Imie",
                                             .size = 70,
                                             .label = u"Nazwisko i imię",
                                             .readOnly = true,
                                             .origin = u"[Nazwisko]+' '+[Imie]"}}};

} // namespace tables::administration
