/*
 * Checks moving, finding, filtering, sorting and deleting in an in-memory table, and ends with the
 * lifetime of data modules. The fixture posts six rows, returns to the first and only then starts
 * to count scrolls; tests reset the counter just before the operation they measure. Because walk()
 * moves through the visible rows in their current order, filters and sorts can be compared as a
 * short text of identifiers. Closing such a table loses its rows, so tests that reopen it have to
 * add rows again.
 */
#include "platform/ado/ado_query.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// A table in memory: identifiers 1 to 6, names that repeat, a mark on every second row.
struct Rows : testing::Test {
    TADODataSet table;
    // These references are initialised through table, so table must stay declared above them, and
    // they are valid only as long as it keeps the fields.
    TField &id = table.AddField(TFieldType::Integer, u"X_I"_s),
           &name = table.AddField(TFieldType::String, u"NAZWA"_s, 20),
           &marked = table.AddField(TFieldType::Boolean, u"ZAZN"_s);
    int scrolls = 0;

    Rows() {
        table.Open();
        for (const char16_t *text : {u"Kowal", u"kowal", u"Kowalski", u"Łoś", u"łoś", u"Żak"}) {
            table.Append();
            // A row being added isn't counted yet, so one is added to the count: the first row
            // gets 1, the last 6. Even identifiers are then marked.
            id.SetAsInteger(table.RecordCount() + 1);
            name.SetAsString(QString::fromUtf16(text));
            marked.SetAsBoolean(id.AsInteger() % 2 == 0);
            table.Post();
        }
        table.First();
        table.AfterScroll = [this](TDataSet &) { ++scrolls; };
    }

    // Leaves the table at its end, so a test that needs a certain row must move there afterwards.
    QString walk() {
        QStringList ids;
        for (table.First(); !table.Eof(); table.Next())
            ids += id.AsString();
        return ids.join(u' ');
    }
};

} // namespace

TEST_F(Rows, EndsAreKnown) {
    EXPECT_TRUE(table.Bof() && !table.Eof());
    // MoveBy returns the rows actually passed. From row 1 it reaches row 5; the next call asks for
    // 4 more but finds one, stops on row 6 and sets Eof.
    EXPECT_EQ(table.MoveBy(4), 4);
    EXPECT_EQ(table.MoveBy(4), 1);
    EXPECT_TRUE(!table.Bof() && table.Eof());
    EXPECT_EQ(table.RecNo(), 6);
    scrolls = 0;
    table.Next();
    EXPECT_EQ(scrolls, 0) << "nothing follows the end";
    table.SetRecNo(2);
    EXPECT_TRUE(!table.Bof() && !table.Eof());
    table.Insert();
    EXPECT_EQ(table.RecNo(), -1);
    table.Cancel();
    EXPECT_EQ(table.RecNo(), 2);

    while (!table.IsEmpty()) // the row after the deleted one, at the end the one before
        table.Delete();
    EXPECT_TRUE(table.Bof() && table.Eof());
    EXPECT_EQ(table.RecNo(), -1);
    EXPECT_TRUE(id.IsNull());
    EXPECT_THROW(table.Delete(), DatabaseError);
    // With no row to edit, Edit starts a new one instead. Once that row is posted, neither end is
    // reported, though it is the only row.
    table.Edit();
    EXPECT_EQ(table.State(), TDataSetState::Insert);
    id.SetAsInteger(1);
    table.Post();
    EXPECT_TRUE(!table.Bof() && !table.Eof());
}

TEST_F(Rows, ClosedTableHasNone) {
    // Leaves the first row, so that Bof after Close can't be a remnant of the start.
    table.Next();
    table.Close();
    EXPECT_TRUE(table.IsEmpty() && table.Bof() && table.Eof());
}

TEST_F(Rows, BookmarkFindsItsRowOrNone) {
    table.SetRecNo(2);
    const TBookmark second = table.Bookmark();
    // Reversing the order moves row 2 to the fifth place, so the bookmark must follow the row and
    // not its position.
    table.SetSort(u"X_I DESC"_s);
    table.First();
    scrolls = 0;
    EXPECT_TRUE(table.GotoBookmark(second));
    EXPECT_EQ(id.AsInteger(), 2);
    EXPECT_EQ(scrolls, 1);
    table.Delete();
    EXPECT_FALSE(table.GotoBookmark(second));

    const TBookmark first = table.Bookmark();
    // Reopening starts with no rows, and the row added next takes the place the bookmark
    // remembers. It must still not count as the same row.
    table.Close();
    table.Open();
    table.Append();
    table.Post();
    EXPECT_FALSE(table.GotoBookmark(first)) << "another row has its place now";
    EXPECT_FALSE(table.GotoBookmark({}));
}

