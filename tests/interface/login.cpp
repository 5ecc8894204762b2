#include "interface/table_host.h"

#include "support/fake_directory.h"
#include "support/process.h"

#include <QCoreApplication>
#include <QDirIterator>

using namespace Qt::StringLiterals;

namespace {

// EWA, number 3, has the password "abc", which is stored as "cdc".
class Login : public Host {
protected:
    void SetUp() override {
        onCommon(u"INSERT INTO USERS (X_I, Nazwa, Haslo, PasswordEncrypted, X_PassChange, X_IRights) "
                 u"SELECT 3, 'EWA', 'cdc', 1, 0, X_IRights FROM USERS"_s);
        ASSERT_TRUE(connect());
    }

    void setEwa(const QString &assignments) const {
        onCommon(u"UPDATE USERS SET %1 WHERE X_I=3"_s.arg(assignments));
    }
    QString ofEwa(const QString &columns) const {
        return onCommon(u"SELECT %1 FROM USERS WHERE X_I=3"_s.arg(columns)).value(0);
    }
    // As nobody is logged in who may change it. A text has type 4.
    void setDirectory(const QString &key, const QString &value, int type = 4) const {
        onCommon(
            u"DELETE FROM DBASEINIT WHERE SECTION='LDAP' AND [KEY]='%1'; INSERT INTO DBASEINIT (X_IUSER, "
            u"TYPE, SECTION, [KEY], VALUE) VALUES (0, %2, 'LDAP', '%1', '%3')"_s.arg(key)
                .arg(type)
                .arg(value));
    }
};

const QString failedLogin = u"Błąd przy logowaniu użytkownika %1 (%2)"_s;

} // namespace

TEST_F(Login, ByNameAndPassword) {
    const QString wrong = u"Błędne hasło użytkownika ewa"_s;
    const struct {
        QString row;
        const dadeve_char *name, *password;
        QString reason; // none: she is let in
    } cases[] = {
        {u"X_StrongPassword=0"_s, u"ewa", u"ABC", {}},
        {u"X_StrongPassword=1"_s, u"ewa", u"ABC", wrong},
        {u"X_StrongPassword=1"_s, u"Ewa", u"abc", {}},
        {u"PasswordEncrypted=1"_s, u"ewa", u"cdc", wrong},
        {u"PasswordEncrypted=1"_s, u"ewa", nullptr, wrong},
        {u"PasswordEncrypted=0"_s, u"ewa", u"cdc", {}},
        {u"PasswordEncrypted=0"_s, u"ewa", u"abc", {}},
        {u"Nazwa='ŻÓŁW'"_s, u"żółw", u"abc", {}},
        {u"Nazwa='EWA'"_s, u"ew", u"abc", u"Nie można zlokalizować użytkownika ew"_s},
        {u"Nazwa='EWA'"_s, nullptr, nullptr, u"Nie można zlokalizować użytkownika "_s},
        {u"ExpireDate=CONVERT(char(8), GETDATE(), 112)"_s, u"ewa", u"abc", {}},
        {u"ExpireDate=DATEADD(day, -1, GETDATE())"_s, u"ewa", u"abc",
         failedLogin.arg(u"ewa", u"Konto użytkownika EWA wygasło")},
        {u"X_Unused=1"_s, u"ewa", u"abc", failedLogin.arg(u"ewa", u"Konto użytkownika EWA jest wyłączone")},
    };
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        setEwa(row.row);
        const bool admitted = row.reason.isEmpty();
        EXPECT_EQ(LoginUser(row.name, row.password), admitted ? 3 : 0);
        EXPECT_EQ(lastError(), row.reason);
        EXPECT_EQ(ofEwa(u"X_InUse"_s) == u"1", admitted);
        if (admitted) {
            EXPECT_THAT(ofEwa(u"X_ConnectionId"_s).toStdString(),
                        testing::MatchesRegex("[A-X]{3}[1-9][0-9]{3}"));
            EXPECT_TRUE(LogoffUser(nullptr));
        }
    }
}

// Without a user all would be allowed to her, and with the one before what he may.
TEST_F(Login, WhoeverIsRefusedGetsNoFirm) {
    EXPECT_TRUE(ConnectDaneX(1)) << "nobody has tried to log in";
    const auto expectNoFirm = [] {
        EXPECT_EQ(LoginUser(u"EWA", u"abd"), 0);
        EXPECT_TRUE(refusedWith(ConnectDaneX(1), u"Błędne hasło użytkownika EWA"_s));
    };
    expectNoFirm();
    EXPECT_EQ(LoginUserAsProgram(), 0) << "no other program has handed anybody over";
    EXPECT_FALSE(ConnectDaneX(1));
    EXPECT_EQ(logInAsAdministrator(), 1);
    EXPECT_TRUE(ConnectDaneX(1));
    expectNoFirm();
    ApiFinalize();
    EXPECT_TRUE(connect() && ConnectDaneX(1));
}

