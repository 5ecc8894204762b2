/*
 * Pins down the order in which a master table, its data source and a detail table raise their
 * events, with a fake server supplying the rows. Handlers on both tables and on the source fill
 * one shared log; a test runs an operation through during() and compares the log with the expected
 * text. Capital F marks the master's events, small a the detail's. Further tests check which rows
 * the detail shows, how disabled controls hold back notices, and what remains when a handler
 * throws, cancels or posts more rows.
 */
#include "platform/ado/ado_query.h"
#include "support/fake_session.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// A firm table and, following it, the accounts of the current firm. Every event of both is written down.
struct MasterAndDetail : testing::Test {
    FakeConnection connection;
    TADOQuery firms, accounts;
    TDataSource firmSource;
    QStringList log;

    MasterAndDetail() {
        connection.server->answers[u"SELECT * FROM FIRM"_s] = [](auto) {
            return std::vector{rowsOf({keyColumn(), column(u"NAZWA", ado::Type::VarChar, 20)},
                                      {{1, u"Alfa"}, {2, u"Beta"}, {3, u"Gama"}})};
        };
        // The firm's number doubles as the number of its accounts, so a row count tells which firm
        // was asked for: firm 3 yields the keys 30, 31 and 32. A value that converts to 0 yields
        // no rows.
        connection.server->answers[u"SELECT * FROM ACC"_s] = [](std::span<ado::Parameter> values) {
            std::vector<Variant::Array> rows;
            for (int i = 0; i < values[0].value.toInt(); ++i) // firm 2 has two accounts
                rows.push_back({values[0].value.toInt() * 10 + i, values[0].value});
            return std::vector{rowsOf({keyColumn(), column(u"X_IFIRMA", ado::Type::Int)}, rows)};
        };
        connection.server->otherwise = {rowsAffected(1)};
        firms.SetConnection(&connection);
        firms.SetSQL(u"SELECT * FROM FIRM"_s);
        accounts.SetConnection(&connection);
        // The parameter is called X_I like the key field of firms; that is how the current firm's
        // number gets into this query through firmSource.
        accounts.SetSQL(u"SELECT * FROM ACC WHERE X_IFIRMA=:X_I"_s);
        firmSource.SetDataSet(&firms);
        accounts.SetDataSource(&firmSource);
        record(firms, u"F"_s);
        record(accounts, u"a"_s);
        // States are logged as numbers: in the expected texts 0 is closed, 1 browsing, 2 editing
        // and 3 inserting.
        firmSource.OnStateChange = [this](TDataSource &source) {
            log += u"state%1"_s.arg(int(source.State()));
        };
        // A null field stands for the row as a whole; a field is passed when a single value was
        // assigned, which gives data(NAZWA).
        firmSource.OnDataChange = [this](TDataSource &, TField *field) {
            log += field ? u"data("_s + field->FieldName + u')' : u"data"_s;
        };
    }

    // Puts a logging handler into each listed event. A test that assigns its own handler to one of
    // them thereby takes that event out of the log.
    void record(TDataSet &table, const QString &name) {
        const std::pair<TDataSetNotifyEvent *, QString> events[] = {
            {&table.BeforeOpen, u"BeforeOpen"_s},     {&table.AfterOpen, u"AfterOpen"_s},
            {&table.BeforeClose, u"BeforeClose"_s},   {&table.AfterClose, u"AfterClose"_s},
            {&table.BeforeInsert, u"BeforeInsert"_s}, {&table.AfterInsert, u"AfterInsert"_s},
            {&table.BeforeEdit, u"BeforeEdit"_s},     {&table.AfterEdit, u"AfterEdit"_s},
            {&table.BeforePost, u"BeforePost"_s},     {&table.AfterPost, u"AfterPost"_s},
            {&table.BeforeCancel, u"BeforeCancel"_s}, {&table.AfterCancel, u"AfterCancel"_s},
            {&table.BeforeDelete, u"BeforeDelete"_s}, {&table.AfterDelete, u"AfterDelete"_s},
            {&table.BeforeScroll, u"BeforeScroll"_s}, {&table.AfterScroll, u"AfterScroll"_s},
            {&table.OnNewRecord, u"OnNewRecord"_s},   {&table.BeforeRefresh, u"BeforeRefresh"_s},
            {&table.AfterRefresh, u"AfterRefresh"_s},
        };
        for (const auto &[event, text] : events)
            *event = [this, entry = name + u'.' + text](TDataSet &) { log += entry; };
    }

