/*
 * Runs a real SmtpClient against a MailServer set up in the test and judges it by two things: the
 * bytes the server heard and the message of the exception that came out. A test changes
 * server.settings or the server's offers first and makes the client afterwards, as the client is
 * built from those settings. Talk heard earlier must not count for a later check, so the tests
 * rely on heard() handing out only what came since the last call.
 */
#include "platform/net/smtp_client.h"
#include "platform/net/mail_address.h"
#include "platform/system/exception.h"
#include "support/mail_server.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

// An empty result means that the action ended without an Exception. Tests that can't foresee the
// wording therefore only compare with QString(), while an exception of another type passes through
// and fails the test.
QString failureOf(const std::function<void()> &action) {
    try {
        action();
    } catch (const Exception &error) {
        return error.message();
    }
    return {};
}

} // namespace

TEST(SmtpClient, SendsAMessageWithAttachments) {
    const QTemporaryDir folder;
    // The name has a letter outside ASCII, so that the attachment's header has to carry it as an
    // encoded word.
    QFile file(folder.filePath(u"płace.txt"_s));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("1234,50\n");
    // Closed before sending, so that the eight bytes are on disk when the client reads the file.
    file.close();

    MailServer server;
    SmtpClient client(server.settings);
    client.connect();
    // Taking the login talk out here is what lets the check for EHLO below prove that send() went
    // on over the same connection.
    EXPECT_TRUE(server.heard().contains("AUTH "));
    // Each field holds a trap. The comma in the quoted name must not split the recipient, while
    // the semicolon must. The subject's line break must not begin a Bcc header of its own. The
    // body has a byte above 127 and a line with a lone dot, which would end the message if it
    // weren't doubled. The attachment's path has a backslash before the file name.
    client.send({.senderAddress = u"biuro@x.pl"_s,
                 .senderName = u"Biuro"_s,
                 .recipients = u"a@x.pl; \"Łoś, Jan\" <b@x.pl>"_s,
                 .copies = u"c@x.pl"_s,
                 .blindCopies = u"hidden@x.pl"_s,
                 .subject = u"Płace\r\nBcc: e@x.pl"_s,
                 .body = "<b>\xBF</b>\r\n.\r\n",
                 .bodyType = "text/html; charset=windows-1250",
                 .attachments = {folder.path() + u"\\płace.txt"_s}});
    const QByteArray heard = server.heard();
    EXPECT_FALSE(heard.contains("EHLO")) << "a second connection";
    // Line ends are plain \n in what the server hands out. The first text spans all the envelope's
    // lines, so it also fixes their order: recipients, copies, blind copies.
    for (const char *expected : {
             "MAIL FROM:<biuro@x.pl>\nRCPT TO:<a@x.pl>\nRCPT TO:<b@x.pl>\nRCPT TO:<c@x.pl>\nRCPT "
             "TO:<hidden@x.pl>\n",
             "From: Biuro <biuro@x.pl>\nTo: a@x.pl,\n =?UTF-8?B?xYFvxZssIEphbg==?= <b@x.pl>\n",
             "Subject: =?UTF-8?B?UMWCYWNlIEJjYzogZUB4LnBs?=\n",
             "Cc: c@x.pl\n",
             "Content-Type: text/html; charset=windows-1250\nContent-Transfer-Encoding: quoted-printable\n\n"
             "<b>=BF</b>\n..\n",
             "attachment; filename=\"=?UTF-8?B?cMWCYWNlLnR4dA==?=\"",
             "Content-Type: text/plain\n",
             "\nMTIzNCw1MAo=\n",
         })
        EXPECT_TRUE(heard.contains(expected)) << expected << "\nis missing in\n" << heard.data();
    // The one mention is the RCPT TO line; a second would be a header that every recipient could
    // read.
    EXPECT_EQ(heard.count("hidden@x.pl"), 1) << "a blind copy must not show";
}

