#include "documents/zus_information/monthly_form.h"

#include "documents/zus_information/form_blocks.h"
#include "documents/zus_information/form_grid.h"

using namespace Qt::StringLiterals;

namespace {

QString rowsUnder(QStringView title, QStringView flag, QStringView rows) {
    return u"<DIV STYLE=\"break-inside: avoid\">\n"_s + formHeading(title) + RMUAOdstep(blockGap) +
           onlyIf(flag, u"#%1#\n"_s.arg(rows) + RMUAOdstep(blockGap)) + u"</DIV>\n"_s;
}

QString contributionsOf(InsuranceSection section, QStringView flag, const QString &title) {
    return onlyIf(flag, RMUAKodTytulu(title) + RMUAZestawienieSkladek(section) + RMUAOdstep(blockGap));
}

QString identifier() {
    return formTable(shaded, {{{7, u"Identyfikator informacji (numer mm/rrrr)"_s},
                               {1, RMUAPole(u"#IdeRaportu_numer#"_s)},
                               {1},
                               {2, RMUAPole(u"#IdeRaportu_mm_rrrr#"_s)},
                               {9}}});
}

QString insurance() {
    return formTable(white, {{{4, formLabel(u"Kod tytułu ubezpieczenia")},
                              {2, RMUAPole(u"#TytulUbezpieczenia#"_s)},
                              {3, formLabel(u"Kod oddziału NFZ")},
                              {5, RMUAPole(u"#Kod_oddziału_NFZ#"_s)},
                              {3, formLabel(u"Wymiar czasu pracy")},
                              {3, RMUAPole(u"#WymiarCP#"_s)}}});
}

} // namespace

QStringList monthlyForm() {
    const QString ofOtherYear = u"Kwota przychodu wypłaconego w danym miesiącu, ale należnego za inny rok "
                                "kalendarzowy, który stanowił podstawę wymiaru składek "_s;
    const QString besideSickness =
        u"Kwota przychodu wypłaconego w danym miesiącu obok wynagrodzenia za czas absencji chorobowej lub "
        "zasiłków, który nie stanowił podstawy wymiaru składek na ubezpieczenia emerytalne i rentowe"_s;
    const QString form =
        formHeading(u"INFORMACJA MIESIĘCZNA DLA OSOBY UBEZPIECZONEJ") + RMUALiniaCiemna(2) +
        RMUAOdstep(blockGap) + identifier() + RMUAOdstep(blockGap) + RMUADanePlatnika() +
        RMUAOdstep(blockGap) + RMUADaneUbezpieczonego() + insurance() +
        RMUAZestawienieSkladek(InsuranceSection::main) + RMUAOdstep(blockGap) +
        rowsUnder(u"Zestawienie wypłaconych świadczeń i wynagrodzeń za czas absencji chorobowej oraz rodzaje "
                  "i okresy przerw w opłacaniu składek",
                  u"ZestWyplaconychSwiadczen_Absencja", u"OkresyPrzerw") +
        contributionsOf(InsuranceSection::maternity, u"ZestNaleznychSkladek_Macierzynski",
                        u"#TytulUbezpieczeniaM#"_s) +
        contributionsOf(InsuranceSection::childcare, u"ZestNaleznychSkladek_Wychowawczy",
                        u"#TytulUbezpieczeniaW#"_s) +
        rowsUnder(ofOtherYear + u"na ubezpieczenia emerytalne i rentowe"_s,
                  u"ZestKwotaPrzychoduZaInnyRokPostawaER", u"PrzychodyZaInnyRokPodstawaER") +
        rowsUnder(ofOtherYear + u"na ubezpieczenie wypadkowe"_s, u"ZestKwotaPrzychoduZaInnyRokPostawaCW",
                  u"PrzychodyZaInnyRokPodstawaCW") +
        rowsUnder(besideSickness, u"ZestKwotaPrzychoduZaTenRokNiePodstawaER",
                  u"PrzychodyZaTenRokNiePodstawaER") +
        rowsUnder(besideSickness + u" i który jest należny za inny rok kalendarzowy"_s,
                  u"ZestKwotaPrzychoduZaInnyRokNiePodstawaER", u"PrzychodyZaInnyRokNiePodstawaER") +
        rowsUnder(u"Okresy pracy nauczycielskiej", u"ZestOkresyPracyNauczycielskiej",
                  u"OkresyPracyNauczycielskiej") +
        RMUAPodpis();
    return form.split(u'\n', Qt::SkipEmptyParts);
}
