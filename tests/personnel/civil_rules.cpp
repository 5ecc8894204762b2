#include "personnel/civil_contracts/instalment_rules.h"
#include "personnel/civil_contracts/mandate_minutes.h"
#include "personnel/civil_contracts/number_layout.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/insurance/registration_periods.h"
#include "personnel/pay_answers/contract_snapshot.h"
#include "personnel/staff.h"
#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

TEST(NumberLayout, YearAndMonthStandWhereTheirLettersDo) {
    const std::pair<QString, QString> cases[] = {{u"RR/0000"_s, u"05/0007"_s},
                                                 {u"0/MM/RRRR"_s, u"7/03/2005"_s},
                                                 {u"RRRRMM00"_s, u"20050307"_s},
                                                 {u"#/M"_s, u"7/3"_s},
                                                 {u"\"UM-RR\"0/RR"_s, u"UM-RR7/05"_s},
                                                 {u"R-RRR-0-RR-RR"_s, u"R-RRR-7-05-RR"_s},
                                                 {QString(), u"7"_s}};
    for (const auto &[layout, number] : cases)
        EXPECT_EQ(formatFloat(layoutOn(layout, day(2005, 3, 9)), 7.0), number);
}

TEST(NumberLayout, TheNextNumberFollowsTheGreatestAndTheFirstFillsAGap) {
    const auto free = [](std::vector<int> taken, int first) {
        const FreeNumbers numbers = freeNumbers(taken, first);
        return std::pair(numbers.FirstNr, numbers.LastNr);
    };
    EXPECT_EQ(free({}, 10), std::pair(10, 10));
    EXPECT_EQ(free({1, 2, 2, 4}, 1), std::pair(3, 5));
    EXPECT_EQ(free({1, 2}, 10), std::pair(10, 10));
}

TEST(MandateHours, WholeMinutesEachDayAndTheRestOnTheLast) {
    struct {
        int amount, days, rate, each, last;
    } const cases[] = {{1000, 10, 30, 3 * 60 + 19, 3 * 60 + 29},
                       {213, 1, 30, 7 * 60 + 6, 7 * 60 + 6},
                       {60000, 10, 30, 23 * 60 + 59, 23 * 60 + 59},
                       {-500, 5, 30, 0, 0},
                       {1000, 5, 0, 0, 0}};
    for (const auto &each : cases) {
        const auto time =
            MandateMinutes::of(Money::fromInteger(each.amount), each.days, Money::fromInteger(each.rate));
        EXPECT_EQ(std::pair(time.eachWorkingDay, time.onLastDay(true)), std::pair(each.each, each.last))
            << each.amount;
    }
    EXPECT_EQ(MandateMinutes::of(Money::fromInteger(1000), 10, Money::fromInteger(30)).onLastDay(false), 10);
}

TEST(InstalmentRules, WhatIsLeftOfAThousandIsSpreadOverTheLaterOnes) {
    struct {
        std::vector<int> before;
        int paid, changed; // by their place, from 1
        QString after;
    } const cases[] = {{{0, 0, 0}, 0, 0, u"333.33 333.33 333.34"_s},
                       {{400, 0, 0}, 1, 0, u"400 300 300"_s},
                       {{250, 100, 250, 250}, 0, 2, u"250 100 325 325"_s},
                       {{500, 100}, 0, 2, u"500 500"_s},
                       {{0, 100}, 2, 0, u"900 100"_s},
                       {{400}, 1, 0, u"400"_s}};
    for (const auto &each : cases) {
        std::vector<Instalment> all;
        for (const int amount : each.before) {
            const int id = int(all.size()) + 1;
            all.push_back({.id = id, .amount = Money::fromInteger(amount), .list = id == each.paid});
        }
        spreadOverInstalments(all, Money::fromInteger(1000), each.changed);
        QStringList amounts;
        for (const Instalment &instalment : all)
            amounts += instalment.amount.toText();
        EXPECT_EQ(amounts.join(u' '), each.after);
    }
}

TEST(InstalmentRules, APositionTakesOneOrAllThatAreMarked) {
    const auto taken = [](std::vector<Instalment> all, bool twice = false) {
        for (size_t i = 0; i < all.size(); ++i)
            all[i].id = int(i) + 1;
        QString ids;
        for (const Instalment &each :
             dueInstalments(all, {.list = 5, .position = 50, .mayPayTwiceOnList = twice}).taken)
            ids += QString::number(each.id);
        return ids;
    };
    const Instalment open, marked = {.joint = true};
    EXPECT_EQ(taken({open, marked}), u"1"_s);
    EXPECT_EQ(taken({marked, open, marked}), u"13"_s);
    EXPECT_EQ(taken({{.annulled = true}, {.list = 4, .position = 40}, open}), u"3"_s);
    EXPECT_EQ(taken({{.list = 5, .position = 50}, open}), u"1"_s);
    EXPECT_EQ(taken({open, {.list = 5, .position = 50}}), u"2"_s) << "the first was paid and is free again";
    EXPECT_EQ(taken({{.list = 5, .position = 51}, open}), QString());
    EXPECT_EQ(taken({{.list = 5, .position = 51}, open}, true), u"2"_s);
}

TEST(RegistrationPeriods, ADeregistrationEndsAllBeforeItOnTheDayBefore) {
    const ZusDocument documents[] = {{.title = u"011000"_s, .registered = day(2024, 3, 1)},
                                     {.kind = zusZZA, .title = u"041100"_s, .registered = day(2024, 4, 1)},
                                     {.kind = zusZWUA, .deregistered = day(2024, 6, 1)},
                                     {.title = u"012000"_s, .registered = day(2024, 9, 1)}};
    const auto title = [&](TDateTime from, TDateTime to) {
        return registrationInForce(documents, from, to).value_or(ZusDocument()).title;
    };
    EXPECT_EQ(title(day(2024, 2, 1), day(2024, 2, 29)), QString());
    EXPECT_EQ(title(day(2024, 3, 1), day(2024, 3, 31)), u"011000"_s);
    EXPECT_EQ(title(day(2024, 5, 31), day(2024, 6, 30)), u"041100"_s);
    EXPECT_EQ(title(day(2024, 6, 1), day(2024, 8, 31)), QString());
    EXPECT_EQ(title(day(2090, 1, 1), day(2090, 1, 1)), u"012000"_s);
}

TEST(ContractsInForce, TheLatestFirstEachWithItsDaysOfThePeriod) {
    const auto row = [](int id, int kind, TDateTime from, TDateTime to, TDateTime endOfWork = 0) {
        ContractSnapshot contract;
        std::tie(contract.Ide, contract.RodzajUmowy, contract.OkresOd, contract.OkresDo, contract.endOfWork) =
            std::tuple(id, kind, from, to, endOfWork);
        return contract;
    };
    const ContractSnapshot chain[] = {row(1, ruOkresProbny, 50, 0, 109),
                                      row(2, ruNieokreslony, 110, 0),
                                      row(3, ruNieokreslony, 110, 119),
                                      row(4, ruOkreslony, 120, 0),
                                      row(5, 77, 121, 0),
                                      row(6, ruNieokreslony, 131, 0)};
    QStringList found;
    for (const CoveredDays &days : contractsInForce(chain, 100, 130))
        found += u"%1:%2-%3"_s.arg(days.contract->Ide).arg(days.from).arg(days.to);
    EXPECT_EQ(found.join(u' '), u"3:110-119 1:100-109"_s);
}
