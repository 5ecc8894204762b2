/*
 * Tests how exchange rates are read from the bank's tables, stored in WALPOZ and used to settle
 * trips. A local page server plays the bank, and the address in the program's settings decides
 * which server and which kind of folder is asked. A rate is looked up in what is already known
 * first and fetched when it is missing. Both finds and misses are remembered, so the tests compare
 * the requests the server received as well as the rates.
 */
#include "hr/trips/rate_tables.h"
#include "hr/trips_module.h"
#include "main/data.h"
#include "main/downloads.h"
#include "personnel/staff.h"
#include "platform/system/system_path.h"
#include "support/page_server.h"

#include <QFile>

#include <atomic>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// As the bank writes it.
QByteArray rateTable(const QByteArray &number, const QByteArray &day,
                     std::initializer_list<std::pair<QByteArray, QByteArray>> rates) {
    // The rates keep their decimal comma as text, since turning them into numbers is part of what
    // is tested.
    QByteArray table = "<?xml version=\"1.0\" encoding=\"ISO-8859-2\"?>\r\n<tabela_kursow typ=\"A\">\r\n"
                       "   <numer_tabeli>" +
                       number + "</numer_tabeli>\r\n   <data_publikacji>" + day + "</data_publikacji>\r\n";
    for (const auto &[code, rate] : rates)
        table += "   <pozycja>\r\n      <przelicznik>1</przelicznik>\r\n      <kod_waluty>" + code +
                 "</kod_waluty>\r\n      <kurs_sredni>" + rate + "</kurs_sredni>\r\n   </pozycja>\r\n";
    return table + "</tabela_kursow>\r\n";
}

const QByteArray eighthOfMarch =
    rateTable("049/A/NBP/2024", "2024-03-08", {{"EUR", "4,3000"}, {"USD", "3,9337"}, {"HUF", "1,0908"}});

class Rates : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        // The server is a member and so exists before SetUp runs; its address can be written
        // before the first rate is asked for.
        DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, bank.address());
        // With euro and dollar as the only currencies left, the forint in the bank's table has no
        // row to go to and is not stored.
        ExecQuery(u"DELETE FROM WALUTY"_s, false, 60);
        // NAZWA_NUM ties a currency to the code in the bank's table: 144 is EUR, as the reader's
        // test shows, and 148 takes the USD rate.
        euro = add(*JDM->WalutyT, {{u"NAZWA_NUM", 144}, {u"NAZWA", u"euro"}});
        dollar = add(*JDM->WalutyT, {{u"NAZWA_NUM", 148}, {u"NAZWA", u"dolar"}});
    }
    // With dayBefore the rate is that of the last working day before the given one. The label
    // given last begins the message when no rate is found.
    double rate(TDateTime day, bool dayBefore = false) const {
        return JDM->PobierzKursWaluty(day, dayBefore, euro, u"Diety"_s);
    }

    // The first page links to the table of 8 March alone, so other days have to be found by
    // guessing file names.
    PageServer bank{{
        {"/Kursy/KursyA.html", "<a href=\"/x.html\">\n<a href=\"/Kursy/xml/a049z240308.xml\">tabela</a>"},
        {"/Kursy/xml/a049z240308.xml", eighthOfMarch},
        {"/Kursy/xml/a002z250107.xml", rateTable("002/A/NBP/2025", "2025-01-07", {{"EUR", "4,2719"}})},
    }};
    int euro = 0, dollar = 0;
};

} // namespace

TEST(RateTables, HoldWhatCanBeUsedOfThem) {
    // Rows that cannot be used are dropped one by one and the rest of the table is kept: here an
    // unknown code, a negative rate and a rate that is no number. The others are rounded to four
    // places, 4,30005 to 4.3001.
    const PublishedRates table = readRateTable(QString::fromLatin1(rateTable(
        "1/A", "2024-03-08",
        {{"SLL", "0,1736"}, {"XXX", "1,0000"}, {"USD", "-3,9"}, {"GBP", "dużo"}, {"EUR", "4,30005"}})));
    QStringList rates;
    for (const PublishedRate &rate : table.rates)
        rates += u"%1 %2"_s.arg(rate.currency).arg(rate.rate);
    EXPECT_THAT(rates, ElementsAre(u"122 0.1736"_s, u"144 4.3001"_s));
    // A date that cannot be read gives day 0.
    EXPECT_EQ(readRateTable(QString::fromLatin1(rateTable("1/A", "8 marca", {{"EUR", "4,3"}}))).day, 0);
}

