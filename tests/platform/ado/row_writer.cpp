/*
 * Checks which statements a query sends when its rows are edited, added or deleted, and what it
 * shows afterwards. With the fake server, open() prepares one row, written() makes a change and
 * returns the text of the statements, with the parameters in braces at the end. The calls within a
 * test build on each other: the values written by one are the old values that the next puts into
 * its WHERE. The last three tests do the same against a real server, where defaults, computed
 * columns and changes by other users have a real effect.
 */
#include "platform/ado/ado_query.h"
#include "support/fake_session.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

// One row of the table T over a fake server.
struct WrittenRow : testing::Test {
    FakeConnection connection;
    TADOQuery query;

    void open(ado::Columns columns, const Variant::Array &row) {
        query.Close();
        // Whatever has no answer of its own reports one affected row, so a write looks as if it
        // had found its row.
        connection.server->otherwise = {rowsAffected(1)};
        connection.server->answers[u"SELECT * FROM T"_s] = [=](auto) {
            return std::vector{rowsOf(columns, {row})};
        };
        query.SetConnection(&connection);
        query.SetSQL(u"SELECT * FROM T"_s);
        query.CommandTimeout = 60;
        query.Open();
        // Drops what opening has sent, so that only the writes are compared.
        connection.server->statements.clear();
    }

    // What reached the server when the fields got these values.
    QString written(const std::vector<std::pair<const char16_t *, Variant>> &values, bool insert = false) {
        connection.server->statements.clear();
        insert ? query.Insert() : query.Edit();
        for (const auto &[field, value] : values)
            query.FieldByName(field).SetValue(value);
        query.Post();
        return connection.server->statements.join(u'\n');
    }
};

// A column without an origin, as a server describes a computed one; it can't be written.
ado::Column expression(const char16_t *name, ado::Type type) {
    ado::Column result = column(name, type);
    result.baseTable.clear();
    result.baseColumn.clear();
    return result;
}

} // namespace

TEST_F(WrittenRow, ChangedColumnsAreWrittenByKey) {
    open({keyColumn(), column(u"A", ado::Type::VarChar, 10), column(u"B", ado::Type::Money),
          column(u"C]", ado::Type::Int), column(u"MEMO", ado::Type::Text),
          expression(u"SUMA", ado::Type::Int)},
         {7, u"abc", Money::fromDouble(2.5), {}, u"long", 1});
    // The WHERE holds the key and the old value of each changed column, so the update finds
    // nothing if somebody else has changed that column meanwhile. The parameters follow the
    // markers: new value, key, old value.
    EXPECT_EQ(written({{u"A", u"xyz"}}),
              u"UPDATE [dbo].[T] SET [A]=? WHERE [X_I]=? AND [A]=? {xyz, 7, abc}"_s);
    // Values equal to the present ones don't count as a change, so no statement is sent at all.
    EXPECT_EQ(written({{u"A", u"xyz"}, {u"B", Money::fromDouble(2.5)}}), u""_s) << "nothing changed";
    // A change of letter case alone is written, though filters and searches ignore case.
    EXPECT_EQ(written({{u"A", u"XYZ"}}),
              u"UPDATE [dbo].[T] SET [A]=? WHERE [X_I]=? AND [A]=? {XYZ, 7, xyz}"_s);
    // The columns come in the order of the table and not in the order of setting. The bracket in
    // the name is doubled. C] was null, so it is tested with IS NULL and takes no parameter: two
    // new values, the key and the old A remain.
    EXPECT_EQ(
        written({{u"C]", 5}, {u"A", {}}}),
        u"UPDATE [dbo].[T] SET [A]=?, [C]]]=? WHERE [X_I]=? AND [A]=? AND [C]]] IS NULL {null, 5, 7, XYZ}"_s);
    // The old value of a text column isn't compared, so only the key finds the row.
    EXPECT_EQ(written({{u"MEMO", u"other"}}), u"UPDATE [dbo].[T] SET [MEMO]=? WHERE [X_I]=? {other, 7}"_s);
    EXPECT_EQ(written({{u"SUMA", 3}}), u""_s) << "an expression belongs to the server";
    EXPECT_EQ(query.FieldByName(u"SUMA").AsInteger(), 3);
    // A changed key is looked for by its old value, 7, which stands in the WHERE just once.
    EXPECT_EQ(written({{u"X_I", 8}}), u"UPDATE [dbo].[T] SET [X_I]=? WHERE [X_I]=? {8, 7}"_s);
    // An insert names only the columns that were set. B is among them because it was set to null
    // on purpose; C] and MEMO were left alone and are missing.
    EXPECT_EQ(written({{u"X_I", 9}, {u"A", u"new"}, {u"SUMA", 1}, {u"B", {}}}, true),
              u"INSERT INTO [dbo].[T] ([X_I], [A], [B]) VALUES (?, ?, ?) {9, new, null}"_s);

    connection.server->statements.clear();
    query.Delete();
    EXPECT_EQ(connection.server->statements.join(u'\n'), u"DELETE FROM [dbo].[T] WHERE [X_I]=? {9}"_s);
}

