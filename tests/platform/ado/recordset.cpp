/*
 * Checks how a recordset filters, sorts, searches, copies and edits rows in memory, without a
 * server. Several tests start from the five rows of people() and compare the order of their
 * identifiers as one string, which rowsIn() collects by walking the current row from start to end.
 * Position, filter and sort belong to one recordset, while the rows may be shared with its clones.
 * Searches are repeated and orders are asked for again on purpose, so that indexes and orders kept
 * from earlier calls are tested as well as fresh ones.
 */
#include "platform/ado/recordset.h"
#include "platform/system/exception.h"
#include "support/fake_session.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// The values are chosen for the edge cases: each column but the identifier has a null, two rows
// share a date, and the names mix letter case and Polish letters.
std::unique_ptr<ado::Recordset> people() {
    const auto day = [](int month, int day) { return Variant::dateTime(encodeDate(2024, month, day)); };
    ado::Result result =
        rowsOf({keyColumn(), column(u"NAZWA", ado::Type::VarChar, 30), column(u"OD", ado::Type::DateTime),
                column(u"KWOTA", ado::Type::Money), column(u"Z blankiem", ado::Type::Bit)},
               {{1, u"Żak", day(1, 31), Money::fromDouble(10.5), true},
                {2, u"kowal", day(2, 1), {}, false},
                {3, u"Ćma", {}, Money::fromInteger(3), false},
                {4, u"KOWALSKI", day(12, 31), Money::fromInteger(10), true},
                {5, {}, day(2, 1), Money::fromInteger(-1), {}}});
    return std::make_unique<ado::Recordset>(result.columns, result.rows);
}

// The identifiers of the rows in their order.
QString rowsIn(ado::Recordset &rows) {
    QStringList ids;
    for (qsizetype row = 0; row < rows.rowCount(); ++row) {
        rows.moveTo(row);
        ids += rows.value(0).toString();
    }
    return ids.join(u' ');
}

} // namespace

TEST(Recordset, FiltersAsTheTextSays) {
    // Null fits no comparison of order: KWOTA<=10 leaves out row 2 and OD<#31.12.2024# leaves out
    // row 3. AND binds more tightly than OR: read from left to right, the long condition would
    // lose row 1 and give "2 4" instead of "1 2 4".
    const struct {
        QString filter, rows;
    } cases[] = {
        {u""_s, u"1 2 3 4 5"_s},
        {u"X_I=3"_s, u"3"_s},
        {u"[X_I]<>3"_s, u"1 2 4 5"_s},
        {u"X_I>2.5"_s, u"3 4 5"_s},
        {u"X_I<2.5"_s, u"1 2"_s},
        {u"X_I=2.5"_s, u""_s},
        {u"NAZWA='KOWAL  '"_s, u"2"_s}, // letter case and trailing blanks don't count
        {u"(NAZWA like 'KOW*')"_s, u"2 4"_s},
        {u"nazwa LIKE '*A*'"_s, u"1 2 3 4"_s},
        {u"NAZWA LIKE '*ak'"_s, u"1"_s},
        {u"NAZWA=#Ćma#"_s, u"3"_s},
        {u"NAZWA=Null"_s, u"5"_s},
        {u"NAZWA<>Null"_s, u"1 2 3 4"_s},
        {u"NAZWA<>'x'"_s, u"1 2 3 4"_s}, // null differs from no value
        {u"OD=#01-02-2024#"_s, u"2 5"_s},
        {u"OD>='01-02-2024'"_s, u"2 4 5"_s},
        {u"OD<#31.12.2024#"_s, u"1 2 5"_s},
        {u"OD>='2024-02-01'"_s, u"2 4 5"_s}, // as conditions for the server have it
        {u"OD=20240201"_s, u"2 5"_s},
        {u"KWOTA=10,5"_s, u"1"_s},
        {u"KWOTA<=10"_s, u"3 4 5"_s},
        {u"[Z blankiem]=True"_s, u"1 4"_s},
        {u"[Z blankiem]=0"_s, u"2 3"_s},
        {u"X_I=1 OR X_I=2 AND NAZWA='kowal' or (X_I=4)"_s, u"1 2 4"_s},
        {u"(X_I=1 OR X_I=2) AND (NAZWA='kowal')"_s, u"2"_s},
        {u"X_I=2 AND NAZWA='nobody'"_s, u""_s},
    };
    const auto rows = people();
    for (const auto &[filter, expected] : cases) {
        for (int time = 0; time < 3; ++time) { // the second search of a column makes an index
            rows->setFilter(filter);
            EXPECT_EQ(rowsIn(*rows), expected) << filter.toStdString() << " time " << time;
        }
    }
    for (const QString &wrong : {u"X_I"_s, u"X_I="_s, u"X_I=1 AND"_s, u"(X_I=1"_s, u"X_I=1)"_s, u"NAZWA='a"_s,
                                 u"NOBODY=1"_s, u"X_I=abc"_s, u"X_I ! 1"_s, u"OD='2024-13-01'"_s}) {
        // A condition that can't be read must leave the former filter in force, here the last one
        // of the table above.
        EXPECT_THROW(rows->setFilter(wrong), Exception) << wrong.toStdString();
        EXPECT_EQ(rows->filter(), cases[std::size(cases) - 1].filter);
    }
}

