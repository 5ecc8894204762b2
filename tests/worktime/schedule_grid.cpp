#include "hr/administration_module.h"
#include "hr/plans/schedule_records.h"
#include "interface/r_api_schedules.h"
#include "worktime/at_work.h"

using namespace Qt::StringLiterals;

namespace {

// Three patterns, and one employee who works the second on the 5th.
class GridCodes : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        setCardMonth({2024, 3});
        BDM->Harmonogramy.resize(3);
        THarmonogram &night = BDM->Harmonogramy[2];
        night.ID = 12, night.Nazwa = u"Noc"_s, night.IloscGodz = 450;
        night.GodzWe = 0.875, night.KWyMinus = 0.01, night.GodzDWe = 0.25, night.GodzDWy = 0.5;
        night.WykorzystaneGodz[5] = 420;
        night.WykorzystanySzczeg.resize(1);
        night.WykorzystanySzczeg[0].GodzWy = 2.25, night.WykorzystanySzczeg[0].Wykorzystany[5] = 3;
        employee = &BDM->Pracownik.emplace_back();
        employee->ID = 8, employee->IZatr = 9, employee->Nazwisko = u"Nowak Anna"_s;
        employee->Harmonogram[4] = -2, employee->Harmonogram[5] = 2;
        employee->arrKartaPracy[5].count = 5;
    }

    double cell(int code, int day, int element = 0, int row = 0) {
        text.clear();
        return RApi::GetGrafikPrac(code, row, day, element, text);
    }
    double leave(int code, int day, int row = 0) {
        return RApi::GetGrafikPracPlanUrlopowy(code, row, day, 0, text);
    }

    TPracownik *employee = nullptr;
    QString text;
};

TEST_F(GridCodes, ReadPatternsRowsAndTheLeavePlanAndNothingOutsideThem) {
    for (const auto &[code, value] : {std::pair(101, 12.0),
                                      {103, 0.875},
                                      {110, 0.01},
                                      {111, 450},
                                      {112, 7.5 / 24},
                                      {113, 0.25},
                                      {114, 0.5},
                                      {115, -1},
                                      {99, -1}}) {
        EXPECT_DOUBLE_EQ(RApi::GetGrafikHarm(code, 2, text), value) << code;
        EXPECT_DOUBLE_EQ(cell(code, 5), value) << code;
    }
    EXPECT_EQ(RApi::GetGrafikHarm(0, 99, text), 3);
    EXPECT_EQ(RApi::GetGrafikHarm(101, 3, text), -1);
    EXPECT_EQ(cell(100, 5), -1);
    EXPECT_EQ(text, u"Noc");
    EXPECT_EQ(cell(10, 0), -1);
    EXPECT_EQ(text, u"Nowak Anna");
    EXPECT_THAT((std::array{cell(0, 0, 0, 7), cell(11, 0), cell(12, 4), cell(101, 4), cell(12, 5)}),
                testing::ElementsAre(1, 8, 0, 0, 2));
    EXPECT_THAT((std::array{cell(12, 0), cell(23, 33), cell(20, 5, 4), cell(21, 5, 5), cell(50, 5, 0),
                            cell(33, 5), cell(11, 5, 0, -1), cell(10, 5, 0, 1)}),
                testing::Each(-1));
    EXPECT_EQ(text, u"");

    using RApi::GetSzczegHarm;
    EXPECT_THAT(
        (std::array{GetSzczegHarm(0, 2, 9, 0), GetSzczegHarm(11, 2, 9, 5), GetSzczegHarm(100, 2, 0, 5),
                    GetSzczegHarm(104, 2, 0, 0), GetSzczegHarm(104, 2, 1, 0), GetSzczegHarm(10, 2, 0, 32)}),
        testing::ElementsAre(1, 420, 3, 2.25, -1, -1));

    employee->Urlop[4] = -1, employee->Urlop[5] = 12, employee->Dostepne[2] = 1920;
    BDM->SumaUrlopow[5][2] = 4;
    EXPECT_THAT((std::array{leave(23, 4), leave(23, 5), leave(26, 2), leave(26, 3), leave(31, 32),
                            leave(12, 5), leave(200, 5, 2), leave(200, 5, 0), leave(11, 0), leave(201, 0)}),
                testing::ElementsAre(0, 12, 1920, -1, -1, -1, 4, -1, 8, 1));

    EXPECT_EQ(RApi::GetGrafik(2024, 13, 0, 0, 0, 0), -1);
    EXPECT_NE(reported(), u"");
    EXPECT_EQ(MiesiacKarty, 3);
}

TEST_F(GridCodes, WriteCellsAndThePatternAlsoIntoTheTemporaryRow) {
    const struct {
        int code, element;
        double written, read;
    } cases[] = {{12, 0, 1.9, 1},   {12, 0, 3, 1},  {12, 0, -2, 0},      {13, 0, 1, 1},
                 {13, 0, 0.5, 0},   {14, 0, 2, 0},  {20, 3, 480.9, 480}, {21, 2, -7.9, -7},
                 {21, 2, 1e99, -7}, {21, 5, 1, -1}, {23, 0, 1.25, 1.25}, {32, 0, 2, 2},
                 {40, 0, 1, 0}};
    for (const auto &each : cases) {
        RApi::SetGrafikPrac(each.code, 0, 5, each.element, each.written);
        EXPECT_EQ(cell(each.code, 5, each.element), each.read) << &each - cases;
    }
    EXPECT_EQ(employee->GodzDWy[5], 2);
    RApi::SetGrafikPrac(13, 0, 33, 0, 1);
    RApi::SetGrafikPrac(13, 1, 5, 0, 1);

    RADOTable &days = *BDM->GrafikPTempT;
    days.MemoryOpen();
    for (const int number : {5, 6})
        add(days, {{u"X_I_Pracownik", 8}, {u"X_I_Zatr", 9}, {u"Rok", 2024}, {u"Mc", 3}, {u"Dzien", number}});
    days.SetDisableEvents(false);
    RApi::SetGrafikPrac(12, 0, 5, 0, 2);
    EXPECT_EQ(reported(), u"");
    EXPECT_EQ(days.Lookup(u"Dzien"_s, 5, u"X_I_HCP"_s).toInt(), 12);

    days.BeforePost = [](TDataSet &) { throw Exception(u"Nie"_s); };
    RApi::SetGrafikPrac(12, 0, 6, 0, 2);
    EXPECT_EQ(reported(), u"Nie");
    EXPECT_FALSE(days.Editing());
    EXPECT_EQ(cell(12, 6), 2);
}

} // namespace
