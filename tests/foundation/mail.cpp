/*
 * Checks how a mail's text is built and how the mail goes out, by sending to a test server and
 * reading what it heard. A mail is prepared first, may then get attachments, and is sent once;
 * calls out of that order have to fail with a message. The MainVar switches and the number of
 * attachments decide between HTML and plain text. The last test covers sending through a mail
 * program, which is expected to be absent.
 */
#include "foundation/mail/mail_text.h"
#include "foundation/mail/outgoing_mail.h"
#include "foundation/main_var.h"
#include "platform/system/exception.h"
#include "support/mail_server.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>
#include <QTemporaryFile>

using namespace Qt::StringLiterals;
using MainVar::mainMailAttachPlain, MainVar::mainMailHTML;

namespace {

class Mail : public testing::Test {
protected:
    // An empty result means that no Exception was thrown. Exceptions of other types pass through
    // and fail the test.
    static QString failureOf(const std::function<void()> &work) {
        try {
            work();
        } catch (const Exception &failure) {
            return failure.message();
        }
        return {};
    }

    // What arrives of a mail with that many files.
    QByteArray delivered(int files) {
        // The file has to exist until the mail is sent; it is deleted when this function returns.
        // The same file is attached as many times as asked.
        QTemporaryFile file;
        EXPECT_TRUE(file.open());
        OutgoingMail mail;
        mail.MailPrepare(server.settings, envelope, u"Raz\r\ndwa"_s);
        for (int i = 0; i < files; ++i)
            mail.MailAddAttachment(file.fileName());
        mail.MailSend();
        return server.heard();
    }

    const MailMessage envelope{
        .senderAddress = u"biuro@x.pl"_s, .recipients = u"a@x.pl"_s, .copies = u"nikt"_s, .subject = u"T"_s};
    MailServer server;
    // The footer names the program, so the expected texts below depend on this value.
    QScopedValueRollback<QString> program{MainVar::mainProgramName, u"Kadry"_s};
};

} // namespace

TEST_F(Mail, IsHtmlInCodePage1250) {
    const QByteArray html = htmlMailText(u"Płaca"_s, u"Żuk\r\nЄва"_s);
    // The literal is split because the letters "aca" are hexadecimal digits and would be read as
    // part of \xB3.
    EXPECT_TRUE(html.contains("<TITLE>P\xB3"
                              "aca</TITLE>"));
    // Cyrillic letters have no place in code page 1250 and become numeric entities: Є is U+0404,
    // hence 1028.
    EXPECT_TRUE(html.contains("TEXT-DECORATION: none;\">\xAFuk<br>&#1028;&#1074;&#1072;<br><br><hr>"));
    EXPECT_TRUE(html.endsWith("z systemu Kadry.</DIV></BODY></HTML>"));
}

TEST_F(Mail, IsKeptWithoutTheLinksThatAnswerIt) {
    const QString text = u"https://x.pl/akcja?Abc12 /akcja?Abc12"_s;
    EXPECT_EQ(keptMailText(text), text) << "without a web application there are none";
    const QScopedValueRollback address(MainVar::mainAppUrl, u"https://x.pl"_s);
    // The link goes with its address and code. The second one does not begin with the program's
    // address and stays, along with the space before it.
    EXPECT_EQ(keptMailText(text), u" /akcja?Abc12"_s);
}

TEST_F(Mail, IsPlainTextWhereTheSwitchesSaySo) {
    // The footer is compared as it travels, in quoted-printable: ś is C5 9B in UTF-8 and so
    // arrives as =C5=9B.
    const QByteArray html = "Content-Type: text/html; charset=\"windows-1250\"\n",
                     plain = "Content-Type: text/plain; charset=UTF-8\n",
                     footer =
                         "\n" + QByteArray(69, '-') + "\nWiadomo=C5=9B=C4=87 wys=C5=82ana z systemu Kadry.";
    EXPECT_TRUE(delivered(0).contains(html));
    // A mail with attachments turns into plain text, footer included, while the one without stays
    // HTML.
    for (const int files : {1, 2}) {
        const QByteArray mail = delivered(files);
        EXPECT_TRUE(mail.contains(plain) && mail.contains("\nRaz\ndwa" + footer)) << mail.data();
        EXPECT_EQ(mail.count("Content-Disposition: attachment"), files);
    }
    {
        // With this switch off, an attachment no longer changes the format. The block ends its
        // effect before the next check.
        const QScopedValueRollback keepHtml(mainMailAttachPlain, false);
        EXPECT_TRUE(delivered(1).contains(html));
    }
    // Without HTML the mail is plain even when it has no attachment, and it carries no footer.
    const QScopedValueRollback message(mainMailHTML, false);
    const QByteArray bare = delivered(0);
    EXPECT_TRUE(bare.contains(plain) && bare.contains("\nRaz\ndwa\n") && !bare.contains("Kadry"))
        << bare.data();
}