TEST(RateTables, AreNumberedByWorkingDays) {
    // New Year's Day is not counted, so 2 January has the first table.
    EXPECT_EQ(possibleTableNames(day(2024, 1, 2)).first(), u"a001z240102");
    // January has 22 working days, February 21 and March 6 up to the 8th, which makes 49. Lower
    // numbers come before higher ones.
    EXPECT_THAT(possibleTableNames(day(2024, 3, 8)),
                ElementsAre(u"a049z240308"_s, u"a048z240308"_s, u"a047z240308"_s, u"a046z240308"_s,
                            u"a050z240308"_s, u"a051z240308"_s));
}

TEST_F(Rates, AMissingOneIsFetchedOnceFromTheLastWorkingDay) {
    // 11 March is a Monday, so the day before it for rates is Friday the 8th.
    EXPECT_EQ(rate(day(2024, 3, 11), true), 4.3);
    EXPECT_THAT(bank.takeRequests(), ElementsAre(u"/Kursy/KursyA.html"_s, u"/Kursy/xml/a049z240308.xml"_s));
    EXPECT_EQ(rate(day(2024, 3, 10)), 4.3); // a Sunday
    EXPECT_THAT(stored(u"SELECT X_I_WALUTY, DATA, KURS, TABELA FROM WALPOZ ORDER BY X_I"_s),
                ElementsAre(u"%1|08-03-2024|4,3|049/A/NBP/2024"_s.arg(euro),
                            u"%1|08-03-2024|3,9337|049/A/NBP/2024"_s.arg(dollar)));
    // Drops what is held in memory, so the next rate must come from WALPOZ. That it does is shown
    // by the requests below, which hold nothing for 2024.
    JDM->forgetExchangeRates();
    EXPECT_EQ(rate(day(2024, 3, 8)), 4.3);
    // The sixth of January is a holiday that the general calendar lacks, so the number is one less.
    EXPECT_EQ(rate(day(2025, 1, 7)), 4.2719);
    // The 2nd, 3rd, 6th and 7th of January make 004. That name and 003 are not served, so the
    // search goes down to 002.
    EXPECT_THAT(bank.takeRequests(),
                ElementsAre(u"/Kursy/KursyA.html"_s, u"/Kursy/xml/a004z250107.xml"_s,
                            u"/Kursy/xml/a003z250107.xml"_s, u"/Kursy/xml/a002z250107.xml"_s));
}

// Its list names the tables of a year, so there is nothing to guess.
TEST_F(Rates, TheBanksOwnFolderNamesItsTables) {
    // The list mixes several kinds of tables; of the three for 8 March, the one that begins with a
    // is to be fetched.
    const QByteArray folder = "/dane/kursy/xml/",
                     list = "c049z240308\r\nh049z240308\r\na049z240308\r\nb010z240306\r\n";
    PageServer own{{{folder + "dir.txt", list},
                    {folder + "dir2024.txt", list},
                    {folder + "a049z240308.xml", eighthOfMarch},
                    {folder + "LastA.xml", rateTable("1/A", "2024-03-12", {{"EUR", "4,2800"}})}}};
    DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, own.address() + QString::fromLatin1(folder));
    EXPECT_EQ(rate(day(2024, 3, 8)), 4.3);
    // The list has no table for 7 March, so this costs one request for the list and none for
    // guesses.
    EXPECT_EQ(rate(day(2024, 3, 7)), 0);
    EXPECT_EQ(own.takeRequests().size(), 3); // the list twice, and one table
    // Reads LastA.xml, the newest table, whose own date of 12 March decides the day its rate is
    // stored for.
    EXPECT_TRUE(JDM->OdczytNBP(false)) << MainVar::mainLastError.toStdString();
    EXPECT_EQ(rate(day(2024, 3, 12)), 4.28);

    // Without the last slash, and a server of the former kind with one
    DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, own.address() + QString::fromLatin1(folder.chopped(1)));
    // The result is the number of tables read, 1 here although the rate of that day is already
    // stored.
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2024, 3, 8), day(2024, 3, 8), false), 1);
    EXPECT_TRUE(JDM->OdczytNBP(false)) << MainVar::mainLastError.toStdString();
    DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, bank.address() + u'/');
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2025, 1, 7), day(2025, 1, 7), false), 1);
    EXPECT_TRUE(JDM->OdczytNBP(false)) << MainVar::mainLastError.toStdString();
}

