#include "documents/zus_information/form_blocks.h"

#include "benefits/sickness/benefit_queries.h"
#include "documents/engine/tag_modifiers.h"
#include "documents/zus_information/form_grid.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView center = u"C";

QString centred(const QString &value) { return RMUAPole(value, center, center); }

QString isoPeriod(TDateTime from, TDateTime to) {
    static constexpr QStringView pattern = u"yyyy-mm-dd";
    return formatDateTime(pattern, from) + u" - "_s + formatDateTime(pattern, to);
}

const QString periodLabel = u"Okres od - do (rrrr-mm-dd)"_s;

FormRow heading(QStringView text) { return {{20, u"<b>%1</b>"_s.arg(text)}}; }

} // namespace

// --- Rows of data

QString RMUAWierszSwiadczenia(const QString &code, int days, Money amount, TDateTime from, TDateTime to) {
    const QString kind = code.isEmpty() ? QString() : BenefitQueries::RspToStr(code);
    return formTable(
        white,
        {{{5, formLabel(u"Kod świadczenia/przerwy")},
          {3, centred(code)},
          {1},
          {4, formLabel(periodLabel)},
          {5, centred(isoPeriod(from, to))},
          {2}},
         {{5, formLabel(u"Rodzaj świadczenia/przerwy")}, {15, RMUAPole(kind, {}, {}, false)}},
         {{5, formLabel(u"Liczba dni zasiłkowych/liczba wypłat")}, {3, centred(QString::number(days))}, {12}},
         {{5, formLabel(u"Kwota")}, {3, centred(currencyText(amount))}, {12}}});
}

QString RMUAWierszPrzychodu(int year, Money amount) {
    const QString label = formLabel(u"Kwota"), box = centred(currencyText(amount));
    if (year == 0)
        return formTable(white, {{{5, label}, {3, box}, {12}}});
    return formTable(white, {{{5, formLabel(u"Przychód za rok")},
                              {3, centred(QString::number(year))},
                              {1},
                              {4, label},
                              {5, box},
                              {2}}});
}

QString RMUAWierszOkresuNauczyciela(const QString &load, TDateTime from, TDateTime to) {
    return formTable(white, {{{4, formLabel(periodLabel)},
                              {4, centred(isoPeriod(from, to))},
                              {1},
                              {4, formLabel(u"Wymiar zajęć")},
                              {5, centred(load)},
                              {2}}});
}

// --- Parts of the form

QString RMUADanePlatnika() {
    return formTable(
        shaded,
        {heading(u"DANE PŁATNIKA"),
         {{5, formLabel(u"Numer NIP")}, {9}, {6, formLabel(u"Numer REGON")}},
         {{5, RMUAPole(u"#F_NIP#"_s)}, {9}, {6, RMUAPole(u"#F_Regon#"_s)}},
         {{5, formLabel(u"Numer PESEL")},
          {1},
          {5, formLabel(u"Rodzaj dokumentu tożsamości: jeśli dowód osobisty, wpisać 1, jeśli paszport - 2"),
           u"rowspan=2 valign=bottom"},
          {3},
          {6, formLabel(u"Seria i numer dokumentu")}},
         {{5, RMUAPole(u"#F_Pesel#"_s)},
          {1},
          {2, RMUAPole(u"#F_Rodzaj_dokumentu#"_s)},
          {1},
          {6, RMUAPole(u"#F_Seria_i_numer_dokumentu#"_s)}},
         {{9, formLabel(u"Nazwisko")}, {2}, {8, formLabel(u"Imię pierwsze")}, {1}},
         {{9, RMUAPole(u"#F_Nazwisko#"_s)}, {2}, {8, RMUAPole(u"#F_Imię#"_s)}, {1}},
         {{14, formLabel(u"Nazwa skrócona")}, {1}, {4, formLabel(u"Data urodzenia (rrrr-mm-dd)")}, {1}},
         {{14, RMUAPole(u"#NazwaPS#"_s)}, {1}, {4, RMUAPole(u"#F_Data_urodzenia#"_s)}, {1}},
         {{20}}},
        0);
}

QString RMUADaneUbezpieczonego() {
    return formTable(shaded,
                     {heading(u"DANE OSOBY UBEZPIECZONEJ"),
                      {{9, formLabel(u"Nazwisko")}, {2}, {8, formLabel(u"Imię pierwsze")}, {1}},
                      {{9, RMUAPole(u"#P_Nazwisko#"_s)}, {2}, {8, RMUAPole(u"#P_Imię#"_s)}, {1}},
                      {{2, formLabel(u"Typ")}, {3}, {4, formLabel(u"Identyfikator")}, {11}},
                      {{2, RMUAPole(u"#P_TypId#"_s)}, {3}, {4, RMUAPole(u"#P_Id#"_s)}, {11}},
                      {{20}}},
                     0);
}

QString RMUAOkresIOddzialNFZ(const QString &period, const QString &nfz) {
    return formTable(white, {{{3, formLabel(u"Okres rozliczeniowy")},
                              {3, RMUAPole(period)},
                              {1},
                              {3, formLabel(u"Kod oddziału NFZ")},
                              {4, RMUAPole(nfz)},
                              {6}}});
}

QString RMUAOddzialNFZ(const QString &nfz) {
    return formTable(white,
                     {{{3, formLabel(u"Kod oddziału NFZ"), u"align=right"}, {4, RMUAPole(nfz)}, {13}}});
}

QString RMUAKodTytulu(const QString &code) {
    return formTable(white, {{{4, formLabel(u"Kod tytułu ubezpieczenia")}, {3, RMUAPole(code)}, {13}}});
}

QString RMUAPodpis() {
    const QString stamp =
        formLabel(
            u"Podpis płatnika składek lub osoby przez niego upoważnionej oraz pieczątka adresowa płatnika") +
        u"<div style=\"font-size: 120%\"><b>#F_Osoba_reprezentujaca#</b><br><b>#PieczatkaAdresowa#</b><br></div>"_s;
    return formTable(
        white,
        {{{3, formLabel(u"Data wypełnienia")},
          {3, RMUAPole(u"#DataWypełnienia#"_s)},
          {1},
          {13,
           u"<table width=100% %1 cellspacing=1 cellpadding=2><tr><td %2 height=70 valign=top>%3</td></tr></table>"_s
               .arg(black, white, stamp),
           u"rowspan=2 valign=top"}},
         {{7,
           formLabel(
               u"Oświadczam, że dane zawarte w formularzu są zgodne ze stanem prawnym i faktycznym. Jestem "
               "świadomy (-ma) odpowiedzialności karnej za zeznanie nieprawdy lub zatajenie prawdy."),
           u"valign=top"}}});
}
