#include "tables/description/table_data.h"

namespace tables {

constexpr Table listPositions = {
    .name = u"NPOZLIST",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_ILista", .type = Type::integer},
            {.name = u"X_IPracownik", .type = Type::integer},
            {.name = u"X_IZatrudnienie", .type = Type::integer},
            {.name = u"X_NZatr", .type = Type::smallint}, // tells apart positions of one employment on a list
            {.name = u"X_Lp", .type = Type::smallint},
            {.name = u"Nazwisko", .size = 50, .encrypted = true},
            {.name = u"Imie", .size = 20, .encrypted = true},
            {.name = u"Identyfikator", .size = 30},
            {.name = u"X_IDzial", .type = Type::integer},
            {.name = u"X_JDzial", .type = Type::integer},
            {.name = u"X_IOddzial", .type = Type::integer},
            {.name = u"X_JOddzial", .type = Type::integer},
            {.name = u"X_IZespol", .type = Type::integer},
            {.name = u"X_JZespol", .type = Type::integer},
            {.name = u"X_IJednostka", .type = Type::integer},
            {.name = u"X_JJednostka", .type = Type::integer},
            {.name = u"X_IPracodawcy", .type = Type::integer},
            {.name = u"X_JPracodawcy", .type = Type::integer},
            {.name = u"X_IGrupa", .type = Type::integer},
            {.name = u"X_IUmowa", .type = Type::integer},
            {.name = u"X_NazwaUmowy", .type = Type::smallint},
            {.name = u"Kod_tytulu_ubezpieczenia", .size = 6, .mask = u"9999-9-9;0;_"},
            {.name = u"X_Indeks", .type = Type::bytes, .size = 200},
            {.name = u"X_EnhSkl", .type = Type::boolean},
            // What the position charged: later positions of the month and of the year add these up.
            {.name = u"PodstWymER", .type = Type::currency},
            {.name = u"PodstWymERBudz", .type = Type::currency},
            {.name = u"PodstWymCW", .type = Type::currency},
            {.name = u"SklZaklZUS_E", .type = Type::currency},
            {.name = u"SklZaklZUS_R", .type = Type::currency},
            {.name = u"SklZaklZUS_W", .type = Type::currency},
            {.name = u"SklPracZUS_E", .type = Type::currency},
            {.name = u"SklPracZUS_R", .type = Type::currency},
            {.name = u"SklPracZUS_C", .type = Type::currency},
            {.name = u"PodstWymZdr", .type = Type::currency},
            {.name = u"PodstWymZdrOdl", .type = Type::currency},
            {.name = u"KasaChor", .type = Type::currency},
            {.name = u"RkRozl1", .type = Type::currency}, // the deductible part of KasaChor
            {.name = u"RkRozl2", .type = Type::currency},
            {.name = u"PodatDochNalicz", .type = Type::currency},
            {.name = u"PodatDochNalicz2022", .type = Type::currency},
            {.name = u"UlgaPodat", .type = Type::currency},
            {.name = u"UlgaPodat2", .type = Type::currency},
            {.name = u"UlgaPodat2022", .type = Type::currency},
            {.name = u"UlgaPodat2_2022", .type = Type::currency},
            {.name = u"KosztUzysk", .type = Type::currency},
            {.name = u"DniChor", .type = Type::integer},
            {.name = u"PodstOpodat", .type = Type::currency},
            {.name = u"PodstOpodat30", .type = Type::currency},
            {.name = u"ObnPodstOpodat26", .type = Type::currency},
            {.name = u"PodstUKS", .type = Type::currency},
            {.name = u"Pod2022Roznica", .type = Type::currency},
            {.name = u"Pod2022Korekta", .type = Type::currency},
            {.name = u"PodatDoch", .type = Type::currency},
            {.name = u"PodatDoch2021", .type = Type::currency},
            {.name = u"PodstFP", .type = Type::currency},
            {.name = u"PodstFGSP", .type = Type::currency},
            {.name = u"PodstFEP", .type = Type::currency},
            {.name = u"SklFP", .type = Type::currency},
            {.name = u"SklFGSP", .type = Type::currency},
            {.name = u"SklFEP", .type = Type::currency},
            {.name = u"PodstPrzychOddel", .type = Type::currency},
            {.name = u"PodstZUSOddel", .type = Type::currency},
            {.name = u"SklZUSOdl", .type = Type::currency},
            {.name = u"Dieta30Oddel", .type = Type::currency},
            {.name = u"DietaOddel", .type = Type::currency},
            {.name = u"K50", .type = Type::currency},
            {.name = u"PPKZaklPodst", .type = Type::currency},
            {.name = u"PPKZaklDodat", .type = Type::currency},
            {.name = u"PPKPracPodst", .type = Type::currency},
            {.name = u"PPKPracDodat", .type = Type::currency},
            {.name = u"ProgPodat", .type = Type::smallint},
            {.name = u"ProgPodatFakt", .type = Type::smallint},
            {.name = u"PodatRyczalt", .type = Type::boolean},
            {.name = u"PrawaAutor", .type = Type::boolean},
            {.name = u"KontrMen", .type = Type::boolean},
            {.name = u"KPodst", .type = Type::boolean},
            {.name = u"PrzekrC", .type = Type::boolean},
            {.name = u"ZZA", .type = Type::boolean},
            {.name = u"Oddel", .type = Type::boolean},
            {.name = u"ActivParIde", .type = Type::integer},
            {.name = u"VerDate", .type = Type::dateTime}, // of the library file that stored the position
            {.name = u"X_Nieobecnosci", .size = 100},     // see payAccount
            {.name = u"X_Rozliczone", .size = 1000},
            {.name = u"X_WyboryPodat", .size = 1000}, // see tax_choices.h
            {.name = u"X_P", .type = Type::integer},
        },
    .indexes = {{.name = u"IX_2", .columns = u"X_IPracownik"},
                {.name = u"IX_3", .columns = u"X_IZatrudnienie"},
                {.name = u"IX_5", .columns = u"X_ILista;X_IZatrudnienie;X_NZatr"}},
};

