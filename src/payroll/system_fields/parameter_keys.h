#pragma once

#include <QStringView>

#include <optional>

// How a parameter of a system field is entered; the letters are those that editors know.
enum class ParameterKind : char16_t {
    amount = u'e', // free text; but for the field's name it comes from the column of PARAM_PS with its key
    yesNo = u'l',
    letters = u'c',
    choice = u'b', // the place in a list
    fixed = u'0',
};

struct ParameterLabel {
    QStringView key;
    ParameterKind kind;
    QStringView label;
};

// Two labels differ by a leading blank only, and are two parameters.
inline constexpr ParameterLabel parameterLabels[] = {
    {u"dl", ParameterKind::yesNo, u"drukować na liście"},
    {u"dp", ParameterKind::yesNo, u"drukować na pasku"},
    {u"dw", ParameterKind::letters, u"wchodzi do kart.wynagrodzeń"},
    {u"dk", ParameterKind::choice, u"wchodzi do struktury kosztów"},
    {u"dz", ParameterKind::letters, u"drukować na zest.kosztowym"},
    {u"zb", ParameterKind::letters, u"drukować na zbiorówce"},
    {u"pe", ParameterKind::yesNo, u"pokazywać na ekranie"},
    {u"pz", ParameterKind::yesNo, u"pokazywać zerową wartość"},
    {u"nazwa", ParameterKind::amount, u"pełna nazwa"},
    {u"min_kraj", ParameterKind::amount, u"najniższa krajowa"},
    {u"najn_staz", ParameterKind::amount, u"najniższa stażysty"},
    {u"zaokr_podst", ParameterKind::yesNo, u"zaokrąglać do 1 zł"},
    {u"nie_zaokr_pod", ParameterKind::yesNo, u"nie zaokrąglać do 10 gr"},
    {u"jak_zaokr_pod", ParameterKind::choice, u"zaokrąglenie podatku"},
    {u"jak_zaokr_url3", ParameterKind::choice, u"zaokrąglenie stawki url.wyp."},
    {u"jak_zaokr_urla", ParameterKind::choice, u"zaokrąglenie stawki url.poz."},
    {u"jak_zaokr_etat", ParameterKind::choice, u"zaokrąglenie etatu"},
    {u"jak_kurs", ParameterKind::choice, u"kurs wg daty"},
    {u"pomn_niepr", ParameterKind::choice, u"pomniejszać o dni niepracujące"},
    {u"pomn_nieobj", ParameterKind::choice, u"pomniejszać o dni nieobj.umową"},
    {u"najn_godz", ParameterKind::yesNo, u"uwzględniaj stawkę godzinową"},
    {u"nom_min_kraj", ParameterKind::choice, u"stawka godzinowa min.kraj."},
    {u"liczyc_zawsze", ParameterKind::yesNo, u"obliczaj zawsze"},
    {u"nie_obl_akt", ParameterKind::yesNo, u"nie obl.śr.z akt.mies.ze zm.składników"},
    {u"nie_obl_akt_ekw", ParameterKind::yesNo, u" nie obl.śr.z akt.mies.ze zm.składników"},
    {u"podst_skl_wych", ParameterKind::amount, u"podstawa składki społ."},
    {u"podst_skl_wych_zdrow", ParameterKind::amount, u"podstawa składki zdrow."},
    {u"dzien_nieplatny", ParameterKind::yesNo, u"uwzględnia dzień niepłatny"},
    {u"org_stan_kasa", ParameterKind::yesNo, u"nalicz.skł.zdrow.org.stan."},
    {u"emer_bprac_kasa", ParameterKind::yesNo, u"nalicz.skł.zdrow.emer."},
    {u"funkc_mund_kasa", ParameterKind::yesNo, u"nalicz.skł.zdrow.funkc."},
    {u"kontrol_fp", ParameterKind::yesNo, u"sprawdzać z najn.krajową"},
    {u"wsp_mies", ParameterKind::yesNo, u"współczynnik z roku wynagrodzenia"},
    {u"czy_przyznawac", ParameterKind::yesNo, u"czy przyznawać"},
    {u"liczyc_wg_progu", ParameterKind::yesNo, u"podatek ryczałtowy wg progu"},
    {u"podst_wlasciciel_er", ParameterKind::amount, u"podstawa e-r dla właściciela"},
    {u"podst_wlasciciel_cw", ParameterKind::amount, u"podstawa c-w dla właściciela"},
    {u"podst_wlasciciel_er_obn", ParameterKind::amount, u"podstawa e-r dla wł.obniżona"},
    {u"podst_wlasciciel_cw_obn", ParameterKind::amount, u"podstawa c-w dla wł.obniżona"},
    {u"podst_wlasciciel_z", ParameterKind::amount, u"podstawa zdrow.dla właściciela"},
    {u"pomn_o_wyn_chor", ParameterKind::yesNo, u"pomniejsz.o wyn.za czas chor."},
    {u"pomn_o_wyn_chor_zus", ParameterKind::yesNo, u"pomniejsz.o wyn.za czas chor.ZUS"},
    {u"pomn_o_nieopod", ParameterKind::yesNo, u"pomniejsz.o zas.i dod.nieopodatk."},
    {u"ogr_podst_wym", ParameterKind::amount, u"ograniczenie podst.wym.składki"},
    {u"proc_skladki_fp", ParameterKind::amount, u"proc.skł.na FP"},
    {u"proc_skladki_fgsp", ParameterKind::amount, u"proc.skł.na FGŚP"},
    {u"proc_skladki_fep", ParameterKind::amount, u"proc.skł.na FEP"},
    {u"proc_skladki_z", ParameterKind::amount, u"proc.skł.na ubezp.zdrowotne"},
    {u"proc_skladki_z_odl", ParameterKind::amount, u"proc.skł.na u.zdrow.odl.od podatku"},
    {u"proc_skladki_w", ParameterKind::amount, u"proc.skł.na ubezp.wypadkowe"},
    {u"proc_skladki_ch", ParameterKind::amount, u"proc.skł.na ubezp.chorobowe"},
    {u"przec_wynagr", ParameterKind::amount, u"przec.wynagr.za ost.kwartał"},
    {u"przec_wynagr_2", ParameterKind::amount, u"przec.wynagr.do podst.chor."},
    {u"proc_skladki_e_zakl", ParameterKind::amount, u"proc.skł.zakł.na ub.emeryt."},
    {u"proc_skladki_r_zakl", ParameterKind::amount, u"proc.skł.zakł.na ub.rentowe"},
    {u"proc_skladki_e_prac", ParameterKind::amount, u"proc.skł.prac.na ub.emeryt."},
    {u"proc_skladki_r_prac", ParameterKind::amount, u"proc.skł.prac.na ub.rentowe"},
    {u"proc_sred_zakl", ParameterKind::amount, u"procent średniej zakładowej"},
    {u"sred_zakl", ParameterKind::amount, u"średnia zakładowa"},
    {u"k_podst", ParameterKind::amount, u"koszt podstawowy"},
    {u"k_podwyz", ParameterKind::amount, u"koszt podwyższony"},
    {u"k_um_zlec_proc", ParameterKind::amount, u"proc.kosztu od umów-zleceń"},
    {u"k_um_dzielo_proc", ParameterKind::amount, u"proc.kosztu od umów o dzieło"},
    {u"k_prawa_autor_proc", ParameterKind::amount, u"proc.kosztu od praw autorskich"},
    {u"prog_nal_kosztow", ParameterKind::amount, u"próg naliczenia kosztów"},
    {u"kwota_ulgi", ParameterKind::amount, u"kwota ulgi"},
    {u"prog1", ParameterKind::amount, u"próg 1"},
    {u"prog2", ParameterKind::amount, u"próg 2"},
    {u"procent1", ParameterKind::amount, u"procent 1"},
    {u"procent2", ParameterKind::amount, u"procent 2"},
    {u"procent3", ParameterKind::amount, u"procent 3"},
    {u"ryczalt", ParameterKind::amount, u"ryczałt"},
    {u"ryczalt_zagr", ParameterKind::amount, u"ryczałt zagr."},
    {u"dywidenda", ParameterKind::amount, u"dywidenda"},
    {u"wygrane", ParameterKind::amount, u"wygrane w grach i konkursach"},
    {u"emer_bylych_prac", ParameterKind::amount, u"świadcz.emer.byłych pracowników"},
    {u"funkc_sluzb_mund", ParameterKind::amount, u"świadcz.funkc.służb mundurowych"},
    {u"ods_od_poz", ParameterKind::amount, u"odsetki od pożyczek"},
    {u"przych_2930", ParameterKind::amount, u"przychód z art.29-30a"},
    {u"czy_w_gotowce", ParameterKind::yesNo, u"czy w gotówce"},
    {u"_1_i_2_dziecko", ParameterKind::amount, u"na 1 i 2 dziecko"},
    {u"_3_dziecko", ParameterKind::amount, u"na 3 dziecko"},
    {u"kazde_nast", ParameterKind::amount, u"na każde następne dziecko"},
    {u"kwota_porod", ParameterKind::amount, u"kwota zasiłku porodowego"},
    {u"kwota_samotnie", ParameterKind::amount, u"kwota dla samotnie wych.dziecko"},
    {u"kwota_wych", ParameterKind::amount, u"kwota zasiłku wychowawczego"},
    {u"kwota_piel", ParameterKind::amount, u"kwota zasiłku pielęgnacyjnego"},
    {u"rehabilit_5", ParameterKind::amount, u"do 5 roku"},
    {u"rehabilit_pow", ParameterKind::amount, u"powyżej"},
    {u"rozproku", ParameterKind::amount, u"rozpoczęcie roku szkolnego"},
    {u"naukawszkole_zakw", ParameterKind::amount, u"zakwaterowanie"},
    {u"naukawszkole_dojazd", ParameterKind::amount, u"dojazd"},
    {u"dod_opodatkowany", ParameterKind::yesNo, u"opodatkowany"},
    {u"automat", ParameterKind::yesNo, u"automatycznie"},
    {u"wchodzi_do_potr", ParameterKind::yesNo, u"wchodzi do potrąceń"},
    {u"stawka_do_900_ccm", ParameterKind::amount, u"stawka do 900 ccm (za 100 km)"},
    {u"stawka_pow_900_ccm", ParameterKind::amount, u"stawka pow.900 ccm (za 100 km)"},
    {u"stawka_motocykl", ParameterKind::amount, u"stawka dla motoru (za 100 km)"},
    {u"stawka_motorower", ParameterKind::amount, u"stawka dla motoroweru (za 100 km)"},
    {u"swiadcz_urlop", ParameterKind::amount, u"świadczenie urlopowe"},
    {u"swiadcz_urlop_auto", ParameterKind::yesNo, u"wyliczaj automatycznie"},
    {u"pit11_8c", ParameterKind::yesNo, u"PIT8C/11"},
    {u"wyn_uczniow_1", ParameterKind::amount, u"wynagrodzenie młodocianych I rok"},
    {u"wyn_uczniow_2", ParameterKind::amount, u"wynagrodzenie młodocianych II rok"},
    {u"wyn_uczniow_3", ParameterKind::amount, u"wynagrodzenie młodocianych III rok"},
    {u"czy_wyplacac", ParameterKind::yesNo, u"czy wypłacać"},
    {u"jak_wypocz", ParameterKind::yesNo, u"naliczać jak wypoczynkowy"},
    {u"boldprint", ParameterKind::yesNo, u"pogrubienie na wydruku"},
};

