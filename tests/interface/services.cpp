/*
 * Tries the services a host can call beside its tables: queued jobs and their printouts, amounts
 * in words, a speed test, stored statements, messages and translated texts. Tests prepare or read
 * the rows directly through onCommon and compare them with what the calls return. Job numbers are
 * the X_I of rows in SERVER, to which SRV_PRINT and SRV_MSG refer by X_ITRANS. The last test needs
 * neither a login nor a database.
 */
#include "interface/host.h"

#include <QElapsedTimer>
#include <QFile>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

using Services = HostAtWork;

} // namespace

TEST_F(Services, JobsAreQueuedOnlyForARegisteredServer) {
    EXPECT_FALSE(CheckServer());
    // Without a server in SRV_LIST no job is made, and the 0 comes without an error.
    EXPECT_EQ(CreateJob(5, u"a"), 0);
    EXPECT_EQ(lastError(), u""_s);

    onCommon(u"INSERT INTO SRV_LIST (KOMP) VALUES ('A')"_s);
    EXPECT_TRUE(CheckServer());
    EXPECT_EQ(CreateJob(5, u"a"), 1);
    // The arguments are joined with semicolons into PARAMS. An empty text and a null both leave an
    // empty place, as in B;;;5, while a null at the very end adds no semicolon.
    EXPECT_EQ(CreatePrintJob(12, u"R1", u"A", u"B", u"", nullptr, 5, 6, 0, 0, nullptr), 2);
    EXPECT_EQ(CreatePrintJob(1, u"R", u"A", u"B", u"C", u"D", 1, 2, 3, 4, u"p"), 3);
    EXPECT_THAT(onCommon(u"SELECT X_I, TYP, OPIS, PARAMS FROM SERVER ORDER BY X_I"_s),
                ElementsAre(u"1|5|Zadanie API 5|a"_s, u"2|901|Wydruk 12|12;R1;A;B;;;5;6;0;0"_s,
                            u"3|901|Wydruk 1|1;R;A;B;C;D;1;2;3;4;p"_s));
    // DISTINCT gives one row only if these columns are the same for the three jobs.
    EXPECT_THAT(onCommon(u"SELECT DISTINCT KOMP, X_I_USER, X_I_FIRMA, STAN, [PROC], HARM FROM SERVER"_s),
                ElementsAre(u"ADMIN|1|1|0|0|0"_s));
}

TEST_F(Services, AJobIsWaitedForUntilItIsDoneAndItsPrintoutSaved) {
    onCommon(u"INSERT INTO SERVER (STAN) VALUES (5)"_s);
    QElapsedTimer clock;
    clock.start();
    // A job in state 5 is not done, and the wait lasts at least 500 ms although 300 were asked
    // for.
    EXPECT_FALSE(WaitForJob(1, 300));
    EXPECT_GE(clock.elapsed(), 500);

    QFile printout(installation.folder() + u"/printout"_s);
    EXPECT_FALSE(SavePrintJobToFile(1, wide(printout.fileName())));
    // State 2 means done. The bytes 41 00 42 are A, a zero and B, so the file must be written by
    // length and not up to the first zero.
    onCommon(u"UPDATE SERVER SET STAN=2 INSERT INTO SRV_PRINT (X_ITRANS, [PRINT]) VALUES (1, 0x410042)"_s);
    // A limit of 0 still looks at the job once.
    EXPECT_TRUE(WaitForJob(1, 0));
    EXPECT_FALSE(WaitForJob(2, 0));
    EXPECT_TRUE(SavePrintJobToFile(1, wide(printout.fileName())));
    ASSERT_TRUE(printout.open(QIODevice::ReadOnly));
    EXPECT_EQ(printout.readAll(), QByteArray("A\0B", 3));

    // A folder cannot be opened as a file, so this fails with an error that ends in the call and
    // the job number.
    EXPECT_FALSE(SavePrintJobToFile(1, wide(installation.folder())));
    EXPECT_THAT(lastError().toStdString(), testing::EndsWith(" (SavePrintJobToFile(1))"));
}

