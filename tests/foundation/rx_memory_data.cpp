/*
 * Exercises TRxMemoryData, a table kept in memory: the order of its rows, the search with Locate,
 * and filters written by GetFilterStr. The fixture defines a text and a number column but leaves
 * the table closed, so that a test can add definitions before Open builds the columns. Rows go in
 * through insert() and come back through names().
 */
#include "foundation/rx_memory_data.h"

#include "foundation/row_matching.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// Moves the current row: the table stands at its end afterwards. With a filter on, the list holds
// just the rows that pass it.
QStringList names(TRxMemoryData &table) {
    QStringList all;
    for (table.First(); !table.Eof(); table.Next())
        all += table.FieldByName(u"NAZWA").AsString();
    return all;
}

// The new row stays current after Post, which lets a test go on with Edit or read its fields.
void insert(TRxMemoryData &table, const QString &name, int amount = 0) {
    table.Insert();
    table.FieldByName(u"NAZWA").SetAsString(name);
    table.FieldByName(u"ILE").SetAsInteger(amount);
    table.Post();
}

class MemoryTable : public testing::Test {
protected:
    MemoryTable() {
        table.FieldDefs.Add(u"NAZWA"_s, TFieldType::String, 20);
        table.FieldDefs.Add(u"ILE"_s, TFieldType::Integer);
    }

    TRxMemoryData table;
};

} // namespace

TEST_F(MemoryTable, KeepsTheOrderOfItsPositions) {
    table.FieldDefs.Add(u"X_Pos"_s, TFieldType::Integer);
    table.Open();
    EXPECT_TRUE(table.Sequenced);
    insert(table, u"c"_s);
    table.Edit();
    table.FieldByName(u"X_Pos").SetAsInteger(10);
    table.Post();
    insert(table, u"b"_s);
    // The position comes from the neighboring row, 10 - 1 = 9, and not from the number of rows,
    // which is why the first row was moved to 10.
    EXPECT_EQ(table.FieldByName(u"X_Pos").AsInteger(), 9);
    insert(table, u"a"_s);
    EXPECT_EQ(names(table), (QStringList{u"a"_s, u"b"_s, u"c"_s}));

    table.SequenceMode = false;
    insert(table, u"x"_s);
    // With SequenceMode off the neighbors' 9 and 10 no longer count; the expected 3 equals the
    // number of rows held before.
    EXPECT_EQ(table.FieldByName(u"X_Pos").AsInteger(), 3);

    table.EmptyTable();
    EXPECT_EQ(table.RecordCount(), 0);
    // Emptying leaves the table open, so a row can be added at once.
    insert(table, u"a"_s);
    table.Open();
    EXPECT_EQ(table.RecordCount(), 0) << "every open starts anew";
}

TEST_F(MemoryTable, LocatesRows) {
    // Neither a closed table nor an empty one makes Locate throw.
    EXPECT_FALSE(table.Locate(u"ILE"_s, 1));
    table.Open();
    EXPECT_FALSE(table.Locate(u"ILE"_s, 1));
    // The list needs its type spelled out, because nested braces give the loop nothing to deduce
    // from. The amounts are all different, so ILE tells exactly which row was found.
    for (const auto &[name, amount] : std::initializer_list<std::pair<QString, int>>{{u"Żółw"_s, 3},
                                                                                     {u"Kot"_s, 2},
                                                                                     {u"kotek"_s, 1},
                                                                                     {u"O'Neil #1"_s, 4},
                                                                                     {u"Kot"_s, 5},
                                                                                     {u"KOT"_s, 6}})
        insert(table, name, amount);

    struct Case {
        QString fields;
        Variant values;
        TLocateOptions options;
        int amount; // 0: not found
    };
    const TLocateOptions anyCase{.CaseInsensitive = true}, begins{.PartialKey = true};
    const TLocateOptions anyCaseBegins{.CaseInsensitive = true, .PartialKey = true};
    // Values are converted for the comparison: the text "4" and the number 2.0 find integers,
    // while "x" finds nothing and raises no error. Two fields need an array of two values; a
    // single value finds nothing, and neither does an unknown column.
    const Case cases[] = {
        {u"ILE"_s, 3, {}, 3},
        {u"ILE"_s, u"4"_s, {}, 4},
        {u"ILE"_s, 2.0, {}, 2},
        {u"ILE"_s, u"x"_s, {}, 0},
        {u"NAZWA"_s, u"kot"_s, {}, 0},
        {u"NAZWA"_s, u"KOT"_s, {}, 6}, // behind others that differ in letter case only
        {u"NAZWA"_s, u"żÓŁW"_s, anyCase, 3},
        {u"NAZWA"_s, u"kote"_s, begins, 1},
        {u"NAZWA"_s, u"żół"_s, anyCaseBegins, 3},
        {u"NAZWA"_s, u"KOTE"_s, anyCaseBegins, 1},
        {u"NAZWA"_s, u"O'Neil #1"_s, {}, 4},
        {u"NAZWA;ILE"_s, Variant::Array{u"Kot"_s, 5}, {}, 5},
        {u"NAZWA;ILE"_s, Variant::Array{u"Kot"_s, 3}, {}, 0},
        {u"NAZWA;ILE"_s, u"Kot"_s, {}, 0},
        {u"BRAK"_s, 1, {}, 0},
    };
    int scrolls = 0;
    for (const Case &c : cases) {
        table.First();
        // Remembered because a failed search must leave the current row where it was.
        const int before = table.FieldByName(u"ILE").AsInteger();
        // Set only after First(), whose own move would otherwise reach the handler.
        table.AfterScroll = [&](TDataSet &) { ++scrolls; };
        scrolls = 0;
        EXPECT_EQ(table.Locate(c.fields, c.values, c.options), c.amount != 0) << c.fields.toStdString();
        EXPECT_EQ(table.FieldByName(u"ILE").AsInteger(), c.amount ? c.amount : before)
            << c.fields.toStdString();
        // A hit is announced exactly once, even if the row was current already, and a miss not at
        // all.
        EXPECT_EQ(scrolls, c.amount ? 1 : 0);
        table.AfterScroll = {};
    }

    // A row that matches already stays, and still tells its followers.
    EXPECT_TRUE(table.Locate(u"ILE"_s, 5));
    table.AfterScroll = [&](TDataSet &) { ++scrolls; };
    scrolls = 0;
    // Another "Kot" has the amount 2, so staying at 5 shows that the current row is tried before a
    // search from the top.
    EXPECT_TRUE(table.Locate(u"NAZWA"_s, u"Kot"_s));
    EXPECT_EQ(table.FieldByName(u"ILE").AsInteger(), 5);
    EXPECT_EQ(scrolls, 1);
}

