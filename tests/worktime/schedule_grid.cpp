/*
 * Exercises the numeric-code interface through which a host reads and writes a month's schedule
 * grid. GridCodes fills the shared BDM structures by hand to pin down what a code, row, day or
 * element returns and when it is refused. WorkPlan goes the whole way: a plan in the database is
 * loaded into the grid, cells are assigned in memory, and approval writes the changed days back.
 * Loading must therefore come before assigning, and assigning before approval. The last test feeds
 * the counting of pattern uses directly, with structures of its own.
 */
#include "hr/plans/schedule_uses.h"
#include "main/data.h"
#include "tables/rows_by_sql.h"
#include "worktime/on_work_plan.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Three patterns, and one employee who works the second on the 5th.
class GridCodes : public OnPlan {
protected:
    // Pattern 2 is the one under test; 0 and 1 keep their default values. Its ID, 12, differs from
    // its index, so the two cannot be mistaken for each other. Day 4 holds -2, which is no
    // pattern, and day 5 holds 2.
    void SetUp() override {
        OnPlan::SetUp();
        setCardMonth({2024, 3});
        BDM->filledGrid.month = cardMonth();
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

    TPracownik *employee = nullptr;
};

TEST_F(GridCodes, ReadPatternsRowsAndTheLeavePlanAndNothingOutsideThem) {
    // The same codes are asked of the pattern directly and of the cell on the 5th, which must lead
    // to pattern 2. Times are fractions of a day: 450 minutes read through code 112 are 7.5 / 24 =
    // 0.3125.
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
    // Code 0 gives the number of patterns whatever index is passed, whereas 101 refuses index 3,
    // one past the last.
    EXPECT_EQ(RApi::GetGrafikHarm(0, 99, text), 3);
    EXPECT_EQ(RApi::GetGrafikHarm(101, 3, text), -1);
    // Codes that answer through the text still return -1, so the number alone does not tell
    // success from refusal.
    EXPECT_EQ(cell(100, 5), -1);
    EXPECT_EQ(text, u"Noc");
    EXPECT_EQ(cell(10, 0), -1);
    EXPECT_EQ(text, u"Nowak Anna");
    EXPECT_THAT((std::array{cell(0, 0, 0, 7), cell(11, 0), cell(12, 4), cell(101, 4), cell(12, 5)}),
                testing::ElementsAre(1, 8, 0, 0, 2));
    // These go out of bounds in various ways, such as day 33, row 1 of a single employee, or
    // element 5 where the day's count is 5. The last read must also empty the text left by the
    // earlier name.
    EXPECT_THAT((std::array{cell(12, 0), cell(23, 33), cell(20, 5, 4), cell(21, 5, 5), cell(50, 5, 0),
                            cell(33, 5), cell(11, 5, 0, -1), cell(10, 5, 0, 1)}),
                testing::Each(-1));
    EXPECT_EQ(text, u"");

    using RApi::GetSzczegHarm;
    // Codes 0 and 11 ignore the detail index, here 9: the first gives the number of details, the
    // second the 420 stored for the day. Code 104 needs an existing detail, so index 1 gives -1.
    EXPECT_THAT(
        (std::array{GetSzczegHarm(0, 2, 9, 0), GetSzczegHarm(11, 2, 9, 5), GetSzczegHarm(100, 2, 0, 5),
                    GetSzczegHarm(104, 2, 0, 0), GetSzczegHarm(104, 2, 1, 0), GetSzczegHarm(10, 2, 0, 32)}),
        testing::ElementsAre(1, 420, 3, 2.25, -1, -1));

    // A negative entry reads as 0 in the leave grid, so the -1 on the 4th cannot be mistaken for a
    // refusal. Code 12, valid in the work grid, is refused here.
    employee->Urlop[4] = -1, employee->Urlop[5] = 12, employee->Dostepne[2] = 1920;
    BDM->SumaUrlopow[5][2] = 4;
    EXPECT_THAT((std::array{leave(23, 4), leave(23, 5), leave(26, 2), leave(26, 3), leave(31, 32),
                            leave(12, 5), leave(200, 5, 2), leave(200, 5, 0), leave(11, 0), leave(201, 0)}),
                testing::ElementsAre(0, 12, 1920, -1, -1, -1, 4, -1, 8, 1));

    // A refused month must not move the card month that is already set.
    EXPECT_EQ(RApi::GetGrafik(2024, 13, 0, 0, 0, 0), -1);
    EXPECT_NE(reported(), u"");
    EXPECT_EQ(MiesiacKarty, 3);
}

TEST_F(GridCodes, WriteCellsAndThePatternAlsoIntoTheTemporaryRow) {
    // The cases run in order on the same day, so a refused write reads back what an earlier one
    // left: pattern 3 is past the last index 2 and leaves 1, and 1e99 leaves -7 or 1.25. Fractions
    // are cut toward zero where whole numbers are kept, as from -7.9 to -7.
    const struct {
        int code, element;
        double written, read;
    } cases[] = {{12, 0, 1.9, 1},   {12, 0, 3, 1},  {12, 0, -2, 0},      {13, 0, 1, 1},
                 {13, 0, 0.5, 0},   {14, 0, 2, 0},  {20, 3, 480.9, 480}, {21, 2, -7.9, -7},
                 {21, 2, 1e99, -7}, {21, 5, 1, -1}, {23, 0, 1.25, 1.25}, {23, 0, 1e99, 1.25},
                 {32, 0, 2, 2},     {40, 0, 1, 0}};
    for (const auto &each : cases) {
        RApi::SetGrafikPrac(each.code, 0, 5, each.element, each.written);
        EXPECT_EQ(cell(each.code, 5, each.element), each.read) << &each - cases;
    }
    EXPECT_EQ(employee->GodzDWy[5], 2);
    // Day 33 and row 1 lie outside the grid. The writes return nothing, so the point is that the
    // test gets past them. Note that the row is the second argument here but the last one of cell.
    RApi::SetGrafikPrac(13, 0, 33, 0, 1);
    RApi::SetGrafikPrac(13, 1, 5, 0, 1);

    RADOTable &days = *BDM->GrafikPTempT;
    days.MemoryOpen();
    for (const int number : {5, 6})
        add(days, {{u"X_I_Pracownik", 8}, {u"X_I_Zatr", 9}, {u"Rok", 2024}, {u"Mc", 3}, {u"Dzien", number}});
    days.SetDisableEvents(false);
    RApi::SetGrafikPrac(12, 0, 5, 0, 2);
    EXPECT_EQ(reported(), u"");
    // The temporary row stores the pattern's ID, 12, not its index 2 in the grid.
    EXPECT_EQ(days.Lookup(u"Dzien"_s, 5, u"X_I_HCP"_s).toInt(), 12);

    // A failing post is reported instead of thrown, and the row must not stay in edit mode. The
    // cell in memory keeps the new pattern all the same.
    days.BeforePost = [](TDataSet &) { throw Exception(u"Nie"_s); };
    RApi::SetGrafikPrac(12, 0, 6, 0, 2);
    EXPECT_EQ(reported(), u"Nie");
    EXPECT_FALSE(days.Editing());
    EXPECT_EQ(cell(12, 6), 2);
}

// May 2024 has 20 working days. The plan offers the template "Rano"; there is also "Doba" of a whole day.
class WorkPlan : public OnPlan {
protected:
    void SetUp() override {
        OnPlan::SetUp();
        early = putTemplate(u"Rano", 6, 14, 8 / 24.0);
        // A time of day cannot reach 24:00, so the length is 23:59; the grid still reads it as
        // 1440 minutes.
        wholeDay = putTemplate(u"Doba", 7, 7, encodeTime(23, 59, 0));
        plan = planMonth(*BDM->GrafikPPlanyT, *BDM->GrafikPPracT, 2024, 5);
        add(*BDM->GrafikPHCPT, {{u"X_I_HCP", early}});
    }

