#include "platform/ado/ado_query.h"
#include "platform/ado/query_text.h"
#include "support/fake_session.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(QueryText, ColonsOfParametersOnly) {
    const struct {
        QString sql, text, names;
    } cases[] = {
        {u"WHERE ([X_I]=:X_I) AND A<:Łódź1"_s, u"WHERE ([X_I]=?) AND A<?"_s, u"X_I Łódź1"_s},
        {u"EXEC P 'a:b', :0 OUTPUT,:1 OUTPUT"_s, u"EXEC P 'a:b', ? OUTPUT,? OUTPUT"_s, u"0 1"_s},
        {u"'it''s :a' [b:c] \"d:e\" :f"_s, u"'it''s :a' [b:c] \"d:e\" ?"_s, u"f"_s},
        {u"--:a\n:b /* :c */ :d"_s, u"--:a\n? /* :c */ ?"_s, u"b d"_s},
        {u"[a]]:b'] :c"_s, u"[a]]:b'] ?"_s, u"c"_s},
        {u"x::y : z :"_s, u"x::y : z :"_s, u""_s},
        {u"'open :a"_s, u"'open :a"_s, u""_s},
    };
    for (const auto &[sql, text, names] : cases) {
        const ado::QueryText read = ado::readQueryText(sql);
        EXPECT_EQ(read.text, text);
        EXPECT_EQ(read.names.join(u' '), names);
    }
}

TEST(AdoQuery, ParametersFollowTheText) {
    FakeConnection connection;
    TADOQuery query;
    query.SetConnection(&connection);
    query.CommandTimeout = 60;
    query.SetSQL(u"DELETE FROM A WHERE B=:B AND C=:C OR D=:b"_s);
    EXPECT_EQ(query.Parameters.Count(), 2);
    query.Parameters.ParamByName(u"b").DataType = TFieldType::Integer;
    query.Parameters.ParamByName(u"b").Value = u"5"_s;
    query.Parameters.ParamByName(u"C").Value = u"x"_s;
    connection.server->otherwise = {rowsAffected(3)};
    EXPECT_EQ(query.ExecSQL(), 3);
    EXPECT_EQ(connection.server->statements.last(), u"DELETE FROM A WHERE B=? AND C=? OR D=? {5, x, 5}"_s);
    EXPECT_EQ(connection.server->lastOptions.timeoutSeconds, 60);

    query.SetSQL(u"DELETE FROM A WHERE E=:E AND B=:B"_s);
    query.ExecSQL();
    EXPECT_EQ(connection.server->statements.last(), u"DELETE FROM A WHERE E=? AND B=? {null, 5}"_s);
    EXPECT_THROW(query.Parameters.ParamByName(u"C"), DatabaseError);
    EXPECT_THROW(query.Open(), DatabaseError) << "no rows to show";
}

TEST(AdoQuery, OutputParametersGetTheirValues) {
    FakeConnection connection;
    TADOQuery query;
    query.SetConnection(&connection);
    query.SetSQL(u"EXEC SetLock 5, 'T', :0 OUTPUT, :1 OUTPUT"_s);
    query.Parameters.Clear();
    query.Parameters.CreateParameter(u"X_User"_s, TFieldType::String, true, 127);
    query.Parameters.CreateParameter(u"Flag"_s, TFieldType::Boolean, true);
    connection.server->answers[u"EXEC"_s] = [](std::span<ado::Parameter> values) {
        EXPECT_TRUE(values[0].output && values[0].type == ado::Type::VarChar);
        EXPECT_TRUE(values[1].output && values[1].type == ado::Type::Bit);
        values[0].value = u"Ewa"_s;
        values[1].value = true;
        return std::vector<ado::Result>{};
    };
    EXPECT_EQ(query.ExecSQL(), -1);
    EXPECT_EQ(query.Parameters.ParamByName(u"X_User").Value, Variant(u"Ewa"_s));
    EXPECT_TRUE(query.Parameters[1].Value.toBool());
}

// Fields of a result without declared ones; an expression and a second column of the same name need names
// too.
TEST(AdoQuery, FieldsComeFromTheResult) {
    FakeConnection connection;
    connection.server->otherwise = {
        rowsAffected(2),
        rowsOf({column(u"X_I", ado::Type::Int), column(u"X_I", ado::Type::Int), column(u"", ado::Type::Bit)},
               {{1, 2, true}})};
    TADOQuery query;
    query.SetConnection(&connection);
    query.SetSQL(u"UPDATE A; SELECT * FROM A, B"_s);
    query.Open();
    EXPECT_EQ(query.FieldByName(u"X_I_1").AsInteger(), 2);
    EXPECT_TRUE(query.FieldByName(u"column3").AsBoolean());
    TField &field = query.FieldByName(u"X_I");
    query.Requery();
    EXPECT_EQ(&query.FieldByName(u"X_I"), &field) << "fields outlive a requery";
    query.Close();
    EXPECT_EQ(query.FieldCount(), 0);
}

TEST(AdoConnection, KnowsItsOpenDataSets) {
    auto connection = std::make_unique<FakeConnection>();
    connection->server->otherwise = {rowsOf({keyColumn()}, {{1}})};
    TADOQuery first, second;
    int changes = 0;
    for (TADOQuery *query : {&first, &second}) {
        query->SetConnection(connection.get());
        query->SetSQL(u"SELECT"_s);
        query->OnRecordsetChangeComplete = [&](TADODataSet &) { ++changes; };
        query->Open();
    }
    first.Requery();
    EXPECT_EQ(changes, 3);
    ASSERT_EQ(connection->DataSetCount(), 2);
    EXPECT_EQ(connection->DataSets(0), &first);
    first.Close();
    EXPECT_EQ(connection->DataSets(0), &second);

    connection->BeginTrans();
    EXPECT_THROW(connection->BeginTrans(), DatabaseError);
    second.BeforeClose = [](TDataSet &) { throw AbortException(); };
    EXPECT_THROW(connection->Close(), AbortException);
    EXPECT_TRUE(connection->InTransaction());
    connection.reset();
    EXPECT_FALSE(second.Active());
    EXPECT_EQ(second.Connection(), nullptr);
}

// Closing a connection waits until its list is empty.
TEST(AdoConnection, ForgetsADataSetThatFailedToOpen) {
    FakeConnection connection;
    connection.server->otherwise = {rowsOf({keyColumn()}, {{1}})};
    TADOQuery query;
    query.SetConnection(&connection);
    query.SetSQL(u"SELECT"_s);
    query.AddField(TFieldType::Integer, u"LP"_s).FieldKind = TFieldKind::Calculated;
    query.OnCalcFields = [](TDataSet &) { throw AbortException(); };
    EXPECT_THROW(query.Open(), AbortException);
    EXPECT_EQ(connection.DataSetCount(), 0);
    EXPECT_TRUE(query.IsEmpty());
}
