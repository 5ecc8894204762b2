#include "foundation/lib_codes.h"
#include "support/link_reader.h"
#include "support/mail_server.h"
#include "tables/description/create_sql.h"
#include "tables/editing.h"
#include "tables/field_crypt.h"
#include "tables/staff.h"
#include "tables/transaction.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;

// Contracts ("UMOWY") of people ("PRACOWNICY"), and a mail server that everybody may use.
class UserActions : public Staff {
protected:
    UserActions() {
        for (const QStringView name : {u"OBIEGDOK", u"POZOBIEGDOK", u"DBASEINIT", u"FIRM"})
            run(tables::createWithRows(*tables::findTable(name)), true);
        for (const QStringView name : {u"HISTOBIEGDOK", u"DOKZAL", u"MAILBOX"})
            run(tables::createWithRows(*tables::findTable(name)));
        run(u"INSERT INTO DBASEINIT (X_IUSER, [TYPE], [SECTION], [KEY], [VALUE]) VALUES "
            u"(1, 4, 'SMTP', 'Host', '127.0.0.1'), (1, 4, 'SMTP', 'Port', '%1'), "
            u"(1, 4, 'SMTP', 'Email', 'kadry@x.pl')"_s.arg(mailServer.server.port),
            true);
        people._OutTableName = u"PRACOWNICY"_s;
        contracts._OutTableName = u"UMOWY"_s;
        link(contracts, u"X_IOsoba"_s, people);
        people.AddField(TFieldType::String, u"Login"_s, 20).Origin = u"[Nazwisko]"_s;
        people.Open();
    }

    // An active action after the post of a contract, but for what the columns say.
    void define(const SqlParameters &columns) {
        SqlParameters action = {{u"Nazwa"_s, u"Powiadom"_s}, {u"Tabela"_s, u"UMOWY"_s},
                                {u"Aktywna"_s, true},        {u"Trigger"_s, 0},
                                {u"Warunek"_s, u"1=1"_s},    {u"Email"_s, u"a@x.pl"_s}};
        for (const auto &[name, value] : columns) {
            std::erase_if(action, [&](const auto &usual) { return usual.first == name; });
            action.emplace_back(name, value);
        }
        insertInto(u"OBIEGDOK"_s, action, true);
    }
    // The contract of Nowak with the number A1 is given another.
    void post(const QString &number = u"C3"_s) {
        contracts.Close();
        contracts.Open();
        change(contracts, {{u"Numer"_s, number}});
    }
    static QString mails(const QString &columns = u"Adres, Temat"_s) {
        return select(u"SELECT %1 FROM MAILBOX ORDER BY X_I"_s.arg(columns));
    }

    MailServer mailServer;
    QScopedValueRollback<QString> folder{mainTempDirectory, server.folder()};
};

TEST_F(UserActions, RunAtTheirMomentWhenTheirConditionHolds) {
    for (const auto &columns : std::initializer_list<SqlParameters>{
             {{u"Tytul"_s, u"po zapisie"_s}},
             {{u"Tytul"_s, u"numer"_s}, {u"Warunek"_s, u"{Numer}='C3'"_s}},
             {{u"Tytul"_s, u"pytanie"_s},
              {u"Warunek"_s, u"select 1 from UMOWA where X_I={X_I} and Numer='A1'"_s}},
             {{u"Tytul"_s, u"bez warunku"_s}, {u"Warunek"_s, u""_s}},
             {{u"Tytul"_s, u"nieaktywna"_s}, {u"Aktywna"_s, false}},
             {{u"Tytul"_s, u"druk"_s}, {u"Trigger"_s, 1}, {u"X_IDoc"_s, 7}},
             {{u"Tytul"_s, u"po usunięciu <DEL_IDE>"_s}, {u"Trigger"_s, 2}},
             {{u"Tytul"_s, u"na życzenie"_s}, {u"Trigger"_s, 3}},
             {{u"Tytul"_s, u"inna tabela"_s}, {u"Tabela"_s, u"PRACOWNICY"_s}},
         })
        define(columns);
    post();
    EXPECT_EQ(mails(u"Temat"_s), u"po zapisie; numer"_s);
    run(u"DELETE FROM MAILBOX"_s);

    contracts.DoUserActions(1, 0, 0);
    contracts.DoUserActions(0, 0, 2);
    contracts.DoUserActions(0, 7, 0);
    EXPECT_EQ(mails(u"Temat"_s), u"numer; druk"_s);
    run(u"DELETE FROM MAILBOX"_s);

    contracts.Delete();
    contracts.DisableUserActions = true;
    contracts.Delete();
    EXPECT_EQ(mails(u"Temat"_s), u"po usunięciu 1"_s);
}