// A row for each slot (X_IP) of a position; a slot whose values are all zero has none.
constexpr Table componentValues = {
    .name = u"POZLSKL",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_I_POZL", .type = Type::integer},
            {.name = u"X_IP", .type = Type::smallint},
            {.name = u"X_I_SKL", .type = Type::integer},
            {.name = u"WZ", .type = Type::currency},  // given
            {.name = u"WW", .type = Type::currency},  // computed
            {.name = u"NOM", .type = Type::currency}, // nominal
            {.name = u"WSP", .type = Type::real},
            {.name = u"KOREKTA", .type = Type::smallint},
        },
    .indexes = {{.name = u"IX_4", .columns = u"X_I_POZL;X_IP"},
                {.name = u"IX_5", .columns = u"X_I_SKL;X_I_POZL;WW"}},
    .stamps = false,
};

constexpr Table systemFieldValues = {
    .name = u"POZLSYS",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_I_POZL", .type = Type::integer},
            {.name = u"X_IP", .type = Type::smallint},
            {.name = u"X_I_SYS", .type = Type::integer},
            {.name = u"WW", .type = Type::currency},
            {.name = u"KOREKTA", .type = Type::smallint},
        },
    .indexes = {{.name = u"IX_5", .columns = u"X_I_POZL;X_IP"}},
    .stamps = false,
};

constexpr Table positionExplanations = {
    .name = u"EXPOZLIST",
    .columns =
        {
            {.name = u"X_I", .type = Type::identity},
            {.name = u"X_IPozListy", .type = Type::integer},
            {.name = u"Wyjasnienia", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPozListy"}},
};

const Registration listPositionTables{listPositions, componentValues, systemFieldValues,
                                      positionExplanations};

} // namespace tables