    static int putTemplate(QStringView name, int from, int to, TDateTime length) {
        return put(u"HCP_TEMPL", {{u"NAZWA", name.toString()},
                                  {u"GWE", from / 24.0},
                                  {u"GWY", to / 24.0},
                                  {u"NGP", length},
                                  {u"RODZAJ", 0}});
    }
    // Stores a day for the employee on whom PracownikT currently stands, so a test that moves that
    // table changes whose day this is. Extra fields are set in a second step, on the row just
    // created.
    static int putDay(int ofPlan, int number, int shift, Values more = {}) {
        const int day = put(u"GRAFIKPDZIEN", {{u"X_I_GrafikP", ofPlan},
                                              {u"X_I_Pracownik", PDM->PracownikT[u"X_I"].Value()},
                                              {u"X_I_Zatr", employment()},
                                              {u"Dzien", number},
                                              {u"X_I_HCP", shift}});
        for (const auto &[name, value] : more)
            updateRow(*BDM->GrafikPDzienT, day, {{name.toString(), value}});
        return day;
    }
    static int fill(int month = 5) {
        // Discards older messages, so that the check below concerns this load alone.
        reported();
        const int answer = RApi::GetGrafik(2024, month, 0, 0, 0, 0);
        EXPECT_EQ(reported(), u"");
        return answer;
    }
    // Sets the pattern for the grid's first employee. The pattern is a position in the loaded
    // grid, not a template's X_I, and 0 takes the day's pattern away.
    static void assign(std::initializer_list<int> days, int pattern) {
        for (const int number : days)
            RApi::SetGrafikPrac(12, 0, number, 0, pattern);
    }
    // Returns what approval reported; an empty string means that it went through.
    static QString approve() {
        reported();
        RApi::SetGrafik();
        return reported();
    }
    static QStringList storedDays(const QString &columns) {
        return stored(u"SELECT %1 FROM GRAFIKPDZIEN ORDER BY X_I_GrafikP, Dzien"_s.arg(columns));
    }