TEST_F(UserActions, SpeakOfNoOtherRow) {
    define({{u"Tytul"_s, u"{#Numer}"_s}});
    define({{u"Tytul"_s, u"<DEL_IDE>"_s}, {u"Trigger"_s, 2}});
    contracts.AfterPost = [&](TDataSet &) {
        run(u"DELETE FROM UMOWA WHERE X_I=1"_s);
        contracts.Requery();
    };
    post();
    EXPECT_EQ(mails(), u""_s);

    people.Locate(u"X_I"_s, 2);
    bool deletesMore = true;
    contracts.AfterDelete = [&](TDataSet &) {
        if (std::exchange(deletesMore, false))
            contracts.Delete();
    };
    contracts.Delete();
    EXPECT_EQ(mails(u"Temat"_s), u"4; 3"_s);

    people.Locate(u"X_I"_s, 3); // has no contract
    contracts.DoUserActions(0, 0, 0);
    EXPECT_EQ(mails(u"Temat"_s), u"4; 3"_s);
}

TEST_F(UserActions, AskTheServerNothingForTablesWithoutThem) {
    define({{u"Tabela"_s, u"FAKTURY"_s}});
    post();
    statements.clear();
    post(u"C4"_s);
    EXPECT_TRUE(statements.filter(u"OBIEGDOK"_s).isEmpty());
    EXPECT_TRUE(statements.filter(u"FIRM "_s).isEmpty());
    EXPECT_EQ(contracts.CheckTableUserActions(1), -1);
}

TEST_F(UserActions, SayWhatTheRowSays) {
    run(u"UPDATE OSOBA SET Nazwisko='O''Neil' WHERE X_I=1"_s);
    people.Requery();
    define({{u"Email"_s, u"'a@x.pl'"_s},
            {u"Email_DW"_s, u"select 'b'+'@x.pl'"_s},
            {u"Tytul"_s, u"{PRACOWNICY.Nazwisko}: {#Numer}"_s},
            {u"Tresc"_s, u"SELECT Numer+' '+{PRACOWNICY.Nazwisko} from UMOWA where X_I={X_I}"_s},
            {u"Komunikat"_s, u"Wysłano {#Numer}"_s}});
    define({{u"Tytul"_s, u"{#Numer}"_s}, {u"SMS"_s, true}, {u"Komunikat"_s, u"select 'Drugi&rsquo;'"_s}});
    post(u"select 1"_s);
    EXPECT_EQ(mails(u"Adres, AdresDW, Temat, Opis"_s),
              u"a@x.pl|b@x.pl|'O'Neil': select 1|select 1 O'Neil; a@x.pl|NULL|select 1|NULL"_s);
    EXPECT_EQ(mainLastInfo, u"Wysłano select 1\r\n\r\nDrugi'"_s);
    EXPECT_EQ(mailServer.heard().count("Content-Type: text/plain"), 1);
    EXPECT_TRUE(mainMailHTML && mainMailAttachPlain);
}

TEST_F(UserActions, TellTheAdministratorOfAStatementThatFails) {
    define({{u"Warunek"_s, u"select Brak from UMOWA"_s}});
    define({{u"Tytul"_s, u"select {Numer} from BRAK"_s}});
    post();
    EXPECT_EQ(mails(), u"a@x.pl|select 'C3' from BRAK"_s); // he has no address

    run(u"DELETE FROM MAILBOX"_s);
    run(u"INSERT INTO USERS (X_I, Nazwa, Email) VALUES (1, 'ADMIN', 'admin@x.pl')"_s, true);
    post();
    const QString subject = u"Błąd wysyłki maila obiegu dokumentów \"Powiadom\""_s;
    EXPECT_EQ(mails(), u"admin@x.pl|"_s + subject);
    EXPECT_TRUE(mails(u"Opis"_s).startsWith(
        u"Zapytanie, które spowodowało błąd:\r\nselect Brak from UMOWA\r\nTreść błędu:\r\n"_s));
    EXPECT_EQ(mainLastInfo, subject);
}

