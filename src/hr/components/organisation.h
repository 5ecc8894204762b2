#pragma once

#include "tables/description/table_data.h"

// Branches, teams and units, their positions and staffing, and the employers.

namespace tables::administration {

constexpr QStringView branchesOnly = u"[Strukt]=1";

constexpr QStringView teamsOnly = u"[Strukt]=-1";

constexpr QStringView unitsOnly = u"[Strukt]=-2";

constexpr Field unitManager = {
    .name = u"Kierownik", .size = 50, .lookup = u"X_IPracownika -> LDM.LkPracownikT.Nazwisko_Imie"};

constexpr Field positionOfPost = {.name = u"Nazwa", .lookup = u"X_IStanowiska -> StanowiskaT.Nazwa"};

constexpr Field postIsVacant = {.name = u"Vacat", .type = Type::boolean, .calculated = true};

constexpr List<Field> branchPostFields = {
    positionOfPost,
    postIsVacant,
    {.name = u"Dzial", .lookup = u"X_IDzialu -> PDM.LkDzialT.Nazwa"},
    {.name = u"Zespol", .lookup = u"X_IZespolu -> LkZespolT.Nazwa"},
};

constexpr List<Field> teamPostFields = {
    positionOfPost,
    postIsVacant,
    {.name = u"Oddzial", .lookup = u"X_IOddzialu2 -> LkOddzialT.Nazwa"},
    {.name = u"Dzial", .lookup = u"X_IDzialu2 -> PDM.LkDzialT.Nazwa"},
};

constexpr List<Field> accountSymbolFields = {
    {.name = u"Nazwa", .lookup = u"X_I_SymbKonta -> SymboleKontT.Nazwa"},
};

constexpr List<Field> positionFields = {
    {.name = u"Zawod", .size = 150, .lookup = u"X_IZawodu -> DM.ZawodT.Nazwa"},
    {.name = u"Kod_cyfrowy", .size = 10, .lookup = u"X_IZawodu -> DM.ZawodT.Kod_cyfrowy"},
    {.name = u"ZestawBadan", .lookup = u"X_IZestawBadan -> ZestawBadanT.B_nazwa"},
};

constexpr List<Field> vacancyFields = {
    {.name = u"IStanowiska, IZawodu", .type = Type::integer},
    {.name = u"Stanowisko", .size = 100},
    {.name = u"Etat", .type = Type::real},
    {.name = u"Zawod", .size = 50, .lookup = u"IZawodu -> DM.ZawodT.Nazwa"},
};

constexpr Component StanowiskaT = {.name = u"StanowiskaT",
                                   .table = u"STANOW",
                                   .outwardName = u"STANOWISKA",
                                   .details = u"Biblioteka stanowisk",
                                   .source = u"StanowiskaS",
                                   .order = u"X_I",
                                   .fields = positionFields,
                                   .confirmDelete = true};

constexpr Component OddzialT = {.name = u"OddzialT",
                                .table = u"Dzial",
                                .outwardName = u"ODDZIAŁY",
                                .details = u"Biblioteka oddziałów",
                                .source = u"OddzialS",
                                .order = u"X_J",
                                .filter = branchesOnly,
                                .fields =
                                    {
                                        unitManager,
                                        {.name = u"Kraj", .lookup = u"X_I_Kraj -> DM.KrajT.Nazwa"},
                                    },
                                .autoTransact = true,
                                .confirmDelete = true,
                                .confirmPost = true};

constexpr Component ZespolT = {.name = u"ZespolT",
                               .table = u"Dzial",
                               .outwardName = u"ZESPOŁY",
                               .details = u"Biblioteka zespołów",
                               .source = u"ZespolS",
                               .order = u"X_J",
                               .filter = teamsOnly,
                               .fields = {unitManager},
                               .autoTransact = true,
                               .confirmDelete = true,
                               .confirmPost = true};

constexpr Component SK_OddzialT = {.name = u"SK_OddzialT",
                                   .table = u"SK_DzialT",
                                   .outwardName = u"SYMBOLE KONT ODDZIAŁÓW",
                                   .details = u"Symbole kont oddziałów",
                                   .source = u"SK_OddzialS",
                                   .order = u"X_I_Dzial;X_I_SymbKonta",
                                   .master = {.source = u"OddzialS", .column = u"X_I_Dzial", .custom = true},
                                   .fields = accountSymbolFields,
                                   .confirmDelete = true};

constexpr Component SK_ZespolT = {.name = u"SK_ZespolT",
                                  .table = u"SK_DzialT",
                                  .outwardName = u"SYMBOLE KONT ZESPOŁÓW",
                                  .details = u"Symbole kont zespołów",
                                  .source = u"SK_ZespolS",
                                  .order = u"X_I_Dzial;X_I_SymbKonta",
                                  .master = {.source = u"ZespolS", .column = u"X_I_Dzial", .custom = true},
                                  .fields = accountSymbolFields,
                                  .confirmDelete = true};

constexpr Component OpisStanowiskaT = {
    .name = u"OpisStanowiskaT",
    .table = u"OPISST",
    .outwardName = u"OPIS STANOWISKA",
    .details = u"Zadania na stanowisku",
    .source = u"OpisStanowiskaS",
    .master = {.source = u"StanowiskaS", .column = u"X_IStanowiska"},
    .fields = {{.name = u"Zadanie", .lookup = u"X_IZadania -> ZadaniaT.Nazwa"}},
    .confirmDelete = true};

constexpr Component ZadaniaT = {.name = u"ZadaniaT",
                                .table = u"ZADANIA",
                                .outwardName = u"RODZAJE ZADAŃ",
                                .details = u"Rodzaje zadań",
                                .source = u"ZadaniaS",
                                .confirmDelete = true};

constexpr Component LkStanowiskaT = {.name = u"LkStanowiskaT",
                                     .table = u"STANOW",
                                     .outwardName = u"STANOWISKA (LOOKUP)",
                                     .details = u"Lookup do stanowisk",
                                     .source = u"LkStanowiskaS",
                                     .order = u"Nazwa",
                                     .lineNumbers = false};

constexpr Component ST_OddzialT = {
    .name = u"ST_OddzialT",
    .table = u"HR_STANOW",
    .outwardName = u"STANOWISKA W ODDZIALE",
    .details = u"Stanowiska w oddziale",
    .source = u"ST_OddzialS",
    .order = u"X_IOddzialu;X_IDzialu;X_IZespolu",
    .master = {.source = u"OddzialS", .column = u"X_IOddzialu", .custom = true},
    .fields = branchPostFields,
    .confirmDelete = true};

constexpr Component ST_ZespolT = {.name = u"ST_ZespolT",
                                  .table = u"HR_STANOW",
                                  .outwardName = u"STANOWISKA W ZESPOLE",
                                  .details = u"Stanowiska w zespole",
                                  .source = u"ST_ZespolS",
                                  .order = u"X_IZespolu;X_IStanowiska",
                                  .master = {.source = u"ZespolS", .column = u"X_IZespolu", .custom = true},
                                  .fields = teamPostFields,
                                  .confirmDelete = true};

constexpr Component LkOddzialT = {.name = u"LkOddzialT",
                                  .table = u"Dzial",
                                  .outwardName = u"ODDZIAŁY (LOOKUP)",
                                  .details = u"Lookup do oddziałów",
                                  .source = u"LkOddzialS",
                                  .order = u"X_J",
                                  .filter = branchesOnly,
                                  .refresh = false,
                                  .lineNumbers = false};

constexpr Component LkZespolT = {.name = u"LkZespolT",
                                 .table = u"Dzial",
                                 .outwardName = u"ZESPOŁY (LOOKUP)",
                                 .details = u"Lookup do zespołów",
                                 .source = u"LkZespolS",
                                 .order = u"X_J",
                                 .filter = teamsOnly,
                                 .refresh = false,
                                 .lineNumbers = false};

constexpr Component TreeT = {.name = u"TreeT",
                             .table = u"DRZEWO",
                             .details = u"Struktura działów w firmie",
                             .source = u"TreeS",
                             .lineNumbers = false};

constexpr Component TransT = {.name = u"TransT",
                              .table = u"T_DRZEWO",
                              .details = u"Drzewo struktury działów",
                              .source = u"TransS",
                              .lineNumbers = false};

constexpr Component GrupaT = {.name = u"GrupaT",
                              .table = u"GRUPY",
                              .outwardName = u"GRUPY PRACOWNIKÓW",
                              .details = u"Biblioteka grup pracowników",
                              .source = u"GrupaS",
                              .order = u"Nazwa",
                              .confirmDelete = true};

constexpr Component SymboleKontT = {.name = u"SymboleKontT",
                                    .table = u"SymboleKontT",
                                    .outwardName = u"SYMBOLE KONT",
                                    .details = u"Biblioteka symboli kont",
                                    .source = u"SymboleKontS",
                                    .confirmDelete = true};

constexpr Component LkOddzialAllT = {.name = u"LkOddzialAllT",
                                     .table = u"Dzial",
                                     .details = u"Oddziały wszystkie (lookup)",
                                     .source = u"LkOddzialAllS",
                                     .order = u"X_J",
                                     .filter = branchesOnly,
                                     .columns = u"X_I, X_J, Nazwa",
                                     .refresh = false,
                                     .lineNumbers = false};

constexpr Component LkZespolAllT = {.name = u"LkZespolAllT",
                                    .table = u"Dzial",
                                    .details = u"Zespoły wszystkie (lookup)",
                                    .source = u"LkZespolAllS",
                                    .order = u"X_J",
                                    .filter = teamsOnly,
                                    .columns = u"X_I, X_J, Nazwa",
                                    .refresh = false,
                                    .lineNumbers = false};

constexpr Component HRStanowT = {.name = u"HRStanowT",
                                 .table = u"HR_STANOW",
                                 .outwardName = u"OBSADA STANOWISK",
                                 .details = u"Obsada stanowisk",
                                 .source = u"HRStanowS",
                                 .fields = {positionOfPost}};

constexpr Component PracodawcyT = {
    .name = u"PracodawcyT",
    .table = u"PRACODAWCY",
    .outwardName = u"PRACODAWCY",
    .details = u"Pracodawcy",
    .source = u"PracodawcyS",
    .order = u"X_J",
    .fields = {{.name = u"Firma", .size = 50, .lookup = u"X_IFirma -> DM.LkFirmT.Nazwa"}},
    .confirmDelete = true};

constexpr Component LkPracodawcyT = {.name = u"LkPracodawcyT",
                                     .table = u"PRACODAWCY",
                                     .outwardName = u"PRACODAWCY (LOOKUP)",
                                     .details = u"Pracodawcy (lookup)",
                                     .source = u"LkPracodawcyS",
                                     .order = u"X_J"};

constexpr Component JednostkaT = {.name = u"JednostkaT",
                                  .table = u"DZIAL",
                                  .outwardName = u"JEDNOSTKI",
                                  .details = u"Jednostki",
                                  .source = u"JednostkaS",
                                  .order = u"X_J",
                                  .filter = unitsOnly,
                                  .fields = {unitManager},
                                  .autoTransact = true,
                                  .confirmDelete = true,
                                  .confirmPost = true};

constexpr Component LkJednostkaT = {.name = u"LkJednostkaT",
                                    .table = u"DZIAL",
                                    .outwardName = u"JEDNOSTKI (LOOKUP)",
                                    .details = u"Jednostki (lookup)",
                                    .source = u"LkJednostkaS",
                                    .order = u"X_J",
                                    .filter = unitsOnly,
                                    .refresh = false,
                                    .lineNumbers = false};

constexpr Component LkJednostkaAllT = {.name = u"LkJednostkaAllT",
                                       .table = u"Dzial",
                                       .details = u"Jednostki (wszystkie)",
                                       .source = u"LkJednostkaAllS",
                                       .order = u"X_J",
                                       .filter = unitsOnly,
                                       .columns = u"X_I, X_J, Nazwa",
                                       .refresh = false,
                                       .lineNumbers = false};

constexpr Component SK_JednostkaT = {
    .name = u"SK_JednostkaT",
    .table = u"SK_DzialT",
    .outwardName = u"SYMBOLE KONT JEDNOSTEK",
    .details = u"Symbole kont jednostek",
    .source = u"SK_JednostkaS",
    .order = u"X_I_Dzial;X_I_SymbKonta",
    .master = {.source = u"JednostkaS", .column = u"X_I_Dzial", .custom = true},
    .fields = accountSymbolFields,
    .confirmDelete = true};

} // namespace tables::administration