    int early = 0, wholeDay = 0, plan = 0;
};

} // namespace

TEST_F(WorkPlan, KeepsTheDaysThatAHostAssigns) {
    EXPECT_EQ(fill(), 0);
    // Day 32 holds the month's totals: 20 working days of 480 minutes make 9600. The 3rd is a
    // public holiday, the 4th a Saturday and the 6th an ordinary Monday, so the three read
    // differently.
    EXPECT_THAT((std::array{cell(50, 32, 2), cell(50, 3, 1), cell(50, 4, 1), cell(50, 6, 1), cell(0, 0)}),
                ElementsAre(9600, 1, 2, 3, 1));
    EXPECT_THAT((std::array{RApi::GetGrafikHarm(0, 0, text), RApi::GetGrafikHarm(1, 0, text),
                            RApi::GetGrafikHarm(2, 0, text), RApi::GetGrafikHarm(111, 2, text)}),
                ElementsAre(3, 2, 1, 1440));
    cell(10, 0);
    EXPECT_EQ(text, u"Nowak Anna");

    assign({6, 7, 8, 9, 10}, 1);
    RApi::SetGrafikPrac(13, 0, 7, 0, 1);
    // Own times carry one whole day on top of the time: 1.25 is stored as 06:00 and 1.5 as 12:00,
    // both on the 7th. After loading, the 1 is there again.
    RApi::SetGrafikPrac(23, 0, 7, 0, 1.25);
    RApi::SetGrafikPrac(24, 0, 7, 0, 1.5);
    RApi::SetGrafikPrac(25, 0, 7, 0, 0.01);
    EXPECT_EQ(approve(), u"");
    const QStringList kept = storedDays(u"X_I, Dzien"_s);
    EXPECT_EQ(kept.size(), 5);
    EXPECT_THAT(stored(u"SELECT Dzien FROM GRAFIKPDZIEN WHERE KOREKTA=1 AND GWE='05.07.2024 06:00' "
                       u"AND GWY='05.07.2024 12:00'"_s),
                ElementsAre(u"7"_s));
    fill();
    EXPECT_THAT((std::array{cell(12, 5), cell(12, 6), cell(12, 10), cell(13, 7), cell(24, 7), cell(101, 6)}),
                ElementsAre(0, 1, 1, 1, 1.5, early));
    // The totals and uses below are read after this call with code 0. Four days of 480 minutes and
    // one of 360, from 6:00 to 12:00, make 2280. Pattern 1 has two details, as the 7th has hours
    // of its own.
    RApi::SetGrafikPrac(0, 0, 0, 0, 0);
    EXPECT_THAT(
        (std::array{cell(21, 32, 2), RApi::GetSzczegHarm(10, 1, 0, 6), RApi::GetSzczegHarm(0, 1, 0, 0)}),
        ElementsAre(4 * 480 + 360, 1, 2));
    EXPECT_EQ(approve(), u"");
    // The same X_I values show that unchanged days are not deleted and inserted anew.
    EXPECT_EQ(storedDays(u"X_I, Dzien"_s), kept);
}

