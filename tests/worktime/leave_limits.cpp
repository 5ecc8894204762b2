#include "platform/system/format_date.h"
#include "worktime/leave/annual_limit.h"
#include "worktime/leave/special_limits.h"
#include "worktime/on_leave.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

QString limitsAsText(const std::vector<DueLimit> &limits) {
    QStringList texts;
    for (const DueLimit &limit : limits)
        texts += formatDateTime(u"d.m", limit.from) + u'=' + QString::number(limit.days);
    return texts.join(u' ');
}

QString limitsAsText(const std::optional<DueLimit> &limit) {
    return limit ? limitsAsText(std::vector{*limit}) : QString();
}

// Somebody who has worked without a break since that day, and with us from another.
AnnualLeaveFacts worker(int year, TDateTime firstDay, TDateTime hired = 0) {
    AnnualLeaveFacts facts;
    facts.year = year;
    facts.employment = {hired != 0 ? hired : firstDay, MAX_DATE};
    facts.firstEmployed = firstDay;
    facts.seniorityOn = facts.workSeniorityOn = [=](TDateTime on) {
        return coCountOkres(firstDay, on, OddDays::inLastMonth);
    };
    facts.dayOfSeniority = [=](TOkres length) { return coCountDzien(firstDay, length) - 1; };
    return facts;
}

void layAbsence(LimitYear &year, DayCode code, WholeDays days) {
    year.codeOfDay = [=, employment = year.employment](const DateParts &parts) -> int {
        const TDateTime date = encodeDate(parts.year, parts.month, parts.day);
        return !employment.contains(date) ? kpDniNieobjUm : days.contains(date) ? code : kpNominalne;
    };
}

} // namespace

