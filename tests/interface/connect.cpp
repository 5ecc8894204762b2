#include "interface/host.h"

#include "platform/system/machine.h"
#include "platform/system/settings_file.h"

#include <QFile>

using namespace Qt::StringLiterals;
using testing::HasSubstr;

namespace {

class Connecting : public Host {
protected:
    SettingsFile settings() const { return SettingsFile(installation.folder() + u"/Dididiz.ini"_s); }
    void setSql(const QString &key, const QString &value) const {
        settings().writeString(u"SQL"_s, key, value);
    }
    bool connectByArguments(const dadeve_char *database) const {
        return LConnectBin(0x101, database, wide(installation.folder()), u"jawne", u"kadry", 0x100);
    }
    static std::string commonString() { return textOf(GetBinConnectionString).toStdString(); }

    const QString shownFile = installation.folder() + u"/Dididiz.ini"_s;
};

} // namespace

TEST_F(Connecting, TellsWhereToLookForTheFault) {
    setSql(u"Baza danych"_s, u"Inna"_s);
    EXPECT_FALSE(ConnectBin(wide(installation.folder() + u'\\')));
    EXPECT_EQ(lastError(),
              u"Problem z podłączeniem do bazy danych - sprawdź parametry dostępowe w pliku ustawień "_s +
                  shownFile + u" oraz fizyczną możliwość połączenia z serwerem SQL"_s);

    QFile::remove(installation.folder() + u"/Dididiz.ini"_s);
    EXPECT_FALSE(connect());
    EXPECT_EQ(lastError(), u"Problem z odczytem ustawień z pliku "_s + shownFile);

    EXPECT_FALSE(connectByArguments(u"Inna"));
    EXPECT_EQ(lastError(), u"Problem z podłączeniem do bazy danych - sprawdź podane parametry dostępowe oraz "
                           u"fizyczną możliwość połączenia z serwerem SQL"_s);

    onCommon(u"DROP TABLE VERSION CREATE TABLE VERSION (X_I int)"_s);
    EXPECT_FALSE(connectByArguments(Installation::prefix.utf16()));
    EXPECT_THAT(lastError().toStdString(), testing::StartsWith("Błąd podłączenia do bazy BIN ("));
}

TEST_F(Connecting, ByArgumentsNeedsNoSettingsFile) {
    ASSERT_TRUE(connectByArguments(Installation::prefix.utf16())) << lastError().toStdString();
    EXPECT_THAT(commonString(), HasSubstr("Provider=SQLOLEDB.1;"));
    EXPECT_THAT(commonString(), HasSubstr("User ID=kadry;Password=jawne;Initial Catalog=Kadry_bin;"));
    EXPECT_THAT(commonString(), testing::EndsWith("Packet Size=24576"));
    EXPECT_TRUE(logInAsAdministrator() && ConnectDaneX(1));
    EXPECT_THAT(textOf(GetDaneXConnectionString).toStdString(), HasSubstr("Initial Catalog=Kadry_dane_1;"));
}

TEST_F(Connecting, DecodesTheServersPassword) {
    const struct {
        QString coding, stored;
        const char *password;
    } cases[] = {
        {u"0"_s, u"cdc"_s, "abc"},
        {u"1"_s, u"#cdc\u0004"_s, "abc"},
        {u"0"_s, u"\u0081/\u2020m%~x"_s, "x"}, // behind the marker {%za%}
        {u"0"_s, {}, ""},
    };
    for (const auto &row : cases) {
        setSql(u"PwdCd"_s, row.coding);
        setSql(u"Password"_s, row.stored);
        ASSERT_TRUE(connect());
        EXPECT_THAT(commonString(), HasSubstr("Password=" + std::string(row.password) + ";"));
    }
}

TEST_F(Connecting, ALocalServerIsThisComputer) {
    setSql(u"Serwer"_s, u"local"_s);
    EXPECT_FALSE(connect());
    EXPECT_THAT(commonString(), HasSubstr("Data Source=" + computerName().toStdString() + ";"));
    EXPECT_TRUE(settings().readBool(u"%1->%1"_s.arg(computerName()), u"MSDE"));
}