TEST_F(Login, ASecondOneResetsTheSettingsOfTheUserBefore) {
    ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3);
    WriteUserIniString(u"LastTempDir", u"Name", u"ewy");
    ASSERT_EQ(logInAsAdministrator(), 1);
    EXPECT_EQ(ofEwa(u"X_InUse"_s), u"0"_s) << "her next login would wait for an answer";
    EXPECT_EQ(textOf(GetUserIniString, u"LastTempDir", u"Name", u"none"), u"none"_s);
    EXPECT_EQ(onCommon(u"SELECT X_IUSER, VALUE FROM DBASEINIT WHERE SECTION='LastTempDir'"_s),
              QStringList{u"3|"_s});

    onCommon(u"INSERT INTO DOCLANG (X_IUSER, DOCNAZWA) VALUES (1, 'admina'), (3, 'ewy')"_s);
    const int languages = OpenIntTable(u"DocLangT", false);
    EXPECT_EQ(textOf(GetTableFieldAsString, languages, u"DOCNAZWA"), u"admina"_s);
    ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3);
    EXPECT_EQ(textOf(GetTableFieldAsString, languages, u"DOCNAZWA"), u"ewy"_s);
    ASSERT_EQ(logInAsAdministrator(), 1);

    EXPECT_FALSE(LogoffUser(u"nikt"));
    EXPECT_EQ(lastError(), u"Nie można zlokalizować użytkownika nikt"_s);
    EXPECT_TRUE(LogoffUser(u"ewa"));
    EXPECT_EQ(ofEwa(u"X_InUse"_s), u"0"_s);
    ApiFinalize();
    EXPECT_EQ(onCommon(u"SELECT X_InUse FROM USERS WHERE X_I=1"_s), QStringList{u"0"_s});
}

TEST_F(Login, TwoProgramsAtOnceAsOneUser) {
    setEwa(u"X_IRights=(SELECT X_I FROM RIGHTS WHERE NAZWA='Użytkownicy WWW')"_s); // who may be many people
    ApiFinalize();
    const auto logIn = [this](const std::function<void()> &) {
        const bool connected = connect();
        Process::pause();
        for (int time = 0; time < 8; ++time)
            if (!connected || LoginUser(u"EWA", u"abc") != 3)
                throw std::runtime_error(lastError().toStdString());
    };
    Process first(logIn), second(logIn);
    first.awaitPause();
    second.awaitPause();
    first.goOn();
    second.goOn();
    EXPECT_TRUE(first.succeeds());
    EXPECT_TRUE(second.succeeds());
    ASSERT_TRUE(connect());
    EXPECT_EQ(ofEwa(u"X_LogCount"_s), u"16"_s);
}

TEST_F(Login, TwoFirstProgramsMakeOneFirm) {
    ApiFinalize();
    onCommon(u"DELETE FROM FIRM"_s);
    const auto logIn = [this](const std::function<void()> &) {
        const bool connected = connect();
        Process::pause();
        if (!connected || logInAsAdministrator() != 1 || !ConnectDaneX(1))
            throw std::runtime_error(lastError().toStdString());
    };
    Process first(logIn), second(logIn);
    first.awaitPause();
    second.awaitPause();
    first.goOn();
    second.goOn();
    EXPECT_TRUE(first.succeeds());
    EXPECT_TRUE(second.succeeds());
    EXPECT_EQ(onCommon(u"SELECT X_I, Nazwa FROM FIRM"_s), QStringList(u"1|Nazwa Twojej Firmy"_s));
}

TEST_F(Login, ASessionIsCountedAsEndedOnce) {
    ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3);
    setEwa(u"X_LogCount=2"_s);
    EXPECT_TRUE(LogoffUser(u"ewa"));
    ApiFinalize();
    EXPECT_EQ(ofEwa(u"X_InUse, X_LogCount"_s), u"1|1"_s);
}

