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
    {.name = u"Kod_cyfrowy", .lookup = u"X_IZawodu -> DM.ZawodT.Kod_cyfrowy"},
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
                                   .order = u"X_I",
                                   .fields = positionFields,
                                   .confirmDelete = true};

constexpr Component OddzialT = {.name = u"OddzialT",
                                .table = u"Dzial",
                                .outwardName = u"ODDZIAŁY",
                                .details = u"Biblioteka oddziałów",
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
                                   .order = u"X_I_Dzial;X_I_SymbKonta",
                                   .master = {.source = u"OddzialS", .column = u"X_I_Dzial", .custom = true},
                                   .fields = accountSymbolFields,
                                   .confirmDelete = true};

constexpr Component SK_ZespolT = {.name = u"SK_ZespolT",
                                  .table = u"SK_DzialT",
                                  .outwardName = u"SYMBOLE KONT ZESPOŁÓW",
                                  .details = u"Symbole kont zespołów",
                                  .order = u"X_I_Dzial;X_I_SymbKonta",
                                  .master = {.source = u"ZespolS", .column = u"X_I_Dzial", .custom = true},
                                  .fields = accountSymbolFields,
                                  .confirmDelete = true};

constexpr Component OpisStanowiskaT = {
    .name = u"OpisStanowiskaT",
    .table = u"OPISST",
    .outwardName = u"OPIS STANOWISKA",
    .details = u"Zadania na stanowisku",
    .master = {.source = u"StanowiskaS", .column = u"X_IStanowiska"},
    .fields = {{.name = u"Zadanie", .lookup = u"X_IZadania -> ZadaniaT.Nazwa"}},
    .confirmDelete = true};

constexpr Component ZadaniaT = {.name = u"ZadaniaT",
                                .table = u"ZADANIA",
                                .outwardName = u"RODZAJE ZADAŃ",
                                .details = u"Rodzaje zadań",
                                .confirmDelete = true};

constexpr Component LkStanowiskaT = {.name = u"LkStanowiskaT",
                                     .table = u"STANOW",
                                     .outwardName = u"STANOWISKA (LOOKUP)",
                                     .details = u"Lookup do stanowisk",
                                     .order = u"Nazwa"};

constexpr Component ST_OddzialT = {
    .name = u"ST_OddzialT",
    .table = u"HR_STANOW",
    .outwardName = u"STANOWISKA W ODDZIALE",
    .details = u"Stanowiska w oddziale",
    .order = u"X_IOddzialu;X_IDzialu;X_IZespolu",
    .master = {.source = u"OddzialS", .column = u"X_IOddzialu", .custom = true},
    .fields = branchPostFields,
    .confirmDelete = true};

constexpr Component ST_ZespolT = {.name = u"ST_ZespolT",
                                  .table = u"HR_STANOW",
                                  .outwardName = u"STANOWISKA W ZESPOLE",
                                  .details = u"Stanowiska w zespole",
                                  .order = u"X_IZespolu;X_IStanowiska",
                                  .master = {.source = u"ZespolS", .column = u"X_IZespolu", .custom = true},
                                  .fields = teamPostFields,
                                  .confirmDelete = true};

constexpr Component LkOddzialT = {.name = u"LkOddzialT",
                                  .table = u"Dzial",
                                  .outwardName = u"ODDZIAŁY (LOOKUP)",
                                  .details = u"Lookup do oddziałów",
                                  .order = u"X_J",
                                  .filter = branchesOnly,
                                  .refresh = false};

constexpr Component LkZespolT = {.name = u"LkZespolT",
                                 .table = u"Dzial",
                                 .outwardName = u"ZESPOŁY (LOOKUP)",
                                 .details = u"Lookup do zespołów",
                                 .order = u"X_J",
                                 .filter = teamsOnly,
                                 .refresh = false};

constexpr Component TreeT = {
    .name = u"TreeT", .table = u"DRZEWO", .details = u"Struktura działów w firmie", .lineNumbers = false};

constexpr Component TransT = {
    .name = u"TransT", .table = u"T_DRZEWO", .details = u"Drzewo struktury działów", .lineNumbers = false};

constexpr Component GrupaT = {.name = u"GrupaT",
                              .table = u"GRUPY",
                              .outwardName = u"GRUPY PRACOWNIKÓW",
                              .details = u"Biblioteka grup pracowników",
                              .order = u"Nazwa",
                              .confirmDelete = true};

constexpr Component SymboleKontT = {.name = u"SymboleKontT",
                                    .table = u"SymboleKontT",
                                    .outwardName = u"SYMBOLE KONT",
                                    .details = u"Biblioteka symboli kont",
                                    .confirmDelete = true};

constexpr Component LkOddzialAllT = {.name = u"LkOddzialAllT",
                                     .table = u"Dzial",
                                     .details = u"Oddziały wszystkie (lookup)",
                                     .order = u"X_J",
                                     .filter = branchesOnly,
                                     .columns = u"X_I, X_J, Nazwa",
                                     .refresh = false};

constexpr Component LkZespolAllT = {.name = u"LkZespolAllT",
                                    .table = u"Dzial",
                                    .details = u"Zespoły wszystkie (lookup)",
                                    .order = u"X_J",
                                    .filter = teamsOnly,
                                    .columns = u"X_I, X_J, Nazwa",
                                    .refresh = false};

constexpr Component HRStanowT = {.name = u"HRStanowT",
                                 .table = u"HR_STANOW",
                                 .outwardName = u"OBSADA STANOWISK",
                                 .details = u"Obsada stanowisk",
                                 .fields = {positionOfPost}};

constexpr Component PracodawcyT = {.name = u"PracodawcyT",
                                   .table = u"PRACODAWCY",
                                   .outwardName = u"PRACODAWCY",
                                   .details = u"Pracodawcy",
                                   .order = u"X_J",
                                   .fields = {{.name = u"Firma", .lookup = u"X_IFirma -> DM.LkFirmT.Nazwa"}},
                                   .confirmDelete = true};

constexpr Component LkPracodawcyT = {.name = u"LkPracodawcyT",
                                     .table = u"PRACODAWCY",
                                     .outwardName = u"PRACODAWCY (LOOKUP)",
                                     .details = u"Pracodawcy (lookup)",
                                     .order = u"X_J"};

constexpr Component JednostkaT = {.name = u"JednostkaT",
                                  .table = u"DZIAL",
                                  .outwardName = u"JEDNOSTKI",
                                  .details = u"Jednostki",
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
                                    .order = u"X_J",
                                    .filter = unitsOnly,
                                    .refresh = false};

constexpr Component LkJednostkaAllT = {.name = u"LkJednostkaAllT",
                                       .table = u"Dzial",
                                       .details = u"Jednostki (wszystkie)",
                                       .order = u"X_J",
                                       .filter = unitsOnly,
                                       .columns = u"X_I, X_J, Nazwa",
                                       .refresh = false};

constexpr Component SK_JednostkaT = {
    .name = u"SK_JednostkaT",
    .table = u"SK_DzialT",
    .outwardName = u"SYMBOLE KONT JEDNOSTEK",
    .details = u"Symbole kont jednostek",
    .order = u"X_I_Dzial;X_I_SymbKonta",
    .master = {.source = u"JednostkaS", .column = u"X_I_Dzial", .custom = true},
    .fields = accountSymbolFields,
    .confirmDelete = true};

} // namespace tables::administration
