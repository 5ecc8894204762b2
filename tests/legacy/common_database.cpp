// A site that begins on DB2 or Oracle: from the script of the common database to its first firm.

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "legacy/edition.h"
#include "legacy/foreign_server.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "platform/system/settings_file.h"
#include "support/installation.h"

#include <QFile>

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

class NewSite : public testing::TestWithParam<int> {
protected:
    NewSite() {
        for (const QString &database : {u"Kadry_bin"_s, u"Kadry_dane_1"_s}) {
            site.open(u"master"_s)->execute(u"DROP DATABASE "_s + database);
            site.createDatabase(database);
        }
        SettingsFile(site.folder() + u"/Dididiz.ini"_s)
            .writeInteger(u"Baza danych"_s, u"Rodzaj"_s, GetParam());
        mainSQLDatabase = Installation::prefix.toString();
        mainSQLServer = site.folder();
    }
    ~NewSite() override { RApi::ApiFinalize(); }

    // As the servers' own command lines read it
    static void run(const QString &script, ado::Session &server) {
        QString statement;
        for (const QString &line : script.split(u'\n')) {
            const bool isBlock = statement.startsWith(u"CREATE TRIGGER");
            if (line == u"SET DEFINE OFF" || line == u"COMMIT;")
                continue;
            EXPECT_LT(line.size(), 2500);
            if (line != u"/")
                statement += (statement.isEmpty() ? QString() : u"\n"_s) + line;
            if (isBlock ? line != u"/" : !line.endsWith(u';'))
                continue;
            if (!isBlock)
                statement.chop(1);
            server.execute(std::exchange(statement, {}));
        }
        EXPECT_EQ(statement, QString());
    }

    Installation site;
    ForeignInstallation foreign{GetParam(), site.folder()};
};

} // namespace

INSTANTIATE_TEST_SUITE_P(Kinds, NewSite, testing::Values(2, 3));

TEST_P(NewSite, BeginsWithTheScriptOfTheCommonDatabase) {
    const QString path = site.folder() + u"/common.sql"_s;
    const SetupRun setup =
        runSetup({u"script"_s, u"--kind"_s, QString::number(GetParam()), u"--common"_s, u"--output"_s, path});
    ASSERT_EQ(setup.exitCode, 0) << setup.errors.toStdString();
    EXPECT_FALSE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther)) << "it holds a password";
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    run(QString::fromLatin1(file.readAll()),
        *ado::openSession(standingConnectionString(commonDatabaseName())));

    RApi::libraryLoaded(earlierEdition);
    ASSERT_TRUE(RApi::ConnectBin(site.folder())) << mainLastError.toStdString();
    ASSERT_TRUE(RApi::LoginUser(u"ADMIN"_s, Installation::administratorPassword.toString()))
        << mainLastError.toStdString();
    RADOTable &firms = *DM->FirmT;
    firms.Reopen();
    if (firms.IsEmpty()) {
        firms.Append();
        firms[u"Nazwa"].SetAsString(u"Żuraw"_s);
        firms.Post();
    }
    EXPECT_EQ(firms[u"X_I"].AsInteger(), 1);
    EXPECT_TRUE(RApi::ConnectDaneX(1)) << mainLastError.toStdString();
    RADOTable &people = *PDM->PracownikT;
    people.Reopen();
    for (const QString &surname : {u"Łącki"_s, u"Żuk"_s}) {
        people.Append();
        people[u"Nazwisko"].SetAsString(surname);
        people[u"Imie"].SetAsString(u"Jan"_s);
        people.Post();
    }
    people.ForceReopen();
    EXPECT_EQ(people.RecordCount(), 2);
    EXPECT_EQ(people[u"Nazwisko"].AsString(), u"Łącki");
    EXPECT_FALSE(ParseSQL(u"SELECT [X_I] FROM HISTORIA WHERE [AktZatrudnienie]=1"_s, false, 60)->IsEmpty());
    EXPECT_EQ(ParseSQL(u"SELECT [TEXT] FROM KODY WHERE [TABLENAME]='USERS' AND [FIELDNAME]='X_Remote' AND "
                       u"[VALUE]=0"_s,
                       true, 60)
                  ->Fields()
                  .front()
                  ->AsString(),
              u"Wyłączone");
}