// The first rows are those of days that a host leaves alone.
TEST_F(WorkPlan, ApprovalKeepsClosedDaysAndTemplatesOfTheMasked) {
    DM->WriteProgramIniBool(u"Ewidencje"_s, u"checkKartPracy"_s, true);
    // This date closes the days up to the 10th: the assignment on the 8th is not stored, and the
    // 9th keeps its missing template. The 13th is open and unmasked, so approval removes it, while
    // the mask saves the 14th.
    DM->WriteProgramIniDate(u"Ewidencje"_s, u"dataKartPracy"_s, day(2024, 5, 10));
    constexpr int deleted = 999; // a template that is gone
    putDay(plan, 9, deleted);
    putDay(plan, 13, deleted);
    putDay(plan, 14, deleted, {{u"Maska", true}});
    putDay(plan, 15, early);
    fill();
    EXPECT_EQ(BDM->DataMod, day(2024, 5, 10));
    EXPECT_THAT((std::array{cell(12, 9), cell(12, 14), cell(14, 14), cell(12, 15)}), ElementsAre(0, 0, 1, 1));
    assign({8, 16}, 1);
    assign({15}, 0);
    EXPECT_EQ(approve(), u"");
    EXPECT_THAT(storedDays(u"Dzien, X_I_HCP"_s), ElementsAre(u"9|999"_s, u"14|999"_s, u"16|%1"_s.arg(early)));
}

TEST_F(WorkPlan, ApprovalKeepsWhatTheHostHasNotChanged) {
    putDay(plan, 14, early);
    putDay(plan, 15, wholeDay); // not a template of the plan
    RADOTable &templates = *dtmTabele->tblHCPTempl;
    // Hides every template from the user and puts the old filter back at the end of the test. Rano
    // is still shown because the plan offers it; Doba reads 0, yet its day must survive approval.
    const QScopedValueRollback noRights(templates.RFilter, u"[X_I]<0"_s);
    fill();
    EXPECT_THAT((std::array{cell(12, 14), cell(12, 15)}), ElementsAre(1, 0));
    putDay(plan, 20, early); // by another user, like the next
    // Changes the stored day behind the loaded grid. The host has not touched the 14th, so
    // approval must leave the new template there.
    sql(u"UPDATE GRAFIKPDZIEN SET X_I_HCP=%1 WHERE Dzien=14"_s.arg(wholeDay));
    assign({6}, 1);
    EXPECT_EQ(approve(), u"");
    const auto planned = [](int number, int shift) { return u"%1|%2"_s.arg(number).arg(shift); };
    EXPECT_THAT(storedDays(u"Dzien, X_I_HCP"_s), ElementsAre(planned(6, early), planned(14, wholeDay),
                                                             planned(15, wholeDay), planned(20, early)));
    // Now the host does clear the 14th, and that wins over the change made in the database; the
    // 15th and 20th, which he has not touched, stay.
    assign({6, 14}, 0);
    EXPECT_EQ(approve(), u"");
    EXPECT_THAT(storedDays(u"Dzien"_s), ElementsAre(u"15"_s, u"20"_s));
}

TEST_F(WorkPlan, StoresTheCardThatAHostIsEditing) {
    const auto enterWork = [](int number) {
        editCard(2024, 5);
        arrKartaPracy[number].code() = kpDniPracy;
        arrKartaPracy[number][workedRow] = 300;
    };
    enterWork(6);
    // Loading the grid and checking it must both store a card that is still being edited, or the
    // 300 minutes just entered would be missing.
    fill();
    EXPECT_EQ(cell(21, 6, workedRow), 300);
    enterWork(7);
    BDM->Check(0, true);
    EXPECT_TRUE(read(2024, 5));
    EXPECT_THAT(minutes(workedRow, 6, 7), ElementsAre(300, 300));
}