    // Clears the log first, so the result holds the events of this one operation, or an empty text
    // if there were none. An exception from the operation passes through to the caller.
    QString during(const std::function<void()> &operation) {
        log.clear();
        operation();
        return log.join(u' ');
    }
};

// What the detail logs when it reads the rows for another master row: it scrolls, but has no Open
// or Close event.
const QString detailRead = u"a.BeforeScroll a.AfterScroll"_s;

} // namespace

// The steps run on one fixture, each from the row and state the step before it left, so moving or
// dropping one can change what later ones log. The insert starts on firm 2, the delete then makes
// firm 3 current, and First returns to firm 1.
TEST_F(MasterAndDetail, EveryOperationHasItsOrder) {
    const auto setName = [this] { firms.FieldByName(u"NAZWA").SetAsString(u"Delta"_s); };
    const struct {
        const char *name;
        std::function<void()> operation;
        QString events;
    } steps[] = {
        {"open master", [this] { firms.Open(); }, u"F.BeforeOpen state1 data F.AfterOpen F.AfterScroll"_s},
        {"open detail", [this] { accounts.Open(); }, u"a.BeforeOpen a.AfterOpen a.AfterScroll"_s},
        {"next", [this] { firms.Next(); }, u"F.BeforeScroll "_s + detailRead + u" data F.AfterScroll"_s},
        {"edit", [this] { firms.Edit(); }, u"F.BeforeEdit state2 data F.AfterEdit"_s},
        {"assign", setName, u"data(NAZWA)"_s},
        {"post", [this] { firms.Post(); }, u"F.BeforePost state1 data F.AfterPost"_s},
        {"leave a row unchanged",
         [this] {
             // Nothing is assigned after Edit, so Prior cancels the edit instead of posting it,
             // then moves from firm 2 to firm 1.
             firms.Edit();
             firms.Prior();
         },
         u"F.BeforeEdit state2 data F.AfterEdit F.BeforeCancel state1 data F.AfterCancel F.BeforeScroll "_s +
             detailRead + u" data F.AfterScroll"_s},
        {"leave a changed row",
         [&] {
             // Here the assignment marks the row as changed, so Next posts it before scrolling to
             // firm 2.
             firms.Edit();
             setName();
             firms.Next();
         },
         u"F.BeforeEdit state2 data F.AfterEdit data(NAZWA) F.BeforePost state1 data F.AfterPost F.BeforeScroll "_s +
             detailRead + u" data F.AfterScroll"_s},
        {"insert", [this] { firms.Insert(); },
         u"F.BeforeInsert F.BeforeScroll state3 F.OnNewRecord "_s + detailRead +
             u" data F.AfterInsert F.AfterScroll"_s},
        {"leave it untouched", [this] { firms.CheckBrowseMode(); },
         u"F.BeforeCancel F.BeforeScroll state1 "_s + detailRead + u" data F.AfterCancel F.AfterScroll"_s},
        {"delete", [this] { firms.Delete(); },
         u"F.BeforeDelete F.BeforeScroll "_s + detailRead + u" data F.AfterDelete F.AfterScroll"_s},
        {"edit a detail", [this] { accounts.Edit(); }, u"a.BeforeEdit a.AfterEdit"_s},
        {"move the master away from it", [this] { firms.First(); },
         u"a.BeforeCancel a.AfterCancel F.BeforeScroll "_s + detailRead + u" data F.AfterScroll"_s},
        {"requery", [this] { firms.Requery(); },
         u"F.BeforeScroll "_s + detailRead + u" data F.AfterScroll"_s},
        {"refresh", [this] { firms.Refresh(); },
         u"F.BeforeRefresh "_s + detailRead + u" data F.AfterRefresh"_s},
        {"close", [this] { firms.Close(); }, u"F.BeforeClose state0 F.AfterClose"_s},
    };
    for (const auto &step : steps)
        EXPECT_EQ(during(step.operation), step.events) << step.name;
    EXPECT_TRUE(accounts.Active());
}

TEST_F(MasterAndDetail, DetailShowsTheRowsOfTheMastersRow) {
    firms.Open();
    accounts.Open();
    EXPECT_EQ(accounts.RecordCount(), 1);
    firms.Last();
    EXPECT_EQ(accounts.RecordCount(), 3);
    // The new firm has no number yet, so the detail is empty until Cancel brings firm 3 back.
    firms.Insert();
    EXPECT_EQ(accounts.RecordCount(), 0);
    firms.Cancel();
    EXPECT_EQ(accounts.RecordCount(), 3);

    // Editing the master leaves the detail where it stands.
    accounts.Last();
    firms.Edit();
    firms.FieldByName(u"NAZWA").SetAsString(u"Delta"_s);
    firms.Post();
    EXPECT_EQ(accounts.RecNo(), 3);
}