// Her first program hadn't answered the second one.
TEST_F(Login, LeavesTheSessionThatAnotherProgramHasBegunAsTheSameUser) {
    for (const auto &end : {std::function([] { EXPECT_TRUE(LogoffUser(nullptr)); }),
                            std::function([this] { EXPECT_EQ(logInAsAdministrator(), 1); })}) {
        setEwa(u"X_InUse=0"_s);
        ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3);
        setEwa(u"X_ConnectionId='ABC1234'"_s);
        onCommon(u"DELETE FROM LOCKS INSERT INTO LOCKS (X_IDE, X_TABLENAME, X_IUSER, X_USER, X_FIRMIDE) "
                 u"VALUES (1, 'PRACOWNK', 3, 'EWA', 1)"_s);
        end();
        EXPECT_EQ(ofEwa(u"X_InUse, X_ConnectionId"_s), u"1|ABC1234"_s);
        EXPECT_EQ(onCommon(u"SELECT X_IUSER FROM LOCKS"_s), QStringList{u"3"_s});
    }
}

// A column has bits for thirty. What one of the others selected to pay would be paid by his neighbour.
TEST_F(Login, ManyUsersSelectRowsEachForHimself) {
    setEwa(u"X_I=40"_s);
    onCommon(u"INSERT INTO USERS (X_I, Nazwa, Haslo, PasswordEncrypted, X_PassChange, X_IRights) "
             u"SELECT 41, 'ANNA', Haslo, 1, 0, X_IRights FROM USERS WHERE X_I=40"_s);
    const auto isSelectedBy = [](const dadeve_char *user, bool select) {
        EXPECT_TRUE(LoginUser(user, u"abc") && ConnectDaneX(1)) << lastError().toStdString();
        const int calendars = OpenTable(u"KALENDARZE", false);
        if (select)
            TableSelectRecord(calendars);
        EXPECT_EQ(lastError(), QString());
        return TableSelectedRecord(calendars);
    };
    EXPECT_TRUE(isSelectedBy(u"EWA", true));
    EXPECT_FALSE(isSelectedBy(u"ANNA", false));
    EXPECT_TRUE(isSelectedBy(u"EWA", false));
}

TEST_F(Login, AsTheUserOfASiblingProgram) {
    EXPECT_EQ(LoginUserAsProgram(), 0);
    EXPECT_EQ(lastError(), u""_s);

    ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3); // hands her over
    for (const auto &[row, reason] : {
             std::pair{u"Haslo='new'"_s, u"Błędne hasło użytkownika EWA"_s},
             {u"Haslo='cdc', X_Blocked=1"_s,
              failedLogin.arg(u"EWA", u"Użytkownik EWA został zablokowany przez Administratora")},
             {u"X_Blocked=0, X_Unused=1"_s, failedLogin.arg(u"EWA", u"Konto użytkownika EWA jest wyłączone")},
         }) {
        setEwa(row);
        EXPECT_EQ(LoginUserAsProgram(), 0);
        EXPECT_EQ(lastError(), reason);
    }
    setEwa(u"X_Unused=0"_s);
    EXPECT_EQ(LoginUserAsProgram(), 3);
    ApiFinalize();
    EXPECT_EQ(ofEwa(u"X_InUse, X_LogCount"_s), u"1|1"_s) << "the sibling is still at work";
}

// Killed, a program can't take back whom it has handed over.
TEST_F(Login, NotAsTheUserOfAProgramThatIsGone) {
    ASSERT_EQ(LoginUser(u"EWA", u"abc"), 3);
    QDirIterator files(installation.folder() + u"/dadeve"_s, {u"*.json"_s}, QDir::Files);
    QFile handedOver(files.next());
    ASSERT_TRUE(handedOver.open(QFile::ReadOnly));
    const QByteArray stored = handedOver.readAll();
    handedOver.close();
    const QByteArray self = QByteArray::number(QCoreApplication::applicationPid());
    ASSERT_TRUE(stored.contains(self + ' '));
    const auto logInAfter = [&](QByteArray content) {
        EXPECT_TRUE(handedOver.open(QFile::WriteOnly) && handedOver.write(content) > 0);
        handedOver.close();
        return LoginUserAsProgram();
    };
    EXPECT_EQ(logInAfter(QByteArray(stored).replace(self + ' ', "999999999 ")), 0);
    EXPECT_EQ(logInAfter(QByteArray(stored).replace(self + ' ', self + " 1")), 0)
        << "another with its number";
    EXPECT_EQ(lastError(), QString());
    EXPECT_EQ(logInAfter(stored), 3);
}