TEST_F(Rates, OneThatTheBankLacksIsReportedOnce) {
    MainVar::mainLastError.clear();
    EXPECT_EQ(rate(day(2024, 3, 13)), 0);
    // The text is taken and cleared together, so the empty one expected further down proves that
    // the second miss stayed silent.
    EXPECT_EQ(std::exchange(MainVar::mainLastError, {}),
              u"Diety: Uzupełnij kurs waluty EUR na dzień 13-03-2024");
    // The page with the link and six guessed names: 052 for 13 March, three below it and two
    // above.
    EXPECT_EQ(bank.takeRequests().size(), 7);
    EXPECT_EQ(rate(day(2024, 3, 13)), 0);
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2024, 3, 13), day(2024, 3, 13), true), 0);
    EXPECT_EQ(MainVar::mainLastError, u"");
    EXPECT_THAT(bank.takeRequests(), IsEmpty());
    // A remembered miss keeps the bank from being asked, but must not hide a rate that has been
    // entered since.
    ExecQuery(u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS) VALUES (%1, '20240313', 4.29)"_s.arg(euro), false,
              60);
    EXPECT_EQ(rate(day(2024, 3, 13)), 4.29);
}

// Its transfer may stand still for a minute, and its connection for half of one.
TEST_F(Rates, ABankThatDoesntAnswerIsAskedOnce) {
    // Declared before the server, whose handler refers to it, so that it outlives the server.
    std::atomic<int> calls = 0;
    const LocalServer mute([&](Peer &) { ++calls; });
    // Both kinds of address are tried: one where names are guessed and one with a list of tables.
    for (const QStringView folder : {u"", u"/dane/kursy/xml/"}) {
        DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s,
                                  u"http://127.0.0.1:%1%2"_s.arg(mute.port).arg(folder));
        // Forgets the failure of the previous round; otherwise the second address might not be
        // asked at all.
        JDM->forgetExchangeRates();
        for (const int missing : {4, 5, 6})
            EXPECT_EQ(rate(day(2024, 3, missing)), 0);
        // Three different days cost one call, so the failure is remembered for the bank and not
        // for a single day. The count is set back to 0 for the next address.
        EXPECT_EQ(calls.exchange(0), 1);
    }
    DM->WriteProgramIniString(u"NBP"_s, u"Adres"_s, bank.address());
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2024, 3, 8), day(2024, 3, 8), false), 1); // a user asks again
}

TEST_F(Rates, ThoseCorrectedByHandStay) {
    // A euro rate that differs from the bank's 4.3 for the same day, to tell below which of the
    // two survived.
    ExecQuery(u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS) VALUES (%1, '20240308', 4.31)"_s.arg(euro), false,
              60);
    // Reopened to hold the row that was inserted by SQL, before the bank's table is merged into
    // it.
    JDM->WalpozT->Reopen();
    EXPECT_TRUE(JDM->OdczytNBP(false)) << MainVar::mainLastError.toStdString();
    // The euro keeps its 4,31, while the dollar, which had no rate for that day, is added from the
    // same table.
    EXPECT_THAT(stored(u"SELECT X_I_WALUTY, KURS FROM WALPOZ ORDER BY X_I"_s),
                ElementsAre(u"%1|4,31"_s.arg(euro), u"%1|3,9337"_s.arg(dollar)));
    // The period may not cross a new year; it is refused as a whole and 0 is returned.
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2023, 12, 20), day(2024, 1, 5), false), 0);
    EXPECT_EQ(MainVar::mainLastError, u"Daty okresu muszą być z tego samego roku!");
    // Ten days give 1, because 8 March is the only one of them for which the server has a table.
    EXPECT_EQ(JDM->OdczytArchiwalnyNBP(day(2024, 3, 1), day(2024, 3, 10), false), 1);
}