TEST(Recordset, SortsAsTheServerDoes) {
    // In the third case rows 2 and 5 share the date; with KWOTA falling, -1 goes before null,
    // which gives 5 2. In the fourth, null comes first, then false with kowal before Ćma, then
    // true with Żak before KOWALSKI.
    const struct {
        QString sort, rows;
    } cases[] = {
        {u"NAZWA"_s, u"5 3 2 4 1"_s}, // null first; Ć after C, Ż last
        {u"nazwa DESC"_s, u"1 4 2 3 5"_s},
        {u"[OD], KWOTA DESC"_s, u"3 1 5 2 4"_s},
        {u"Z blankiem, NAZWA DESC"_s, u"5 2 3 1 4"_s},
        {u""_s, u"1 2 3 4 5"_s},
    };
    const auto rows = people();
    for (const auto &[sort, expected] : cases) {
        rows->moveTo(2);
        // The bookmark follows the row and not its position: sorting may move the row elsewhere,
        // but it must remain the current one.
        const auto here = rows->bookmark();
        rows->setSort(sort);
        EXPECT_EQ(rows->bookmark(), here) << sort.toStdString();
        EXPECT_EQ(rowsIn(*rows), expected) << sort.toStdString();
    }
    EXPECT_THROW(rows->setSort(u"NAZWA, NOBODY"_s), DatabaseError);
}

TEST(Recordset, FindsTheFirstRowInItsOwnOrder) {
    const auto rows = people();
    rows->setSort(u"X_I DESC"_s);
    // Sorted downwards, the rows stand as 5 4 3 2 1, and those of the first of February are 5 and
    // 2. Without a start the search begins at the top and not at the current row, so each round
    // finds 5 again although the last one ended on 2. A search that fails leaves the current row
    // alone.
    for (int time = 0; time < 3; ++time) {
        ASSERT_TRUE(rows->find(u"OD=#01-02-2024#"_s)) << time;
        EXPECT_EQ(rows->value(0).toInt(), 5);
        ASSERT_TRUE(rows->find(u"OD=#01-02-2024#"_s, rows->row() + 1));
        EXPECT_EQ(rows->value(0).toInt(), 2);
        EXPECT_FALSE(rows->find(u"OD=#01-02-2024#"_s, rows->row() + 1));
        EXPECT_EQ(rows->value(0).toInt(), 2);
    }
}

// A copy looks at the same rows in its own way; its bookmarks are good in the original.
TEST(Recordset, CopiesShareRowsOnly) {
    const auto rows = people();
    rows->setFilter(u"X_I<5"_s);
    rows->moveTo(1);
    const auto copy = rows->clone();
    // The clone doesn't take over the filter, so it sees the fifth row too.
    EXPECT_EQ(copy->rowCount(), 5);
    copy->setSort(u"NAZWA"_s);
    ASSERT_TRUE(copy->find(u"NAZWA='ćMA'"_s));
    EXPECT_EQ(rows->value(0).toInt(), 2);
    ASSERT_TRUE(rows->moveToBookmark(copy->bookmark()));
    EXPECT_EQ(rows->value(0).toInt(), 3);
    // By name the null comes first, which is row 5; the original filters it out, so it refuses the
    // bookmark and stays on row 3.
    copy->moveTo(0);
    EXPECT_FALSE(rows->moveToBookmark(copy->bookmark())) << "filtered out";
    EXPECT_EQ(rows->value(0).toInt(), 3);
}