TEST_F(Rows, HandlerMayCloseItsTable) {
    using Table = TADODataSet;
    const std::pair<TDataSetNotifyEvent TDataSet::*, void (TDataSet::*)()> cases[] = {
        {&Table::BeforeScroll, &Table::First},  {&Table::BeforeScroll, &Table::Last},
        {&Table::BeforeInsert, &Table::Insert}, {&Table::BeforeEdit, &Table::Edit},
        {&Table::BeforeDelete, &Table::Delete}, {&Table::BeforeRefresh, &Table::Refresh},
    };
    for (const auto &[event, operation] : cases) {
        table.Open();
        // After the first case the reopened table is empty, and there Delete would fail for
        // another reason and Edit would turn into an insert. A row is therefore added for each
        // case.
        table.Append();
        table.Post();
        // The operation must notice that its table was closed under it and throw, not go on with a
        // row that is gone.
        table.*event = [](TDataSet &closing) { closing.Close(); };
        EXPECT_THROW((table.*operation)(), DatabaseError);
        // Taken away again, or the Append of the next case could set it off and close the table
        // too early.
        table.*event = {};
    }
}

TEST_F(Rows, AreFoundByTheirValues) {
    const TLocateOptions exact, anyCase{.CaseInsensitive = true}, partial{.PartialKey = true},
        both{.CaseInsensitive = true, .PartialKey = true};
    // Whole texts must match unless PartialKey is set: "kowal" finds row 2 exactly but row 1 in
    // any case, and "KOWALS" with both options skips the shorter names and finds row 3. With
    // several fields all must match, so "ŁOŚ" with false passes over the marked row 4 to row 5.
    const struct {
        QString fields;
        Variant values;
        TLocateOptions options;
        int found; // 0: none
    } cases[] = {
        {u"X_I"_s, 5, exact, 5},
        {u"X_I"_s, u"5"_s, exact, 5},
        {u"X_I"_s, 7, exact, 0},
        {u"NAZWA"_s, u"kowal"_s, exact, 2},
        {u"NAZWA"_s, u"kowal"_s, anyCase, 1},
        {u"NAZWA"_s, u"KOWALS"_s, both, 3},
        {u"NAZWA"_s, u"Kowals"_s, partial, 3},
        {u"NAZWA"_s, u"KOWALS"_s, partial, 0},
        {u"NAZWA;ZAZN"_s, Variant::Array{u"ŁOŚ"_s, false}, anyCase, 5},
        {u"ZAZN;NAZWA"_s, Variant::Array{true, u"k"_s}, partial, 2},
    };
    for (const auto &[fields, values, options, found] : cases) {
        // Starting on the last row shows that the search covers the rows before it, and that a
        // failed search stays on row 6 without scrolling.
        table.Last();
        scrolls = 0;
        EXPECT_EQ(table.Locate(fields, values, options), found > 0) << fields.toStdString();
        EXPECT_EQ(id.AsInteger(), found > 0 ? found : 6);
        EXPECT_EQ(scrolls, found > 0);
    }
    EXPECT_THROW(table.Locate(u"NOBODY"_s, 1), DatabaseError);
    // Two fields need two values, so a single value is refused.
    EXPECT_THROW(table.Locate(u"X_I;NAZWA"_s, 1), DatabaseError);
}

TEST_F(Rows, FilterTextAndHandlerWorkTogether) {
    EXPECT_EQ(walk(), u"1 2 3 4 5 6"_s);
    table.SetFilter(u"NAZWA<>'kowal'"_s);
    EXPECT_EQ(walk(), u"1 2 3 4 5 6"_s) << "not switched on";
    table.SetFiltered(true);
    EXPECT_EQ(walk(), u"3 4 5 6"_s);
    // A filter that can't be used is refused, and the former one stays in force.
    EXPECT_THROW(table.SetFilter(u"wrong"_s), DatabaseError);
    EXPECT_EQ(table.Filter(), u"NAZWA<>'kowal'"_s);

    // A row must pass both the text and the handler: the text leaves 3 4 5 6, of which 4 and 6 are
    // marked.
    table.OnFilterRecord = [this](TDataSet &, bool &accept) { accept = marked.AsBoolean(); };
    EXPECT_EQ(walk(), u"4 6"_s);
    EXPECT_EQ(table.RecordCount(), 4) << "the handler isn't asked for the count";
    // walk() ended on row 6, and row 4 is the only visible one before it, so the move covers one
    // row of the five asked for.
    EXPECT_EQ(table.MoveBy(-5), -1);
    EXPECT_EQ(id.AsInteger(), 4);
    EXPECT_FALSE(table.Locate(u"X_I"_s, 5));
    EXPECT_EQ(table.Lookup(u"X_I"_s, 1, u"NAZWA"_s), Variant(u"Kowal"_s)) << "a lookup sees all rows";

    table.OnFilterRecord = [](TDataSet &, bool &accept) { accept = false; };
    table.First();
    EXPECT_TRUE(table.IsEmpty() && table.Bof() && table.Eof() && id.IsNull());
    table.SetFiltered(false);
    EXPECT_EQ(walk(), u"1 2 3 4 5 6"_s);
}

