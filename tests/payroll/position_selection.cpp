// Which positions of other lists a sum takes, and by which laws amounts are charged once for a month.

#include "payroll/sums/position_selection.h"
#include "foundation/main_var.h"
#include "payroll/components/component_definition.h"
#include "payroll/sums/charged_amounts.h"
#include "payroll/sums/component_condition.h"
#include "payroll/sums/stored_position.h"
#include "payroll/system_fields/field_ids.h"
#include "platform/system/exception.h"

#include <QScopedValueRollback>

#include <gtest/gtest.h>

#include <functional>

using namespace Qt::StringLiterals;

namespace {

// The four keys all differ, so a condition that compared the wrong one would refuse this position
// or take it wrongly in the tests below.
StoredPosition storedPosition() {
    StoredPosition position;
    position.X_I = 11;
    position.X_ILista = 12;
    position.X_IZatrudnienie = 7;
    position.X_IPracownik = 3;
    position.ofCurrentEmployment = true;
    return position;
}

// The 15th lies inside any month, so a span of whole months either holds the card or doesn't, with
// no question about its ends.
StoredPosition cardOf(int year, int month) {
    StoredPosition position = storedPosition();
    position.X_Data_kartoteki = encodeDate(year, month, 15);
    return position;
}

// Both payment dates get the same day, so the outcome doesn't depend on which of them a selection
// reads.
StoredPosition paidOn(TDateTime date) {
    StoredPosition position = storedPosition();
    position.Data_wyplaty = position.Data_wyplaty_kor = date;
    return position;
}

} // namespace

// A month in arrOffMonth is cut out of January to March, but not out of a span that is that month
// alone, which would otherwise select nothing. The selection by employee keeps February even in
// the longer span. UrlInc isn't set here; the next test sets it, and there the employee's
// selection leaves a month out too.
TEST(PositionSelection, LeavesMonthsOutOfLongerSpansOnly) {
    AveragingState averaging;
    averaging.arrOffMonth = {{.M = 2, .Y = 2024}};
    const PositionSelection quarter = selectionByCards(7, wholeMonths(1, 2024, 3, 2024), averaging);
    const PositionSelection february = selectionByCards(7, wholeMonths(2, 2024, 2, 2024), averaging);
    EXPECT_TRUE(quarter.takes(cardOf(2024, 1)));
    EXPECT_FALSE(quarter.takes(cardOf(2024, 2)));
    EXPECT_TRUE(february.takes(cardOf(2024, 2)));
    EXPECT_TRUE(
        selectionByCardsOfEmployee(3, wholeMonths(1, 2024, 3, 2024), averaging).takes(cardOf(2024, 2)));
}

// February moves to the whole of March, whatever its length.
TEST(PositionSelection, ByPaymentAMonthLaterTakesThatWholeMonth) {
    // The setting is global, so it is rolled back when the test ends; otherwise every later
    // selection would go by payment.
    const QScopedValueRollback byPayment(MainVar::mainUrlEkwWypl, true);
    AveragingState averaging;
    averaging.UrlInc = true;
    averaging.arrOffMonth = {{.M = 1, .Y = 2023}};
    for (const bool ofEmployee : {false, true}) {
        averaging.InUrlCount = !ofEmployee; // the employee's sums don't ask
        const auto selection = [&](const DayRange &months) {
            return ofEmployee ? selectionByCardsOfEmployee(3, months, averaging)
                              : selectionByCards(7, months, averaging);
        };
        // February's pay is looked for from 1 to 31 March. Moving each end by a month would stop
        // at 28 March and lose the last three days.
        const PositionSelection february = selection(wholeMonths(2, 2023, 2, 2023));
        EXPECT_FALSE(february.takes(paidOn(encodeDate(2023, 2, 28))));
        EXPECT_TRUE(february.takes(paidOn(encodeDate(2023, 3, 1))));
        EXPECT_TRUE(february.takes(paidOn(encodeDate(2023, 3, 31))));
        // January and February move to February and March. The left-out month is named before the
        // move, so January's entry removes payments made in February.
        const PositionSelection both = selection(wholeMonths(1, 2023, 2, 2023));
        EXPECT_FALSE(both.takes(paidOn(encodeDate(2023, 2, 10)))); // for January, which is left out
        EXPECT_TRUE(both.takes(paidOn(encodeDate(2023, 3, 31))));
    }
}