// Every order that was asked for before stays right while rows come, change and go.
TEST(Recordset, ChangedRowsTakeTheirPlace) {
    const auto rows = people();
    // Asked for only so that an order by name already exists when the rows change; it is checked
    // again near the end.
    rows->setSort(u"NAZWA"_s);
    rows->setSort(u"KWOTA"_s);
    EXPECT_EQ(rowsIn(*rows), u"2 5 3 4 1"_s);
    rows->moveTo(0);
    // Row 2 had no amount and stood first. With 5 it belongs between 3 and 10, at position 2, but
    // it moves there only at update().
    rows->setValue(3, Money::fromInteger(5));
    rows->setValue(1, u"Ala"_s);
    // A value that was set can be read back before update() has stored it.
    EXPECT_EQ(rows->value(1), Variant(u"Ala"_s));
    rows->update();
    EXPECT_EQ(rows->row(), 2) << "the changed row stays the current one";
    EXPECT_EQ(rowsIn(*rows), u"5 3 2 4 1"_s);
    rows->moveTo(0);
    rows->deleteRow();
    // After a deletion the next row in the current order becomes the current one.
    EXPECT_EQ(rows->value(0).toInt(), 3);
    rows->addNew();
    rows->setValue(0, 6);
    rows->setValue(1, u"Baran"_s);
    rows->update();
    EXPECT_EQ(rows->value(0).toInt(), 6);
    // The new row has no amount, so as a null it goes to the front.
    EXPECT_EQ(rowsIn(*rows), u"6 3 2 4 1"_s);
    rows->setSort(u"NAZWA"_s);
    EXPECT_EQ(rowsIn(*rows), u"2 6 3 4 1"_s);
    rows->setSort(u""_s);
    EXPECT_EQ(rowsIn(*rows), u"1 2 3 4 6"_s);
}

// A loop that changes what it filters by must see every row once, walking on or starting anew.
TEST(Recordset, RowLeavesTheFilterWhenItIsLeft) {
    for (const bool startAnew : {false, true}) {
        const auto rows = people();
        rows->setFilter(u"[Z blankiem]=0"_s);
        QStringList seen;
        // The limit of 5 ends the loop if a changed row kept coming back, so that the test fails
        // instead of hanging.
        while (rows->hasRow() && seen.size() < 5) {
            seen += rows->value(0).toString();
            rows->setValue(4, true);
            rows->update();
            // The row no longer fits the filter after update(), yet it must stay current until it
            // is left. If it vanished at once, row 3 would take its place and step(1) would pass
            // over it.
            EXPECT_EQ(rows->value(0).toString(), seen.last());
            if (startAnew)
                rows->moveTo(0);
            else
                rows->step(1);
        }
        EXPECT_EQ(seen.join(u' '), u"2 3"_s);
        EXPECT_EQ(rows->rowCount(), 0);
    }
}

// A row written over and over, as a counter is, must not keep its old values for ever.
TEST(Recordset, OldValuesAreFreed) {
    const auto store = std::make_shared<ado::RowStore>(2);
    ado::Recordset rows({keyColumn(), column(u"NAZWA", ado::Type::VarChar)}, store);
    rows.addNew();
    rows.setValue(1, u"stays"_s);
    rows.update();
    for (int i = 0; i < 3000; ++i)
        rows.updateValue(0, i);
    // Only the test's own pointer is left, so the recordset has let go of the store it was given,
    // and the old values can go with it.
    EXPECT_EQ(store.use_count(), 1) << "a fresh store took its place";
    EXPECT_EQ(rows.value(0).toInt(), 2999);
    EXPECT_EQ(rows.value(1), Variant(u"stays"_s));
}

TEST(Recordset, ASearchByTwoKeysCostsTheSameWhicheverComesFirst) {
    constexpr int count = 5000;
    ado::Recordset rows({column(u"ROK", ado::Type::Int), column(u"OSOBA", ado::Type::Int)});
    // Half of the rows share each year, while each person occurs once; rows stay in the order of
    // adding, so the position equals the person's number.
    for (int person = 0; person < count; ++person) {
        rows.addNew();
        rows.setValue(0, 2023 + person % 2);
        rows.setValue(1, person);
        rows.update();
    }
    // Both conditions take the same arguments, because arg() fills the lowest number first
    // wherever it stands in the text. The clock counts processor time, so waiting for other
    // programs doesn't disturb the comparison.
    const auto timeOfSearches = [&](const QString &condition) {
        const std::clock_t start = std::clock();
        for (int person = 0; person < count; ++person)
            EXPECT_TRUE(rows.find(condition.arg(2023 + person % 2).arg(person)) && rows.row() == person);
        return std::clock() - start;
    };
    // By the year alone each search would look at half of the rows: a hundred times as long.
    EXPECT_LT(timeOfSearches(u"ROK=%1 AND OSOBA=%2"_s), 10 * timeOfSearches(u"OSOBA=%2 AND ROK=%1"_s));
    // Person 1 has the year 2024. A row found by one key must still be checked against the other.
    EXPECT_FALSE(rows.find(u"ROK=2023 AND OSOBA=1"_s));
}