TEST(LeaveLimitRules, AnnualLeave) {
    using Facts = AnnualLeaveFacts;
    const Facts senior = worker(2024, day(2000, 1, 1)), junior = worker(2024, day(2020, 1, 1));
    const Facts beginner = worker(2024, day(2024, 3, 15)),
                fromApril = worker(2024, day(2000, 1, 1), day(2024, 4, 1)),
                fromJuly = worker(2024, day(2000, 1, 1), day(2024, 7, 1));
    const auto asItIs = [](Facts &) {};
    const struct {
        const char *name;
        Facts facts;
        std::function<void(Facts &)> change;
        QStringView limits;
    } cases[] = {
        {"under ten years", junior, asItIs, u"1.1=20"},
        {"the tenth year ends in June", worker(2024, day(2014, 6, 15)), asItIs, u"1.1=20 14.6=6"},
        {"but he has left by then", worker(2024, day(2014, 6, 15)),
         [](Facts &f) { f.employment.to = day(2024, 4, 10); }, u"1.1=7"},
        {"three quarters: 19.5 is 20 before it is halved", fromJuly,
         [](Facts &f) { f.fraction.value = f.fractionWithEarlier.value = 0.75; }, u"1.7=10"},
        {"five months full, seven half: 10.83 and 7.58 are rounded apart", senior,
         [](Facts &f) {
             f.fraction = f.fractionWithEarlier = {8.5 / 12, 0, 7.0 / 12};
         },
         u"1.1=19"},
        {"12 days taken elsewhere", fromJuly,
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 6, 30), .annualDays = 12}}; },
         u"1.7=13"},
        {"18 days taken here, a third of one from the year before: 8.33", fromJuly,
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 6, 30), .annualDays = 17.67}}; },
         u"1.7=9"},
        {"20 days taken elsewhere", fromJuly,
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 6, 30), .annualDays = 20}}; },
         u"1.7=6"},
        {"July is the earlier employer's", worker(2024, day(2000, 1, 1), day(2024, 7, 15)),
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 7, 14)}}; }, u"15.7=11"},
        {"also when he had a second job beside until May", worker(2024, day(2000, 1, 1), day(2024, 7, 15)),
         [](Facts &f) {
             f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 7, 14)},
                       {.from = day(2020, 1, 1), .to = day(2024, 5, 31)}};
         },
         u"15.7=11"},
        {"after a gap in March: 4.33 and 19.5 are rounded apart", fromApril,
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 2, 29), .annualDays = 5}}; },
         u"1.4=20"},
        {"three days more than due were taken before it", fromApril,
         [](Facts &f) { f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 2, 29), .annualDays = 8}}; },
         u"1.4=17"},
        {"two employers before it, each for a month", fromApril,
         [](Facts &f) {
             f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 1, 31), .annualDays = 3},
                       {.from = day(2024, 2, 1), .to = day(2024, 2, 29), .annualDays = 3}};
         },
         u"1.4=20"},
        {"half time until June: 6.5, then 10.83", worker(2024, day(2000, 1, 1), day(2024, 8, 1)),
         [](Facts &f) {
             f.jobs = {{.from = day(2000, 1, 1), .to = day(2024, 6, 30), .annualDays = 9}};
             f.fractionWithEarlier = {.value = 8.0 / 11, .gain20 = 2.0 / 3, .gain26 = 2.0 / 3};
             f.fractionWithEarlier.months = {{.5, .5, .5, .5, .5, .5, 0, 1, 1, 1, 1, 1}};
         },
         u"1.8=9"},
        {"a whole month and 30 days unpaid", senior,
         [](Facts &f) {
             layAbsence(f, kpUrlopBezpl, {day(2024, 3, 17), day(2024, 5, 15)});
         },
         u"1.1=22"},
        {"parental leave from March takes nothing", senior,
         [](Facts &f) {
             layAbsence(f, kpUrlopWych, {day(2024, 3, 1), MAX_DATE});
         },
         u"1.1=26"},
        {"back from it in July", senior,
         [](Facts &f) {
             layAbsence(f, kpUrlopWych, {0, day(2024, 6, 30)});
         },
         u"1.1=13"},
        {"not employed that year", worker(2024, day(2025, 1, 1)), asItIs, u""},
        {"months end with the month", worker(2024, day(2024, 9, 1)), asItIs,
         u"30.9=2 31.10=2 30.11=1 31.12=2"},
        {"the second calendar year is whole", worker(2025, day(2024, 3, 15)), asItIs, u"1.1=20"},
        {"a beginner's unpaid days put his months off, never into the next year",
         worker(2024, day(2024, 9, 26)),
         [](Facts &f) {
             layAbsence(f, kpUrlopBezpl, {day(2024, 11, 4), day(2024, 11, 13)});
         },
         u"25.10=2 5.12=2"},
        {"a month without pay costs him one twelfth", worker(2024, day(2024, 1, 1)),
         [](Facts &f) {
             layAbsence(f, kpUrlopBezpl, {day(2024, 6, 1), day(2024, 6, 30)});
         },
         u"31.1=2 29.2=2 31.3=1 30.4=2 31.5=2 30.7=1 30.8=2 30.9=2 30.10=1 30.11=2 30.12=2"},
        {"an agency worker with ten days carried over", worker(2024, day(2024, 3, 1)),
         [](Facts &f) {
             f.agencyWorker = true;
             f.employment.to = day(2024, 5, 31);
             f.daysCarriedOver = [] { return 10; };
         },
         u"20.3=2 20.4=2 20.5=2"},
        {"an apprentice begins", beginner, [](Facts &f) { f.apprentice = f.isUnder18 = true; }, u"15.9=12"},
        {"and ends his first year", worker(2025, day(2024, 3, 15)),
         [](Facts &f) { f.apprentice = f.isUnder18 = true; }, u"15.3=26"},
        {"an outworker who earned for seven and a half months", senior,
         [](Facts &f) { f.outworker = true, f.monthsEarnedLastYear = [] { return 7.5; }; }, u"1.1=17"},
        {"2003: the sixth year ends", worker(2003, day(1997, 5, 1)), asItIs, u"1.1=18 30.4=2"},
        {"2003: a first job", worker(2003, day(2003, 2, 1)), asItIs, u"1.8=9"},
        {"its second half", worker(2004, day(2003, 2, 1)), asItIs, u"1.2=10"},
        {"2003: eight months elsewhere", worker(2003, day(2002, 7, 1), day(2003, 3, 1)),
         [](Facts &f) { f.jobs = {{.from = day(2002, 7, 1), .to = day(2003, 2, 28), .annualDays = 4}}; },
         u"1.3=5 30.6=9"},
    };
    for (auto [name, facts, change, limits] : cases) {
        change(facts);
        EXPECT_EQ(limitsAsText(annualLimits(facts).rows), limits.toString()) << name;
    }
}

