/*
 * Tests the equipment rules as plain calculations on values, with no database or module behind
 * them. They cover the day an item is due for replacement, the loss on early liquidation, the
 * money equivalent, and the table that sets issued items against an entitlement. Most of the rules
 * are driven by tables of cases, whose dates sit on the boundaries where a result changes.
 */
#include "hr/equipment/equipment_amounts.h"
#include "hr/equipment/equipment_check.h"
#include "hr/equipment/service_life.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;

namespace {

constexpr TOkres oneMonth{.Month = 1}, oneYear{.Year = 1}, twoYears{.Year = 2};

TEST(ServiceLife, ItemsOfASeasonAreDueWhenItBegins) {
    // Months are inclusive, and a season may run over the new year: 11 to 3 is November to March.
    constexpr Season none{}, summer{4, 9}, winter{11, 3};
    // If the term falls in a season that began after the issue, the item is due when that season
    // begins: 10 May 2024 plus a year gives 1 April 2025. A term outside the season stays, as does
    // one in the very season of the issue. From 15 January 2024 two years end in January 2026,
    // whose winter began on 1 November 2025. An endless service gives 0, no day at all.
    const struct {
        TDateTime issued;
        TOkres service, extension;
        Season season;
        TDateTime due;
    } cases[] = {
        {encodeDate(2024, 3, 1), twoYears, {}, none, encodeDate(2026, 3, 1)},
        {encodeDate(2024, 3, 1), twoYears, oneMonth, none, encodeDate(2026, 4, 1)},
        {encodeDate(2024, 3, 1), {.Year = TOkres::endless}, oneMonth, none, 0},
        {encodeDate(2024, 5, 10), oneYear, {}, summer, encodeDate(2025, 4, 1)},
        {encodeDate(2024, 5, 10), oneMonth, {}, summer, encodeDate(2024, 6, 10)}, // the season of the issue
        {encodeDate(2024, 5, 10), {.Month = 6}, {}, summer, encodeDate(2024, 11, 10)},
        {encodeDate(2024, 10, 1), oneYear, {}, summer, encodeDate(2025, 10, 1)},
        {encodeDate(2023, 12, 20), twoYears, {}, winter, encodeDate(2025, 11, 1)},
        {encodeDate(2024, 1, 15), twoYears, {}, winter, encodeDate(2025, 11, 1)},
        {encodeDate(2024, 6, 1), twoYears, {}, winter, encodeDate(2026, 6, 1)},
    };
    for (const auto &each : cases)
        EXPECT_EQ(toQDate(replacementDay(each.issued, each.service, each.extension, each.season)),
                  toQDate(each.due))
            << toQDate(each.issued).toString(Qt::ISODate).toStdString();
}

TEST(ServiceLife, WhatIsLiquidatedEarlyIsWrittenOffByKind) {
    // Stands in the loss column for an item taken back; it is no amount, and the loss expected
    // then is 0.
    constexpr int returned = -1;
    // The value is 480 over 24 months, 20 a month. The last day of the return month, 1 April,
    // still counts as a return. By half, 240 is due up to 1 March 2025 and nothing from the next
    // day. By month, five full months leave 480 - 100 = 380. Up to 75 percent, 120 is left on 31
    // August 2025 and nothing a day later.
    const struct {
        WriteOff kind;
        TDateTime day;
        int loss;
    } cases[] = {
        {WriteOff::half, encodeDate(2024, 4, 1), returned},
        {WriteOff::half, encodeDate(2025, 3, 1), 240},
        {WriteOff::half, encodeDate(2025, 3, 2), 0},
        {WriteOff::monthly, encodeDate(2024, 4, 1), returned},
        {WriteOff::monthly, encodeDate(2024, 8, 30), 380}, // 182 days are not yet six months
        {WriteOff::monthly, encodeDate(2024, 9, 1), 360},
        {WriteOff::monthly, encodeDate(2026, 4, 1), 0},
        {WriteOff::monthlyUpTo75Percent, encodeDate(2024, 4, 1), returned},
        {WriteOff::monthlyUpTo75Percent, encodeDate(2024, 9, 1), 360},
        {WriteOff::monthlyUpTo75Percent, encodeDate(2025, 8, 31), 120},
        {WriteOff::monthlyUpTo75Percent, encodeDate(2025, 9, 1), 0},
    };
    IssuedItem jacket{.issued = encodeDate(2024, 3, 1),
                      .service = twoYears,
                      .halfValue = oneYear,
                      .returnable = oneMonth,
                      .value = Money::fromInteger(480)};
    for (const auto &each : cases) {
        jacket.writeOff = each.kind;
        const Liquidation liquidation = liquidate(jacket, each.day);
        EXPECT_EQ(liquidation.returned, each.loss == returned);
        EXPECT_EQ(liquidation.loss, Money::fromInteger(std::max(each.loss, 0)))
            << int(each.kind) << ' ' << toQDate(each.day).toString(Qt::ISODate).toStdString();
    }
    // Twenty days hold no full month to spread the value over, and they are long past by
    // September, so the loss is 0.
    jacket.service = {.Day = 20};
    jacket.writeOff = WriteOff::monthly;
    EXPECT_EQ(liquidate(jacket, encodeDate(2024, 9, 1)).loss, Money());
}

TEST(EquipmentAmounts, AnEquivalentIsPaidForOwnClothesAndForLongerUse) {
    EquipmentEntry entry{.quantity = 2,
                         .price = Money::fromInteger(120),
                         .service = oneYear,
                         .equivalentQuantity = 1,
                         .equivalentMonths = 3,
                         .monthsAbsent = 1};
    // Two pieces at 120 over 12 months make 20 a month.
    EXPECT_EQ(entry.monthlyEquivalent(), Money::fromInteger(20));
    // Neither own clothes nor an extended service applies yet, and that gives no value at all,
    // which is not the same as an amount of 0.
    EXPECT_EQ(entry.equivalent(), std::nullopt);
    entry.extension = oneMonth;
    EXPECT_EQ(entry.equivalentWithoutAbsence(), Money::fromInteger(3 * 20 - 20));
    // For own clothes the price of the 1 equivalent piece is paid instead of the 3 months, even
    // though the extension is still set; the month of absence takes off 20 either way.
    entry.isEquivalent = true;
    EXPECT_EQ(entry.equivalentWithoutAbsence(), Money::fromInteger(120 - 20));
}

TEST(EquipmentCheck, WhatWasIssuedIsTakenFromTheEntitlement) {
    TIWypos shoes;
    const auto quantities = [&] {
        QString text;
        for (const TTab &each : shoes.Tab)
            text += u"%1:%2 "_s.arg(each.Termin).arg(each.Ilosc);
        return text.trimmed();
    };
    // PrzyslugujePo marks this row as the entitlement, kept under term 0; rows added later with a
    // Termin are issues and draw on it.
    shoes.DodajDoTab({.Ilosc = 3, .PrzyslugujePo = 1});
    EXPECT_EQ(quantities(), u"0:3");
    shoes.DodajDoTab({.Ilosc = 2, .Termin = 100});
    EXPECT_EQ(quantities(), u"0:1 100:2");
    // Just 1 was still due, so the entitlement is used up and its row goes. The surplus is kept:
    // the issue joins the one of the same term and makes 4.
    shoes.DodajDoTab({.Ilosc = 2, .Termin = 100});
    EXPECT_EQ(quantities(), u"100:4");
    shoes.DodajDoTab({.Ilosc = 1, .Termin = 200});
    EXPECT_EQ(quantities(), u"100:4 200:1");
}

} // namespace
