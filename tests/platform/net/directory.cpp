/*
 * Logs TLDAPSession in to a fake directory on a local port, judges freshly made certificates with
 * certificateProblems(), and tries the Active Directory client and its path helpers. The login
 * tests go through login(), which turns an ErrLDAP into its text, so that success and failure are
 * both compared as strings. The certificate tests make their issuers with makeCertificate() and
 * install them through trust(). The LDAP options and environment variables set on the way belong
 * to the whole process, so a trusted file stays in force for later tests until another one
 * replaces it.
 */
#include "platform/net/active_directory.h"
#include "platform/net/ldap_certificate.h"
#include "platform/net/ldap_session.h"
#include "support/fake_directory.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QFile>
#include <QScopeGuard>
#include <QTemporaryDir>

#include <ldap.h>

using namespace Qt::StringLiterals;

namespace {

// The text of the failure, empty when the user was let in.
QString login(TLDAPSession &session, const QString &user, const QString &password) {
    // Only ErrLDAP becomes text here. An AbortException passes through to the caller, which is why
    // the certificate tests can wait for it with EXPECT_THROW.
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

// For the rest of the program's life.
void trust(const QString &file) {
    // With a null handle the options are global. A TLS context keeps the authorities it was built
    // with, so the new file counts only once NEWCTX has made another context; the 0 asks for one
    // for a client.
    const int asClient = 0;
    ldap_set_option(nullptr, LDAP_OPT_X_TLS_CACERTFILE, file.toUtf8().constData());
    ldap_set_option(nullptr, LDAP_OPT_X_TLS_NEWCTX, &asClient);
}

// Drops the BEGIN line and joins the rest, which leaves the base64 text with the END line stuck to
// it. Base64 of this kind has no '-', so cutting at the first one leaves just the data.
QByteArray derOf(const TestCertificate &certificate) {
    return QByteArray::fromBase64(certificate.certificate.split('\n').sliced(1).join().split('-').first());
}

// The issuer's word that the certificates of makeCertificate() are no longer valid.
QByteArray revocationOf(const TestCertificate &issuer) {
    const auto key = readPem(issuer.key, PEM_read_bio_PrivateKey, EVP_PKEY_free);
    const auto certificate = readPem(issuer.certificate, PEM_read_bio_X509, X509_free);
    const std::unique_ptr<X509_CRL, decltype(&X509_CRL_free)> list(X509_CRL_new(), X509_CRL_free);
    // The list is valid from a minute ago until an hour ahead, so it is current whenever the test
    // checks it. X509_gmtime_adj() allocates a new time when given null, hence the owners.
    const std::unique_ptr<ASN1_TIME, decltype(&ASN1_TIME_free)> since(X509_gmtime_adj(nullptr, -60),
                                                                      ASN1_TIME_free),
        until(X509_gmtime_adj(nullptr, 3600), ASN1_TIME_free);
    X509_REVOKED *const entry = X509_REVOKED_new();
    X509_REVOKED_set_serialNumber(entry, X509_get_serialNumber(certificate.get())); // they all have the same
    X509_REVOKED_set_revocationDate(entry, since.get());
    // The list takes over the entry, so the entry must not be freed here. The dates stay with
    // their owners, because the setters copy them.
    X509_CRL_add0_revoked(list.get(), entry);
    X509_CRL_set_version(list.get(), 1);
    // A list is matched to its authority by name, so the issuer here must be the subject of the
    // authority's own certificate.
    X509_CRL_set_issuer_name(list.get(), X509_get_subject_name(certificate.get()));
    X509_CRL_set1_lastUpdate(list.get(), since.get());
    X509_CRL_set1_nextUpdate(list.get(), until.get());
    // Signing comes last because the signature covers all the fields set above.
    X509_CRL_sign(list.get(), key.get(), EVP_sha256());
    return pemOf([&](BIO *to) { PEM_write_bio_X509_CRL(to, list.get()); });
}

} // namespace

TEST(Directory, ConfirmsAUser) {
    Directory directory;
    TLDAPSession session;
    session.SetServer(u"127.0.0.1"_s);
    session.SetPort(directory.server.port);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
    // The first address carries its own port 1, where no answer is expected. The second has none,
    // so it takes the port given to SetPort().
    session.SetServer(u"127.0.0.1:1 127.0.0.1"_s); // the second answers
    EXPECT_FALSE(session.ISConnected());
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), QString());
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"inne"_s), u"LDAP error: Nieprawidłowe poświadczenia!"_s);

    // LDAP servers may answer a bind with a name but no password with success, without having
    // checked anything. The session must therefore refuse an empty password itself, and the
    // unchanged count proves that nothing was sent.
    const int binds = directory.binds;
    EXPECT_EQ(login(session, u"jan@firma.local"_s, QString()), u"LDAP error: Nieprawidłowe poświadczenia!"_s);
    EXPECT_EQ(directory.binds, binds); // not even asked

    session.SetServer(u"127.0.0.1:1"_s);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), u"LDAP error: Przerwa pracy serwera!"_s);
    // The server is still the unreachable one, yet the message is now about the method, so the
    // method is judged before a failing connection can be reported.
    session.SetLdapAuthMethod(2);
    EXPECT_EQ(login(session, u"jan@firma.local"_s, u"tajne"_s), u"Invalid authentication method!"_s);
}

