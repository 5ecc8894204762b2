#include "platform/net/active_directory.h"
#include "platform/net/ldap_session.h"
#include "support/fake_directory.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <ldap.h>

using namespace Qt::StringLiterals;

namespace {

// The text of the failure, empty when the user was let in.
QString login(TLDAPSession &session, const QString &user, const QString &password) {
    session.SetUser(user);
    session.SetPassword(password);
    try {
        session.Connect();
        EXPECT_TRUE(session.ISConnected());
        return {};
    } catch (const ErrLDAP &error) {
        EXPECT_FALSE(session.ISConnected());
        return error.message();
    }
}

} // namespace

TEST(Directory, ConfirmsAUser) {
    Directory directory;
    TLDAPSession session;
    session.SetServer(u"127.0.0.1"_s);
    session.SetPort(directory.server.port);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
    session.SetServer(u"127.0.0.1:1 127.0.0.1"_s); // the second answers
    EXPECT_FALSE(session.ISConnected());
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"inne"_s), u"LDAP error: Nieprawidłowe poświadczenia!"_s);

    const int binds = directory.binds;
    EXPECT_EQ(login(session, u"jan@firma.local"_s, QString()), u"LDAP error: Nieprawidłowe poświadczenia!"_s);
    EXPECT_EQ(directory.binds, binds); // not even asked

    session.SetServer(u"127.0.0.1:1"_s);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), u"LDAP error: Przerwa pracy serwera!"_s);
}

TEST(Directory, TrustsOnlyAKnownCertificate) {
    Directory directory(true);
    TLDAPSession session;
    session.SetServer(u"127.0.0.1"_s);
    session.SetPort(directory.server.port);
    session.SetSSL(true);
    EXPECT_TRUE(login(session, u"jan@firma.local"_s, u"tajne"_s).contains(u"Przerwa pracy serwera"_s));
    EXPECT_EQ(directory.binds, 0);
    const QByteArray trusted = LocalServer::certificateFile().toUtf8();
    const int asClient = 0;
    ldap_set_option(nullptr, LDAP_OPT_X_TLS_CACERTFILE, trusted.constData());
    ldap_set_option(nullptr, LDAP_OPT_X_TLS_NEWCTX, &asClient);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
    session.SetServer(u"localhost"_s); // not the name on the certificate
    EXPECT_NE(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
}

TEST(Directory, AsksADomainOnlyForANamedUser) {
    qputenv("RES_OPTIONS",
            "timeout:1 attempts:1"); // a machine without name service must not hold up the tests
    TActiveDirectoryClientWinapi client;
    EXPECT_FALSE(client.CheckCredentials(u" "_s, u"jan"_s, u"tajne"_s));
    EXPECT_FALSE(client.CheckCredentials(u"firma.local"_s, u" "_s, u"tajne"_s));
    EXPECT_FALSE(client.CheckCredentials(u"firma.local ldap://other"_s, u"jan"_s, u"tajne"_s));
    try {
        client.CheckCredentials(u"localhost"_s, u"jan"_s, u"tajne"_s);
        ADD_FAILURE();
    } catch (const Exception &error) {
        EXPECT_EQ(error.message(), u"Serwer nie działa"_s);
    }
}