TEST(LeaveLimitRules, OtherKinds) {
    const WholeDays none, year2024 = {day(2024, 1, 1), day(2024, 12, 31)};
    LimitYear whole = worker(2024, day(2020, 1, 1)), fromJuly = worker(2024, day(2024, 7, 1));
    EXPECT_EQ(limitsAsText(childcareLimit(fromJuly, 2)), u"1.7=0"_s);
    EXPECT_EQ(childcareMinutes(960, 0.7, 0.25), 12 * 60 - 120);

    const WholeDays decisions[] = {{day(2015, 1, 1), day(2016, 1, 1)},
                                   {day(2022, 1, 1), day(2023, 12, 31)},
                                   {day(2024, 1, 1), day(2024, 12, 31)},
                                   {day(2026, 1, 1), MAX_DATE}};
    const WholeDays disability = disabilityIn(year2024, decisions).value();
    EXPECT_EQ(disability.from, day(2022, 1, 1));
    const auto additional = [&](const LimitYear &year, TDateTime yearWorkedOn) {
        return limitsAsText(additionalLimit(year, disability, yearWorkedOn));
    };
    EXPECT_EQ(additional(whole, day(2022, 12, 31)), u"1.1=10"_s);
    EXPECT_EQ(additional(whole, day(2025, 5, 9)), QString());
    LimitYear halfTime = whole;
    halfTime.fraction.value = halfTime.fractionWithEarlier.value = 0.5;
    EXPECT_EQ(additional(halfTime, day(2024, 5, 9)), u"10.5=5"_s);
    fromJuly.jobs = {{.from = day(2020, 1, 1), .to = day(2024, 6, 30), .additionalDays = 6}};
    EXPECT_EQ(additional(fromJuly, day(2022, 12, 31)), u"1.7=4"_s);
    LimitYear afterGap = worker(2024, day(2020, 1, 1), day(2024, 4, 1));
    for (const auto &[taken, limit] : {std::pair(2, u"1.4=8"_s), {5, u"1.4=5"_s}}) { // of 1.67 and 7.5 days
        afterGap.jobs = {{.from = day(2020, 1, 1), .to = day(2024, 2, 29), .additionalDays = double(taken)}};
        EXPECT_EQ(additional(afterGap, day(2022, 12, 31)), limit) << taken;
    }
    layAbsence(whole, kpUrlopBezpl, {day(2024, 3, 1), day(2024, 5, 31)});
    EXPECT_EQ(additional(whole, day(2022, 12, 31)), u"1.1=8"_s);

    EXPECT_EQ(limitsAsText(contractLimit(2024, 20, none, {day(2024, 7, 1), MAX_DATE})), u"1.7=11"_s);
    EXPECT_EQ(limitsAsText(contractLimit(2024, 20, {day(2020, 1, 1), MAX_DATE}, none)), u"1.1=20"_s);
    EXPECT_EQ(limitsAsText(contractLimit(2024, 20, none, {day(2020, 1, 1), day(2023, 1, 1)})), QString());
    EXPECT_EQ(limitsAsText(contractLimit(2024, 20, none, none)), QString());

    const WholeDays february = {day(2024, 2, 1), day(2024, 2, 20)};
    const auto carried = [](AgencyPeriod period) { return agencyDaysCarried(day(2024, 3, 1), {&period, 1}); };
    EXPECT_EQ(carried({february}), 20);
    EXPECT_EQ(carried({february, day(2024, 2, 14), true}), 6);
    EXPECT_EQ(carried({february, day(2024, 2, 14), false}), 0);
}

TEST_F(OnLeave, AFirstJobEarnsItsLeaveMonthByMonth) {
    takeOn(u"Lis", day(2024, 3, 15));
    for (int times = 0; times < 2; ++times)
        dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
    EXPECT_THAT(onCard(u"MONTH(OD), DAY(OD), LIMIT, POZOSTALO"),
                ElementsAre(u"4|14|2|2", u"5|14|2|4", u"6|14|1|5", u"7|14|2|7", u"8|14|2|9", u"9|14|1|10",
                            u"10|14|2|12", u"11|14|2|14", u"12|14|1|15"));
    const QString explanation = onCard(u"WYJ").at(1);
    EXPECT_TRUE(explanation.startsWith(u"ILS=0|DPZ=15-03-2024|DH=0|DH1=0|DAZ=15-03-2024|WA=10|STUAZ="));
    EXPECT_TRUE(explanation.endsWith(u"|ILL=0|SE=1|SEZ=1|LRZ=20|LX=2|DX=14-04-2024|L=2|XM=1|"
                                     u"LRZ=20|LX=2|DX=14-05-2024|L=2|XM=2|"));

    DM->WriteLocalDefProgramIniBool(u"Zaawansowane"_s, u"FirstUrlGodz"_s, true);
    dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
    EXPECT_EQ(onCard(u"LIMIT_GODZ, POZOSTALO_GODZ").last(), u"800|7200"_s);
    EXPECT_EQ(reported(), QString());
}