// The key needn't be among the columns that were asked for, nor need there be one.
TEST_F(WrittenRow, RowIsFoundWithoutAnAskedForKey) {
    ado::Column hidden = keyColumn();
    hidden.hidden = true;
    open({column(u"A", ado::Type::VarChar, 10), hidden}, {u"abc", 7});
    EXPECT_TRUE(connection.server->lastOptions.keyColumns);
    // The hidden key serves the WHERE but isn't offered as a field.
    EXPECT_EQ(query.FieldCount(), 1);
    EXPECT_EQ(written({{u"A", u"x"}}), u"UPDATE [dbo].[T] SET [A]=? WHERE [A]=? AND [X_I]=? {x, abc, 7}"_s);

    ado::Column other = column(u"B", ado::Type::Int);
    other.baseDatabase = u"P_bin"_s;
    ado::Column another = column(u"A", ado::Type::VarChar, 10);
    another.baseDatabase = u"P_bin"_s;
    // Neither column is a key, so all the old values have to identify the row. The count in the
    // WHERE lets the update through only if exactly one row fits, or equal rows would be changed
    // together. The old A is therefore passed twice, while the null B takes no parameter.
    open({another, other}, {u"abc", {}});
    EXPECT_EQ(written({{u"A", u"x"}}),
              u"UPDATE [P_bin].[dbo].[T] SET [A]=? WHERE [A]=? AND [B] IS NULL AND (SELECT COUNT(*) FROM "
              u"[P_bin].[dbo].[T] WHERE [A]=? AND [B] IS NULL)=1 {x, abc, abc}"_s);
}

TEST_F(WrittenRow, NewRowTakesTheNumberThatTheServerGave) {
    ado::Column identity = keyColumn();
    identity.identity = true;
    open({column(u"A", ado::Type::VarChar, 10), identity}, {u"abc", 7});
    // Two results answer one call: the count of the insert, then a row with the number, which
    // arrives as a numeric 12.0.
    connection.server->answers[u"INSERT"_s] = [](auto) {
        return std::vector{rowsAffected(1), rowsOf({column(u"", ado::Type::Numeric)}, {{12.0}})};
    };
    EXPECT_EQ(written({{u"A", u"x"}}, true),
              u"INSERT INTO [dbo].[T] ([A]) VALUES (?); SELECT SCOPE_IDENTITY() {x}"_s);
    EXPECT_EQ(query.FieldByName(u"X_I").AsInteger(), 12);
    // The number must have reached the stored row, or this update would look for the wrong key.
    EXPECT_EQ(written({{u"A", u"y"}}), u"UPDATE [dbo].[T] SET [A]=? WHERE [A]=? AND [X_I]=? {y, x, 12}"_s);
}

