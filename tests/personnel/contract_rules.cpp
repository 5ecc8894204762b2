// The rules of employment contracts that need no database.

#include "personnel/contracts/fixed_term_limits.h"
#include "personnel/contracts/notice_periods.h"
#include "personnel/contracts/title_codes.h"
#include "personnel/contracts/working_time_text.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

TEST(NoticePeriods, EndByTheirUnit) {
    using namespace NoticePeriod;
    const auto dayOff = [](TDateTime date) { return dayOfWeek(date) == 1 || date == day(2024, 5, 3); };
    const struct {
        int period;
        TDateTime given, end;
        int monthsOff = 0;
    } cases[] = {
        {none, day(2024, 1, 10), day(2024, 1, 10)},
        {6, day(2024, 1, 10), day(2024, 1, 16), 2},
        {sevenDays, day(2024, 1, 10), day(2024, 1, 17)},
        {twoWeeks, day(2024, 1, 10), day(2024, 1, 27)},
        {twoWeeks, day(2024, 1, 13), day(2024, 1, 27)}, // a Saturday
        {oneWeek, day(2024, 1, 14), day(2024, 1, 27)},  // a Sunday
        {oneMonth, day(2024, 1, 15), day(2024, 2, 29)},
        {oneMonth, day(2023, 12, 31), day(2024, 1, 31)},
        {threeMonths, day(2024, 3, 10), day(2024, 5, 31), 1},
        {threeMonths, day(2024, 3, 10), day(2024, 4, 30), 2},
        {oneMonth, day(2024, 3, 10), day(2024, 3, 31), 2},
        {threeWorkingDays, day(2024, 1, 11), day(2024, 1, 15)}, // Friday, Saturday, Monday
        {threeWorkingDays, day(2024, 5, 2), day(2024, 5, 7)},
    };
    for (const auto &[period, given, end, monthsOff] : cases)
        EXPECT_EQ(endOfNotice(period, given, monthsOff, dayOff), end) << period << " from " << given;
    EXPECT_EQ(endOfNotice(15, day(2024, 1, 10), 0, dayOff), std::nullopt);
}

TEST(NoticePeriods, HalvesGoToTheEvenDay) {
    using namespace NoticePeriod;
    const std::pair<int, int> daysBack[] = {{1, 0},
                                            {threeDays, 2},
                                            {5, 2},
                                            {oneWeek, 4},
                                            {sevenDays, 4},
                                            {threeWeeks, 10},
                                            {threeMonths, 45},
                                            {threeWorkingDays, 2}};
    for (const auto &[period, days] : daysBack)
        EXPECT_EQ(middleOfNotice(period, 1000), 1000 - days) << period;
}

TEST(NoticePeriods, GrowWithTheService) {
    using namespace NoticePeriod;
    const std::pair<TOkres, int> cases[] = {
        {{0, 5, 20}, twoWeeks}, {{0, 6, 0}, oneMonth}, {{2, 0, 0}, oneMonth}, {{3, 0, 0}, threeMonths}};
    for (const auto &[service, period] : cases)
        EXPECT_EQ(statutoryNotice(service), period) << OkresToString(service, true).toStdString();
    const std::pair<TDateTime, int> trials[] = {{day(2024, 1, 14), threeDays},
                                                {day(2024, 1, 15), oneWeek},
                                                {day(2024, 3, 30), oneWeek},
                                                {day(2024, 3, 31), twoWeeks}};
    for (const auto &[end, period] : trials)
        EXPECT_EQ(noticeOnTrial(day(2024, 1, 1), end), period) << "agreed until " << end;
}

TEST(FixedTermLimits, ThreeContractsOfThirtyThreeMonths) {
    const auto row = [](tuOps kind, TDateTime from, TDateTime to, TDateTime end = 0) {
        return ContractRow{.rowKind = kind, .work = {0, end != 0 ? end : to}, .period = {from, to}};
    };
    const auto excess = [](ContractChain rows) {
        const ContractRow posted = rows.back();
        rows.pop_back();
        const FixedTermExcess found = fixedTermExcess(rows, &posted);
        return std::string(found.tooLong ? "long" : "") + (found.tooMany ? "many" : "");
    };
    const ContractRow first = row(tuUmowa, day(2020, 1, 1), day(2020, 6, 30)),
                      second = row(tuUmowa, day(2020, 7, 1), day(2020, 12, 31)),
                      third = row(tuUmowa, day(2021, 1, 1), day(2021, 6, 30));
    EXPECT_EQ(excess({first, second, row(tuUmowa, day(2021, 1, 1), day(2022, 9, 30))}), "");
    EXPECT_EQ(excess({first, second, row(tuUmowa, day(2021, 1, 1), day(2022, 10, 1))}), "long");
    EXPECT_EQ(excess({first, second, third, row(tuUmowa, day(2021, 7, 1), day(2021, 7, 31))}), "many");
    EXPECT_EQ(excess({first, second, third, row(tuZmiana, day(2021, 3, 1), day(2021, 6, 30))}), "");
    EXPECT_EQ(excess({first, second, third, row(tuZmiana, day(2021, 3, 1), day(2021, 7, 31))}), "many");
    // Raises each January cut 12 and 21 months into pieces.
    EXPECT_EQ(excess({row(tuUmowa, day(2023, 5, 2), day(2023, 12, 31), day(2024, 5, 1)),
                      row(tuZmiana, day(2024, 1, 1), day(2024, 5, 1)),
                      row(tuUmowa, day(2024, 5, 2), day(2024, 12, 31), day(2026, 2, 1)),
                      row(tuZmiana, day(2025, 1, 1), day(2026, 2, 1)),
                      row(tuZmiana, day(2026, 1, 1), day(2026, 2, 1))}),
              "");
    // 16 days of January and 15 of October add up to a month and a day.
    EXPECT_EQ(excess({row(tuUmowa, day(2020, 1, 16), day(2020, 1, 31)),
                      row(tuUmowa, day(2020, 2, 1), day(2022, 10, 15))}),
              "");
}