TEST_F(OnLeave, CountingLimitsAgainKeepsCorrectionsAndRenewsTheBalance) {
    const auto count = [] { dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy); };
    setEmployment({{u"Zaliczyc_do_urlopu", true}});
    const int correction = grant(rdUrlopWypoczynkowy, day(2024, 2, 1), 3, {{u"KOREKTA", true}});
    take(rdUrlopWypoczynkowy, day(2024, 9, 2), day(2024, 9, 3));
    count();
    EXPECT_THAT(onCard(u"POZOSTALO"), ElementsAre(u"3", u"1"));

    grant(rdUrlopWypoczynkowy, day(2024, 1, 1), 99);
    putEarlierJob(day(2014, 7, 1), day(2019, 12, 31));
    leaveRow(correction);
    count();
    EXPECT_THAT(onCard(u"MONTH(OD), DAY(OD), POZOSTALO"),
                ElementsAre(u"1|1|20", u"2|1|23", u"6|30|29", u"9|2|27"));
    EXPECT_EQ(leaveCard()[u"X_I"].AsInteger(), correction);

    {
        const QScopedValueRollback noRight(leaveCard().CanInsert, false);
        count();
        EXPECT_EQ(onCard(u"X_I").size(), 4);
    }
    setKindOfFirm(1);
    setEmployment({{u"Grupa_zawodowa", 1}});
    count();
    EXPECT_THAT(onCard(u"LIMIT"), ElementsAre(u"3", u"")) << "a teacher has his holidays instead";
}

TEST_F(OnLeave, AJobThatGoesOnBesideThisOneOwesItsOwnLeave) {
    for (const TDateTime end : {day(2024, 8, 31), day(2026, 8, 31)}) {
        takeOn(u"Lis", day(2024, 3, 1));
        putEarlierJob(day(2010, 1, 1), end, {{u"Wykorzyst_dni_url_wypocz", 10}, {u"Etat", 0.5}});
        dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
        EXPECT_THAT(onCard(u"MONTH(OD), LIMIT"), ElementsAre(u"3|22"));
    }
    takeOn(u"Kos", day(2024, 3, 1));
    putEarlierJob(day(2010, 1, 1), day(2024, 3, 1), {{u"Wykorzyst_dni_url_wypocz", 10}});
    dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
    EXPECT_THAT(onCard(u"MONTH(OD), LIMIT"), ElementsAre(u"3|16")) << "one that ends that day does not go on";
}

TEST_F(OnLeave, ChildrenDisabilityAndAgencyWorkGiveLimitsOfTheirOwn) {
    const Variant employee = PDM->PracownikT[u"X_I"].Value();
    const auto countBoth = [](int year) {
        dtmTabele->CountLimitsForYear(year, rdUrlopOpNadDzieck);
        dtmTabele->CountLimitsForYear(year, rdUrlopDodatkowy);
    };
    countBoth(2024);
    EXPECT_THAT(onCard(u"X_I"), IsEmpty());
    put(u"DZIECI", {{u"X_IPracownik", employee},
                    {u"D_dni_url_nad_dzieckiem", true},
                    {u"D_DniUrlOd", day(2022, 5, 1)},
                    {u"D_DniUrlDo", day(2036, 5, 1)}});
    put(u"Niepelno",
        {{u"X_IPracownik", employee}, {u"Stopien_niepelnosprawn", 2}, {u"Okres_od", day(2023, 5, 10)}});
    countBoth(2023);
    countBoth(2024);
    take(rdUrlopOpNadDzieck, day(2024, 6, 3), day(2024, 6, 3));
    EXPECT_THAT(onCard(u"R_DNIA, MONTH(OD), DAY(OD), POZOSTALO_GODZ"),
                ElementsAre(u"2|1|1|960", u"2|1|1|960", u"3|5|10|4800", u"2|6|3|480"));

    setKindOfFirm(3);
    takeOn(u"Lis", day(2024, 3, 1));
    setEmployment({{u"Tymczasowy", true}, {u"X_IKalendarz", putCalendar(u"Siedem", 7)}});
    for (int times = 0; times < 2; ++times)
        dtmTabele->CountLimitsForYear(2024, rdUrlopWypoczynkowy);
    EXPECT_EQ(onCard(u"X_I").size(), 18);
    EXPECT_EQ(onCard(u"YEAR(OD), MONTH(OD), DAY(OD), POZOSTALO_GODZ").last(), u"2025|8|31|17280"_s);
}