// Whether Kerberos is set up depends on the machine; without it nobody may be let in.
TEST(Directory, NegotiatesOnlyWithADomain) {
    // An empty configuration and an empty ticket cache keep the machine's own Kerberos setup from
    // letting anybody in.
    qputenv("KRB5_CONFIG", "/dev/null");
    qputenv("KRB5CCNAME", "/dev/null");
    Directory directory;
    TLDAPSession session;
    session.SetServer(u"127.0.0.1"_s);
    session.SetPort(directory.server.port);
    for (const int method : {1, 3}) {
        session.SetLdapAuthMethod(method);
        EXPECT_TRUE(login(session, {}, {}).startsWith(u"LDAP error"_s));
        // The text goes on after a colon here, where a plain refused password ends in an
        // exclamation mark.
        EXPECT_TRUE(login(session, u"jan"_s, u"tajne"_s).contains(u"Nieprawidłowe poświadczenia: "_s));
    }
}

TEST(Directory, TrustsOnlyAKnownCertificate) {
    Directory directory(true);
    TLDAPSession session;
    session.SetServer(u"localhost"_s);
    session.SetPort(directory.server.port);
    session.SetSSL(true);
    const auto tryLogin = [&] { return login(session, u"jan@firma.local"_s, u"tajne"_s); };
    EXPECT_THROW(tryLogin(), AbortException); // nobody there to ask

    // The handler takes both variables by reference, so flipping `answer` later changes its reply
    // without setting it again.
    QStringList questions;
    bool answer = false;
    setCertificateQuestion([&](const QString &question, const QByteArray &) {
        questions << question;
        return answer;
    });
    // The handler refers to locals of this test, so it has to be gone before they are. The guard
    // is declared after them and therefore runs first.
    const auto nobody = qScopeGuard([] { setCertificateQuestion({}); });
    EXPECT_THROW(tryLogin(), AbortException);
    EXPECT_FALSE(session.ISConnected());
    // A refused certificate has to stop the login before the bind, or the password would already
    // have reached the server.
    EXPECT_EQ(directory.binds, 0);
    answer = true;
    EXPECT_EQ(tryLogin(), QString());
    EXPECT_EQ(directory.binds, 1);
    const QString question =
        u"The server you are trying to connect to is using a certificate which could not be verified!\n\r\n\r"
        "\t- The certificate is self-signed root certificate\n\r\n\rDo you want to proceed?"_s;
    EXPECT_EQ(questions, QStringList({question, question}));

    trust(LocalServer::certificateFile());
    // The handler would now say no, so a login that works, with the count still at 2, shows that a
    // trusted certificate raises no question.
    answer = false;
    EXPECT_EQ(tryLogin(), QString());
    EXPECT_EQ(questions.size(), 2);
    session.SetServer(u"127.0.0.1"_s); // an address is no name, though the certificate has it
    EXPECT_THROW(tryLogin(), AbortException);
    EXPECT_TRUE(questions.last().contains(u"does not match the server name"_s));

    session.SetServer(u"localhost:1"_s);
    EXPECT_EQ(tryLogin(), u"LDAP error: Przerwa pracy serwera!"_s);
}

