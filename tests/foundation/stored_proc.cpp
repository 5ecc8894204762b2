#include "foundation/stored_proc.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"
#include "platform/system/exception.h"
#include "support/fake_session.h"
#include "support/print_qstring.h"
#include "support/temporary_server.h"

#include <QScopedValueRollback>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

namespace {

class ServerObjectsTest : public testing::Test {
protected:
    FakeConnection common, company;
    QScopedValueRollback<TADOConnection *> bin{MainVar::mainBinConnection, &common};
    QScopedValueRollback<TADOConnection *> daneX{MainVar::mainDaneXConnection, &company};
    QScopedValueRollback<QString> prefix{MainVar::mainSQLDatabase, u"KADRY"_s};
    QScopedValueRollback<int> firm{MainVar::mainFirmaIde, 7};
};

} // namespace

TEST_F(ServerObjectsTest, ReplacesEachInItsOwnDatabase) {
    RView views;
    views.entries[views.AddView(u"v_Osoby"_s, false)].SQL = {
        u"CREATE VIEW v_Osoby AS SELECT * FROM dane_0.dbo.A"_s,
        u"JOIN <BIN>.B ON 1=1 JOIN DANE_0.dbo.C ON 1=1 JOIN <BIN>.D ON ':x'='True' JOIN dane_0.dbo.E ON 1=1"_s};
    views.entries[views.AddView(u"v]Common"_s, true)].SQL = {
        u"CREATE VIEW X AS SELECT * FROM <BIN>.dane_0"_s};
    views.AddView(u"v_Old"_s, false); // without a script: only dropped

    EXPECT_TRUE(views.InitDaneX().empty());
    const QString drop =
        u"IF EXISTS (SELECT name FROM sysobjects WHERE name = ? AND type = 'V') DROP VIEW "_s;
    EXPECT_EQ(company.server->statements,
              (QStringList{
                  u"begin"_s, drop + u"[v_Osoby] {v_Osoby}"_s,
                  u"CREATE VIEW v_Osoby AS SELECT * FROM dane_7.dbo.A\r\n"
                  u"JOIN KADRY_bin.dbo.B ON 1=1 JOIN dane_7.dbo.C ON 1=1 JOIN KADRY_bin.dbo.D ON ':x'='True' "
                  u"JOIN dane_7.dbo.E ON 1=1"_s,
                  u"commit"_s, u"begin"_s, drop + u"[v_Old] {v_Old}"_s, u"commit"_s}));
    EXPECT_EQ(common.server->statements, QStringList());

    EXPECT_TRUE(views.InitBin().empty());
    EXPECT_EQ(common.server->statements,
              (QStringList{u"begin"_s, drop + u"[v]]Common] {v]Common}"_s,
                           u"CREATE VIEW X AS SELECT * FROM KADRY_bin.dbo.dane_0"_s, u"commit"_s}));
}

TEST_F(ServerObjectsTest, KeepsTheOldOneWhenAScriptFails) {
    company.server->answers[u"CREATE bad"_s] = [](auto) -> std::vector<ado::Result> {
        throw DatabaseError(u"Incorrect syntax near 'bad'."_s);
    };
    RStoredProc procedures;
    procedures.entries[procedures.AddProcedure(u"First"_s, false)].SQL = {u"CREATE bad"_s};
    procedures.entries[procedures.AddProcedure(u"Second"_s, false)].SQL = {u"CREATE good"_s};
    const ServerObjects::Failures failed = procedures.InitDaneX();
    ASSERT_EQ(failed.size(), 1);
    EXPECT_EQ(failed[0].name, u"First"_s);
    const QStringList &done = company.server->statements;
    ASSERT_EQ(done.size(), 8);
    EXPECT_EQ(done[3], u"rollback"_s);
    EXPECT_EQ(done[6], u"CREATE good"_s);
    EXPECT_EQ(done[7], u"commit"_s);
}

TEST_F(ServerObjectsTest, AreReplacedKeptAndDroppedOnAServer) {
    const TemporaryServer server({u"KADRY_bin"_s, u"KADRY_dane_7"_s});
    server.open(u"KADRY_bin"_s)->execute(u"CREATE TABLE B (N int) INSERT INTO B VALUES (20)"_s);
    TADOConnection connection;
    connection.ConnectionString = server.connectionString(u"KADRY_dane_7"_s);
    connection.Execute(u"CREATE TABLE A (N int) INSERT INTO A VALUES (3)"_s);
    MainVar::mainDaneXConnection = &connection;

    RStoredProc procedures;
    RView views;
    RFunc functions;
    procedures.AddProcedure(u"p"_s, false);
    views.AddView(u"v"_s, false);
    functions.AddFunc(u"f"_s, false);
    const struct {
        ServerObjects &list;
        QString script, use;
    } kinds[] = {
        {procedures, u"CREATE PROCEDURE p AS SELECT %1"_s, u"EXEC p"_s},
        {views, u"CREATE VIEW v AS SELECT %1 AS N"_s, u"SELECT N FROM v"_s},
        {functions, u"CREATE FUNCTION f() RETURNS int AS BEGIN RETURN %1 END"_s, u"SELECT dbo.f()"_s},
    };
    for (const auto &[list, script, use] : kinds) {
        SCOPED_TRACE(qPrintable(use));
        const auto install = [&](const QStringList &lines) {
            list.entries[0].SQL = lines;
            return list.InitDaneX().empty();
        };
        const auto answer = [&] { return ParseSQL(use, false, 60)->Fields().front()->AsInteger(); };
        EXPECT_TRUE(install({script.arg(1)}));
        EXPECT_EQ(answer(), 1);
        EXPECT_TRUE(install({script.arg(u"(SELECT N FROM <BIN>.B) + (SELECT N FROM KADRY_dane_0.dbo.A)")}));
        EXPECT_FALSE(install({script.arg(u"((")}));
        EXPECT_EQ(answer(), 23);
        EXPECT_TRUE(install({}));
        EXPECT_THROW(answer(), DatabaseError);
    }
}