TEST(SmtpClient, ReportsFailuresInTheServersWords) {
    MailServer server;
    SmtpClient client(server.settings);
    // There is no connect() before this, so send() has to open the connection itself. The server's
    // reply must arrive word for word, with its codes.
    EXPECT_EQ(failureOf([&] { client.send({.senderAddress = u"a@x.pl"_s, .recipients = u"nobody@x.pl"_s}); }),
              u"550 5.1.1 no such user here"_s);
    // The same client goes on after the refusal. This time the recipient is fine and the
    // attachment can't be read; any message will do, as its wording isn't the server's.
    EXPECT_NE(failureOf([&] {
                  client.send(
                      {.senderAddress = u"a@x.pl"_s, .recipients = u"a@x.pl"_s, .attachments = {u"/none"_s}});
              }),
              QString());
    server.settings.password = u"inne"_s;
    EXPECT_EQ(failureOf([&] { SmtpClient(server.settings).connect(); }), u"535 5.7.8 wrong password"_s);
    // No mail server is expected on this port, so the failure comes before any reply and only its
    // presence is checked.
    server.settings.port = 1;
    EXPECT_NE(failureOf([&] { SmtpClient(server.settings).connect(); }), QString());
}

TEST(SmtpClient, LogsInAsTheServerOffers) {
    for (const char *offered : {"PLAIN", "LOGIN", "CRAM-MD5", "NTLM CRAM-MD5 LOGIN"}) {
        MailServer server;
        server.logins = offered;
        SmtpClient client(server.settings);
        EXPECT_EQ(failureOf([&] { client.connect(); }), QString()) << offered;
        // CRAM-MD5 is used only when nothing else is offered that the client can use: in the last
        // list it stands before LOGIN and still must not be chosen.
        EXPECT_EQ(server.heard().contains("AUTH CRAM"), QByteArray(offered) == "CRAM-MD5");
    }
}

TEST(SmtpClient, SpeaksTlsOnlyWithATrustedServer) {
    using Security = SmtpServer::Security;
    // Each way runs twice. Without the certificate the connection must fail before AUTH, so that
    // no password goes to a stranger; with the certificate file named as trusted, the same server
    // is accepted.
    for (const Security security : {Security::StartTls, Security::Tls}) {
        MailServer server;
        server.offersTls = security == Security::StartTls;
        server.tlsFromStart = security == Security::Tls;
        server.settings.security = security;
        EXPECT_NE(failureOf([&] { SmtpClient(server.settings).connect(); }), QString());
        EXPECT_FALSE(server.heard().contains("AUTH"));
        server.settings.trustedCertificates = LocalServer::certificateFile();
        EXPECT_EQ(failureOf([&] { SmtpClient(server.settings).connect(); }), QString());
        EXPECT_TRUE(server.heard().contains("AUTH"));
    }
    MailServer server; // can't encrypt, so the password must stay here
    server.settings.security = Security::StartTls;
    EXPECT_NE(failureOf([&] { SmtpClient(server.settings).connect(); }), QString());
    EXPECT_FALSE(server.heard().contains("AUTH"));
}

TEST(SmtpClient, SpeaksTheChosenTlsVersion) {
    using Version = SmtpServer::TlsVersion;
    MailServer server;
    server.offersTls = true;
    server.settings.security = SmtpServer::Security::StartTls;
    server.settings.trustedCertificates = LocalServer::certificateFile();
    // The line end belongs to the name: without it "TLSv1" would also be found in "TLSv1.1" and a
    // wrong version would pass. Any is expected to settle on the newest of the four.
    for (const auto &[version, name] :
         {std::pair(Version::Any, "TLSv1.3\n"), std::pair(Version::Tls10, "TLSv1\n"),
          std::pair(Version::Tls11, "TLSv1.1\n"), std::pair(Version::Tls12, "TLSv1.2\n")}) {
        server.settings.tlsVersion = version;
        EXPECT_EQ(failureOf([&] { SmtpClient(server.settings).connect(); }), QString());
        EXPECT_TRUE(server.heard().contains(name)) << name;
    }
}