TEST_F(WorkPlan, ShowsNobodyToAUserWhoMaySeeNobody) {
    BDM->GrafikPPracT->Close();
    const QScopedValueRollback noRights(BDM->GrafikPPracT->RFilter, u"[X_I]<0"_s);
    // An empty grid is no error: fill also expects that nothing is reported.
    fill();
    EXPECT_EQ(cell(0, 0), 0);
}

TEST_F(WorkPlan, GoesOnWithItsPlanAndMonthWhereverTheHostHasGone) {
    fill();
    assign({31}, 1);
    // The host moves on to another plan and to February, which has no 31st. Approval must still
    // write to the plan and month that were loaded.
    add(*BDM->GrafikPPlanyT, {{u"Rok", 2024}, {u"Mc", 2}});
    setCardMonth({2024, 2});
    EXPECT_EQ(approve(), u"");
    EXPECT_THAT(storedDays(u"X_I_GrafikP, Dzien"_s), ElementsAre(u"%1|31"_s.arg(plan)));

    // A grid of another kind, and one of a plan that is gone, must not wipe the days out.
    planMonth(*BDM->GrafikUrlPlanyT, *BDM->GrafikUrlPracT, 2024, 5);
    RApi::GetGrafikPlanUrlopowy(2024, 5, 0, 0, 0, 0);
    EXPECT_NE(approve(), u"");
    EXPECT_TRUE(BDM->GrafikPPlanyT->Locate(u"X_I"_s, plan));
    fill();
    // Deleting the plan takes its employee rows but leaves the day rows. Clearing the 31st and
    // approving is then refused, so that day survives.
    BDM->GrafikPPlanyT->Delete();
    assign({31}, 0);
    EXPECT_NE(approve(), u"");
    EXPECT_THAT(storedDays(u"Dzien"_s), ElementsAre(u"31"_s));
    EXPECT_THAT(stored(u"SELECT X_I FROM GRAFIKPPRAC"_s), IsEmpty());

    while (!BDM->GrafikPPlanyT->IsEmpty())
        BDM->GrafikPPlanyT->Delete();
    setCardMonth({2024, 2});
    // No plan is left to load, so the call fails and the card month stays at February.
    EXPECT_EQ(RApi::GetGrafik(2024, 5, 0, 0, 0, 0), -1);
    EXPECT_EQ(MiesiacKarty, 2);
}

TEST_F(WorkPlan, ShowsWhomAHostSeesInHisOrderAndLeavesHimWhereHeWas) {
    takeOn(u"Adamska", day(2020, 1, 1));
    addToPlan(*BDM->GrafikPPracT);
    const int withoutEmployment = PDM->PracownikT[u"X_I"].AsInteger();
    // Without an employment in the plan row, its days can be matched by employee only. Department
    // 4 is what a later load selects.
    updateRow(*BDM->GrafikPPracT, BDM->GrafikPPracT[u"X_I"].AsInteger(),
              {{u"X_I_Zatr"_s, 0}, {u"X_IOddzial"_s, 4}});
    takeOn(u"Zych", day(2024, 5, 16));
    addToPlan(*BDM->GrafikPPracT);
    const int host = PDM->PracownikT[u"X_I"].AsInteger();
    BDM->GrafikPPracT->SetOrder(u"Nazwisko"_s);
    // The host's filter on employees must not narrow the grid, and loading must leave his position
    // and filter in place. A filter on the plan's own rows, set further down, does narrow it.
    PDM->PracownikT->SetFilter(u"[Nazwisko]='Zych'"_s);
    PDM->PracownikT->SetFiltered(true);

    const auto names = [&] {
        QStringList all;
        for (int row = 0; row < cell(0, 0); ++row) {
            cell(10, 0, 0, row);
            all += text;
        }
        return all.join(u',');
    };
    fill();
    EXPECT_EQ(names(), u"Adamska Anna,Nowak Anna,Zych Anna");
    // Zych starts on the 16th, so her 15th reads 99 and her 16th 0, while Nowak already has 0 on
    // the 15th.
    EXPECT_THAT((std::array{cell(21, 15, 1, 1), cell(21, 15, 1, 2), cell(21, 16, 1, 2), cell(20, 15, 2, 0)}),
                ElementsAre(0, 99, 0, 480));
    EXPECT_EQ(PDM->PracownikT[u"X_I"].AsInteger(), host);
    EXPECT_TRUE(PDM->PracownikT->Filtered());

    // Days of people without an employment in the plan are kept, and deleted, by the employee.
    assign({6}, 1);
    EXPECT_EQ(approve(), u"");
    EXPECT_THAT(storedDays(u"X_I_Pracownik, X_I_Zatr"_s), ElementsAre(u"%1|0"_s.arg(withoutEmployment)));
    fill();
    EXPECT_EQ(cell(12, 6), 1);
    RApi::GetGrafik(2024, 5, 4, 0, 0, 0);
    EXPECT_EQ(names(), u"Adamska Anna");
    BDM->GrafikPPracT->SetFilter(u"[Nazwisko]='Zych Anna'"_s);
    BDM->GrafikPPracT->SetFiltered(true);
    fill();
    EXPECT_EQ(names(), u"Zych Anna");
}