TEST_F(WrittenRow, ChangesOfOthersAreNoticed) {
    open({keyColumn(), column(u"A", ado::Type::VarChar, 10)}, {7, u"abc"});
    int stillThere = 1;
    // Asked after a write that found no row, to tell a changed row from a deleted one. The
    // variable is captured by reference, so setting it to 0 later changes the answer.
    connection.server->answers[u"SELECT COUNT(*)"_s] = [&](auto) {
        return std::vector{rowsOf({column(u"", ado::Type::Int)}, {{stillThere}})};
    };
    connection.server->otherwise = {rowsAffected(0)};
    QString message;
    query.OnPostError = [&](TDataSet &, const DatabaseError &error, TDataAction &action) {
        message = error.message();
        action = TDataAction::Abort;
    };
    EXPECT_THROW(written({{u"A", u"x"}}), AbortException);
    // The word is Polish for "deleted"; the row is still there, so the message mustn't say it.
    EXPECT_FALSE(message.contains(u"usunięty"_s)) << message.toStdString();
    EXPECT_EQ(query.State(), TDataSetState::Edit) << "what was entered stays";
    EXPECT_EQ(query.FieldByName(u"A").AsString(), u"x"_s);

    stillThere = 0;
    // This handler ends the edit and reloads the table while Post() is still running, so Post()
    // must not count on the edited row once the handler returns.
    query.OnPostError = [&](TDataSet &table, const DatabaseError &error, TDataAction &action) {
        message = error.message();
        table.Cancel();
        table.Requery(); // as a table does that shows what the others left
        action = TDataAction::Abort;
    };
    EXPECT_THROW(query.Post(), AbortException);
    EXPECT_TRUE(message.contains(u"usunięty"_s)) << message.toStdString();
    EXPECT_EQ(query.State(), TDataSetState::Browse);

    // No row was affected on the server, so the deletion fails and the row stays in the table.
    EXPECT_THROW(query.Delete(), DatabaseError);
    EXPECT_EQ(query.RecordCount(), 1);
}

TEST_F(WrittenRow, RowsOfTwoTablesAreWrittenOnlyWhereItIsClear) {
    ado::Column other = column(u"B", ado::Type::Int);
    other.baseTable = u"U"_s;
    open({keyColumn(), column(u"A", ado::Type::VarChar, 10), other}, {7, u"abc", 1});
    // Only the table of the changed column matters, so the other table doesn't stand in the way.
    EXPECT_EQ(written({{u"A", u"x"}}), u"UPDATE [dbo].[T] SET [A]=? WHERE [X_I]=? AND [A]=? {x, 7, abc}"_s);
    // Changes in two tables would need two statements, so they are refused; the failed post leaves
    // the edit open until Cancel().
    EXPECT_THROW(written({{u"A", u"y"}, {u"B", 2}}), DatabaseError);
    query.Cancel();
    EXPECT_THROW(query.Delete(), DatabaseError);
}

TEST_F(WrittenRow, BatchIsWrittenAtOnceOrNotAtAll) {
    query.LockType = TLockType::BatchOptimistic;
    open({keyColumn(), column(u"A", ado::Type::VarChar, 10)}, {7, u"abc"});
    // In batch mode a post sends nothing; the change waits for UpdateBatch().
    EXPECT_EQ(written({{u"A", u"x"}}), u""_s);
    EXPECT_EQ(written({{u"A", u"y"}}), u""_s);
    EXPECT_EQ(written({{u"X_I", 8}, {u"A", u"new"}}, true), u""_s);
    EXPECT_EQ(written({{u"X_I", 9}}, true), u""_s);
    // Deletes the row just added as 9. The server never knew it, so neither an insert nor a delete
    // is sent for it.
    query.Delete();
    // The two edits of row 7 become one update from abc, the value the server has, to y; the x in
    // between is never sent.
    const QString changes = u"UPDATE [dbo].[T] SET [A]=? WHERE [X_I]=? AND [A]=? {y, 7, abc}\n"
                            u"INSERT INTO [dbo].[T] ([X_I], [A]) VALUES (?, ?) {8, new}"_s;

    // The update before it has already been sent when the insert fails, so the rollback has to
    // take it back.
    connection.server->answers[u"INSERT"_s] = [](auto) -> std::vector<ado::Result> {
        throw DatabaseError(u"no"_s);
    };
    EXPECT_THROW(query.UpdateBatch(), DatabaseError);
    EXPECT_EQ(connection.server->statements.join(u'\n'), u"begin\n"_s + changes + u"\nrollback"_s);

    connection.server->answers.erase(u"INSERT"_s);
    connection.server->statements.clear();
    // The failed attempt must have kept the changes waiting, because the same statements are sent
    // again.
    query.UpdateBatch();
    EXPECT_EQ(connection.server->statements.join(u'\n'), u"begin\n"_s + changes + u"\ncommit"_s);

    written({{u"A", u"z"}});
    query.Last();
    query.Delete();
    written({{u"X_I", 10}}, true);
    // Takes back the edit, the deletion and the new row, down to what the last successful batch
    // left: y and not abc. The batch after it then has nothing to send.
    query.CancelBatch();
    query.UpdateBatch();
    EXPECT_EQ(connection.server->statements.join(u'\n'), u""_s);
    EXPECT_EQ(query.RecordCount(), 2);
    EXPECT_EQ(query.Lookup(u"X_I"_s, 7, u"A"_s), Variant(u"y"_s));
    EXPECT_EQ(query.Lookup(u"X_I"_s, 8, u"A"_s), Variant(u"new"_s));
}