TEST_F(Rates, ADownloadThatFailsLeavesNoFile) {
    // The name is joined with a backslash, so the checks on the disk go through systemPath.
    const QString file = MainVar::mainTempDirectory + u"\\page"_s;
    ASSERT_TRUE(IdHTTPDownLoad(bank.address() + u"/Kursy/KursyA.html"_s, file, false));
    EXPECT_TRUE(QFile::exists(systemPath(file)));
    const QString missing = bank.address() + u"/none"_s;
    // The same file name is used again on purpose: after the failure the page from the first
    // download must be gone too, or it would pass for the new one.
    EXPECT_FALSE(IdHTTPDownLoad(missing, file, false));
    const QString reason = MainVar::mainLastError;
    EXPECT_TRUE(reason.startsWith(u"Przerwano pobieranie danych ze strony "_s + missing))
        << reason.toStdString();
    EXPECT_FALSE(QFile::exists(systemPath(file)));

    // The same steps by the second way of downloading, which has a message of its own.
    ASSERT_TRUE(IdHTTPDownLoad(bank.address() + u"/Kursy/KursyA.html"_s, file, false, dmSystemProxy));
    EXPECT_TRUE(QFile::exists(systemPath(file)));
    EXPECT_FALSE(IdHTTPDownLoad(missing, file, false, dmSystemProxy));
    EXPECT_EQ(MainVar::mainLastError, u"(UrlMon) Nieudane pobieranie danych ze strony: "_s + missing);
    EXPECT_FALSE(WinInet_HttpGet(bank.address() + u"/Kursy/KursyA.html"_s).isEmpty());
    // This function reports a failure as an empty text and not as false.
    EXPECT_EQ(WinInet_HttpGet(missing), QString());
}

TEST_F(Rates, ATripListsThoseByWhichItIsSettled) {
    hire();
    employ(day(2020, 1, 1));
    // The euro rates are inserted with the later day first, and one table number holds angle
    // brackets, to test the order and the escaping of the list.
    ExecQuery(u"INSERT INTO WALPOZ (X_I_WALUTY, DATA, KURS, TABELA) VALUES (%1, '20240308', 4.3, '049/A'), "
              u"(%1, '20240305', 4.31, '<46>'), (%2, '20240301', 3.98, '044/A')"_s.arg(euro)
                  .arg(dollar),
              false, 60);
    RADOTable &trips = *JDM->DelegacjeT;
    // Each date leads to the working day before it: the advance in dollars, ordered on Monday 4
    // March, to the 1st, and the bill of Monday the 11th to the 8th.
    add(trips, {{u"DATA_ZLECENIA", day(2024, 3, 4)},
                {u"CZAS_DO", day(2024, 3, 8)},
                {u"PODROZ", 1},
                {u"X_I_WALUTY", euro},
                {u"X_I_WALUTY_ZAL", dollar},
                {u"DATA_RACH", day(2024, 3, 11)}});
    // The two equal foreign entries of 6 March share the rate of the 5th, which must be listed
    // once. The entry of the 7th is not abroad and adds no rate.
    ExecQuery(u"INSERT INTO POZ_DELEG (X_I_DELEGACJE, DATA_WYJAZDU, ZAGRANICA, X_I_WALUTY) VALUES "
              u"(%1, '20240306', 1, %2), (%1, '20240306', 1, %2), (%1, '20240307', 0, %2)"_s
                  .arg(trips[u"X_I"].AsInteger())
                  .arg(euro),
              false, 60);
    const auto rows = [] {
        QString html = JDM->ListaWalut();
        const QString title =
            u"<TABLE #bgCiemny# cellspacing=1 cellpadding=2><TR><TD #bgJasny#>Waluta</TD>"
            u"<TD #bgJasny#>Kurs</TD><TD #bgJasny#>Data</TD><TD #bgJasny#>Nr tabeli</TD></TR>"_s;
        EXPECT_TRUE(html.startsWith(title) && html.endsWith(u"</table>"_s)) << html.toStdString();
        // The text is cut at the end of each row, so the closing table tag is left over as the
        // last element and is expected in the lists below.
        return html.sliced(title.size()).replace(u"</TD><TD #_bgBiały#>"_s, u" "_s).split(u"</TD></TR>"_s);
    };
    const QString cell = u"<TR><TD #_bgBiały#>"_s;
    EXPECT_THAT(rows(),
                ElementsAre(cell + u"EUR 4,31 05-03-2024 &lt;46&gt;"_s, cell + u"EUR 4,3 08-03-2024 049/A"_s,
                            cell + u"USD 3,98 01-03-2024 044/A"_s, u"</table>"_s));
    // Now both currencies go by 8 March. The dollar has no rate stored for that day, so it comes
    // from the bank, as its full table number shows, while the euro keeps the row inserted above.
    change(trips, {{u"KURSY_WG", 1}});
    EXPECT_THAT(rows(), ElementsAre(cell + u"EUR 4,3 08-03-2024 049/A"_s,
                                    cell + u"USD 3,9337 08-03-2024 049/A/NBP/2024"_s, u"</table>"_s));
}
