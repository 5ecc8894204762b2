#pragma once

#include "hr/tables/hr_codes.h"

// Equipment and work clothing: the library, entitlements, issues and the warehouse.

namespace tables::administration {

// clang-format off
#define FEATURES \
    {.name = u"NazwaCechy#", .count = 3, .lookup = u"X_ICechy# -> CechyT.Nazwa"}, \
    {.name = u"CechaPrac#", .count = 3, .lookup = u"X_ICechy# -> CechyT.Cecha_pracownicza"}

#define FEATURE_VALUE(number) \
    {.name = u"WarCechy" number, .label = u"Wartość cechy " number, \
     .lookup = u"X_IWarCechy" number " -> LK_CechyWarT.WARTOSC"}
// clang-format on

constexpr List<Field> entitlementFields = {
    {.name = u"Wyposaz", .lookup = u"X_IWyposazenia -> WyposazT.Nazwa"},
    {.name = u"Nieruchomosc", .lookup = u"X_IWyposazenia -> WyposazT.Nieruchomosc"},
};

// Templates name these fields by their labels, as in #WYP_Wartość_razem#.
constexpr List<Field> equipmentRecordFields = {
    {.name = u"Wyposazenie", .label = u"Wyposażenie", .lookup = u"X_IWyposazenia -> WyposazT.Nazwa"},
    {.name = u"Nieruchomosc", .lookup = u"X_IWyposazenia -> WyposazT.Nieruchomosc"},
    {.name = u"Jednostka", .codes = unitsOfMeasure, .lookup = u"X_IWyposazenia -> WyposazT.Jedn_miary"},
    {.name = u"Stanowisko", .size = 50, .lookup = u"X_IStanowiska -> LkStanowiskaT.Nazwa"},
    FEATURES,
    FEATURE_VALUE("1"),
    FEATURE_VALUE("2"),
    FEATURE_VALUE("3"),
    {.name = u"Wartosc", .type = Type::currency, .label = u"Wartość", .calculated = true},
    {.name = u"Wartosc_dost", .type = Type::currency, .calculated = true},
    {.name = u"_Ilosc", .type = Type::integer, .calculated = true},
    {.name = u"_Wartosc, Wartosc_ekw", .type = Type::currency, .calculated = true},
    {.name = u"Okres_uzytkowania_mce",
     .type = Type::integer,
     .label = u"Il.m-cy użytkowania",
     .calculated = true},
    {.name = u"Uzytkow_rzeczywiste_mce",
     .type = Type::integer,
     .label = u"Il.m-cy rzeczywist.użytkow.",
     .calculated = true},
    {.name = u"Ekwiwalent_miesieczny",
     .type = Type::currency,
     .label = u"Ekwiwalent miesięczny",
     .calculated = true},
    {.name = u"Wartosc_razem", .type = Type::currency, .label = u"Wartość razem", .calculated = true},
};

constexpr Component WyposazT = {.name = u"WyposazT",
                                .table = u"WYPOSAZ",
                                .outwardName = u"SKŁADNIKI WYPOSAŻENIA",
                                .details = u"Biblioteka składników wyposażenia",
                                .order = u"Nazwa",
                                .fields = {FEATURES},
                                .confirmDelete = true};

constexpr Component KartotekaT = {.name = u"KartotekaT",
                                  .table = u"KART_WYP",
                                  .outwardName = u"EWIDENCJA WYPOSAŻENIA",
                                  .details = u"Ewidencja wyposażenia",
                                  .master = {.source = u"PDM.ZatrS", .column = u"X_IZatrudnienia"},
                                  .fields = equipmentRecordFields,
                                  .confirmDelete = true};

constexpr Component WyposPrzyslT = {.name = u"WyposPrzyslT",
                                    .table = u"POZ_WYP",
                                    .outwardName = u"WYPOSAŻENIE PRZYSŁUGUJĄCE",
                                    .details = u"Wyposażenie przysługujące na stanowisku",
                                    .master = {.source = u"StanowiskaS", .column = u"X_IStanowiska"},
                                    .fields = entitlementFields,
                                    .confirmDelete = true};

constexpr Component CechyT = {.name = u"CechyT",
                              .table = u"Cechy",
                              .outwardName = u"CECHY",
                              .details = u"Biblioteka cech pracownika",
                              .confirmDelete = true};

constexpr Component CechyWarT = {.name = u"CechyWarT",
                                 .table = u"CechyWar",
                                 .outwardName = u"WARTOŚCI CECH",
                                 .details = u"Wartości cechy pracownika",
                                 .master = {.source = u"CechyS", .column = u"X_I_CECHY"},
                                 .confirmDelete = true};

constexpr Component LK_CechyWarT = {.name = u"LK_CechyWarT",
                                    .table = u"CechyWar",
                                    .outwardName = u"WARTOŚCI CECH (LOOKUP)",
                                    .details = u"Wartości cechy pracownika (lookup)"};

constexpr Component MagazynT = {.name = u"MagazynT",
                                .table = u"KART_WYP",
                                .outwardName = u"MAGAZYN WYPOSAŻENIA",
                                .details = u"Magazyn wyposażenia",
                                .like = u"KartotekaT",
                                .fields =
                                    {
                                        {.name = u"Ilosc", .type = Type::integer, .label = u"Ilość wydania"},
                                        {.name = u"NazwiskoImie", .size = 50, .calculated = true},
                                    },
                                .confirmDelete = true};

} // namespace tables::administration