TEST(WrittenRowOnAServer, EveryTypeIsWrittenTwiceAndOthersAreNoticed) {
    const TemporaryServer server({u"D"_s});
    TADOConnection connection;
    connection.ConnectionString = server.connectionString(u"D"_s);
    connection.Execute(
        u"CREATE TABLE T (X_I int IDENTITY PRIMARY KEY, A varchar(9), B money, C datetime, D float,"
        u" E bit, F text, G image, H char(5), I varbinary(4))"_s);
    TADOQuery query;
    query.SetConnection(&connection);
    // The key isn't asked for, yet the writes need it to find their row. Z is computed by the
    // server and must stay out of the statements even when it is set.
    query.SetSQL(u"SELECT A, B, C, D, E, F, G, H, I, 1+1 AS Z FROM T"_s);
    query.Open();
    // The bytes for 1, 2 and 3 are 7F, 80 and 81, on both sides of the sign bit. The quote in the
    // first text would break a statement that carried its values in the text instead of as
    // parameters.
    const auto values = [](int n) -> Variant::Array {
        const QByteArray bytes(1, char(0x7E + n));
        return {u"żółć'%1"_s.arg(n),
                Money::fromTenThousandths(12345 * n),
                Variant::dateTime(45000 + n / 4.0),
                0.1 * n,
                n == 1,
                u"opis %1"_s.arg(n),
                bytes,
                u"kod %1"_s.arg(n),
                bytes};
    };
    const auto post = [&](int n) {
        for (size_t i = 0; i < values(n).size(); ++i)
            query.Fields()[i]->SetValue(values(n)[i]);
        query.FieldByName(u"Z").SetAsInteger(n);
        query.Post();
    };
    // The first row is changed right after it was added, without reloading, so the key that the
    // server gave must be known by then. Requery() then shows what was really stored.
    query.Insert();
    post(3);
    query.Edit();
    post(1);
    query.Insert();
    post(2);
    query.Requery();
    for (size_t i = 0; i < values(1).size(); ++i)
        EXPECT_EQ(query.Fields()[i]->Value(), values(1)[i]) << i;
    query.SetSort(u"I"_s);
    EXPECT_EQ(query.RecNo(), 1) << "byte 7F stands before 80";

    // Another session changes the data between reading and posting. An empty text comes back if
    // the post went through, which fails both checks below.
    const auto refusal = [&](const QString &otherUser) {
        server.open(u"D"_s)->execute(otherUser);
        query.Edit();
        try {
            post(3);
        } catch (const DatabaseError &error) {
            return error.message();
        }
        return QString();
    };
    EXPECT_TRUE(refusal(u"UPDATE T SET B=7"_s).contains(u"zmieniły się"));
    EXPECT_TRUE(refusal(u"DELETE FROM T"_s).contains(u"usunięty"));
}

