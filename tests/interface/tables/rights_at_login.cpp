#include "interface/table_host.h"

using namespace Qt::StringLiterals;

namespace {

// EWA, number 7, belongs to a new group. The administrator is at work, and there are two employees.
class RightsAtLogin : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        const int groups = OpenTable(u"GRUPY PRAW DOSTĘPU", false);
        ASSERT_TRUE(TableInsert(groups) && SetTableFieldAsString(groups, u"NAZWA", u"Płace") &&
                    TablePost(groups));
        onCommon(u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) "
                 u"SELECT 7, 'EWA', 'cdc', X_I FROM RIGHTS WHERE NAZWA='Płace'"_s);
        onCompany(
            u"INSERT INTO PRACOWNK (Imie, Nazwisko, Skasowany) VALUES ('Jan', 'Żak', 0), ('Anna', 'Lis', 0)"_s);
    }

    static void showOnly(const dadeve_char *table, const dadeve_char *condition) {
        const int rights = OpenTableEx(u"PRAWA DOSTĘPU", false, nullptr);
        ASSERT_TRUE(succeeded(TableLocate(rights, u"TABLENAME", variant(table), false) && TableEdit(rights) &&
                              SetTableFieldAsInteger(rights, u"F", 1) &&
                              SetTableFieldAsString(rights, u"FILTR", condition) && TablePost(rights)));
    }

    int beginAsEwa() {
        ApiFinalize();
        return connect() ? LoginUser(u"EWA", u"abc") : 0;
    }
};

} // namespace

TEST_F(RightsAtLogin, AFilterThatNamesTheFirmHoldsOnceTheFirmIsConnected) {
    showOnly(u"PRACOWNICY", u"[X_I]=<FIRMAIDE>");
    ASSERT_TRUE(succeeded(beginAsEwa() && ConnectDaneX(1)));
    EXPECT_EQ(walk(OpenTable(u"PRACOWNICY", false), u"Nazwisko"), u"Żak"_s);

    EXPECT_TRUE(CheckPracFilter(u"EWA", false));
    EXPECT_FALSE(CheckPracFilter(u"ewa", false));
    TableLocate(OpenTable(u"UŻYTKOWNICY", false), u"X_I", variant(1), false);
    EXPECT_FALSE(CheckPracFilter(u"EWA", true)) << "the users' table stands on somebody else";
}

TEST_F(RightsAtLogin, ReachATableThatIsOpenAlready) {
    const int employees = OpenTable(u"PRACOWNICY", false);
    showOnly(u"PRACOWNICY", u"[X_I]=2");
    ASSERT_TRUE(succeeded(LoginUser(u"EWA", u"abc")));
    EXPECT_EQ(walk(employees, u"Nazwisko"), u"Lis"_s);
}

TEST_F(RightsAtLogin, AHiddenFirmIsUnknown) {
    showOnly(u"FIRMY", u"[X_I]<>1 OR <FIRMIDE>=0");
    ASSERT_TRUE(succeeded(beginAsEwa()));
    EXPECT_TRUE(refusedWith(ConnectDaneX(1), u"Problem z odczytem danych firmy numer 1"_s));
    EXPECT_EQ(textOf(GetDaneXConnectionString), u""_s);

    EXPECT_TRUE(CheckPracFilter(u"EWA", true));
    EXPECT_FALSE(CheckPracFilter(u"EWA", false)) << "she has no filter on employees";
}

TEST_F(RightsAtLogin, ThatWereChangedPastTheProgramEndTheLoginWithTheirReason) {
    showOnly(u"PRACOWNICY", u"[X_I]=2");
    onCommon(u"UPDATE TBRIGHTS SET FILTR='' WHERE FILTR LIKE '%=2'"_s);
    EXPECT_EQ(beginAsEwa(), 0);
    EXPECT_THAT(lastError().toStdString(),
                testing::StartsWith("Błąd przy logowaniu użytkownika EWA (Błędny CRC dla tabeli PRACOWNICY"));
    EXPECT_EQ(OpenTable(u"PRACOWNICY", false), 0);
}