// The position meets the plain selection, and each row then changes one condition twice: to a
// value that must refuse the position and to one that must still take it.
TEST(PositionSelection, EachConditionRefusesByItself) {
    StoredPosition position = paidOn(encodeDate(2024, 3, 10));
    position.X_IUmowa = 5;
    // The wage period lies in February and the payment in March, so the two ways of dating a list
    // can't be confused.
    position.Od = encodeDate(2024, 2, 1), position.Do = encodeDate(2024, 2, 29);
    position.Kod_tytulu_ubezpieczenia = u"011000"_s;
    position.hasDefinition = true, position.X_RodzOpod = 2;
    // This has to take the position first, or the refusals below would prove nothing about the
    // condition that was changed.
    const PositionSelection march = {.X_IZatrudnienie = 7, .days = wholeMonths(3, 2024, 3, 2024)};
    ASSERT_TRUE(march.takes(position));

    using Change = std::function<void(PositionSelection &)>;
    const std::pair<Change, Change> refusedAndTaken[] = {
        {[](auto &s) { s.X_IZatrudnienie = 8; }, [](auto &s) { s.X_IPracownik = 3; }},
        {[](auto &s) { s.withoutList = 12; }, [](auto &s) { s.withoutList = 13; }},
        {[](auto &s) { s.withoutPosition = 11; }, [](auto &s) { s.withoutPosition = 12; }},
        {[](auto &s) { s.correctedList = 12; }, [](auto &s) { s.correctedList = 11; }},
        {[](auto &s) { s.contracts = {9}; },
         [](auto &s) {
             // One matching contract is enough, wherever it stands in the list: 5 is found behind
             // 9.
             s.contracts = {9, 5};
         }},
        {[](auto &s) { s.KTU = u"041100"_s; }, [](auto &s) { s.KTU = u"011000"_s; }},
        {[](auto &s) { s.X_RodzOpod = 1; }, [](auto &s) { s.X_RodzOpod = 2; }},
        {[](auto &s) { s.X_NOPOTR = true; }, [](auto &s) { s.X_NOPOTR = false; }},
        {[](auto &s) { s.postedOnly = true; }, [](auto &s) { s.currentEmploymentsOnly = true; }},
        // A wage period counts only as a whole.
        {[](auto &s) {
             // The position's period starts on 1 February, one day before this span, so it is
             // refused although all its other days are inside.
             s.by = PositionSelection::ListDate::wagePeriod, s.days = {encodeDate(2024, 2, 2), encodeDate(2024, 3, 31)};
         },
         [](auto &s) {
             s.by = PositionSelection::ListDate::wagePeriod, s.days = {encodeDate(2024, 2, 1), encodeDate(2024, 2, 29)};
         }},
    };
    for (const auto &[refused, taken] : refusedAndTaken) {
        // The distance is counted in functions, and a row holds two of them, so the trace shows 0,
        // 2, 4 for the first three rows.
        SCOPED_TRACE(&refused - &refusedAndTaken[0].first);
        // Both start from the plain selection, so no row inherits the change of another.
        PositionSelection one = march, other = march;
        refused(one);
        taken(other);
        EXPECT_FALSE(one.takes(position));
        EXPECT_TRUE(other.takes(position));
    }
}