TEST_F(Mail, IsPreparedFirstAndSentOnce) {
    OutgoingMail mail;
    const QString unprepared =
        u"Problem przy próbie wysłania maila : \r\nmail nie został wcześniej przygotowany."_s;
    EXPECT_EQ(failureOf([&] { mail.MailSend(); }), unprepared);
    EXPECT_EQ(failureOf([&] { mail.MailAddAttachment(u"a"_s); }),
              u"Problem przy próbie dodania załącznika : \r\nmail nie został wcześniej przygotowany."_s);
    // The same object can be prepared after the failures above.
    mail.MailPrepare(server.settings, envelope, {});
    EXPECT_EQ(failureOf([&] { mail.MailAddAttachment({}); }),
              u"Problem przy próbie dodania załącznika : \r\nnie podano załącznika."_s);
    EXPECT_EQ(failureOf([&] { mail.MailAddAttachment(u"/none"_s); }),
              u"Problem przy próbie dodania załącznika : \r\nplik załącznika nie istnieje."_s);
    // The refused attachments do not spoil the prepared mail; it can still be sent, and sending
    // uses it up.
    mail.MailSend();
    EXPECT_EQ(failureOf([&] { mail.MailSend(); }), unprepared);

    MailMessage toNobody = envelope;
    toNobody.recipients = u"nobody@x.pl"_s;
    // Preparing succeeds, since the server refuses the recipient only during MailSend. Its answer
    // is passed on in brackets.
    mail.MailPrepare(server.settings, toNobody, {});
    EXPECT_EQ(failureOf([&] { mail.MailSend(); }),
              u"Problem przy próbie wysłania maila : \r\n(550 5.1.1 no such user here)"_s);
    // A failed sending uses the mail up as well, so it must be prepared again before another try.
    EXPECT_EQ(failureOf([&] { mail.MailSend(); }), unprepared);
}

TEST_F(Mail, TellsHowItGoesOut) {
    QStringList heard;
    qint64 sent = 0;
    // The returned callback copies the word, as the parameter ends with this call, but refers to
    // the list, which outlives the mail.
    const auto hear = [&](const QString &what) { return [&heard, what] { heard += what; }; };
    OutgoingMail mail;
    mail.MailPrepare(server.settings, envelope, u"Raz"_s,
                     {.connected = hear(u"connected"_s),
                      .disconnected = hear(u"disconnected"_s),
                      .workBegins = hear(u"begins"_s),
                      .workEnds = hear(u"ends"_s),
                      .works = [&](qint64 bytes) { sent = bytes; }});
    // The connection is made while the mail is being prepared, so "connected" comes before
    // MailSend, and the rest during it.
    EXPECT_EQ(heard, QStringList(u"connected"_s));
    mail.MailSend();
    EXPECT_EQ(heard, (QStringList{u"connected"_s, u"begins"_s, u"ends"_s, u"disconnected"_s}));
    EXPECT_GT(sent, 0);
}

TEST_F(Mail, HasNoMailProgramToGoThrough) {
    const QString five = QStringList(5, u"a@x.pl"_s).join(u';');
    EXPECT_EQ(failureOf([&] { ArtMAPISendMail(u"Jan"_s, five); }), u"Nieprawidłowy adres mailowy."_s);
    // Both lists count together: six and five make 11, one above the limit of 10.
    EXPECT_EQ(failureOf([&] { ArtMAPISendMail(five + u";b@x.pl"_s, five); }),
              u"Zbyt wielu adresatów. Maksymalna liczba adresatów - 10."_s);
    // Five and five are exactly 10 and pass the limit, so the call gets as far as the missing
    // library.
    EXPECT_TRUE(failureOf([&] { ArtMAPISendMail(five, five); }).contains(u"brak biblioteki MAPI32.DLL."));
}
