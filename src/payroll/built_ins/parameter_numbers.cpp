#include "payroll/built_ins/parameter_numbers.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int freeParameters = 20, firstNamedParameter = 101;

// Formulas hold these numbers, so a new one goes to the end. docs/formulas.md tells them to users.
// clang-format off
constexpr QStringView namedParameters[] = {
    u"Proc_skladki_E_zakl", u"Proc_skladki_E_prac", u"Proc_skladki_R_zakl", u"Proc_skladki_R_prac", // 101
    u"Proc_skladki_Ch", u"Proc_skladki_W", u"Proc_skladki_Z", u"Proc_skladki_Z_odl", // 105
    u"Proc_skladki_FP", u"Proc_skladki_FGSP", u"Podst_wlasciciel_ER", u"Podst_wlasciciel_CW", // 109
    u"Podst_wlasciciel_Z", u"Podst_wlasciciel_ER_obn", u"Podst_wlasciciel_CW_obn", u"Ogr_podst_wym", // 113
    u"Kwota_piel", u"_1_i_2_dziecko", u"_3_dziecko", u"Kazde_nast", // 117
    u"Kwota_wych", u"Kwota_samotnie", u"Kwota_porod", u"K_podst", // 121
    u"K_podwyz", u"K_um_zlec_proc", u"K_um_dzielo_proc", u"K_prawa_autor_proc", // 125
    u"Prog_nal_kosztow", u"Procent1", u"Procent2", u"Procent3", // 129
    u"Prog1", u"Prog2", u"Ryczalt", u"Min_kraj", // 133
    u"Kwota_ulgi", u"Kwota_ulgi_roczna", u"Stawka_do_900_ccm", u"Stawka_pow_900_ccm", // 137
    u"Stawka_motocykl", u"Stawka_motorower", u"Swiadcz_urlop", u"Przec_wynagr", // 141
    u"Najn_staz", u"Podst_skl_wych", u"Dywidenda", u"Wyn_uczniow_1", // 145
    u"Wyn_uczniow_2", u"Wyn_uczniow_3", u"Rehabilit_5", u"Rehabilit_pow", // 149
    u"Rozproku", u"Naukawszkole_zakw", u"Naukawszkole_dojazd", u"Ryczalt_za_dojazdy", // 153
    u"Dieta", u"Ryczalt_za_nocleg", u"Wychow_dziecka", u"Podst_skl_wych_zdrow", // 157
    u"Proc_skladki_FEP", u"Przec_wynagr_2", u"Min_godz", u"Bazowa_radnego", // 161
};
// clang-format on

} // namespace

QString parameterColumn(double number) {
    const bool isFree = number > 0 && number < freeParameters + 1;
    const bool isNamed =
        number > firstNamedParameter - 1 && number <= firstNamedParameter - 1 + std::ssize(namedParameters);
    if (!isFree && !isNamed)
        return {};
    const int whole = int(std::nearbyint(number));
    return whole >= firstNamedParameter ? namedParameters[whole - firstNamedParameter].toString()
                                        : u"P%1"_s.arg(whole);
}
