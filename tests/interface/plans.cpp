#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

// Anna Nowak was hired full time on 1 January 2020.
class HostWhoPlans : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int employees = OpenTable(u"PRACOWNICY", false), contracts = OpenTable(u"UMOWY O PRACĘ", false);
        ASSERT_TRUE(succeeded(TableInsert(employees) &&
                              SetTableFieldAsString(employees, u"Nazwisko", u"Nowak") &&
                              SetTableFieldAsString(employees, u"Imie", u"Anna") && TablePost(employees)));
        ASSERT_TRUE(succeeded(UmPracaBeforeInsert(0) && TableInsert(contracts) &&
                              SetTableFieldAsDate(contracts, u"Data_zawarcia_umowy", dateOf(2020, 1, 1)) &&
                              TablePost(contracts)));
        employee = GetTableFieldAsInteger(employees, u"X_I");
        employment = GetTableFieldAsInteger(OpenTable(u"AKTUALNE ZATRUDNIENIE", false), u"X_I");
    }

    // With her on it.
    void addPlan(const dadeve_char *plansName, const dadeve_char *rowsName, int month) const {
        const int plans = OpenTable(plansName, false), rows = OpenTable(rowsName, false);
        ASSERT_TRUE(succeeded(TableInsert(plans) && SetTableFieldAsInteger(plans, u"Rok", 2024) &&
                              SetTableFieldAsInteger(plans, u"Mc", month) && TablePost(plans)));
        ASSERT_TRUE(succeeded(TableInsert(rows) && SetTableFieldAsInteger(rows, u"X_I_Pracownik", employee) &&
                              SetTableFieldAsInteger(rows, u"X_I_Zatr", employment) && TablePost(rows)));
    }

    int employee = 0, employment = 0;
};

} // namespace

TEST_F(HostWhoPlans, HeGivesAWeekItsPattern) {
    enum { nominal = 50, pattern = 12, minutes = 2, wholeMonth = 32 };
    addPlan(u"PLANY PRACY", u"POZYCJE PLANÓW PRACY", 5);
    const int templates = OpenTable(u"SZABLON HARMONOGRAMU CZASU PRACY", false),
              offered = OpenTable(u"HCP PLANÓW PRACY", false);
    ASSERT_TRUE(succeeded(TableInsert(templates) && SetTableFieldAsString(templates, u"NAZWA", u"Ranna") &&
                          SetTableFieldAsDate(templates, u"NGP", 8 / 24.0) && TablePost(templates)));
    const int early = GetTableFieldAsInteger(templates, u"X_I");
    ASSERT_TRUE(succeeded(TableInsert(offered) && SetTableFieldAsInteger(offered, u"X_I_HCP", early) &&
                          TablePost(offered)));

    ASSERT_EQ(GetGrafik(2024, 5, 0, 0, 0, 0), 0) << lastError().toStdString();
    EXPECT_EQ(GetGrafikPrac(nominal, 0, wholeMonth, minutes, nullptr), 9600);
    for (int day = 6; day <= 10; ++day)
        SetGrafikPrac(pattern, 0, day, 0, 1);
    SetGrafik();
    EXPECT_EQ(lastError(), QString());
    const QStringList days =
        onCompany(u"SELECT Dzien, X_I_HCP, X_I_Pracownik, X_I_Zatr FROM GRAFIKPDZIEN ORDER BY Dzien"_s);
    ASSERT_EQ(days.size(), 5);
    EXPECT_EQ(days.front(), u"6|%1|%2|%3"_s.arg(early).arg(employee).arg(employment));
    EXPECT_EQ(days.back(), u"10|%1|%2|%3"_s.arg(early).arg(employee).arg(employment));

    ASSERT_EQ(GetGrafik(2024, 5, 0, 0, 0, 0), 0);
    for (int day = 1; day <= 31; ++day)
        EXPECT_EQ(GetGrafikPrac(pattern, 0, day, 0, nullptr), day >= 6 && day <= 10) << day;
}

TEST_F(HostWhoPlans, HePlansALeaveOverAWeekend) {
    constexpr int annualLeave = 12;
    const int card = OpenTable(u"KARTA URLOPOWA", false);
    ASSERT_TRUE(succeeded(TableInsert(card) && SetTableFieldAsBoolean(card, u"L", true) &&
                          SetTableFieldAsDate(card, u"OD", dateOf(2024, 1, 1)) &&
                          SetTableFieldAsInteger(card, u"LIMIT", 26) && TablePost(card)));
    addPlan(u"PLANY URLOPU", u"POZYCJE PLANÓW URLOPU", 1);
    GetGrafikPlanUrlopowy(2024, 1, 0, 0, 0, 0);
    ASSERT_EQ(lastError(), QString());
    for (const int day : {11, 12, 15})
        EXPECT_TRUE(UstawHarmonogramPlanUrlopowy(0, day, annualLeave, false, false)) << day;
    ASSERT_TRUE(succeeded(ZapiszGrafikPlanUrlopowy()));
    constexpr int planned = 1;
    EXPECT_EQ(
        onCompany(
            u"SELECT L, OD, DO, IL_DNI, STATUS, R_DNIA FROM KART_URL WHERE OD<'20250101' ORDER BY OD"_s),
        (QStringList{u"1|01.01.2024|||0|0"_s, u"0|11.01.2024|15.01.2024|3|%1|0"_s.arg(planned)}));
}