TEST_F(Connecting, RefusesADatabaseOlderThanTheLibrary) {
    int32_t major = 0, minor = 0, compile = 0;
    GetDllVersion(&major, &minor, &compile, nullptr);
    const struct {
        int major, minor, compile, help;
        bool accepted;
    } cases[] = {{major, minor, compile, 0, true}, {major, minor, compile - 1, 0, false},
                 {major, minor + 1, 0, 0, true},   {major + 1, 0, 0, 0, true},
                 {major - 1, 99, 99, 0, false},    {major + 1, 0, 0, 1, false}};
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        onCommon(u"UPDATE VERSION SET VER_MAJOR=%1, VER_MINOR=%2, VER_COMPILE=%3, HELP=%4"_s.arg(row.major)
                     .arg(row.minor)
                     .arg(row.compile)
                     .arg(row.help));
        EXPECT_EQ(connect(), row.accepted);
        EXPECT_THAT(lastError().toStdString(),
                    testing::MatchesRegex(row.accepted
                                              ? ""
                                              : "Wersja programu nie odpowiada wersji biblioteki API - "
                                                "zaktualizuj program i bibliotekę /.*/libDADEve10.so.10"));
    }
}

TEST_F(Connecting, RefusesAnotherKeyOfCodedColumns) {
    ASSERT_TRUE(connect());
    onCommon(u"INSERT INTO DBASEINIT (X_IUSER, TYPE, SECTION, [KEY], VALUE) VALUES "
             u"(0, 3, 'DBaseEncrypt', 'Encrypt', 'Tak'), (0, 4, 'DBaseEncrypt', 'Signature', '123')"_s);
    for (const bool byArguments : {false, true}) {
        EXPECT_FALSE(byArguments ? connectByArguments(Installation::prefix.utf16()) : connect());
        EXPECT_EQ(lastError(), u"Niezgodny klucz szyfrowania"_s);
    }
    onCommon(u"UPDATE DBASEINIT SET VALUE='Nie' WHERE [KEY]='Encrypt'"_s);
    EXPECT_TRUE(connect());
}

// A program with another seed would store what nobody else can read.
TEST_F(Connecting, CodedNamesKeepOtherKeysOut) {
    const auto enterFirm = [this] { return connect() && logInAsAdministrator() && ConnectDaneX(1); };
    const auto isSigned = [this] {
        return !onCommon(u"SELECT VALUE FROM DBASEINIT WHERE [KEY]='Signature'"_s).isEmpty();
    };
    ASSERT_TRUE(enterFirm());
    WriteProgramIniBool(u"DBaseEncrypt", u"Encrypt", true);
    ApiFinalize();
    ASSERT_TRUE(enterFirm());
    EXPECT_FALSE(isSigned());
    const int employees = OpenTable(u"PRACOWNICY", false);
    ASSERT_TRUE(TableInsert(employees) && SetTableFieldAsString(employees, u"Nazwisko", u"Żak") &&
                SetTableFieldAsString(employees, u"Imie", u"Ewa") && TablePost(employees))
        << lastError().toStdString();
    EXPECT_TRUE(ConnectDaneX(1) && isSigned());
    ApiFinalize();

    settings().writeString(u"DBaseEncrypt"_s, u"Seed"_s, u"inne"_s);
    EXPECT_FALSE(connect());
    EXPECT_EQ(lastError(), u"Niezgodny klucz szyfrowania"_s);
}

TEST_F(HostAtWork, AnUnknownFirmLeavesTheFormerOneConnected) {
    onCommon(u"INSERT INTO SRV_LIST (KOMP) VALUES ('A')"_s);
    EXPECT_FALSE(ConnectDaneX(7));
    EXPECT_EQ(lastError(), u"Problem z odczytem danych firmy numer 7"_s);
    EXPECT_THAT(textOf(GetDaneXConnectionString).toStdString(), HasSubstr("Kadry_dane_1;"));
    CreateJob(1, nullptr);
    EXPECT_EQ(onCommon(u"SELECT X_I_FIRMA FROM SERVER"_s), QStringList{u"1"_s});
}

TEST_F(Connecting, AFirmWithoutItsDatabaseIsRefused) {
    ASSERT_TRUE(connect() && logInAsAdministrator());
    installation.open(u"master"_s)->execute(u"DROP DATABASE Kadry_dane_1"_s);
    EXPECT_FALSE(ConnectDaneX(1));
    EXPECT_EQ(lastError(), u"Błąd podłączenia do bazy DANE_1"_s);
}
