#include "payroll/system_fields/option_defaults.h"

#include "payroll/system_fields/field_ids.h"

#include <algorithm>

namespace {

using enum SysField::Id;

struct OptionDefault {
    std::initializer_list<ParameterKey> keys;
    QStringView usual = {};
    QStringView exceptional = {};
    std::initializer_list<int> exceptions = {};
};

// An option that is not listed starts empty.
// clang-format off
constexpr OptionDefault optionDefaults[] = {
    {.keys = {u"dl", u"dp"}, .usual = u"true", .exceptional = u"false",
     .exceptions = {TSrDzUrlWyp, TSrDzUrlPoz, TWynagUrlRazem, TPodstWymFP, TPodstWymFGSP, TPodstChor,
                    TPodstChor12, TPodstChor3, TDnZas, TWynagChorZaklRazem, TZasOpodatZUSRazem,
                    TKasaChorNalicz, TPodstOpodat, TPodatDochNalicz, TZasNieOpodatZUSRazem,
                    TDodatNieOpodatRazem, TSrDzEkwiwUrl, TKasaChorOdlicz, TPodstChorOdb, TUlga26}},
    {.keys = {u"dw", u"zb"}, .usual = u"A",
     .exceptions = {TWynagUrlRazem, TPodstWymFP, TPodstWymFGSP, TDnZas, TWynagChorZaklRazem,
                    TZasOpodatZUSRazem, TKasaChorNalicz, TPodstOpodat, TPodatDochNalicz,
                    TZasNieOpodatZUSRazem, TDodatNieOpodatRazem, TSrDzEkwiwUrl, TKasaChorOdlicz, TUlga26}},
    {.keys = {u"dk"}, .exceptional = u"1",
     .exceptions = {TWynagUrlWyp, TWynagUrlOkol, TWynagUrlOpDziec, TWynagUrlNieobPlat, TWynagUrlDod,
                    TEkwiwUrl, TDodWyr, TKwUmZlec, TKwUmDzielo, TSwiadczUrlop, TKwOrgStan, TWynagChorZakl,
                    TWynagChorZaklWyr, TWynagChorZaklWyp, TZasChorZUS, TZasChorZUSWyr, TZasChorZUSWyp,
                    TSwiadReh, TSwiadRehWyp, TZasOpDziec, TZasOpInne, TZasMac, TWynagCzasChorZUS,
                    TWynagCzasChorZakl, TWynagUrlSzkol}},
    {.keys = {u"pe"}, .usual = u"false", .exceptional = u"true",
     .exceptions = {TPlacaBrutto, TPotrRazem, TPlacaNetto, TRachRoz1, TDoWyplaty}},
    {.keys = {u"jak_wypocz"}, .usual = u"true", .exceptional = u"false",
     .exceptions = {TWynagUrlOkol, TWynagUrlOpDziec, TWynagUrlNieobPlat}},
    {.keys = {u"jak_zaokr_etat", u"jak_zaokr_url3", u"jak_zaokr_urla", u"nom_min_kraj"}, .usual = u"0"},
    {.keys = {u"pomn_niepr"}, .usual = u"2"},
    {.keys = {u"pomn_nieobj"}, .usual = u"1"},
    {.keys = {u"czy_przyznawac", u"czy_wyplacac", u"org_stan_kasa", u"emer_bprac_kasa", u"funkc_mund_kasa",
              u"automat"},
     .usual = u"true"},
    {.keys = {u"liczyc_zawsze", u"nie_obl_akt", u"nie_obl_akt_ekw", u"wsp_mies", u"kontrol_fp",
              u"liczyc_wg_progu", u"zaokr_podst", u"pomn_o_wyn_chor", u"pomn_o_wyn_chor_zus",
              u"dod_opodatkowany", u"wchodzi_do_potr"},
     .usual = u"false"},
};
// clang-format on

} // namespace

QStringView defaultOption(ParameterKey key, int fieldId) {
    for (const OptionDefault &row : optionDefaults)
        if (std::ranges::count(row.keys, key) > 0)
            return std::ranges::count(row.exceptions, fieldId) > 0 ? row.exceptional : row.usual;
    return {};
}
