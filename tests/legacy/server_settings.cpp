/*
 * Checks which connection globals come out of the settings file for each kind of database, and
 * which kinds and server names are recognised. The fixture's read() writes the kind to Dididiz.ini
 * in the installation's folder and loads the settings at once. The results are global variables,
 * so every expectation about them speaks of the latest read().
 */
#include "interface/connection_settings.h"
#include "legacy/earlier.h"
#include "legacy/sql/connections.h"
#include "modules/session.h"
#include "platform/system/machine.h"
#include "platform/system/settings_file.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

class ServerSettings : public Earlier<Session> {
protected:
    bool read(int kind) {
        SettingsFile settings(installation.folder() + u"/Dididiz.ini"_s);
        settings.writeInteger(u"Baza danych"_s, u"Rodzaj"_s, kind);
        return RApi::ApiLoadCfg();
    }
};

} // namespace

TEST_F(ServerSettings, AreThoseOfItsKind) {
    // The flag stays in the file for all three reads, so the false after read(2) shows that kind 2
    // does not take it over.
    SettingsFile(installation.folder() + u"/Dididiz.ini"_s).writeBool(u"SQL"_s, u"Encryption"_s, true);
    ASSERT_TRUE(read(1));
    EXPECT_TRUE(mainSQLEncrypt);
    ASSERT_TRUE(read(2));
    EXPECT_FALSE(mainSQLEncrypt);
    EXPECT_EQ(mainSQLDatabase, Installation::prefix);
    ASSERT_TRUE(read(3));
    EXPECT_EQ(mainSQLUser, QString());
    EXPECT_EQ(mainServerArchDir, QString());
}

TEST_F(ServerSettings, OfAnUnknownKindConnectToNothing) {
    EXPECT_FALSE(RApi::LConnectBin(7, Installation::prefix.toString(), installation.folder(), {}, {}, false));
    EXPECT_EQ(mainLastError, u"Nieznany rodzaj bazy danych");
    EXPECT_TRUE(RApi::ConnectBin(installation.folder())) << "the settings file names SQL Server";
}

TEST(LocalServer, IsNamedInThreeWays) {
    // isLocal overwrites the global server name at each call; this puts the old one back for later
    // tests.
    const QScopedValueRollback kept(mainSQLServer);
    const auto isLocal = [](const QString &server) {
        mainSQLServer = server;
        return LocalSQLServer();
    };
    EXPECT_TRUE(isLocal(u"(Local)"_s) && isLocal(uR"(.\SQLEXPRESS)"_s) && isLocal(computerName().toLower()));
    EXPECT_FALSE(isLocal(u"localhost"_s) || isLocal(u"10.0.0.1"_s));
}