TEST_F(UserActions, WaitForTheCommit) {
    define({{u"Tytul"_s, u"{#Numer}"_s}});
    EXPECT_EQ(errorOf([&] {
                  allOrNothing([&] {
                      post(u"cofnięta"_s);
                      throw Exception(u"dalej"_s);
                  });
              }),
              u"dalej"_s);
    allOrNothing([&] {
        post(u"D1"_s);
        post(u"D2"_s);
        EXPECT_EQ(mailServer.heard(), "");
    });
    EXPECT_EQ(mails(u"Temat"_s), u"D1; D2"_s);
}

TEST_F(UserActions, AMailThatFailsLeavesTheRowStored) {
    define({{u"Email"_s, u"nikt"_s},
            {u"X_IGrupa"_s, 4},
            {u"X_DefFrom"_s, u"select X_IOsoba from UMOWA where X_I={X_I}"_s},
            {u"X_DefTo"_s, u"2"_s},
            {u"Tresc"_s, u"Treść"_s}});
    post();
    EXPECT_EQ(mainLastInfo, u"Przerwano wysyłanie e-maila (Brak adresu e-mail)"_s);
    EXPECT_EQ(select(u"SELECT Numer FROM UMOWA WHERE X_I=1"_s), u"C3"_s);
    EXPECT_EQ(
        select(
            u"SELECT X_IPracownik, X_IFrom, X_ITo, X_IGrupa, X_IRec, TableName, Tresc FROM HISTOBIEGDOK"_s),
        u"1|1|0|4|1|UMOWY|Treść; 0|1|0|4|1|UMOWY|Treść"_s);
}

TEST_F(UserActions, TakeAFileAlong) {
    setFieldKey("klucz"); // documents are stored coded, and go out readable
    RADOTable &documents = declare(u"DokZalT"_s, *tables::findTable(u"DOKZAL"));
    documents.Open();
    insert(documents, {{u"Tabela"_s, u"UMOWA"_s},
                       {u"X_ITabeli"_s, 1},
                       {u"Opis"_s, u"../skan"_s},
                       {u"DocExt"_s, u".txt"_s},
                       {u"DocFile"_s, QByteArray("ABC")}});
    EXPECT_NE(select(u"SELECT DATALENGTH(DocFile) FROM DOKZAL"_s), u"3"_s);
    define({{u"DocName"_s, u"..\\..\\wzór.txt"_s}, {u"DocFile"_s, QByteArray("wzór")}});
    define({{u"Zalacznik"_s, u"../skan"_s}});
    define({{u"Zalacznik"_s, u"inny"_s}});
    post();
    EXPECT_EQ(mails(u"File1, DATALENGTH(Zal1)"_s), u"....wzór.txt|5; ..skan.txt|3; NULL|NULL"_s);

    // Every action for a document that wants it gets the printout.
    run(u"DELETE FROM MAILBOX"_s);
    for (const bool prints : {false, true})
        define({{u"Trigger"_s, 1}, {u"X_IDoc"_s, 7}, {u"Print"_s, prints}});
    mainAttachment = mainTempDirectory + u"\\..skan.txt"_s;
    contracts.DoUserActions(0, 7, 0);
    EXPECT_EQ(mails(u"File1"_s), u"NULL; ..skan.txt"_s);
}