TEST_F(Services, AmountsAreWrittenInWords) {
    const auto inWords = [](int64_t amount, int flags) {
        return QStringView(KwotaSlownie(amount, flags)).toString();
    };
    // Amounts come in ten-thousandths: 21 666 000 is 2166.60. Below, 120 500 is 12.05, which
    // without flags is written digit by digit, with the grosze as 5/100.
    EXPECT_EQ(inWords(21'666'000, 3), u"dwa tysiące sto sześćdziesiąt sześć złotych sześćdziesiąt groszy");
    EXPECT_EQ(inWords(120'500, 0), u"*jed*dwa*5/100");
    EXPECT_EQ(inWords(0, 0), u"zero");
    // Too large to be written, so the text is empty and the reason is in the error.
    EXPECT_EQ(*KwotaSlownie(INT64_MAX, 3), 0);
    EXPECT_THAT(lastError().toStdString(), testing::EndsWith(" (KwotaSlownie)"));
}

TEST_F(Services, AReleasedJobTakesItsResultsAlong) {
    onCommon(u"INSERT INTO SERVER (STAN) VALUES (2), (2) INSERT INTO SRV_PRINT (X_ITRANS) VALUES (1), (2) "
             u"INSERT INTO SRV_MSG (X_ITRANS) VALUES (1)"_s);
    EXPECT_FALSE(ReleaseJob(3));
    const int queue = OpenTable(u"KOLEJKA SERWERA ZUD", false);
    // The filter would hide job 1, whose state is 2, and events are off; the release must work all
    // the same.
    TableFilter(queue, u"[STAN]=0", nullptr);
    TableDisableEvents(queue, true);
    EXPECT_TRUE(ReleaseJob(1)) << lastError().toStdString();
    EXPECT_FALSE(ReleaseJob(1));
    EXPECT_THAT(onCommon(u"SELECT X_I FROM SERVER"_s), ElementsAre(u"2"_s));
    // Only the printout of job 2 is left: the printout and the message of job 1 went with it.
    EXPECT_THAT(onCommon(u"SELECT X_ITRANS FROM SRV_PRINT UNION SELECT X_ITRANS FROM SRV_MSG"_s),
                ElementsAre(u"2"_s));
}

TEST_F(Services, TheSpeedOfTheDatabaseIsMeasured) {
    // No result can be -5, so a value that was never written fails the checks. Delay and flow may
    // still be -1.
    double read = -5, write = -5;
    int32_t delay = -5, flow = -5;
    CheckSpeed(&read, &write, &delay, &flow);
    EXPECT_GE(read, 0);
    EXPECT_GE(write, 0);
    EXPECT_GE(delay, -1);
    EXPECT_TRUE(flow >= -1 && flow <= 100) << flow;
    EXPECT_THAT(onCommon(u"SELECT COUNT(*) FROM CheckSpeed"_s), ElementsAre(u"1"_s));

    ApiFinalize();
    // Runs after ApiFinalize, and a null is accepted for the flow.
    CheckSpeed(&read, &write, &delay, nullptr);
    EXPECT_GE(read, 0);
}

TEST_F(Services, AStoredStatementRunsOnceItsVariablesHaveValues) {
    // The statement asks for the table name and the filter of PRACOWNICY, so that table is opened
    // first. OpenQuery then proves that the filled-in text is valid SQL.
    OpenTable(u"PRACOWNICY", false);
    const QString statement = textOf(
        ZmienneSpecjalne, u"SELECT <USERIDE> AS U, <\"><USERNAME><\"> AS N, (SELECT COUNT(*) FROM "
                          u"<PRACOWNICY.TABLENAME> p WHERE <PRACOWNICY/p.FILTER>) AS P, <ZATRIDE> AS Z");
    const int query = OpenQuery(wide(statement), false);
    ASSERT_NE(query, 0) << lastError().toStdString();
    EXPECT_EQ(textOf(GetTableFieldAsString, query, u"N"), u"ADMIN"_s);
    QueryClose(query);
}

TEST_F(Services, MessagesAreKeptWhileTheirTableIsOpen) {
    WriteDllMessage(u"before");
    EXPECT_TRUE(OpenDllMessage());
    WriteDllMessage(u"własny");
    // The domain is null, so the check fails and adds a message of its own, with kind 3 and a
    // caption. The text written by the host has kind 0 and none.
    CheckLDAP(u"jan", u"tajne", nullptr);
    CloseDllMessage();
    WriteDllMessage(u"after");
    EXPECT_THAT(onCommon(u"SELECT X_IUSER, KIND, CAPTION, MESSAGE FROM DLLMESSAGE ORDER BY X_I"_s),
                ElementsAre(u"1|0||własny"_s, u"1|3|Błąd|Nieokreślona domena"_s));
}

TEST_F(Services, TextsOfControlsAreFoundByNamesThatAreNeverSql) {
    onCommon(
        u"INSERT INTO LANGINIT_DE (FORMNAME, CONTROLNAME, ORIGIN, NATIVE) VALUES ('F', 'A', 'Imię', 'Name') "
        u"INSERT INTO LANGINIT_DE (FORMNAME, CONTROLNAME, ORIGIN, NATIVE) VALUES ('UserF', 'B', 'Rok', "
        u"'Jahr') "
        u"INSERT INTO LANGINIT_CZ (FORMNAME, CONTROLNAME, ORIGIN, NATIVE) VALUES ('F', 'A', 'Imię', 'Jméno') "
        u"INSERT INTO LABELINIT (SECTION, [KEY], VALUE) VALUES ('F', 'O''K', 'Zapisz')"_s);
    // 0x102 gives the same German text as 2, so the higher bits do not change the language.
    EXPECT_EQ(textOf(GetControlLangStrings, u"F", u"A", 0x102), u"Name"_s);
    EXPECT_EQ(textOf(GetControlLangOrigins, u"F", u"A", 2), u"Imię"_s);
    // Form G has no row for B, so the text is taken from UserF. A stands only under F, and for G
    // it is not found.
    EXPECT_EQ(textOf(GetControlLangStrings, u"G", u"B", 2), u"Jahr"_s);
    EXPECT_EQ(textOf(GetControlLangStrings, u"G", u"A", 2), u""_s);
    EXPECT_EQ(textOf(GetControlLangStrings, u"F", u"A", 5), u""_s);
    // Put into the SQL as it stands, this name would make the condition true for each row. Taken
    // as a plain value, it matches none.
    EXPECT_EQ(textOf(GetControlLangStrings, u"F", u"' OR ''='", 2), u""_s);

    EXPECT_EQ(textOf(GetLabelCaption, u"F", u"O'K"), u"Zapisz"_s);
    EXPECT_FALSE(GetLabelCaption(u"F", u"A", nullptr));
    // A null key asks whether the section has any captions, and a null buffer asks for no text.
    EXPECT_TRUE(GetLabelCaption(u"F", nullptr, nullptr));
    EXPECT_EQ(textOf(GetLabelCaption, u"F", u""), u""_s);
    EXPECT_FALSE(GetLabelCaption(u"' OR ''='", nullptr, nullptr));
    EXPECT_EQ(lastError(), u""_s);
}

TEST_F(Services, MessagesAreTranslatedByThePhrasesOfTheirKind) {
    for (const QString &phrase : {u"'Brak', 'Lack'"_s, u"'Brak danych', 'No data'"_s, u"'rok', 'year'"_s})
        onCommon(u"INSERT INTO LANGINIT_EN (FORMNAME, ORIGIN, NATIVE) VALUES ('frmError', %1)"_s.arg(phrase));
    const QString message = u"Brak danych: krok"_s;
    // The longer phrase wins, so Brak danych becomes No data and not Lack danych. The rok inside
    // krok is left, since only whole words are replaced.
    EXPECT_EQ(textOf(GetLangMessage, wide(message), 3, 1), u"No data: krok"_s);
    // Another mode, or a language other than 1, gives the message back unchanged.
    for (const auto &[mode, language] : {std::pair{1, 1}, {0, 1}, {6, 1}, {3, 0}, {3, 5}})
        EXPECT_EQ(textOf(GetLangMessage, wide(message), mode, language), message);
}

TEST(LibraryFacts, NeedNoDatabase) {
    int32_t major = -1, minor = -1, compile = -1;
    dadeve_date built = 0;
    GetDllVersion(&major, &minor, &compile, &built);
    EXPECT_THAT((std::array{major, minor, compile}), ElementsAre(10, 0, testing::Ge(76)));
    EXPECT_GT(built, 36526);
    EXPECT_EQ(textOf(PobierzNazweDokumentu, 1, 0), u"Umowa o pracę"_s);
    // With 1 as the second argument the Polish letters lose their marks.
    EXPECT_EQ(textOf(PobierzNazweDokumentu, 1, 1), u"Umowa o prace"_s);
}