// Does without the fixture, because the columns here come from AddField and not from FieldDefs.
TEST(MemoryTableOfFields, FindsNothingInFieldsWithoutAColumn) {
    TRxMemoryData table;
    table.AddField(TFieldType::Integer, u"ILE"_s);
    table.AddField(TFieldType::Integer, u"RAZEM"_s).FieldKind = TFieldKind::Calculated;
    table.Open();
    table.Append();
    table.FieldByName(u"ILE").SetAsInteger(1);
    table.Post();
    // A calculated field has no stored value to compare, so the answer is false and not an error.
    EXPECT_FALSE(table.Locate(u"RAZEM"_s, 5));
}

TEST_F(MemoryTable, AValueAsAFilterFindsItsRows) {
    table.FieldDefs.Add(u"Data od"_s, TFieldType::Date);
    table.Open();
    for (const QString &name : {u"KOWAL"_s, u"O'NEIL"_s, u"KOWALIK"_s})
        insert(table, name, int(name.size()));
    // The row inserted last is still current, so only KOWALIK gets a date; the other two keep Null
    // and answer the filter for it.
    table.Edit();
    table.FieldByName(u"Data od").SetAsDateTime(encodeDate(2024, 3, 1));
    table.Post();
    const struct {
        QStringView field;
        Variant value;
        // Asks for a match at the beginning, which turns a text into "like" with a star. A number
        // is still compared with "=", and so is an empty text. An apostrophe in the value changes
        // the quotes to "#", and a field name with a space gets brackets.
        bool partial;
        QString text;
        QStringList found;
    } cases[] = {
        {u"NAZWA", u"KOW"_s, true, u"(NAZWA like 'KOW*')"_s, {u"KOWAL"_s, u"KOWALIK"_s}},
        {u"NAZWA", u"KOWAL"_s, false, u"(NAZWA='KOWAL')"_s, {u"KOWAL"_s}},
        {u"NAZWA", u"O'N"_s, true, u"(NAZWA like #O'N*#)"_s, {u"O'NEIL"_s}},
        {u"NAZWA", u""_s, true, u"(NAZWA='')"_s, {}},
        {u"ILE", 5, true, u"(ILE=5)"_s, {u"KOWAL"_s}},
        {u"Data od", {}, false, u"([Data od]=Null)"_s, {u"KOWAL"_s, u"O'NEIL"_s}},
        {u"Data od",
         Variant::dateTime(encodeDate(2024, 3, 1)),
         false,
         u"([Data od]=#01.03.2024#)"_s,
         {u"KOWALIK"_s}},
    };
    for (const auto &[field, value, partial, text, found] : cases) {
        const QString filter = GetFilterStr(table.FieldByName(field), value, partial);
        EXPECT_EQ(filter, text);
        table.SetFilter(filter);
        table.SetFiltered(true);
        EXPECT_EQ(names(table), found) << filter.toStdString();
        // Switched off so that the next case starts from all rows.
        table.SetFiltered(false);
    }
}
