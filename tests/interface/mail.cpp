#include "interface/host.h"
#include "support/mail_server.h"

#include <QFile>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// ADMIN has an account at the server.
class Mail : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        WriteUserIniInt(u"SMTP", u"Port", server.server.port);
        for (const auto &[key, value] :
             {std::pair(u"Host", u"127.0.0.1"), std::pair(u"User", u"jan"), std::pair(u"Password", u"tajne"),
              std::pair(u"Email", u"biuro@x.pl"), std::pair(u"Name", u"Żuraw")})
            WriteUserIniString(u"SMTP", key, value);
    }

    static bool send(const QString &to, const QString &subject, const QString &file = {}, int user = 1) {
        return SendMail(wide(to), u"szef@x.pl", wide(subject), u"Dzień dobry", wide(file), user);
    }
    QStringList kept() const {
        return onCompany(u"SELECT X_I,Adres,AdresDW,Temat,Opis,X_F7,File1,DATALENGTH(Zal1) FROM MAILBOX"_s);
    }
    QStringList logged() const {
        return onCommon(u"SELECT [VALUE] FROM USERLOG WHERE TITLE='Error Message' ORDER BY X_I"_s);
    }

    static constexpr int userWithoutAccount = 9;
    MailServer server;
};

} // namespace

TEST_F(Mail, GoesOutAndIsKept) {
    const QString file = installation.folder() + u'/' + QString(30, u'n') + u".pdf"_s;
    QFile content(file);
    ASSERT_TRUE(content.open(QFile::WriteOnly) && content.write("content") == 7);
    content.close();
    const int32_t mailbox = OpenTable(u"MAIL BOX", 0);

    ASSERT_TRUE(send(u"a@x.pl;b@x.pl"_s, u"Raz"_s)) << lastError().toStdString();
    const QByteArray heard = server.heard();
    EXPECT_TRUE(heard.contains("RCPT TO:<a@x.pl>\nRCPT TO:<b@x.pl>\nRCPT TO:<szef@x.pl>\n")) << heard.data();
    EXPECT_TRUE(heard.contains("From: =?UTF-8?B?xbt1cmF3?= <biuro@x.pl>\n")) << heard.data();
    EXPECT_TRUE(send(u"a@x.pl"_s, QString(300, u's'), file, userWithoutAccount)) << lastError().toStdString();
    EXPECT_TRUE(send(u"a@x.pl"_s, u"Trzy"_s, u"/missing"_s)) << lastError().toStdString();
    EXPECT_THAT(kept(), ElementsAre(u"1|a@x.pl;b@x.pl|szef@x.pl|Raz|Dzień dobry|1||"_s,
                                    u"2|a@x.pl|szef@x.pl|%1|Dzień dobry|1|%2.pdf|7"_s.arg(QString(255, u's'),
                                                                                          QString(26, u'n')),
                                    u"3|a@x.pl|szef@x.pl|Trzy|Dzień dobry|1||"_s));
    TableRequery(mailbox);
    EXPECT_EQ(TableRecordCount(mailbox), 3);
}

// They stay on the server until somebody asks for one.
TEST_F(Mail, AttachmentsAreReadAndWrittenOneByOne) {
    onCompany(u"INSERT INTO MAILBOX (X_I, Temat, Zal1) VALUES (1, 'a', 0x616263), (2, 'b', NULL)"_s);
    const int32_t mailbox = OpenTable(u"MAIL BOX", 0);
    const auto attachment = [&](const dadeve_char *field) {
        char content[8] = {};
        EXPECT_TRUE(GetTableFieldAsBlob(mailbox, field, content, 7));
        return GetTableFieldIsNull(mailbox, field) ? QByteArray("none") : QByteArray(content);
    };
    EXPECT_EQ(attachment(u"Zal1"), "abc");
    EXPECT_EQ(attachment(u"Zal2"), "none");
    ASSERT_TRUE(TableEdit(mailbox) && SetTableFieldAsBlob(mailbox, u"Zal2", "xyz", 3));
    EXPECT_EQ(attachment(u"Zal2"), "xyz");
    ASSERT_TRUE(TablePost(mailbox)) << lastError().toStdString();
    EXPECT_EQ(attachment(u"Zal1") + attachment(u"Zal2"), "abcxyz");
    ASSERT_TRUE(TableInsert(mailbox) && SetTableFieldAsString(mailbox, u"Temat", u"c") &&
                SetTableFieldAsBlob(mailbox, u"Zal5", "new", 3) && TablePost(mailbox))
        << lastError().toStdString();
    EXPECT_EQ(attachment(u"Zal5"), "new");
    EXPECT_THAT(
        onCompany(u"SELECT Temat, DATALENGTH(Zal1), DATALENGTH(Zal2), DATALENGTH(Zal5) FROM MAILBOX"_s),
        ElementsAre(u"a|3|3|"_s, u"b|||"_s, u"c|||3"_s));
}

// Colleagues' mails are kept meanwhile.
TEST_F(Mail, LeavesARowThatIsBeingWrittenItsNumber) {
    const int32_t mailbox = OpenTable(u"MAIL BOX", 0);
    ASSERT_TRUE(TableInsert(mailbox) && SetTableFieldAsString(mailbox, u"Temat", u"Zero"));
    for (const QString &subject : {u"Raz"_s, u"Dwa"_s, u"Trzy"_s})
        EXPECT_TRUE(send(u"a@x.pl"_s, subject)) << lastError().toStdString();
    EXPECT_TRUE(TablePost(mailbox)) << lastError().toStdString();
    EXPECT_EQ(kept().size(), 4);
}

TEST_F(Mail, GoesOutEncryptedOrNotAtAll) {
    WriteUserIniBool(u"SMTP", u"SSL", 1);
    EXPECT_FALSE(send(u"a@x.pl"_s, u"Raz"_s));
    EXPECT_THAT(lastError().toStdString(),
                testing::StartsWith("Przerwano wysyłanie e-maila (Problem podczas przygotowywania maila"));
    server.offersTls = true; // by somebody unknown
    EXPECT_FALSE(send(u"a@x.pl"_s, u"Raz"_s));
    EXPECT_FALSE(server.heard().contains("AUTH"));
    EXPECT_THAT(kept(), ElementsAre());

    WriteUserIniString(u"SMTP", u"CAFile", wide(LocalServer::certificateFile()));
    EXPECT_TRUE(send(u"a@x.pl"_s, u"Raz"_s)) << lastError().toStdString();
    EXPECT_TRUE(server.heard().contains("AUTH"));
}

TEST_F(Mail, ThatFailsIsLoggedAndNotKept) {
    EXPECT_FALSE(send(u"Jan"_s, u"Raz"_s));
    EXPECT_EQ(lastError(), u"Przerwano wysyłanie e-maila (Brak adresu e-mail) (SendMail(Raz))"_s);
    EXPECT_THAT(logged(), ElementsAre(u"Value%Brak adresu e-mail\r\n"_s,
                                      u"Value%Przerwano wysyłanie e-maila (Brak adresu e-mail)\r\n"_s));
    WriteUserIniString(u"SMTP", u"DefaultMail", u" tak ");
    EXPECT_FALSE(send(u"a@x.pl"_s, u"Raz"_s));
    EXPECT_TRUE(lastError().contains(u"MAPI32.DLL"));
    EXPECT_EQ(server.heard(), "");
    EXPECT_THAT(kept(), ElementsAre());
    EXPECT_TRUE(send(u"a@x.pl"_s, u"Raz"_s, {}, userWithoutAccount)) << lastError().toStdString();
}
