#include "interface/host_with_glasses.h"
#include "support/link_reader.h"
#include "support/mail_server.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Each post of a pair of glasses is mailed, with a link that leaves only one.
class HostWithWorkflow : public HostWithPricedGlasses {
protected:
    void SetUp() override {
        onCommon(u"INSERT INTO DBASEINIT (X_IUSER, [TYPE], [SECTION], [KEY], [VALUE]) "
                 u"VALUES (0, 4, 'WWW', 'AppUrl', 'https://x.pl')"_s); // read by the login
        HostWithPricedGlasses::SetUp();
        WriteUserIniInt(u"SMTP", u"Port", server.server.port);
        WriteUserIniString(u"SMTP", u"Host", u"127.0.0.1");
        WriteUserIniString(u"SMTP", u"Email", u"kadry@x.pl");
        add(OpenTable(u"OBIEG DOKUMENTÓW", false), {{u"Nazwa", u"Zakup"},
                                                    {u"Tabela", u"OKULARY"},
                                                    {u"Rodzaj", u"1"},
                                                    {u"Warunek", u"1=1"},
                                                    {u"Email", u"szef@x.pl"},
                                                    {u"Tytul", u"Okulary: {PRACOWNICY.#Nazwisko}"}});
        add(OpenIntTable(u"PozUserActsT", false),
            {{u"Nazwa", u"Tylko jedne"}, {u"Pole_1", u"Ilosc"}, {u"Wartosc_1", u"1"}});
        openGlasses();
    }

    MailServer server;
};

QString withoutLineBreaks(QByteArray quotedPrintable) {
    return QString::fromLatin1(quotedPrintable.replace("=\n", "").replace("=3D", "="));
}

} // namespace

TEST_F(HostWithWorkflow, MailsALinkThatChangesTheRow) {
    add(glasses, {{u"Cena", u"249,50"}, {u"Ilosc", u"2"}});
    const int mailbox = OpenTable(u"MAIL BOX", false);
    EXPECT_EQ(walk(mailbox, u"Temat"), u"Okulary: Nowak"_s);
    const QByteArray heard = server.heard();
    EXPECT_EQ(heard.count("\nDATA\n"), 1);

    static const QRegularExpression link(u"<A HREF=\"https://x.pl/akcja\\?(\\w+)\"><B>Tylko jedne</B>"_s);
    const QString token = readLink(link.match(withoutLineBreaks(heard)).captured(1));
    EXPECT_TRUE(token.contains(u"Tab[[[OKULARY]]]"_s) && token.contains(u"Mat1[[[PRACOWNICY]]]"_s) &&
                token.contains(u"Pol1[[[Ilosc]]]Val1[[[1]]]"_s))
        << token.toStdString();
    // Whoever has asked may read there what was mailed, and must not answer himself.
    EXPECT_EQ(textIn(mailbox, u"Opis"), u"\r\n <A HREF=\"\"><B>Tylko jedne</B></A>"_s);

    const int step = onCommon(u"SELECT X_I FROM POZOBIEGDOK"_s).value(0).toInt();
    const int row = GetTableFieldAsInteger(glasses, u"X_I");
    EXPECT_EQ(CheckTableUserActions(glasses, step), 1);
    EXPECT_EQ(CheckTableUserActions(glasses, step + 1), -1);
    hire(u"Lis");
    EXPECT_TRUE(succeeded(DoPozUserAction(step, row)));
    EXPECT_THAT(onCompany(u"SELECT Ilosc, Razem FROM OKULARY"_s), ElementsAre(u"1|249,5"_s));

    server.heard();
    TableDoUserActions(glasses); // Lis has none
    EXPECT_EQ(server.heard(), "");
    TableLocate(employees, u"Nazwisko", variant(u"Nowak"), false);
    for (const bool disabled : {true, false}) {
        TableDisableUserActions(glasses, disabled);
        TableDoUserActions(glasses);
        EXPECT_EQ(server.heard().count("\nDATA\n"), disabled ? 0 : 1);
    }
}

// The author's markup counts, and that of the clerk who has typed the row in is text.
TEST_F(HostWithWorkflow, MailsWhatWasTypedInAsText) {
    const int actions = OpenTable(u"OBIEG DOKUMENTÓW", false);
    ASSERT_TRUE(succeeded(TableEdit(actions) &&
                          SetTableFieldAsString(actions, u"Tresc", u"<B>{PRACOWNICY.#Imie}</B> & spółka") &&
                          TablePost(actions)));
    onCompany(u"UPDATE PRACOWNK SET Imie='<A HREF=\"x\">&<8h'"_s);
    TableRequery(employees);
    add(glasses, {{u"Cena", u"249,50"}, {u"Ilosc", u"2"}});
    const QString body = textIn(OpenTable(u"MAIL BOX", false), u"Opis");
    EXPECT_TRUE(body.startsWith(u"<B>&lt;A HREF=&quot;x&quot;&gt;&amp;&lt;8h</B> & spółka"_s))
        << body.toStdString();
}

// What users define against people's mistakes holds for a link too.
TEST_F(HostWithWorkflow, RefusesALinkWhatItRefusesTheHost) {
    const auto *beforePost = u"4", *error = u"4", *yes = u"1";
    add(OpenTable(u"WYZWALACZE UŻYTKOWNIKA", false), {{u"TABLENAME", u"OKULARY"},
                                                      {u"TRIGGER", beforePost},
                                                      {u"TYPE", error},
                                                      {u"ACTIVE", yes},
                                                      {u"DEF", u"{Ilosc}=1"},
                                                      {u"KOMUNIKAT", u"Jedne nie wystarczą"}});
    openGlasses();
    add(glasses, {{u"Cena", u"249,50"}, {u"Ilosc", u"2"}});
    const int step = onCommon(u"SELECT X_I FROM POZOBIEGDOK"_s).value(0).toInt();
    EXPECT_FALSE(DoPozUserAction(step, GetTableFieldAsInteger(glasses, u"X_I")));
    EXPECT_TRUE(lastError().contains(u"Jedne nie wystarczą"_s));
    EXPECT_EQ(onCompany(u"SELECT Ilosc FROM OKULARY"_s), QStringList{u"2"_s});
}
