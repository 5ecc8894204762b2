// What the payer tells an insured employee about a year, two months to a page. It computes nothing: before
// each page the host chooses what the page shows, and prepares its months and the rows of the summary.

#include "documents/print_options.h"
#include "documents/zus_information/parties.h"
#include "documents/zus_information/yearly_form.h"
#include "foundation/main_var.h"
#include "platform/system/format_date.h"
#include "worktime/cards/card_buffers.h"

using namespace Qt::StringLiterals;

namespace {

// The fields bear the names under which the host leaves its print options. Renaming one here
// changes the option that is read, and the host's value would no longer arrive.
struct YearlyOptions {
    bool mainInfoRTylkoOswiadczenie = false; // the page shows a first month
    bool mainInfoRPodsumowanie = false;
    bool mainInfoRPoczatekWydruku = false, mainInfoRSrodekWydruku = false, mainInfoRKoniecWydruku = false;
    QString mainInfoRNumer;
    QStringList mainInfoRPodsumowanieSkladek, mainInfoRPodsumowaniePrzerw; // rows in HTML
    // The record that fetches the second month's values, not the place of that month on the page.
    int mainInfoRDrugiMiesiac = 0;

    // No number gives "01" and "3" gives "03"; a number of two or more characters stays whole.
    QString number() const {
        const QString given = mainInfoRNumer.trimmed();
        return (given.isEmpty() ? u"1"_s : given).rightJustified(2, u'0');
    }
    // A page that is also the first or the last has no second month, even when its middle flag is
    // set.
    bool hasTwoMonths() const {
        return mainInfoRSrodekWydruku && !mainInfoRPoczatekWydruku && !mainInfoRKoniecWydruku;
    }
};

// The option's name is made from the field's name, so the two cannot differ.
#define OPTION(name)                                                                                         \
    { u"" #name, &YearlyOptions::name }
constexpr PrintOption<YearlyOptions> yearlyOptions[] = {
    OPTION(mainInfoRTylkoOswiadczenie),   OPTION(mainInfoRPodsumowanie),
    OPTION(mainInfoRPoczatekWydruku),     OPTION(mainInfoRSrodekWydruku),
    OPTION(mainInfoRKoniecWydruku),       OPTION(mainInfoRNumer),
    OPTION(mainInfoRPodsumowanieSkladek), OPTION(mainInfoRPodsumowaniePrzerw),
    OPTION(mainInfoRDrugiMiesiac),
};
#undef OPTION

// yearlyTags declares these tags and fillPage sets them from the same table, so a flag added here
// reaches both. The names must match the conditions in the form's body.
constexpr struct {
    QStringView tag;
    bool YearlyOptions::*flag;
} pageFlags[] = {
    {u"#TylkoOswiadczeniePracownika#", &YearlyOptions::mainInfoRTylkoOswiadczenie},
    {u"#Podsumowanie#", &YearlyOptions::mainInfoRPodsumowanie},
    {u"#PoczątekWydruku#", &YearlyOptions::mainInfoRPoczatekWydruku},
    {u"#ŚrodekWydruku#", &YearlyOptions::mainInfoRSrodekWydruku},
    {u"#KoniecWydruku#", &YearlyOptions::mainInfoRKoniecWydruku},
};

// What a month has on the monthly information too. Each is a tag for either month of the page: "#pwER1#".
constexpr QStringView monthlyValues[] = {
    u"pwER",
    u"pwCW",
    u"pwC",
    u"pwW",
    u"pwZ",
    u"ksEU",
    u"ksRU",
    u"ksC",
    u"ksEP",
    u"ksRP",
    u"ksW",
    u"ksZ",
    u"pwERM",
    u"ksEPM",
    u"ksRPM",
    u"pwERW",
    u"pwZW",
    u"ksEPW",
    u"ksRPW",
    u"ksZW",
    u"filar3_",
    u"ppkzakl_",
    u"Suma",
    u"SumaM",
    u"SumaW",
    u"WymiarCP",
    u"TytulUbezpieczenia",
    u"TytulUbezpieczenia_rozkodowany",
    u"TytulUbezpieczeniaM",
    u"TytulUbezpieczeniaM_rozkodowany",
    u"TytulUbezpieczeniaW",
    u"TytulUbezpieczeniaW_rozkodowany",
    u"OkresyPrzerw",
    u"Okres_rozliczeniowy",
    u"ZestNaleznychSkladek_Macierzynski",
    u"ZestNaleznychSkladek_Wychowawczy",
    u"Przekr_ER",
    u"PrzychodyZaInnyRokPodstawaER",
    u"PrzychodyZaInnyRokPodstawaCW",
    u"PrzychodyZaTenRokNiePodstawaER",
    u"PrzychodyZaInnyRokNiePodstawaER",
    u"OkresyPracyNauczycielskiej",
};

// The value "pwER" for month 2 gives "#pwER2#", the same pattern that the form's body uses.
QString monthTag(QStringView value, int month) { return u"#%1%2#"_s.arg(value).arg(month); }

std::vector<DocumentContent::Tag> yearlyTags() {
    std::vector<DocumentContent::Tag> tags = partyTags();
    tags.insert(tags.end(), {{u"#IdeRaportu_numer#"},
                             {u"#Rok#"},
                             {u"#DataWypełnienia#"},
                             {u"#RodzajStrony#"}, // for users' templates
                             {u"#PodsumowanieSkładek#"},
                             {u"#PodsumowaniePrzerw#"}});
    for (const auto &page : pageFlags)
        tags.push_back({page.tag});
    // Being static, the strings outlive this call, as the returned tags need. The list is complete
    // before the first tag is taken, so it does not grow and move the strings under them.
    static const std::vector<QString> names = [] { // the tags point to them
        std::vector<QString> all;
        for (const QStringView value : monthlyValues)
            for (const int month : {1, 2})
                all.push_back(monthTag(value, month));
        return all;
    }();
    for (const QString &name : names)
        tags.push_back({name});
    return tags;
}

// The host's values are HTML already, so they go in as markup and not as plain text.
void setPrepared(BuiltInDocument &document, const QString &tag, const QString &markup) {
    setFormField(document, tag, TagText::markup(markup));
}

// The host has written each value behind its name, a line each.
void fillMonth(BuiltInDocument &document, int month, int record) {
    // The record picks the host's option and the month picks the place on the page: record 9 with
    // month 2 reads mainDaneMiesiaca9 into the tags that end in 2.
    QStringList lines;
    readPrintOption(u"mainDaneMiesiaca%1"_s.arg(record), lines);
    // The lines go in pairs, so "pwER" followed by "1200" fills one tag. A last name without a
    // value is ignored.
    for (qsizetype at = 0; at + 1 < lines.size(); at += 2)
        setPrepared(document, monthTag(lines[at], month), lines[at + 1]);
}

void fillPage(BuiltInDocument &document, const YearlyOptions &page) {
    // Flags that are false are set too, so that each condition in the body has its answer.
    for (const auto &[tag, flag] : pageFlags)
        document.setFlag(tag, page.*flag);
    // A summary page carries no months, so the function ends before they are filled.
    if (page.mainInfoRPodsumowanie) {
        setPrepared(document, u"#PodsumowanieSkładek#"_s, page.mainInfoRPodsumowanieSkladek.join(u"\r\n"));
        setPrepared(document, u"#PodsumowaniePrzerw#"_s, page.mainInfoRPodsumowaniePrzerw.join(u"\r\n"));
        return;
    }
    // The first month's record goes by the month of the work card, so the host must have set that
    // month before the page is made. The second comes from an option of its own.
    fillMonth(document, 1, MiesiacKarty);
    if (page.hasTwoMonths())
        fillMonth(document, 2, page.mainInfoRDrugiMiesiac);
}

// This object is set up at program start, when yearlyTags and partyTags run. They rest on literals
// and constexpr tables; they must not come to need a global that another source file initialises
// at run time, since the order between files is not fixed.
const DocumentContent::Registration yearly{{
    .document = 142,
    .tags = yearlyTags(),
    .fill =
        [](BuiltInDocument &document) {
            const auto page = chosenOptions<YearlyOptions>(yearlyOptions);
            document.set(u"#DataWypełnienia#", formatDateTime(u"yyyy-mm-dd", MainVar::mainCurDate));
            // The year is that of the work card, like the first month, and not an option of the
            // page.
            document.set(u"#Rok#", QString::number(RokKarty));
            document.set(u"#IdeRaportu_numer#", page.number());
            fillPage(document, page);
            fillParties(document);
        },
    .around = withDetailsOfEmployee,
    .body = yearlyForm,
}};

} // namespace