TEST(WrittenRowOnAServer, ShowsTheDefaultsThatTheServerHasPutIn) {
    const TemporaryServer server({u"D"_s});
    TADOConnection connection;
    connection.ConnectionString = server.connectionString(u"D"_s);
    connection.Execute(
        u"CREATE TABLE T (X_I int IDENTITY PRIMARY KEY, A int DEFAULT 5, B bit NOT NULL DEFAULT 0, "
        u"C money DEFAULT 1.5, D varchar(9) DEFAULT 'co?', E datetime DEFAULT getdate(), "
        u"F int DEFAULT 6, G int DEFAULT 7, H int)"_s);
    TADOQuery query;
    query.SetConnection(&connection);
    query.SetSQL(u"SELECT *, A+1 AS Z FROM T"_s);
    query.Open();
    query.Insert();
    // Both fields have defaults on the server, 6 and 7. The 0 and the null were set on purpose, so
    // the defaults must not replace them.
    query.FieldByName(u"F").SetAsInteger(0);
    query.FieldByName(u"G").Clear();
    query.Post();
    const auto shown = [&] {
        QStringList values;
        for (const QStringView name : {u"X_I", u"A", u"B", u"C", u"D", u"E", u"F", u"G", u"H"})
            values += query.FieldByName(name).AsString();
        return values.join(u'|');
    };
    // Taken before reloading: the row must show the defaults straight after the post, just as the
    // server holds them.
    const QString added = shown();
    query.Requery();
    EXPECT_EQ(added, shown());
    // The date in the middle isn't known beforehand, so only the ends are checked: F is 0, and G
    // and H are empty.
    EXPECT_TRUE(added.startsWith(u"1|5|False|1,5|co?|") && added.endsWith(u"|0||")) << added.toStdString();

    connection.Execute(u"ALTER TABLE T ADD J int NOT NULL DEFAULT 3"_s);
    query.Close();
    query.Open();
    // No field is set, so the insert consists of defaults alone; a null sent for B or J would be
    // refused.
    query.Insert();
    query.Post();
    EXPECT_EQ(query.FieldByName(u"J").AsInteger(), 3);
}

TEST(WrittenRowOnAServer, ADefaultIsNobodysChange) {
    const TemporaryServer server({u"D"_s});
    TADOConnection connection;
    connection.ConnectionString = server.connectionString(u"D"_s);
    // Without a key the row is found by its old values alone, so a default that the query didn't
    // know would hide the row from its own update.
    for (const QString &key : {u"PRIMARY KEY"_s, QString()}) {
        SCOPED_TRACE(qPrintable(key));
        connection.Execute(u"CREATE TABLE T (X_I int %1, A int NULL DEFAULT 5, B varchar(9) DEFAULT 'co?',"
                           u" C datetime DEFAULT getdate())"_s.arg(key));
        TADOQuery query;
        query.SetConnection(&connection);
        query.SetSQL(u"SELECT * FROM T"_s);
        query.Open();
        const auto addAndEdit = [&](int ide, const QString &otherUser) {
            query.Insert();
            query.FieldByName(u"X_I").SetAsInteger(ide);
            query.Post();
            // Runs after the insert and before the edit. SELECT 1 changes nothing, while the
            // update of A in the second call is a real conflict.
            server.open(u"D"_s)->execute(otherUser);
            query.Edit();
            query.FieldByName(u"A").SetAsInteger(6);
            query.FieldByName(u"B").SetAsString(u"to"_s);
            query.FieldByName(u"C").SetAsDateTime(45000);
            query.Post();
        };
        EXPECT_NO_THROW(addAndEdit(1, u"SELECT 1"_s));
        EXPECT_THROW(addAndEdit(2, u"UPDATE T SET A=7 WHERE X_I=2"_s), DatabaseError);
        query.Close();
        // Exactly one row carries the edited values: the first edit arrived and the refused one
        // didn't.
        EXPECT_EQ(connection.Execute(u"DELETE FROM T WHERE A=6 AND B='to'"_s), 1);
        connection.Execute(u"DROP TABLE T"_s);
    }
}