TEST(ComponentCondition, KnowsCertainPairsOfCodeAndCondition) {
    // The member pointer says which code of the definition is filled in; the same loop can then
    // try conditions on different codes.
    struct Case {
        ComponentCondition condition;
        int ComponentDefinition::*code;
        std::vector<int> met, notMet;
    };
    // Greater and lower are strict, and lower also refuses 0 and negative codes. warAnd asks for
    // one common bit, not all: 6 is 4 + 2, so 2, 4 and 7 meet it, while 1 and 8 share nothing with
    // it. Custom 1 and custom 2 divide the codes tried here between them, except 0, which meets
    // neither; custom 3 is met by none of its codes.
    const Case cases[] = {
        {{kodNone, warNotEqual, 5}, &ComponentDefinition::Kod_WPC, {0, 5, 9}, {}},
        {{kodPOB, warGreater, 2}, &ComponentDefinition::Kod_POB, {3}, {2, 0}},
        {{kodWPN, warAnd, 6}, &ComponentDefinition::Kod_WPN, {2, 4, 7}, {1, 8}},
        {{kodWPC, warLower, 5}, &ComponentDefinition::Kod_WPC, {1, 4}, {0, -1, 5}},
        {{kodWPC, warCustom, 1}, &ComponentDefinition::Kod_WPC, {1, 10, 20, 30, 36, 40}, {0, 11, 21, 35}},
        {{kodWPC, warCustom, 2}, &ComponentDefinition::Kod_WPC, {11, 19, 21, 29, 31, 35}, {0, 1, 20, 30, 36}},
        {{kodWPC, warCustom, 3}, &ComponentDefinition::Kod_WPC, {}, {0, 1, 11, 36}},
    };
    for (const Case &each : cases)
        for (const bool expected : {true, false})
            for (const int code : expected ? each.met : each.notMet) {
                ComponentDefinition component;
                component.*each.code = code;
                EXPECT_EQ(each.condition.isMetBy(component), expected)
                    << each.condition.kod << " " << each.condition.warunek << " " << code;
            }

    // An empty result means that nothing was thrown, so a pair that is quietly accepted fails the
    // comparison with the message.
    const auto refusal = [](ComponentCondition condition) {
        try {
            condition.isMetBy({});
        } catch (const Exception &error) {
            return error.message();
        }
        return QString();
    };
    // The first code is known but not with this condition; the second is refused as a code, and
    // its message names no condition.
    EXPECT_EQ(refusal({kodPOB, warNotEqual}), u"LDM: Obsługa kodu 1 i warunku 2 niezaimplementowana");
    EXPECT_EQ(refusal({kodWPO, warEqual}), u"LDM: Obsługa kodu 6 niezaimplementowana");
}

TEST(ChargedAmount, CountsByItsOwnLaw) {
    StoredPosition position;
    position.Kod_tytulu_ubezpieczenia = u"011000"_s;
    position.hasDefinition = true;
    // Each copy differs from the first position in one property, so a differing result in a row
    // points to that property.
    StoredPosition flatRate = position, free = position, untitled = position;
    flatRate.PodatRyczalt = true;
    free.X_NOKASA = true;
    untitled.Kod_tytulu_ubezpieczenia.clear();
    struct Case {
        int IPole;
        QString KTU;
        // The order is that of the positions array in the loop: plain, flat rate, free, untitled.
        std::array<bool, 4> counted; // on each of them
    };
    // An empty title means different things. For TPodstWymER it asks for no title, so all four
    // count; for TPodstWymZdr it matches only the position that has none. TUlgaPodat and
    // middleClassBase count positions of 011000 although 041100 is asked for, so they don't look
    // at the title.
    const Case cases[] = {
        {SysField::TPodstWymER, {}, {true, true, true, true}},
        {SysField::TPodstWymER, u"011000"_s, {true, true, true, false}},
        {StoredColumn::insuredSicknessBase, {}, {false, false, false, false}},
        {SysField::TPodstWymZdr, u"011000"_s, {true, false, false, false}},
        {SysField::TPodstWymZdr, {}, {false, false, false, true}},
        {SysField::TUlgaPodat, u"041100"_s, {true, false, true, true}},
        {SysField::TKosztUzysk, {}, {false, false, false, false}}, // none took the basic costs
        {SysField::TPPKPracPodst, {}, {true, true, true, true}},
        {StoredColumn::middleClassBase, u"041100"_s, {true, true, true, true}},
    };
    for (const Case &each : cases) {
        const ChargedAmount &amount = ChargedAmount::of(each.IPole);
        const StoredPosition *positions[] = {&position, &flatRate, &free, &untitled};
        for (size_t i = 0; i < std::size(positions); ++i)
            EXPECT_EQ(amount.isCountedOn(*positions[i], each.KTU), each.counted[i]) << each.IPole << " " << i;
    }
    // A number without a law is refused, not summed by some default.
    EXPECT_THROW(ChargedAmount::of(5), Exception);
}