TEST_F(UserActions, LinkToTheirSteps) {
    const QScopedValueRollback address(mainAppUrl, u"https://x.pl/kadry"_s);
    define({{u"Rodzaj"_s, 1}, {u"Tresc"_s, u"Dzień dobry"_s}});
    run(u"INSERT INTO POZOBIEGDOK (X_IAction, Nazwa, Pole_1, Wartosc_1, Pole_3, Wartosc_3, Komunikat, Tresc) "
        u"VALUES "
        u"(1, 'Tak', 'Numer', '{#Numer}', 'Kwota', 'select 2*{X_I}', 'Zgoda {#Numer}', 'Umowa {#Numer}:'), "
        u"(1, '', 'Numer', '0', NULL, NULL, NULL, NULL), (1, 'Nie', NULL, NULL, NULL, NULL, NULL, NULL)"_s,
        true);
    ExecQuery(u"UPDATE OSOBA SET Nazwisko=:Login WHERE X_I=2"_s,
              {{u"Login"_s, DecodeString(u"]]]Act[[[9"_s)}}, false, 60);
    people.Requery();
    people.Locate(u"X_I"_s, 2);
    post(u"]]]Pol2[[["_s);

    static const QRegularExpression link(
        u"\r\n([^\r]*) <A HREF=\"https://x.pl/kadry/akcja\\?([A-Za-z0-9]+)\"><B>(\\w+)</B></A>"_s);
    const QString body = mainTresc, word = select(u"SELECT [VALUE] FROM DBASEINIT WHERE [KEY]='Aut'"_s, true);
    QStringList links;
    for (const QRegularExpressionMatch &match : link.globalMatch(body))
        links += match.captured(1) + u'|' + match.captured(3) + u'|' + readLink(match.captured(2));
    ASSERT_EQ(links.size(), 2) << body.toStdString();
    EXPECT_TRUE(body.startsWith(u"Dzień dobry\r\nUmowa"_s));
    EXPECT_TRUE(QRegularExpression(u"^[A-Z]{6}$"_s).match(word).hasMatch()) << word.toStdString();
    const QString row = u"Aut[[[%1]]]Fir[[[1]]]Tab[[[UMOWY]]]Ide[[[3]]]"_s.arg(CodeString(word)),
                  master = u"]]]Mat1[[[PRACOWNICY]]]Mai1[[[2]]]Pra[[[Act9]]]Pri[[[2]]]"_s;
    const QString step =
        u"Act[[[1]]]Pol1[[[Numer]]]Val1[[[Pol2]]]Pol3[[[Kwota]]]Val3[[[6]]]Kom[[[Zgoda Pol2]]]Cc3[[["_s;
    EXPECT_TRUE(links[0].startsWith(u"Umowa ]]]Pol2[[[:|Tak|"_s + row + u"XF6[[["_s))
        << links[0].toStdString();
    EXPECT_TRUE(links[0].contains(master + step)) << links[0].toStdString();
    EXPECT_TRUE(links[1].startsWith(u"|Nie|"_s + row)) << links[1].toStdString();
    EXPECT_TRUE(links[1].contains(master + u"Act[[[3]]]Kom[[[]]]Cc3[[["_s)) << links[1].toStdString();
}

TEST_F(UserActions, AStepIsOpenWhileItsConditionHolds) {
    define({{u"Warunek"_s, u"{Numer}='A1'"_s}});
    define({{u"Warunek"_s, u"{Numer}='A1'"_s}, {u"Aktywna"_s, false}});
    define({{u"Warunek"_s, u"{Brak}="_s}});
    run(u"INSERT INTO POZOBIEGDOK (X_IAction) VALUES (1), (2), (3)"_s, true);
    contracts.Close(); // they count from the next open on
    contracts.Open();
    const auto answers = [&] {
        QList<int> all;
        for (const int step : {1, 2, 3, 99})
            all += contracts.CheckTableUserActions(step);
        return all;
    };
    EXPECT_EQ(answers(), (QList{1, -1, -1, -1}));
    contracts.Next();
    EXPECT_EQ(answers(), (QList{0, -1, -1, -1}));
}

TEST_F(UserActions, AFirmMayKeepItsOwn) {
    define({{u"Tytul"_s, u"wspólna"_s}});
    post();
    run(u"INSERT INTO FIRM (X_I, Nazwa, LocalDef) VALUES (1, 'Firma', 1)"_s, true);
    change(contracts, {{u"Numer"_s, u"C4"_s}}); // its tables are made when somebody opens the definitions
    run(tables::createWithRows(*tables::findTable(u"OBIEGDOK"_s)));
    run(u"INSERT INTO OBIEGDOK (Tabela, Aktywna, [Trigger], Warunek, Email, Tytul) "
        u"VALUES ('UMOWY', 1, 0, '1=1', 'a@x.pl', 'firmowa')"_s);
    post();
    EXPECT_EQ(mails(u"Temat"_s), u"wspólna; wspólna; firmowa"_s);
}
