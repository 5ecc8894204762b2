// What employees declare to the firm and ask it for.

#include "documents/papers.h"
#include "hr/administration_module.h"
#include "interface/r_api_recruitment.h"
#include "main/data.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

using Statements = Papers;

enum Document {
    resignation = 75,
    fundRequest = 163,
    incomeExemption = 165,
    noAdvances = 166,
    noRelief = 167
};

TEST_F(Statements, TaxStatementsNameOneNumberAndStrikeTheOther) {
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}, {u"NIP", u"5260001246"_s}});
    for (const Document statement : {incomeExemption, noAdvances, noRelief})
        EXPECT_THAT(print(statement), AllOf(HasSubstr("Nowak Anna"), HasSubstr("85052012340"),
                                            Not(HasSubstr("5260001246")), HasSubstr("14-06-2024")));
    change(*PDM->PracDaneT, {{u"PESEL", Variant()}});
    EXPECT_THAT(print(noAdvances), HasSubstr("5260001246"));
}

TEST_F(Statements, TellOfTheEmployeeWhileAHostLooksAtCandidates) {
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    add(*PDM->RekrutT, {{u"Nazwisko", u"Kot"_s},
                        {u"Imie", u"Jan"_s},
                        {u"X_IStanowisko", add(*BDM->StanowiskaT, {{u"Nazwa", u"Tokarz"_s}})}});
    RApi::PrepareRekrutDetails(true);
    add(*PDM->PracDaneT, {{u"PESEL", u"90010112349"_s}});
    EXPECT_THAT(print(noAdvances), HasSubstr("85052012340"));
    EXPECT_EQ(PDM->PracDaneT[u"PESEL"].AsString(), u"90010112349");

    PDM->PracDaneT->Edit();
    PDM->PracDaneT[u"Imie_ojca"].SetAsString(u"Adam"_s);
    QString file;
    EXPECT_FALSE(RApi::PreviewMakieta(noAdvances, {}, {}, file));
    EXPECT_EQ(MainVar::mainLastError, u"Najpierw zapisz dane kandydata");
    EXPECT_EQ(PDM->PracDaneT[u"Imie_ojca"].AsString(), u"Adam");
}

TEST_F(Statements, ResignationShowsThePapersThatThePersonHas) {
    const struct {
        int state; // Cudzoziemiec
        Variant pesel;
        QStringList shown;
    } cases[] = {{0, u"85052012340"_s, {u"85052012340"_s, u"ABC123456"_s}},
                 {3, {}, {u"20-05-1985"_s, u"ABC123456"_s}},
                 {1, u"85052012340"_s, {u"85052012340"_s, u"P0001234"_s}}};
    for (const auto &each : cases) {
        change(*PDM->PracDaneT, {{u"PESEL", each.pesel},
                                 {u"Data_urodzenia", day(1985, 5, 20)},
                                 {u"Seria_i_nr_DO", u"ABC123456"_s},
                                 {u"Paszport", u"P0001234"_s},
                                 {u"Cudzoziemiec", each.state}});
        const QString page = QString::fromStdString(print(resignation));
        QStringList shown = {u"85052012340"_s, u"20-05-1985"_s, u"ABC123456"_s, u"P0001234"_s};
        shown.removeIf([&](const QString &number) { return !page.contains(number); });
        EXPECT_EQ(shown, each.shown) << each.state;
    }
}

TEST_F(Statements, FundRequestShowsWhatItsKindAsksFor) {
    employ(day(2020, 1, 1));
    const int child = add(*PDM->DzieciT, {{u"Imie", u"Ala"_s}, {u"Nazwisko", u"<Nowak>"_s}});
    const int kind =
        add(*BDM->Rodzaj_swiadczeniaT,
            {{u"NAZWA", u"Wczasy"_s}, {u"OPIS", u"nad morzem\r\ni w górach"_s}, {u"Dochod", false}});
    add(*BDM->Kart_swiadczeniaT, {{u"X_I_SWIADCZ", kind},
                                  {u"DATA_WPLYWU", day(2024, 6, 3)},
                                  {u"X_ICr2", child},
                                  {u"X_ICr3", child + 100}});
    const std::string page = print(fundRequest);
    EXPECT_THAT(page,
                AllOf(HasSubstr("Proszę o udzielenie mi : Wczasy"), HasSubstr("nad morzem i w górach"),
                      HasSubstr("Data wpływu wniosku: 03-06-2024"), HasSubstr("Ala &lt;Nowak&gt; dziecko"),
                      Not(HasSubstr("dochód brutto")), Not(HasSubstr("Oddział"))));
    EXPECT_EQ(PDM->DzieciT[u"X_I"].AsInteger(), child);

    change(*BDM->Rodzaj_swiadczeniaT, {{u"Dochod", true}, {u"Rodzina", false}});
    BDM->Kart_swiadczeniaT->Requery();
    EXPECT_THAT(print(fundRequest), AllOf(HasSubstr("dochód brutto"), Not(HasSubstr("Ala"))));
}

} // namespace