TEST_F(MasterAndDetail, DisabledControlsAreToldOnceAtTheEnd) {
    firms.Open();
    accounts.Open();
    // DisableControls calls are counted. This outer one keeps the source and the detail silent
    // even after the inner pair inside during() is balanced.
    firms.DisableControls();
    EXPECT_EQ(during([this] {
                  firms.DisableControls();
                  firms.Next();
                  firms.Next();
                  firms.EnableControls();
              }),
              u"F.BeforeScroll F.AfterScroll F.BeforeScroll F.AfterScroll"_s);
    // The last matching call brings one detail read and one data notice for both moves together.
    // The three accounts show that the read was for firm 3, where the moves ended, not for firm 2
    // on the way.
    EXPECT_EQ(during([this] { firms.EnableControls(); }), detailRead + u" data"_s);
    EXPECT_EQ(accounts.RecordCount(), 3);
    EXPECT_EQ(during([this] { firms.EnableControls(); }), u""_s);
}

// A rule that adds a further row after each post, as splitting a document over several rows does.
TEST_F(MasterAndDetail, RowsCanBePostedInsideTheAfterPostEvent) {
    firms.Open();
    // Counts the nested posts down. The first handler call inserts key 101, whose own Post calls
    // the handler again and inserts key 100; the third call finds 0 and returns. Three firms
    // become five, with 100 the current row.
    int further = 2;
    firms.AfterPost = [&](TDataSet &table) {
        if (further-- == 0)
            return;
        table.Insert();
        table.FieldByName(u"X_I").SetAsInteger(100 + further);
        table.Post();
        EXPECT_EQ(table.State(), TDataSetState::Browse);
    };
    firms.Edit();
    firms.FieldByName(u"NAZWA").SetAsString(u"Delta"_s);
    firms.Post();
    EXPECT_EQ(firms.RecordCount(), 5);
    EXPECT_EQ(firms.FieldByName(u"X_I").AsInteger(), 100);
}

TEST_F(MasterAndDetail, HandlersStopWhatTheyPrecede) {
    firms.Open();
    firms.Next();
    const auto refuse = [](TDataSet &) { throw AbortException(); };

    firms.BeforeEdit = refuse;
    EXPECT_THROW(firms.Edit(), AbortException);
    EXPECT_EQ(firms.State(), TDataSetState::Browse);

    // OnNewRecord is raised when the state is already Insert, so the refusal has to undo the
    // insert: the table must be browsing firm 2 again.
    firms.OnNewRecord = refuse;
    EXPECT_THROW(firms.Insert(), AbortException);
    EXPECT_EQ(firms.State(), TDataSetState::Browse);
    EXPECT_EQ(firms.FieldByName(u"X_I").AsInteger(), 2);

    firms.BeforeDelete = refuse;
    EXPECT_THROW(firms.Delete(), AbortException);
    EXPECT_EQ(firms.RecordCount(), 3);

    firms.BeforeEdit = nullptr;
    firms.Edit();
    firms.FieldByName(u"NAZWA").SetAsString(u"Delta"_s);
    firms.BeforePost = refuse;
    // Next must post the changed row before it can move. As the post is refused, the row stays in
    // Edit and keeps the typed text.
    EXPECT_THROW(firms.Next(), AbortException);
    EXPECT_EQ(firms.State(), TDataSetState::Edit);
    EXPECT_EQ(firms.FieldByName(u"NAZWA").AsString(), u"Delta"_s);
    // A handler may also end the edit itself. Post then stops quietly, with neither an exception
    // nor AfterPost, and the old name is back.
    firms.BeforePost = [](TDataSet &table) { table.Cancel(); };
    EXPECT_EQ(during([this] { firms.Post(); }), u"F.BeforeCancel state1 data F.AfterCancel"_s);
    EXPECT_EQ(firms.FieldByName(u"NAZWA").AsString(), u"Beta"_s);

    firms.BeforeClose = refuse;
    EXPECT_THROW(firms.Close(), AbortException);
    EXPECT_TRUE(firms.Active());
}