TEST_F(Rows, AreReadBesideTheCurrentOne) {
    // The field can be added only while the table is closed. Closing also drops the six rows,
    // which is why four new ones follow, out of order on purpose of the sort below.
    TField &twice = [this]() -> TField & {
        table.Close();
        TField &field = table.AddField(TFieldType::Integer, u"DWA"_s);
        field.FieldKind = TFieldKind::Calculated;
        return field;
    }();
    table.OnCalcFields = [&](TDataSet &) { twice.SetAsInteger(id.AsInteger() * 2); };
    table.Open();
    for (const int number : {3, 1, 2, 4}) {
        table.Append();
        id.SetAsInteger(number);
        table.Post();
    }
    table.Recordset()->setSort(u"X_I"_s);
    table.OnFilterRecord = [this](TDataSet &, bool &accept) { accept = id.AsInteger() != 2; };
    table.SetFiltered(true);
    // Record numbers still count the row hidden by the handler, so 3 is the row with identifier 3.
    table.SetRecNo(3);
    table.Edit();
    id.SetAsInteger(9);
    // Collects row numbers with their calculated values, starting at the given row. The callback
    // returns false to stop, and the row it was called for is already included, so at most 2 gives
    // two rows.
    const auto read = [&](int from, int direction, qsizetype most) {
        QStringList rows;
        table.LookAlong(from, direction, [&](int number) {
            rows += u"%1:%2"_s.arg(number).arg(twice.AsInteger());
            return rows.size() < most;
        });
        return rows.join(u' ');
    };
    scrolls = 0;
    // Row 3 gives 6 from its stored identifier, not 18 from the 9 typed into it. The field returns
    // 18 again once the reading is over, so the edited row has been put back.
    EXPECT_EQ(read(1, 1, 9), u"1:2 3:6 4:8"_s) << "as stored";
    EXPECT_EQ(read(3, -1, 2), u"3:6 1:2"_s);
    EXPECT_EQ(twice.AsInteger(), 18) << "of the row being edited";
    EXPECT_EQ(table.State(), TDataSetState::Edit);
    EXPECT_EQ(scrolls, 0);
}

TEST_F(Rows, OrderKeepsTheCurrentRow) {
    table.Next();
    table.SetSort(u"NAZWA DESC, X_I"_s);
    EXPECT_EQ(id.AsInteger(), 2);
    // Names are ordered without regard to case, so 4 and 5 tie, as do 1 and 2, and X_I decides
    // between them in rising order.
    EXPECT_EQ(walk(), u"6 4 5 3 1 2"_s);
    table.Requery();
    EXPECT_EQ(table.RecordCount(), 6) << "rows in memory can't be read again";
    table.Close();
    EXPECT_EQ(table.Sort(), u""_s);
    table.Open();
    EXPECT_TRUE(table.IsEmpty()) << "a table in memory begins anew";
}

// A single value written without editing the row, while the row may even be edited.
TEST_F(Rows, SingleValueIsWrittenApart) {
    table.Edit();
    name.SetAsString(u"changed"_s);
    // Row 1 isn't marked at first. The mark is written past the edit in progress, so Cancel takes
    // back the changed name but not the mark.
    table.SetStateFieldValue(TDataSetState::NewValue, marked, true);
    EXPECT_TRUE(marked.AsBoolean());
    EXPECT_EQ(table.State(), TDataSetState::Edit);
    table.Cancel();
    EXPECT_TRUE(marked.AsBoolean());
    EXPECT_EQ(name.AsString(), u"Kowal"_s);
}

TEST(DataModules, StandInOrderUntilTheyGo) {
    // Other modules may already exist, so positions are counted from here.
    const size_t before = TDataModule::all().size();
    auto first = std::make_unique<TDataModule>();
    TDataModule second;
    ASSERT_EQ(TDataModule::all().size(), before + 2);
    EXPECT_EQ(TDataModule::all()[before], first.get());

    auto *table = new TADOQuery(first.get());
    table->Name = u"FirmT"_s;
    auto *source = new TDataSource(first.get());
    source->SetDataSet(table);
    TADOQuery detail;
    // Belongs to no module and outlives the source it is tied to, so it must be told when that
    // source goes.
    detail.SetDataSource(source);
    ComponentPointer<TDataSet> pointer = table;
    table->AddField(TFieldType::Integer, u"X_I"_s);
    table->Open();
    int closings = 0;
    table->BeforeClose = [&](TDataSet &) { ++closings; };
    EXPECT_EQ(first->FindComponent(u"firmt"), table);
    EXPECT_EQ(first->Components(1), source);
    // Destroys the table and the source with their module. The pointer and the detail's link
    // become null, and the second module moves up into the freed place.
    first.reset();
    EXPECT_EQ(closings, 0) << "the module's handlers are gone already";
    EXPECT_EQ(pointer.get(), nullptr);
    EXPECT_EQ(detail.DataSource(), nullptr);
    EXPECT_EQ(TDataModule::all()[before], &second);
}
