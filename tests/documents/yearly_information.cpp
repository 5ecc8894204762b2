// Document 142: the host prepares each page.

#include "documents/documents_module.h"
#include "documents/print_options.h"
#include "documents/realistic_firm.h"
#include "worktime/cards/card_buffers.h"

using namespace Qt::StringLiterals;

namespace {

// Plays the host of document 142: the content of a page is handed over as named print options, and
// a test looks for pieces of text in what comes out. The firm's data come from the base fixture,
// the year from the card month.
class YearlyInformation : public RealisticFirm {
protected:
    using Options = std::vector<std::pair<QString, Variant>>;

    // Options outlive a print, so each is emptied afterwards. Otherwise the second page of a test
    // would still be a first page and show the payer's data again.
    static std::string page(const Options &options) {
        for (const auto &[name, value] : options)
            setPrintOption(name, value);
        const std::string text = print(142);
        for (const auto &[name, value] : options)
            setPrintOption(name, {});
        return text;
    }
    static Variant lines(std::initializer_list<QString> texts) { return QStringList(texts).join(u'\n'); }

    // Builds lines that alternate between a tag and its value, with the base under both pwER and
    // pwZ. The last line is a tag without a value, which the document has to put up with.
    static Variant month(const QString &name, const QString &base, const QString &total) {
        return lines({u"Okres_rozliczeniowy"_s, name, u"pwER"_s, base, u"pwZ"_s, base, u"Suma"_s, total,
                      u"filar3_"_s, u"11,11"_s, u"ppkzakl_"_s, u"22,22"_s, u"TytulUbezpieczenia"_s,
                      u"011000"_s, u"ZestNaleznychSkladek_Macierzynski"_s, u"Nie"_s,
                      u"ZestNaleznychSkladek_Wychowawczy"_s, u"Nie"_s, u"unpaired"_s});
    }
    // The number at the end of the option's name is the month. The figures differ, so that 7
    // 250,00 or 7 350,00 tells which month was printed.
    const std::pair<QString, Variant> march{u"mainDaneMiesiaca3"_s,
                                            month(u"03/2024"_s, u"7 250,00"_s, u"2 600,01"_s)},
        april{u"mainDaneMiesiaca4"_s, month(u"04/2024"_s, u"7 350,00"_s, u"2 700,01"_s)};

    void SetUp() override {
        RealisticFirm::SetUp();
        setCardMonth({2024, 3});
        change(*DM->FirmT, {{u"PodpisRmua", true}, {u"Stanowisko_os_reprez", u"prezes zarządu"_s}});
    }
    // The card month is shared state that the next test would inherit.
    void TearDown() override {
        setCardMonth({0, 0});
        RealisticFirm::TearDown();
    }
};

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// The number " 7 " is trimmed and padded to 07. April is prepared too but must stay out, since no
// second month is asked for.
TEST_F(YearlyInformation, ShowsWhatThePageIsFor) {
    EXPECT_THAT(page({{u"mainInfoRPoczatekWydruku"_s, true},
                      {u"mainInfoRTylkoOswiadczenie"_s, true},
                      {u"mainInfoRNumer"_s, u" 7 "_s},
                      march,
                      april}),
                AllOf(HasSubstr("(numer rrrr) 07 2024"), HasSubstr("DANE PŁATNIKA"), HasSubstr("85052012340"),
                      HasSubstr("03/2024"), HasSubstr("7 250,00"), HasSubstr("2 600,01"), HasSubstr("11,11"),
                      HasSubstr("22,22"), Not(HasSubstr("7 350,00")), Not(HasSubstr("Podpis płatnika"))));
    // With mainInfoRDrugiMiesiac at 4, the data of mainDaneMiesiaca4 join those of March.
    EXPECT_THAT(page({{u"mainInfoRSrodekWydruku"_s, true},
                      {u"mainInfoRTylkoOswiadczenie"_s, true},
                      {u"mainInfoRDrugiMiesiac"_s, 4},
                      march,
                      april}),
                AllOf(HasSubstr("7 250,00"), HasSubstr("7 350,00"), Not(HasSubstr("DANE PŁATNIKA"))));
    // The summary arrives as table markup and is looked for as plain text. March is prepared
    // again, yet its base mustn't appear on this page.
    EXPECT_THAT(page({{u"mainInfoRPodsumowanie"_s, true},
                      {u"mainInfoRKoniecWydruku"_s, true},
                      {u"mainInfoRPodsumowanieSkladek"_s,
                       lines({u"<tr><td>03/2024</td>"_s, u"<td>011000</td></tr>"_s})},
                      march}),
                AllOf(HasSubstr("03/2024 011000"), HasSubstr("Przerwy w opłacaniu"),
                      HasSubstr("Podpis płatnika"), HasSubstr("Włodzimierz Żuraw prezes"),
                      Not(HasSubstr("7 250,00"))));
}

// A host that has prepared nothing, or the wrong month, gets a page without figures.
TEST_F(YearlyInformation, MayFindNothingPrepared) {
    EXPECT_THAT(page({}), AllOf(HasSubstr("INFORMACJA ROCZNA"), Not(HasSubstr("DANE PŁATNIKA"))));
    EXPECT_THAT(page({{u"mainInfoRPoczatekWydruku"_s, true}, {u"mainInfoRPodsumowanie"_s, true}}),
                HasSubstr("(numer rrrr) 01 2024"));

    // A tag that the document doesn't have makes the preview fail, and the error names it. The
    // call bypasses page() to get at the result, so the option is emptied by hand below.
    setPrintOption(u"mainDaneMiesiaca3"_s, u"pwXX\n1"_s);
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(142, {}, {}, file));
    EXPECT_EQ(MainVar::mainLastError,
              u"Nie znaleziono taga #pwXX1# w obiekcie ZUS INFORMACJA ROCZNA DLA OSOBY UBEZPIECZONEJ");
    setPrintOption(u"mainDaneMiesiaca3"_s, {});
}

} // namespace
