/*
 * Checks that an insert or edit leaves no row in LOCKS once it has ended, be it by closing the
 * table, changing the firm, logging in as somebody else or cancelling after a failed post. The
 * fixture reads LOCKS by SQL, past the table interface, so the tests see what the database itself
 * holds.
 */
#include "interface/table_host.h"

#include <csignal>
#include <sys/resource.h>

using namespace Qt::StringLiterals;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

class HostWithLocks : public HostWithBanks {
protected:
    QStringList locks() const { return onCommon(u"SELECT [X_TABLENAME], [X_IDE] FROM LOCKS"_s); }
};

} // namespace

TEST_F(HostWithLocks, LeavesNoneBehindInAFormerFirmOrOfAFormerUser) {
    const int firms = OpenTable(u"FIRMY", false);
    ASSERT_TRUE(TableInsert(firms));
    EXPECT_THAT(locks(), SizeIs(1));
    TableClose(firms);
    EXPECT_THAT(locks(), IsEmpty());

    OpenTable(u"FIRMY", false);
    ASSERT_TRUE(TableInsert(firms) && SetTableFieldAsString(firms, u"Nazwa", u"Łoś") && TablePost(firms));
    onCompany(u"INSERT INTO PRACOWNK (Imie, Nazwisko, Skasowany) VALUES ('Jan', 'Żak', 0)"_s);
    const int employees = OpenTable(u"PRACOWNICY", false);
    ASSERT_TRUE(succeeded(TableEdit(employees) && SetTableFieldAsString(employees, u"Imie", u"Iwo")));
    // The edit to Iwo is still pending here. Changing the firm has to drop its lock and its text,
    // so the query below still finds Jan.
    ASSERT_TRUE(succeeded(ConnectDaneX(2)));
    EXPECT_THAT(locks(), IsEmpty());
    EXPECT_THAT(onCompany(u"SELECT Imie FROM PRACOWNK"_s), testing::ElementsAre(u"Jan"_s));

    onCommon(
        u"INSERT INTO USERS (X_I, Nazwa, Haslo, X_IRights) SELECT 7, 'EWA', 'cdc', X_IRights FROM USERS"_s);
    ASSERT_TRUE(succeeded(TableEdit(banks)));
    ASSERT_TRUE(succeeded(LoginUser(u"EWA", u"abc")));
    TableCancel(banks);
    EXPECT_THAT(locks(), IsEmpty());
}

TEST_F(HostWithLocks, LeavesNoneBehindOnceTheDiskHasRoomAgain) {
    ASSERT_TRUE(TableEdit(banks) && SetTableFieldAsString(banks, u"Nazwa", u"Nowy"));
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full = {0, usual.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    // With a limit of 0 a write that would make a file grow fails, and ignoring SIGXFSZ turns that
    // into an error instead of the end of the process.
    setrlimit(RLIMIT_FSIZE, &full);
    const bool posted = TablePost(banks);
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(posted);
    EXPECT_TRUE(TableCancel(banks));
    EXPECT_THAT(locks(), IsEmpty());
}
