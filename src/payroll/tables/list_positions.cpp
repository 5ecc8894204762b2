#include "tables/description/table_data.h"

namespace tables {

constexpr Table listPositions = {
    .name = u"NPOZLIST",
    .columns =
        {
            {.name = u"X_ILista, X_IPracownik, X_IZatrudnienie", .type = Type::integer},
            {.name = u"X_NZatr", .type = Type::smallint}, // tells apart positions of one employment on a list
            {.name = u"X_IKorLista2", .type = Type::integer}, // see correctedList
            {.name = u"X_Lp", .type = Type::smallint},
            {.name = u"Nazwisko", .size = 50, .encrypted = true},
            {.name = u"Imie", .size = 20, .encrypted = true},
            {.name = u"Identyfikator", .size = 30},
            {.name = u"X_IDzial, X_JDzial, X_IOddzial, X_JOddzial, X_IZespol", .type = Type::integer},
            {.name = u"X_JZespol, X_IJednostka, X_JJednostka, X_IPracodawcy", .type = Type::integer},
            {.name = u"X_JPracodawcy, X_IGrupa, X_IUmowa", .type = Type::integer},
            {.name = u"X_NazwaUmowy", .type = Type::smallint},
            {.name = u"Kod_tytulu_ubezpieczenia", .size = 6, .mask = u"9999-9-9;0;_"},
            {.name = u"X_Indeks", .type = Type::bytes, .size = 200},
            {.name = u"X_EnhSkl", .type = Type::boolean},
            // What the position charged: later positions of the month and of the year add these up.
            {.name = u"PodstWymER, PodstWymERBudz, PodstWymCW, SklZaklZUS_E", .type = Type::currency},
            {.name = u"SklZaklZUS_R, SklZaklZUS_W, SklPracZUS_E, SklPracZUS_R", .type = Type::currency},
            {.name = u"SklPracZUS_C, PodstWymZdr, PodstWymZdrOdl, KasaChor", .type = Type::currency},
            {.name = u"RkRozl1", .type = Type::currency}, // the deductible part of KasaChor
            {.name = u"RkRozl2, PodatDochNalicz, PodatDochNalicz2022, UlgaPodat", .type = Type::currency},
            {.name = u"UlgaPodat2, UlgaPodat2022, UlgaPodat2_2022, KosztUzysk", .type = Type::currency},
            {.name = u"DniChor", .type = Type::integer},
            {.name = u"PodstOpodat, PodstOpodat30, ObnPodstOpodat26, PodstUKS", .type = Type::currency},
            {.name = u"Pod2022Roznica, Pod2022Korekta, PodatDoch, PodatDoch2021", .type = Type::currency},
            {.name = u"PodstFP, PodstFGSP, PodstFEP, SklFP, SklFGSP, SklFEP", .type = Type::currency},
            {.name = u"PodstPrzychOddel, PodstZUSOddel, SklZUSOdl, Dieta30Oddel", .type = Type::currency},
            {.name = u"DietaOddel, K50, PPKZaklPodst, PPKZaklDodat, PPKPracPodst", .type = Type::currency},
            {.name = u"PPKPracDodat", .type = Type::currency},
            {.name = u"ProgPodat, ProgPodatFakt", .type = Type::smallint},
            {.name = u"PodatRyczalt, PrawaAutor, KontrMen, KPodst, PrzekrC, ZZA", .type = Type::boolean},
            {.name = u"Oddel", .type = Type::boolean},
            {.name = u"ActivParIde", .type = Type::integer},
            {.name = u"VerDate", .type = Type::dateTime}, // of the library file that stored the position
            {.name = u"X_Nieobecnosci", .size = 100},     // see payAccount
            {.name = u"X_Rozliczone", .size = 1000},
            {.name = u"X_Urlopy", .size = 4000},           // see leavePaidBy()
            {.name = u"X_WyboryPodat", .size = 1000},      // see tax_choices.h
            {.name = u"X_Zwolnienia", .type = Type::memo}, // see notes_before_correction.h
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
            {.name = u"X_IPozListy", .type = Type::integer},
            {.name = u"Wyjasnienia", .type = Type::memo},
        },
    .indexes = {{.name = u"IX_1", .columns = u"X_IPozListy"}},
};

const Registration listPositionTables{listPositions, componentValues, systemFieldValues,
                                      positionExplanations};

} // namespace tables