TEST(Directory, TellsWhatIsWrongWithACertificate) {
    const QTemporaryDir folder;
    // The namesake has the authority's name but its own key, so an issuer is found and only the
    // signature fails. The stranger's name leads to no issuer in the trusted file.
    const TestCertificate authority = makeCertificate("Urząd"), namesake = makeCertificate("Urząd"),
                          stranger = makeCertificate("Obcy");
    QFile file(folder.filePath(u"trusted.pem"_s));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write(authority.certificate);
    // The data must be on disk before trust() makes the library read the file.
    file.close();
    trust(file.fileName());

    const QString signature = u"\t- Signature check failed!\n\r"_s,
                  time = u"\t- The security certificate has expired or is not yet valid!\n\r"_s,
                  name = u"\t- The name of the security certificate is invalid or does not match the server "
                         "name!\n\r"_s;
    // `until` is in seconds from now: 60 is still valid, -30 ran out half a minute ago.
    // Alternative names are compared without regard to case, the common name exactly, and a
    // wildcard matches nothing.
    const struct {
        const TestCertificate *issuer;
        const char *otherNames;
        long until;
        QString host, problems;
    } cases[] = {
        {&authority, "DNS:a.pl,DNS:dc.firma.pl", 60, u"DC.firma.pl"_s, {}},
        {&authority, "DNS:a.pl", 60, u"serwer"_s, name}, // its common name no longer counts
        {&authority, "DNS:*.firma.pl", 60, u"dc.firma.pl"_s, name},
        {&authority, nullptr, 60, u"serwer"_s, {}},
        {&authority, nullptr, 60, u"Serwer"_s, name},
        {&authority, nullptr, 60, {}, name},
        {&authority, nullptr, -30, u"serwer"_s, time},
        {&namesake, nullptr, -30, u"inny"_s, signature + time + name},
        {&stranger, nullptr, -30, u"inny"_s, u"\t- Issuer certificate not found\n\r"_s},
        {nullptr, nullptr, -30, u"inny"_s, u"\t- The certificate is self-signed root certificate\n\r"_s},
    };
    // Problems of a found issuer add up in the order signature, time, name. A missing issuer or a
    // self-signed certificate is reported alone, although those two cases are also expired and
    // wrongly named.
    for (const auto &[issuer, otherNames, until, host, problems] : cases) {
        const QByteArray certificate = derOf(makeCertificate("serwer", -60, until, otherNames, issuer));
        EXPECT_EQ(certificateProblems(certificate, host, false), problems);
    }
    EXPECT_NE(certificateProblems("no certificate", u"serwer"_s, true), QString());
}

TEST(Directory, KnowsRevokedCertificates) {
    const QTemporaryDir folder;
    const TestCertificate authority = makeCertificate("Urząd"), other = makeCertificate("Inny");
    // The file closes when the lambda returns, so its content is complete before anybody uses the
    // path.
    const auto store = [&](const QString &name, const QByteArray &content) {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
        return file.fileName();
    };
    trust(store(u"trusted.pem"_s, authority.certificate + other.certificate));
    const QByteArray revoked = store(u"revoked.pem"_s, revocationOf(authority)).toUtf8();
    ldap_set_option(nullptr, LDAP_OPT_X_TLS_CRLFILE, revoked.constData());
    // The option is global and would otherwise go on pointing into a folder that is deleted with
    // this test.
    const auto allowAgain = qScopeGuard([] { ldap_set_option(nullptr, LDAP_OPT_X_TLS_CRLFILE, nullptr); });
    const auto problemsOf = [](const TestCertificate &issuer) {
        return certificateProblems(derOf(makeCertificate("serwer", -60, 60, nullptr, &issuer)), u"serwer"_s,
                                   false);
    };
    EXPECT_EQ(problemsOf(authority), u"\t- certificate revoked"_s);
    // Both certificates have the same serial number, so only the issuer tells them apart. An
    // authority without a revocation list is no problem in itself.
    EXPECT_EQ(problemsOf(other), QString());
}

TEST(Directory, AsksADomainOnlyForANamedUser) {
    qputenv("RES_OPTIONS",
            "timeout:1 attempts:1"); // a machine without name service must not hold up the tests
    TActiveDirectoryClientWinapi client;
    // Blank names and a domain with a second address behind a space are plain refusals, not
    // exceptions.
    EXPECT_FALSE(client.CheckCredentials(u" "_s, u"jan"_s, u"tajne"_s));
    EXPECT_FALSE(client.CheckCredentials(u"firma.local"_s, u" "_s, u"tajne"_s));
    EXPECT_FALSE(client.CheckCredentials(u"firma.local ldap://other"_s, u"jan"_s, u"tajne"_s));
    try {
        // A domain that can't be reached throws instead of returning false, so a caller can tell
        // it from a wrong password.
        client.CheckCredentials(u"localhost"_s, u"jan"_s, u"tajne"_s);
        ADD_FAILURE();
    } catch (const Exception &error) {
        EXPECT_EQ(error.message(), u"Serwer nie działa"_s);
    }
}

TEST(Directory, HasPathsToItsObjects) {
    EXPECT_EQ(TActiveDirectoryWinapiUtils::GetPathLDAP(u" firma.local "_s), u"LDAP://firma.local"_s);
    // The user's leading space is kept, while the domain in the LDAP path above is trimmed.
    EXPECT_EQ(TActiveDirectoryWinapiUtils::GetPathWinNT(u"FIRMA"_s, u" jan"_s), u"WinNT://FIRMA/ jan"_s);
}
