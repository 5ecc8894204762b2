#include "tables/description/table_data.h"

namespace tables {

constexpr Table systemFields = {
    .name = u"POLASYS",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::integer}, // the fixed number by which formulas name the field
            {.name = u"Numer", .type = Type::integer},
            {.name = u"Nazwa", .size = 65},
            {.name = u"Filtr", .type = Type::boolean}, // the field is in use
            {.name = u"Definicja", .size = 255},
            {.name = u"Hidden", .type = Type::boolean},
            {.name = u"Tag, X_P", .type = Type::integer},
        },
};

// Rates and amounts valid from Od to Do. System fields ask for a parameter by the name of its column.
constexpr Table parameterSets = {
    .name = u"PARAM_PS",
    .database = Database::either,
    .columns =
        {
            {.name = u"Od, Do", .type = Type::date},
            {.name = u"Proc_skladki_E_zakl", .type = Type::currency, .label = u"proc.skł.zakł.na ub.emeryt."},
            {.name = u"Proc_skladki_E_prac", .type = Type::currency, .label = u"proc.skł.prac.na ub.emeryt."},
            {.name = u"Proc_skladki_R_zakl", .type = Type::currency, .label = u"proc.skł.zakł.na ub.rentowe"},
            {.name = u"Proc_skladki_R_prac", .type = Type::currency, .label = u"proc.skł.prac.na ub.rentowe"},
            {.name = u"Proc_skladki_Ch", .type = Type::currency, .label = u"proc.skł.na ubezp.chorobowe"},
            {.name = u"Proc_skladki_W", .type = Type::currency, .label = u"proc.skł.na ubezp.wypadkowe"},
            {.name = u"Proc_skladki_Z", .type = Type::currency, .label = u"proc.skł.na ubezp.zdrowotne"},
            {.name = u"Proc_skladki_FP", .type = Type::currency, .label = u"proc.skł.na FP"},
            {.name = u"Proc_skladki_FGSP", .type = Type::currency, .label = u"proc.skł.na FGŚP"},
            {.name = u"Podst_wlasciciel_ER",
             .type = Type::currency,
             .label = u"podstawa e-r dla właściciela"},
            {.name = u"Podst_wlasciciel_CW",
             .type = Type::currency,
             .label = u"podstawa c-w dla właściciela"},
            {.name = u"Podst_wlasciciel_Z",
             .type = Type::currency,
             .label = u"podstawa zdrow.dla właściciela"},
            {.name = u"Ogr_podst_wym", .type = Type::currency, .label = u"ograniczenie podst.wym.składki"},
            {.name = u"Kwota_piel", .type = Type::currency, .label = u"kwota zasiłku pielęgnacyjnego"},
            {.name = u"_1_i_2_dziecko", .type = Type::currency, .label = u"zas.rodz.na 1 i 2 dziecko"},
            {.name = u"_3_dziecko", .type = Type::currency, .label = u"zas.rodz.na 3 dziecko"},
            {.name = u"Kazde_nast", .type = Type::currency, .label = u"zas.rodz.na każde następne dziecko"},
            {.name = u"Kwota_wych", .type = Type::currency, .label = u"kwota zasiłku wychowawczego"},
            {.name = u"Kwota_samotnie",
             .type = Type::currency,
             .label = u"zas.rodz.dla samotnie wych.dziecko"},
            {.name = u"Kwota_porod", .type = Type::currency, .label = u"kwota zasiłku porodowego"},
            {.name = u"K_podst", .type = Type::currency, .label = u"koszt podstawowy"},
            {.name = u"K_podwyz", .type = Type::currency, .label = u"koszt podwyższony"},
            {.name = u"K_um_zlec_proc", .type = Type::currency, .label = u"proc.kosztu od umów-zleceń"},
            {.name = u"K_um_dzielo_proc", .type = Type::currency, .label = u"proc.kosztu od umów o dzieło"},
            {.name = u"K_prawa_autor_proc",
             .type = Type::currency,
             .label = u"proc.kosztu od praw autorskich"},
            {.name = u"Prog_nal_kosztow", .type = Type::currency, .label = u"próg naliczenia kosztów"},
            {.name = u"Procent1", .type = Type::currency, .label = u"procent 1"},
            {.name = u"Procent2", .type = Type::currency, .label = u"procent 2"},
            {.name = u"Procent3", .type = Type::currency, .label = u"procent 3"},
            {.name = u"Prog1", .type = Type::currency, .label = u"próg 1"},
            {.name = u"Prog2", .type = Type::currency, .label = u"próg 2"},
            {.name = u"Ryczalt", .type = Type::currency, .label = u"ryczalt"},
            {.name = u"Proc_sred_zakl", .type = Type::currency, .label = u"proc.średniej zakładowej"},
            {.name = u"Sred_zakl", .type = Type::currency, .label = u"średnia zakładowa"},
            {.name = u"Min_kraj", .type = Type::currency, .label = u"minimalna krajowa"},
            {.name = u"Kwota_ulgi", .type = Type::currency, .label = u"kwota ulgi"},
            {.name = u"Podst_wlasciciel_ER_obn",
             .type = Type::currency,
             .label = u"podstawa e-r dla właściciela obniżona"},
            {.name = u"Podst_wlasciciel_CW_obn",
             .type = Type::currency,
             .label = u"podstawa c-w dla właściciela obniżona"},
            {.name = u"Wychow_dziecka", .type = Type::currency, .label = u"Ulga za wychow.dziecka"},
            {.name = u"Min_godz", .type = Type::currency, .label = u"minimalna stawka godzinowa"},
            {.name = u"Proc_skladki_Z_lin",
             .type = Type::currency,
             .label = u"proc.skł.zdrowotna właśc.pod. liniowy"},
            {.name = u"Przec_wynagr_IV_kw",
             .type = Type::currency,
             .label = u"Przec. wynagrodzenie w IV kw. ub.rok"},
            {.name = u"Najn_staz, Stawka_do_900_ccm, Stawka_pow_900_ccm", .type = Type::currency},
            {.name = u"Swiadcz_urlop, Przec_wynagr, Podst_skl_wych", .type = Type::currency},
            {.name = u"P#", .type = Type::currency, .format = u"0.00##;-0.00##;#", .count = 20},
            {.name = u"Dywidenda", .type = Type::currency},
            {.name = u"TN1#", .type = Type::currency, .count = 4},
            {.name = u"TN2#", .type = Type::currency, .count = 4},
            {.name = u"TN3#", .type = Type::currency, .count = 4},
            {.name = u"TN4#", .type = Type::currency, .count = 4},
            {.name = u"AO#", .type = Type::currency, .count = 18},
            {.name = u"Wskaznik_waloryzacji, Proc_skladki_Z_odl, Wygrane", .type = Type::currency},
            {.name = u"Kwota_ulgi_roczna, Ryczalt_zagr, Wyn_uczniow_1", .type = Type::currency},
            {.name = u"Wyn_uczniow_2, Wyn_uczniow_3, Emer_bylych_prac", .type = Type::currency},
            {.name = u"Funkc_sluzb_mund, Rehabilit_5, Rehabilit_pow, Rozproku", .type = Type::currency},
            {.name = u"Naukawszkole_zakw, Naukawszkole_dojazd, Stawka_motocykl", .type = Type::currency},
            {.name = u"Stawka_motorower, Ryczalt_za_dojazdy, Dieta", .type = Type::currency},
            {.name = u"Ryczalt_za_nocleg, Podst_skl_wych_zdrow, Proc_skladki_FEP", .type = Type::currency},
            {.name = u"Przych_2930, Ods_od_poz, Najn_emer, Przec_wynagr_2", .type = Type::currency},
            {.name = u"Najn_macierz, Wsp_ekwiwalentu, Kwota_wolna_kom_1", .type = Type::currency},
            {.name = u"Kwota_wolna_kom_2, Bazowa_radnego", .type = Type::currency},
        },
};

constexpr Table systemFieldSettings = {
    .name = u"POLAINIT",
    .database = Database::either,
    .columns =
        {
            {.name = u"X_I", .type = Type::identity, .readOnly = true},
            {.name = u"TYPE", .type = Type::smallint},
            {.name = u"SECTION, KEY, VALUE", .size = 50},
        },
    .indexes = {{.name = u"IX_1", .columns = u"SECTION"}},
    // Hourly pay is topped up to the minimum for the hours worked. Older installations keep to thirtieths.
    .firstRows =
        {{{u"TYPE", u"4"}, {u"SECTION", u"'DodWyr'"}, {u"KEY", u"'najn_godz'"}, {u"VALUE", u"'true'"}}},
};

const Registration systemFieldTables{systemFields, parameterSets, systemFieldSettings};

} // namespace tables
