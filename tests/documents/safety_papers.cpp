// Papers about what a position asks of people and how they were trained for it.

#include "documents/papers.h"
#include "hr/administration_module.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

using SafetyPapers = Papers;

TEST_F(SafetyPapers, TellWhenTheInstructionTookOtherDaysThanTheCourse) {
    constexpr int trainingCard = 55;
    const TDateTime first = day(2024, 3, 4), second = day(2024, 3, 5), noon = 0.5;
    const std::string oneDay = "przeprowadził w dniu: 04-03-2024 r.",
                      twoDays = "przeprowadził w dniach: 04-03-2024 r. - 05-03-2024 r.";
    const struct {
        Variant from, to;
        std::string text;
    } cases[] = {
        {{}, {}, oneDay},
        {first, {}, oneDay},
        {first, first + noon, oneDay},
        {first, second, twoDays},
        {second, second, "przeprowadził w dniach: 05-03-2024 r. - 05-03-2024 r."},
    };
    add(*PDM->KursyBHPT, {{u"Rodzaj_kursu", 0}, {u"Data_kursu", first}});
    for (const auto &each : cases) {
        change(*PDM->KursyBHPT, {{u"Instr_stan_od", each.from}, {u"Instr_stan_do", each.to}});
        EXPECT_THAT(print(trainingCard), HasSubstr(each.text));
    }
}

TEST_F(SafetyPapers, ListTheDutiesOfTheChosenPositionAlone) {
    constexpr int jobCard = 159;
    const int guard = add(*BDM->StanowiskaT, {{u"Nazwa", u"Dozorca"_s}, {u"BD_B", true}});
    for (const QString &duty : {u"Obchód"_s, u"Raport <dzienny>"_s})
        add(*BDM->OpisStanowiskaT, {{u"X_IZadania", add(*BDM->ZadaniaT, {{u"Nazwa", duty}})}});
    add(*BDM->StanowiskaT, {{u"Nazwa", u"Goniec"_s}});
    EXPECT_THAT(print(jobCard),
                AllOf(HasSubstr("Nazwa Goniec"), HasSubstr("ZADANIA WYPOSAŻENIE RODZAJE SZKOLEŃ BADANIA"),
                      HasSubstr("Broń Nie"), Not(HasSubstr("Obchód"))));

    ASSERT_TRUE(BDM->StanowiskaT->Locate(u"X_I"_s, guard));
    EXPECT_THAT(print(jobCard),
                AllOf(HasSubstr("KARTA STANOWISKOWA Nazwa Dozorca"),
                      HasSubstr("ZADANIA Obchód Raport &lt;dzienny&gt; WYPOSAŻENIE"), HasSubstr("Broń Tak")));
}

} // namespace