TEST_F(Login, ThroughTheDirectory) {
    const Directory directory;
    setDirectory(u"Active"_s, u"Tak"_s, 3);
    setDirectory(u"Server"_s, u"127.0.0.1:%1"_s.arg(directory.server.port));
    setDirectory(u"Domain"_s, u"inna.local"_s);
    setEwa(u"NazwaNT='jan'"_s);

    EXPECT_EQ(LoginUser(u"ewa", u"abc"), 0);
    EXPECT_EQ(lastError(), u"Nie można zlokalizować użytkownika Windows: ewa"_s);
    EXPECT_TRUE(CheckLDAP(u"jan", u"tajne", u"firma.local"));
    EXPECT_EQ(LoginUser(u"firma.local\\jan", u"tajne"), 0) << "a domain of his own choice confirms nothing";

    setDirectory(u"Domain"_s, u"firma.local"_s);
    EXPECT_EQ(LoginUser(u"jan", u"abc"), 0);
    EXPECT_EQ(LoginUser(u"jan", u"tajne"), 3);
    EXPECT_TRUE(LogoffUser(nullptr));

    setEwa(u"X_IRights=(SELECT X_I FROM RIGHTS WHERE NAZWA='Użytkownicy WWW')"_s);
    EXPECT_EQ(LoginUser(u"ewa", u"abc"), 3) << lastError().toStdString();

    ASSERT_TRUE(FreeDataModule(u"Data")); // without its settings nobody knows whom to ask
    EXPECT_FALSE(CheckLDAP(u"jan", u"tajne", u"firma.local"));
    EXPECT_EQ(lastError(), u"Brak modułu danych (CheckLDAP(jan))"_s);
}

// The directory knows jan@firma.local alone.
TEST_F(Login, WithTwoDomainsNobodyIsTakenForHisNamesake) {
    const Directory directory;
    setDirectory(u"Active"_s, u"Tak"_s, 3);
    setDirectory(u"Server"_s, u"127.0.0.1:%1"_s.arg(directory.server.port));
    setDirectory(u"Domain"_s, u"centrala.local"_s);
    setDirectory(u"Domain2"_s, u"firma.local"_s);
    setEwa(u"NazwaNT='jan'"_s);
    for (const dadeve_char *typed : {u"jan", u"firma.local\\jan"})
        EXPECT_EQ(LoginUser(typed, u"tajne"), 0);
    onCommon(
        u"INSERT INTO USERS (X_I, Nazwa, NazwaNT, X_IRights) SELECT 9, 'JAN', 'firma.local\\jan', X_IRights "
        u"FROM USERS WHERE X_I=1"_s);
    for (const dadeve_char *typed : {u"jan", u"firma.local\\jan"}) {
        EXPECT_EQ(LoginUser(typed, u"tajne"), 9) << lastError().toStdString();
        EXPECT_EQ(lastError(), QString());
    }
}

TEST_F(HostAtWork, APasswordThatWouldBeStoredAsQuestionMarksIsRefused) {
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    ASSERT_TRUE(TableEdit(users)) << lastError().toStdString();
    for (const auto set : {SetTableFieldAsCodedString, SetTableFieldAsString}) {
        EXPECT_FALSE(set(users, u"Haslo", u"ПарольAa1"));
        EXPECT_THAT(lastError().toStdString(), testing::HasSubstr("Hasło zawiera niedozwolone znaki"));
    }
    EXPECT_TRUE(SetTableFieldAsCodedString(users, u"Haslo", u"Zażółć#123") && TablePost(users));
    ApiFinalize();
    ASSERT_TRUE(connect());
    EXPECT_EQ(LoginUser(u"ADMIN", u"??????Aa1"), 0);
    EXPECT_EQ(LoginUser(u"ADMIN", u"Zażółć#123"), 1) << lastError().toStdString();
}

TEST_F(HostAtWork, AUserGetsAnotherNumberWhenSomebodyElseHasAddedOneMeanwhile) {
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    ASSERT_TRUE(TableInsert(users) && SetTableFieldAsString(users, u"Nazwa", u"EWA") &&
                SetTableFieldAsInteger(users, u"X_IRights", 1) &&
                SetTableFieldAsCodedString(users, u"Haslo", u"Tajne#123"))
        << lastError().toStdString();
    onCommon(u"INSERT INTO USERS (X_I, Nazwa) VALUES (2, 'JAN')"_s);
    EXPECT_TRUE(TablePost(users)) << lastError().toStdString();
    EXPECT_EQ(onCommon(u"SELECT X_I FROM USERS WHERE Nazwa='EWA'"_s), QStringList{u"3"_s});
}