TEST_F(WorkPlan, TablesOfAPlanFollowTheirRules) {
    add(*BDM->GrafikPPlanyT, {{u"Nazwa", u"Bez daty"_s}});
    EXPECT_EQ(BDM->GrafikPPlanyT[u"Rok"].AsInteger(), MainVar::mainActYear);
    EXPECT_EQ(BDM->GrafikPPlanyT[u"Mc"].AsInteger(), MainVar::mainActMonth);
    BDM->GrafikPPlanyT->Locate(u"X_I"_s, plan);
    EXPECT_EQ(BDM->GrafikPHCPT[u"NGP"].DisplayText(), u"08:00");
    EXPECT_EQ(BDM->GrafikPPracT->FieldByName(u"Lp").DisplayText(), u"1");

    // Without an employment the days are told apart by the employee.
    for (const int employee : {501, 502}) {
        add(*BDM->GrafikPPracT, {{u"X_I_Pracownik", employee}, {u"X_I_Zatr", 0}});
        put(u"GRAFIKPDZIEN",
            {{u"X_I_GrafikP", plan}, {u"X_I_Pracownik", employee}, {u"X_I_Zatr", 0}, {u"Dzien", 1}});
    }
    // The current row is that of employee 502. Both added employees have employment 0, so deleting
    // days by employment alone would take those of 501 as well.
    BDM->GrafikPPracT->Delete();
    EXPECT_THAT(storedDays(u"X_I_Pracownik"_s), ElementsAre(u"501"_s));

    sql(u"UPDATE PRACOWNK SET X_IOddzial=7"_s);
    BDM->GrafikPPracT->Close();
    BDM->GrafikPPracT->DropField(u"X_IOddzial"_s, true);
    // With ForceCreate set, reopening the table brings the dropped column back. Its value comes
    // from the employee's record, here 7; 501 has no such record and gets 0.
    const QScopedValueRollback upkeepDue(MainVar::ForceCreate, true);
    BDM->GrafikPPracT->Reopen();
    EXPECT_THAT(stored(u"SELECT X_IOddzial FROM GRAFIKPPRAC ORDER BY X_I"_s), ElementsAre(u"7"_s, u"0"_s));
}

