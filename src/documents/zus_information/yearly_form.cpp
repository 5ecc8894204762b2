/*
 * Builds the markup of the yearly form as one text and splits it into lines. Its parts stand under
 * conditions named after the flags of a page, so one body serves the first, middle and last pages
 * as well as the summary. monthOfPage makes the block of a month, once with tags ending in 1 and
 * once in 2.
 */
#include "documents/zus_information/yearly_form.h"

#include "documents/zus_information/form_blocks.h"
#include "documents/zus_information/form_grid.h"

using namespace Qt::StringLiterals;

namespace {

QString numberOfInformation() {
    return formTable(shaded, {{{7, formLabel(u"Identyfikator informacji (numer rrrr)")},
                               {1, RMUAPole(u"#IdeRaportu_numer#"_s)},
                               {1},
                               {2, RMUAPole(u"#Rok#"_s)},
                               {9}}});
}

// The first or second month of the page: its tags end with that number.
QString monthOfPage(const QString &number) {
    // With number "2" the name TytulUbezpieczenia becomes "#TytulUbezpieczenia2#". The conditions
    // below take the same name and number without the # signs.
    const auto tag = [&](QStringView name) { return u"#%1%2#"_s.arg(name, number); };
    const auto contributions = [&](QStringView title, InsuranceSection section) {
        return RMUAKodTytulu(tag(title)) + RMUAZestawienieSkladek(section, number) + RMUAOdstep(blockGap);
    };
    // The main contributions are shown for each month, while those for maternity and childcare
    // depend on flags of that month.
    QString month = RMUAOkresIOddzialNFZ(tag(u"Okres_rozliczeniowy"), u"#Kod_oddziału_NFZ#"_s) +
                    contributions(u"TytulUbezpieczenia", InsuranceSection::main) + tag(u"OkresyPrzerw") +
                    u'\n' +
                    onlyIf(u"ZestNaleznychSkladek_Macierzynski"_s + number,
                           contributions(u"TytulUbezpieczeniaM", InsuranceSection::maternity)) +
                    onlyIf(u"ZestNaleznychSkladek_Wychowawczy"_s + number,
                           contributions(u"TytulUbezpieczeniaW", InsuranceSection::childcare));
    // Each tag gets a line of its own, because the finished form is split at line ends.
    for (const QStringView rows :
         {u"PrzychodyZaInnyRokPodstawaER", u"PrzychodyZaInnyRokPodstawaCW", u"PrzychodyZaTenRokNiePodstawaER",
          u"PrzychodyZaInnyRokNiePodstawaER", u"OkresyPracyNauczycielskiej"})
        month += tag(rows) + u'\n';
    return month;
}

} // namespace

QStringList yearlyForm() {
    const QString gap = RMUAOdstep(blockGap);
    // The #ELSE# line divides the middle part: a page with that flag gets the second month,
    // another one the NFZ branch.
    const QString form =
        formHeading(
            u"INFORMACJA ROCZNA DLA OSOBY UBEZPIECZONEJ (osoba: #P_Nazwisko# #P_Imię#, PESEL: #D_PESEL#)") +
        RMUALiniaCiemna(2) + gap +
        onlyIf(u"PoczątekWydruku",
               numberOfInformation() + gap + RMUADanePlatnika() + gap + RMUADaneUbezpieczonego()) +
        onlyIf(u"TylkoOswiadczeniePracownika", monthOfPage(u"1"_s)) +
        onlyIf(u"ŚrodekWydruku",
               monthOfPage(u"2"_s) + u"#ELSE#\n"_s + RMUAOddzialNFZ(u"#Kod_oddziału_NFZ#"_s)) +
        onlyIf(u"Podsumowanie", gap + u"@yearly_summary\n"_s) + onlyIf(u"KoniecWydruku", gap + RMUAPodpis());
    // Empty lines vanish here, so a doubled line end between parts does no harm, but a missing one
    // would run two parts together.
    return form.split(u'\n', Qt::SkipEmptyParts);
}