// A key of the list above. One that stands in the source is resolved by the compiler, which refuses a
// misspelt one: fields ask for their parameters many times in every position.
class ParameterKey {
public:
    template <size_t N>
    consteval ParameterKey(const char16_t (&key)[N]) : index(named(QStringView(key, N - 1)).value().index) {}

    static constexpr std::optional<ParameterKey> named(QStringView key) {
        return find(&ParameterLabel::key, key);
    }
    static constexpr std::optional<ParameterKey> labelled(QStringView label) {
        return find(&ParameterLabel::label, label);
    }

    constexpr const ParameterLabel *operator->() const { return &parameterLabels[index]; }
    constexpr size_t place() const { return index; }
    friend constexpr bool operator==(ParameterKey, ParameterKey) = default;

private:
    explicit constexpr ParameterKey(size_t index) : index(index) {}

    // Only the letters A to Z count without their case.
    static constexpr bool same(QStringView a, QStringView b) {
        const auto small = [](char16_t c) { return c >= u'A' && c <= u'Z' ? c + (u'a' - u'A') : c; };
        if (a.size() != b.size())
            return false;
        for (qsizetype i = 0; i < a.size(); ++i)
            if (small(a.utf16()[i]) != small(b.utf16()[i]))
                return false;
        return true;
    }
    static constexpr std::optional<ParameterKey> find(QStringView ParameterLabel::*part, QStringView text) {
        for (size_t i = 0; i < std::size(parameterLabels); ++i)
            if (same(parameterLabels[i].*part, text))
                return ParameterKey(i);
        return std::nullopt;
    }

    size_t index;
};