TEST_F(WorkPlan, ChecksAMonthAgainstItsPeriod) {
    fill();
    // Returns the status, the planned minutes and days, and the nominal days. Against 20 * 480 =
    // 9600 nominal minutes the status is 1 below, as with three planned days, and 2 above, as with
    // 25 * 480 + 1440 = 13440.
    const auto check = [](bool oneMonth) {
        BDM->Check(0, oneMonth);
        const TPracownik &row = BDM->Pracownik[0];
        return std::tuple(int(row.StatusKal), row.Wynik.LGodz, row.Wynik.LDni, row.Wynik.NCzPDni);
    };
    EXPECT_EQ(check(true), std::tuple(1, 0, 0, 20));
    assign({6, 7}, 1);
    assign({8}, 2);
    EXPECT_EQ(check(true), std::tuple(1, 2 * 480 + 1440, 3, 20));
    for (int number = 9; number <= 31; ++number)
        assign({number}, 1);
    EXPECT_EQ(check(true), std::tuple(2, 25 * 480 + 1440, 26, 20));

    // What somebody has summed up on the month's card is no plan.
    const int card = workMonth(2024, 5);
    sql(u"UPDATE NKART_PR SET KOREKTA=1 WHERE X_I=%1"_s.arg(card));
    EXPECT_EQ(check(true), std::tuple(2, 25 * 480 + 1440, 26, 20));

    // April is planned, June only has its calendar.
    sql(u"UPDATE KALENDAR SET DlOkrRozlicz=3, PierwszyOkrRozl='04.01.2024'"_s);
    const int april = put(u"GRAFIKPPLANY", {{u"Rok", 2024}, {u"Mc", 4}});
    putDay(april, 3, wholeDay);
    putDay(april, 4, early);
    const TDateTime seven = day(2024, 4, 5) + 7 / 24.0;
    putDay(april, 5, early,
           {{u"KOREKTA", true}, // a whole day by its own times
            {u"GWE", Variant::dateTime(seven)},
            {u"GWY", Variant::dateTime(seven + 1)}});
    // April adds 1439, 480 and 1440 minutes: Doba counts by its stored 23:59, the last day by its
    // own times. June adds 20 nominal days of 480. The sum, 26399, is below the 29280 minutes of
    // 61 nominal days, hence status 1.
    EXPECT_EQ(check(false),
              std::tuple(1, 25 * 480 + 1440 + 1439 + 480 + 1440 + 20 * 480, 26 + 3 + 20, 21 + 20 + 20));
}

TEST(ScheduleUses, CountWhatTheCardHoldsElseWhatIsPlanned) {
    enum { none = noPattern, eightHours = 1 };
    // Own times win over the fraction of full time: 1.25 to 1.3125 is 0.0625 of a day, so 90
    // minutes and not 45. The fraction does halve the planned 480 to 240, and the 450 taken for
    // illness on an unplanned day to 225.
    const struct {
        const char *name;
        int code, worked, pattern, minutes;
        bool byFraction = false, ownTimes = false;
    } cases[] = {
        {"planned", kpNominalne, 0, eightHours, 480},
        {"by the fraction of full time", kpNominalne, 0, eightHours, 240, true},
        {"with own times", kpNominalne, 0, eightHours, 90, true, true},
        {"worked", kpDniPracy, 500, eightHours, 500},
        {"a day off", kpDniWolne, 500, eightHours, 0},
        {"outside the employment", kpDniNieobjUm, 0, eightHours, 0},
        {"ill on a planned day", kpChorobowe, 0, eightHours, 480},
        {"ill on another", kpChorobowe, 0, none, 450},
        {"ill, by the fraction", kpChorobowe, 0, none, 225, true},
        {"neither planned nor ill", kpDniPracy, 500, none, 0},
    };
    for (const auto &each : cases) {
        std::vector<THarmonogram> patterns(2);
        patterns[1].IloscGodz = 480;
        std::vector<TPracownik> employees(1);
        TPracownik &employee = employees[0];
        employee.Harmonogram[3] = each.pattern;
        employee.ETAT = each.byFraction;
        employee.arrEtat[3] = 0.5;
        employee.arrDniNominalne[3].NGPK = 450;
        employee.arrKartaPracy[3].elements = {0, each.code, each.worked};
        employee.Korekta[3] = each.ownTimes;
        employee.GodzWe[3] = 1.25, employee.GodzWy[3] = 1.3125;
        countUses(patterns, employees, 31);
        EXPECT_EQ(employee.arrKartaPracy[monthTotals][workedRow], each.minutes) << each.name;
        // A pattern counts as used when the day has it, even on a day off or outside the
        // employment, where no minutes are counted.
        EXPECT_EQ(patterns[1].Wykorzystany[3], each.pattern == eightHours) << each.name;
    }
}