TEST(ContractChains, EachPeriodEndsBeforeTheNext) {
    const auto linked = [](std::initializer_list<std::pair<tuOps, ContractSpan>> rows) {
        ContractChain chain;
        for (const auto &[kind, period] : rows)
            chain.push_back({.rowKind = kind, .period = period});
        linkPeriods(chain);
        QStringList periods;
        for (const ContractRow &row : chain)
            periods += u"%1-%2"_s.arg(row.period.from).arg(row.period.to);
        return periods.join(u' ');
    };
    EXPECT_EQ(linked({{tuUmowa, {10, 0}}, {tuWypowiedzenie, {50, 0}}}), u"10-49 50-0"_s);
    EXPECT_EQ(linked({{tuUmowa, {10, 0}}, {tuZakonczenie, {50, 0}}}), u"10-49 50-0"_s);
    // New terms that would have begun after the end.
    EXPECT_EQ(linked({{tuUmowa, {10, 0}}, {tuZmiana, {80, 0}}, {tuZakonczenie, {40, 60}}}),
              u"10-60 80-60 80-60"_s);
}

TEST(ContractChains, AnAnnexShortensTheSpanUnlessAnotherMandateLastsLonger) {
    const Mandate base = {1, 0, {10, 90}}, annex = {2, 1, {20, 50}};
    const std::pair<std::vector<Mandate>, ContractSpan> cases[] = {
        {{}, {}},
        {{base, annex}, {10, 50}},
        {{{1, 0, {10, 0}}, annex}, {10, 50}},
        {{base, {3, 0, {15, 60}}, annex}, {10, 90}},
        {{base, {3, 0, {15, 0}}, annex}, {10, noEndYet}},
        {{base, {3, 0, {15, 40}}}, {10, 90}},
    };
    for (const auto &[mandates, span] : cases)
        EXPECT_EQ(spanOfMandates(mandates), span) << mandates.size() << " until " << span.to;
}

TEST(TitleCodes, FollowTheInsurersOrder) {
    QStringList titles;
    for (int kind = 0; kind <= 10; ++kind)
        titles += titleOfWorker(kind);
    EXPECT_EQ(titles.join(u' '), u"0110 0110 0120 0120 0120 5000 0200 0310 5000 0800 5000"_s);
    EXPECT_EQ(titleEnding(1, 1) + titleEnding(2, 3) + titleEnding(3, 2) + titleEnding(0, 0), u"23110200"_s);
}

TEST(WorkingTimeTexts, AsDocumentsWriteThem) {
    using enum HoursOf;
    const struct {
        WorkingTime time;
        etoOps style;
        QStringView text;
        wcpOps document = wcpUmowa;
        bool simplify = true;
    } cases[] = {
        {{4, 8}, etoStandard, u"4/8"},
        {{4, 8}, etoWords, u"pół etatu"},
        {{8, 8}, etoStandard, u"8/8 (pełny wymiar)"},
        {{8, 8}, etoWords, u"pełny etat"},
        {{30, 40}, etoWords, u"3/4 etatu"},
        {{20, 40, week}, etoStandard, u"1/2 tj. 20 godzin tygodniowo"},
        {{40, 40, week}, etoStandard, u"1/1 (pełny wymiar) tj. 40 godzin tygodniowo"},
        {{36, 40, week}, etoStandard, u"36/40 tj. 36 godzin tygodniowo"},
        {{6, 9, month}, etoStandard, u"2/3 tj. 6 godzin miesięcznie"},
        {{6, 9, month}, etoWords, u"6/9 etatu"},
        {{20, 40, week}, etoStandard, u"20/40 tj. 20 godzin tygodniowo", wcpUmowa, false},
        {{0.5, 1}, etoStandard, u"0,5/1"},
        {{0, 8}, etoStandard, u"0/8"},
        {{4, 0}, etoWords, u""},
        {{6, 8}, etoStandard, u"6/8", wcpSwiadectwo},
        {{6, 8}, etoShort, u"3/4", wcpSwiadectwo},
    };
    for (const auto &each : cases)
        EXPECT_EQ(workingTimeText(each.time, each.style, each.document, each.simplify), each.text.toString());
}
