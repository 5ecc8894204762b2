// Whatever writes several rows is stored whole or not at all, whichever of its writes fails.

#include "interface/pay_list_host.h"

#include <QDir>

#include <dlfcn.h>
#include <sqlite3.h>

#include <map>
#include <set>

using namespace Qt::StringLiterals;

namespace {

// --- A server that fails once

int writesUntilFailure = 0; // 0: none fails
// Set anew by each sqlite3_step, so the two error functions below speak of the latest step only.
bool hasFailed = false;
// A test chooses staysFull; sqlite3_step then sets isFull at the first failure, and it stays set
// until a step under test clears it.
bool staysFull = false, isFull = false; // then nothing works any more, reading neither
int writesToSickNotes = 0;

template <typename Function>
Function *next(const char *name) {
    // RTLD_NEXT finds the definition that comes after this program's own, which is SQLite's. A
    // plain call by name would end in the replacement again and never return.
    return reinterpret_cast<Function *>(::dlsym(RTLD_NEXT, name));
}

bool writes(sqlite3_stmt *statement) {
    // A statement that has given a row and isn't finished is stepped again for the next one;
    // counting only its first step makes it one write.
    if (sqlite3_stmt_busy(statement))
        return false; // it goes on
    const QByteArrayView sql = sqlite3_sql(statement);
    // SQLite calls COMMIT read-only, so it is asked whether the connection has a write transaction
    // open: a commit that stores something may fail too, one after mere reading doesn't count.
    return sql == "COMMIT" ? sqlite3_txn_state(sqlite3_db_handle(statement), nullptr) == SQLITE_TXN_WRITE
                           : !sqlite3_stmt_readonly(statement);
}

bool fails(sqlite3_stmt *statement) {
    // Even on a full disk a rollback goes through; everything else, reading included, is refused.
    if (isFull)
        return !QByteArrayView(sqlite3_sql(statement)).startsWith("ROLLBACK");
    // The order matters: only a write lowers the counter. With 2, the first write leaves 1 and
    // passes, the second leaves 0 and fails, and from then on 0 lets all pass.
    return writesUntilFailure > 0 && writes(statement) && --writesUntilFailure == 0;
}

bool isAboutSickNotes(sqlite3_stmt *statement) {
    const QByteArrayView sql = sqlite3_sql(statement);
    return sql.contains("KART_ZAS") || sql.contains("POZ_KRTZ");
}

} // namespace

// The library asks the program that loads it for these, too.
extern "C" [[gnu::visibility("default")]] int sqlite3_step(sqlite3_stmt *statement) {
    static auto *const step = next<int(sqlite3_stmt *)>("sqlite3_step");
    // Asked before the real step, as afterwards a statement that gave a row would be busy and no
    // longer count as a write.
    writesToSickNotes += isAboutSickNotes(statement) && writes(statement);
    hasFailed = fails(statement);
    isFull = isFull || (staysFull && hasFailed);
    // A failing statement never reaches SQLite, so it leaves nothing behind; whatever else its
    // transaction wrote is for the library to undo.
    return hasFailed ? SQLITE_FULL : step(statement);
}
extern "C" [[gnu::visibility("default")]] int sqlite3_extended_errcode(sqlite3 *connection) {
    static auto *const code = next<int(sqlite3 *)>("sqlite3_extended_errcode");
    return hasFailed ? SQLITE_FULL : code(connection);
}
extern "C" [[gnu::visibility("default")]] const char *sqlite3_errmsg(sqlite3 *connection) {
    static auto *const words = next<const char *(sqlite3 *)>("sqlite3_errmsg");
    // SQLite itself knows of no error here, so the words are made from the code. They contain
    // "disk is full", which failEachWrite looks for in the refusal.
    return hasFailed ? sqlite3_errstr(SQLITE_FULL) : words(connection);
}

namespace {

// --- What is stored

// The rows of each table, without what differs whenever somebody writes them: keys, moments, checksums,
// scrambled grades.
using Contents = std::map<QString, std::multiset<QString>>;

// Moments are stored as 1/300 s since 1900.
bool isAboutNow(sqlite3_int64 value) {
    // From 1 January 1900 to 1 January 1970 there are 25,567 days, and a day has 86,400 * 300 =
    // 25,920,000 units.
    constexpr sqlite3_int64 perSecond = 300, perDay = 86'400 * perSecond, daysBefore1970 = 25'567;
    const sqlite3_int64 now = daysBefore1970 * perDay + sqlite3_int64(std::time(nullptr)) * perSecond;
    // A day either way leaves room for a long test and for local time, which is less than a day
    // from UTC.
    return std::abs(value - now) < perDay;
}

QString storedText(sqlite3_stmt *row, int column) {
    return QString::fromUtf8(reinterpret_cast<const char *>(sqlite3_column_text(row, column)));
}

QString describe(sqlite3_stmt *row) {
    constexpr qsizetype longestPlainGrade = 20;
    QStringList values;
    for (int column = 0; column < sqlite3_column_count(row); ++column) {
        const QString name = QString::fromUtf8(sqlite3_column_name(row, column)).toUpper();
        // The type is asked first, since reading a value as text may convert it in place. NULLs
        // are left out, so a column that is NULL and one that is skipped look alike. Of the grades
        // only those of up to 20 characters are compared; longer ones are taken as scrambled.
        if (sqlite3_column_type(row, column) != SQLITE_NULL && !name.startsWith(u"X_I") &&
            !name.contains(u"CRC") && !isAboutNow(sqlite3_column_int64(row, column)) &&
            !(name.contains(u"OCENA") && storedText(row, column).size() > longestPlainGrade))
            values += name + u'=' + storedText(row, column);
    }
    return values.join(u' ');
}

void forEachRow(sqlite3 *database, const QString &sql, const std::function<void(sqlite3_stmt *row)> &look) {
    sqlite3_stmt *prepared = nullptr;
    sqlite3_prepare_v2(database, sql.toUtf8().constData(), -1, &prepared, nullptr);
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> rows(prepared, sqlite3_finalize);
    // This step goes through the replacement above, too. While isFull is set it would fail at once
    // and every table would seem empty, so whoever takes a step must clear isFull before the
    // contents are read.
    while (sqlite3_step(prepared) == SQLITE_ROW)
        look(prepared);
}

// Not part of any change: counters and locks, who is at work, and what is made when it is first looked at.
bool isOfNoChange(const QString &table) {
    static const std::set<QString> names = {u"LOCKS"_s, u"NEXTI"_s,   u"REFS"_s,      u"VERS"_s,
                                            u"USERS"_s, u"USERLOG"_s, u"DBASEINIT"_s, u"LATA_KAL"_s};
    // Drops the four characters of "dbo.", which the query in contentsOf asks for in each name.
    return names.contains(table.mid(4).toUpper());
}

// Reads the files through connections of its own, so it sees what is stored and not what the
// library holds in memory. A table without rows gets no entry, and tables of the same name in
// several files share one.
Contents contentsOf(const QString &folder) {
    Contents contents;
    for (const QFileInfo &file : QDir(folder).entryInfoList({u"Kadry_*.db"_s}, QDir::Files)) {
        sqlite3 *opened = nullptr;
        sqlite3_open_v2(file.filePath().toUtf8().constData(), &opened, SQLITE_OPEN_READWRITE, nullptr);
        const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database(opened, sqlite3_close);
        forEachRow(opened, u"SELECT name FROM sqlite_master WHERE type='table' AND name LIKE 'dbo.%'"_s,
                   [&](sqlite3_stmt *row) {
                       if (const QString table = storedText(row, 0); !isOfNoChange(table))
                           forEachRow(opened, u"SELECT * FROM \"%1\""_s.arg(table),
                                      [&](sqlite3_stmt *each) { contents[table].insert(describe(each)); });
                   });
    }
    return contents;
}

// What the one holds and the other doesn't.
QString beyond(const Contents &some, const Contents &others) {
    QStringList lines;
    for (const auto &[table, rows] : some) {
        const auto found = others.find(table);
        // A copy to strike rows from, one for each equal row of the other: {a, a, b} against {a}
        // leaves {a, b}. Erasing by value instead of by iterator would lose the second a, and with
        // it a row stored twice.
        std::multiset<QString> rest = rows;
        if (found != others.end())
            for (const QString &row : found->second)
                if (const auto same = rest.find(row); same != rest.end())
                    rest.erase(same);
        for (const QString &row : rest)
            lines += table + u": "_s + row.left(150);
    }
    return lines.join(u'\n');
}

// --- What a host does

class HostOnFailingServer : public HostWhoPays {
protected:
    void SetUp() override {
        HostWhoPays::SetUp();
        addComponent(u"Zasadnicza", 1, 1);
        addRegister();
        openLists();
        std::vector<int> fields = usualFields;
        for (const int field : {43, 47, 49, 50, 87, 148, 187}) // sickness, loans, bailiffs, savings
            fields.push_back(field);
        define(u"Płace", {1}, inOrder(fields));
    }

    // Whoever hears that the disk is full makes room, and posts once more.
    static bool postAgainOrCancel(int rows) {
        constexpr int browsing = 1;
        bool posted = TablePost(rows);
        // Read before anything else is called, since the second post may replace the error.
        refusal = lastError();
        isFull = false;
        if (posted)
            return true;
        // A post that failed but left the row in browsing says that the row is done with; if
        // posting it again then succeeds, the two answers contradict each other.
        const bool isOver = TableState(rows) == browsing;
        posted = TablePost(rows);
        EXPECT_FALSE(isOver && posted) << "two answers about one state: " << refusal.toStdString();
        // Ends the edit, so that the next try on the same connection begins with no row half
        // entered.
        if (!posted)
            TableCancel(rows);
        return posted;
    }

    using Values = std::vector<std::pair<const dadeve_char *, const dadeve_char *>>;
    static bool add(const dadeve_char *table, const Values &values) {
        return enter(TableInsert, table, values);
    }
    static bool enter(dadeve_flag (*begin)(int32_t), const dadeve_char *table, const Values &values) {
        const int rows = OpenTable(table, false);
        bool done = begin(rows);
        // After the first refusal no further field is set, so lastError() below still tells of
        // that one.
        for (const auto &[field, value] : values)
            done = done && SetTableFieldAsString(rows, field, value);
        if (done)
            return postAgainOrCancel(rows);
        refusal = lastError();
        isFull = false;
        TableCancel(rows);
        return false;
    }

    // Takes the step again and again from what is stored now, and lets another of its writes fail each time.
    void failEachWrite(const std::function<bool()> &step) {
        ApiFinalize(); // a copy of an open database would believe in its journal
        // The state that each refused step must leave behind. It is read once, as every round
        // starts from a fresh copy of the same folder.
        const Contents before = contentsOf(installation.folder());
        Contents after;
        // Round 0 lets nothing fail and records what success looks like; round n lets the n-th
        // write fail.
        for (int write = 0;;) {
            const Installation copy(installation.folder());
            ASSERT_TRUE(ConnectBin(wide(copy.folder())) && logInAsAdministrator() == 1 && ConnectDaneX(1));
            // Opened while writesUntilFailure is still 0, so whatever opening them may write isn't
            // counted among the writes of the step.
            for (const dadeve_char *table :
                 {u"PRACOWNICY", u"UMOWY O PRACĘ", u"KARTA URLOPOWA", u"KARTA ZASIŁKOWA", u"LISTY PŁAC",
                  u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)", u"STANOWISKA"})
                OpenTable(table, false);
            // As long as the step is refused and nothing is changed, the next write is tried on
            // the same copy and connection. That also shows that a refusal leaves the library able
            // to work.
            for (bool refused = true; refused;) {
                refusal.clear();
                writesUntilFailure = write;
                refused = !step();
                // The counter comes down to 0 only if the step got as far as the chosen write. A
                // step of three writes leaves 1 of 4 over, which means that each of them has had
                // its turn, and the loop ends.
                const bool failed = writesUntilFailure == 0;
                writesUntilFailure = 0;
                // Read after the counter is cleared, so that nothing in between can be made to
                // fail.
                const Contents stored = contentsOf(copy.folder());
                if (write == 0) {
                    ASSERT_FALSE(refused) << refusal.toStdString();
                    after = stored;
                    // A step that changes nothing would pass every comparison below without
                    // proving anything.
                    ASSERT_TRUE(after != before);
                } else if (!failed) {
                    ApiFinalize();
                    return;
                }
                EXPECT_TRUE(!refused || refusal.contains(u"disk is full")) << refusal.toStdString();
                // A yes is allowed although a write failed, since the step may have posted again;
                // then everything must be there, exactly as in round 0.
                const Contents &expected = refused ? before : after;
                if (stored != expected)
                    ADD_FAILURE() << "write " << write << (refused ? " refused: " : " answered yes: ")
                                  << refusal.toStdString()
                                  << "\nmore: " << beyond(stored, expected).toStdString()
                                  << "\nless: " << beyond(expected, stored).toStdString();
                ++write;
                // The step can't be repeated from a changed state, so the next write gets a new
                // copy. Round 0 always ends here.
                if (stored != before)
                    break;
            }
            ApiFinalize();
        }
    }

    // The disk is full for one write, or from then on until the answer.
    void failEachWriteAndAllAfter(const std::function<bool()> &step) {
        for (const bool lasting : {false, true}) {
            // With true, the step itself has to clear isFull once it has its answer, as
            // postAgainOrCancel does.
            staysFull = lasting;
            failEachWrite(step);
        }
        // The variable is global, so a later test in the same process would find it set.
        staysFull = false;
    }

    // Only the post may fail.
    static bool postOrCancel(int rows, int failure) {
        // Armed only here, after the caller has entered the row and what belongs under it. A
        // failure of 0 arms nothing, as round 0 needs.
        writesUntilFailure = failure;
        return postAgainOrCancel(rows);
    }

    // Static, so that the static helpers and lambdas without captures can leave their reason for
    // failEachWrite.
    static inline QString refusal;
};

} // namespace

TEST_F(HostOnFailingServer, HiresWithAllHisRowsOrNot) {
    failEachWrite([] { return add(u"PRACOWNICY", {{u"Nazwisko", u"Nowak"}, {u"Imie", u"Anna"}}); });
}

TEST_F(HostOnFailingServer, SignsAContractWithItsConsequencesOrNot) {
    hire(u"Nowak", u"Anna");
    failEachWrite([] {
        // Called within the step, so that any write it makes has its turn to fail as well.
        return UmPracaBeforeInsert(0) &&
               add(u"UMOWY O PRACĘ", {{u"Data_zawarcia_umowy", u"01-01-2020"}, {u"X_01Zadany", u"5000"}});
    });
}

TEST_F(HostOnFailingServer, EntersLeaveOverTheEndOfAMonthOrNot) {
    hireBorn(1985, 5000);
    failEachWrite([] { return add(u"KARTA URLOPOWA", {{u"OD", u"28-10-2025"}, {u"DO", u"06-11-2025"}}); });
}

TEST_F(HostOnFailingServer, EntersASickNoteWithItsDaysOrNot) {
    hireBorn(1985, 5000);
    failEachWriteAndAllAfter([] {
        return add(u"KARTA ZASIŁKOWA", {{u"OKRES_OD", u"28-10-2025"},
                                        {u"OKRES_DO", u"06-11-2025"},
                                        {u"SERIA", u"ZA"},
                                        {u"NR", u"1234567"}});
    });
}

TEST_F(HostOnFailingServer, AddsARowWithWhatFollowsFromItOrNot) {
    hireBorn(1985, 5000);
    const struct {
        const dadeve_char *table;
        Values values;
    } cases[] = {
        {u"KURSY", {}},
        {u"EWIDENCJA POTRĄCEŃ", {{u"KWOTA", u"1000"}, {u"IL_RAT", u"4"}, {u"N_PLAN", u"1"}}},
        {u"UMOWY O PRAKTYKĘ ABSOLWENCKĄ", {}},
    };
    for (const auto &[table, values] : cases) {
        SCOPED_TRACE(QStringView(table).toUtf8().toStdString());
        failEachWriteAndAllAfter([&] { return add(table, values); });
    }
    failEachWrite([] { return add(u"STANOWISKA", {{u"Nazwa", u"Tokarz"}}); }); // gets its place last
}

// Whoever corrects an earlier list needs the choice by which it was paid.
TEST_F(HostOnFailingServer, ChangesATaxChoiceWithItsHistoryOrNot) {
    hireBorn(1985, 5000);
    payList(dateOf(2025, 10, 31));
    failEachWriteAndAllAfter([] {
        return enter(TableEdit, u"ODLICZENIA OD PODATKU (PRACOWNIK)", {{u"Ulga_podatkowa", u"0"}});
    });
}

TEST_F(HostOnFailingServer, ComputesAPositionOrNot) {
    hireBorn(1985, 5000);
    payList(dateOf(2025, 10, 31));
    // Raises the contract after the list was paid, so that computing the position anew has
    // something to change; failEachWrite insists on a difference.
    onCompany(u"UPDATE UMPRACA SET X_01Zadany=6000"_s);
    failEachWrite([] {
        OpenTable(u"LISTY PŁAC", false);
        PrzeliczPozListy(GetTableFieldAsInteger(OpenTable(u"POZYCJE LISTY", false), u"X_I"));
        // No answer is taken from the call itself: an empty error text counts as success.
        refusal = lastError();
        return refusal.isEmpty();
    });
}

// Ill in his first month, he is paid by what that month pays him, and that is only now typed in.
TEST_F(HostOnFailingServer, ComputesSickPayAnewAndStoresItWithThePosition) {
    hire(u"Nowak", u"Anna");
    setBirthday(dateOf(1985, 5, 20));
    signContract(dateOf(2025, 10, 1), 5000);
    constexpr int variable = 31, sickDays = 43, sickPay = 47;
    const int wages = define(u"Z prowizją", {addComponent(u"Prowizja", variable, 0), 1}, {sickDays, sickPay});
    const int notes = OpenTable(u"KARTA ZASIŁKOWA", false), positions = OpenTable(u"POZYCJE LISTY", false);
    ASSERT_TRUE(add(u"KARTA ZASIŁKOWA", {{u"OKRES_OD", u"28-10-2025"}, {u"OKRES_DO", u"30-10-2025"}}));
    payList(dateOf(2025, 10, 31), wages);
    // The basis as the paid list left it, to compare with the one after 800 has been typed in for
    // the commission.
    const double before = GetTableFieldAsFloat(notes, u"PODST_WYM_ZAS");
    PreparePozList(1);
    ASSERT_TRUE(succeeded(TableEdit(positions)));
    SetPozList(1, 0, 800, 1);
    // Counted from here on, without the writes of the note and the list above. Computing must
    // leave the sick note alone, as the position may still be cancelled; only the post may store
    // it.
    writesToSickNotes = 0;
    PreparePozList(3);
    EXPECT_EQ(writesToSickNotes, 0);
    ASSERT_TRUE(succeeded(TablePost(positions)));
    EXPECT_GT(writesToSickNotes, 0);
    EXPECT_GT(GetTableFieldAsFloat(notes, u"PODST_WYM_ZAS"), before);
}

TEST_F(HostOnFailingServer, DeletesAListWithItsPositionsOrNot) {
    hireBorn(1985, 5000);
    payList(dateOf(2025, 10, 31));
    payList(dateOf(2025, 11, 28));
    failEachWriteAndAllAfter([] {
        const int rows = OpenTable(u"LISTY PŁAC", false);
        // The step may be repeated on the same connection, so it goes to the first list each time,
        // that of October.
        TableFirst(rows);
        const bool deleted = TableDelete(rows);
        refusal = lastError();
        isFull = false; // there is room again
        if (!deleted) { // the next try would delete another one
            EXPECT_EQ(textIn(rows, u"Data_wyplaty"), u"31-10-2025"_s);
        }
        return deleted;
    });
}

// What is written during the edit of a new row, each by a post of its own, goes with it.

TEST_F(HostOnFailingServer, AddsATripWithItsLegsOrNot) {
    hireBorn(1985, 5000);
    failEachWriteAndAllAfter([] {
        // Takes the failure out while the trip and its leg are entered and keeps its number for
        // the post of the trip.
        const int failure = std::exchange(writesUntilFailure, 0);
        const int trips = OpenTable(u"DELEGACJE", false), legs = OpenTable(u"POZYCJE DELEGACJI", false);
        const dadeve_date day = dateOf(2025, 10, 7);
        EXPECT_TRUE(succeeded(TableInsert(trips) && SetTableFieldAsDate(trips, u"DATA_ZLECENIA", day) &&
                              SetTableFieldAsDate(trips, u"CZAS_OD", day) &&
                              SetTableFieldAsDate(trips, u"CZAS_DO", day)));
        // The leg is posted, and so stored, while the trip above it is still in insert. If the
        // trip is then refused, the leg must be gone too, since the contents are compared with
        // those from before the step.
        EXPECT_TRUE(succeeded(TableInsert(legs) && SetTableFieldAsDate(legs, u"GODZ_WYJAZDU", 0.25) &&
                              SetTableFieldAsDate(legs, u"GODZ_PRZYJAZDU", 0.75) && TablePost(legs)));
        return postOrCancel(trips, failure);
    });
}

TEST_F(HostOnFailingServer, AddsAnAssessmentWithItsGradesOrNot) {
    hireBorn(1985, 5000);
    // Builds what an assessment needs: a qualification, a position, the link between them and a
    // contract on that position. The link takes the new qualification to have the key 1.
    onCompany(
        u"INSERT INTO KWALIFIKACJE (NAZWA, Zakres_od, Zakres_do, Ocena_odn) VALUES ('Rysunek', 1, 9, 5) "
        u"INSERT INTO STANOW (Nazwa, X_J) VALUES ('Tokarz', 1) "
        u"INSERT INTO ST_KWAL (X_I_STANOWISKA, X_I_KWAL, PRIORYTET, X_OC) SELECT X_I, 1, 0, 1 FROM STANOW "
        u"UPDATE UMPRACA SET X_IStanowiska=(SELECT MAX(X_I) FROM STANOW)"_s);
    failEachWriteAndAllAfter([] {
        const int failure = std::exchange(writesUntilFailure, 0);
        const int assessments = OpenTable(u"OCENY ROZWOJU", false),
                  grades = OpenTable(u"OCENA KWAL.STAN.PRZEŁOŻONY", false);
        // The grades are edited, not inserted: their rows are there as soon as the assessment is
        // being inserted. The grade is posted before the assessment is.
        EXPECT_TRUE(succeeded(TableInsert(assessments) && TableEdit(grades) &&
                              SetTableFieldAsString(grades, u"Ocena", u"7") && TablePost(grades)));
        return postOrCancel(assessments, failure);
    });
}

TEST_F(HostOnFailingServer, AddsAGroupWithItsRightsOrNot) {
    failEachWriteAndAllAfter([] {
        // Only the post of the group is to meet the failure, not its insert or the name.
        const int failure = std::exchange(writesUntilFailure, 0);
        const int groups = OpenTable(u"GRUPY PRAW DOSTĘPU", false);
        EXPECT_TRUE(succeeded(TableInsert(groups) && SetTableFieldAsString(groups, u"NAZWA", u"Kadry")));
        return postOrCancel(groups, failure);
    });
}

TEST_F(HostOnFailingServer, ACancelledRowTakesAlongWhatWasAddedUnderIt) {
    hireBorn(1985, 5000);
    constexpr std::pair<const dadeve_char *, const dadeve_char *> cases[] = {
        {u"KOMORNIK", u"POZYCJE KOMORNIKA"},
        {u"EWIDENCJA AKORDU", u"POZYCJE AKORDU"},
        {u"EWIDENCJA WKŁADÓW", u"POZYCJE WKŁADÓW"},
        {u"REKRUTACJA", u"ETAPY REKRUTACJI"},
        {u"FIRMY", u"WŁAŚCICIELE"},
        {u"DEKRETY", u"POZYCJE DEKRETÓW"},
    };
    for (const auto &[table, below] : cases) {
        SCOPED_TRACE(QStringView(below).toUtf8().toStdString());
        const int rows = OpenTable(table, false), details = OpenTable(below, false);
        const Contents before = contentsOf(installation.folder());
        EXPECT_TRUE(succeeded(TableInsert(rows) && TableInsert(details) && TablePost(details)));
        // Shows that the detail really is stored before its row above is posted; otherwise the
        // cancel would have nothing to take along and the last check would prove nothing.
        EXPECT_NE(contentsOf(installation.folder()), before);
        EXPECT_TRUE(succeeded(TableCancel(rows)));
        EXPECT_EQ(contentsOf(installation.folder()), before);
    }
}

TEST_F(HostOnFailingServer, ACancelledRowLeavesTheRowThatGotAKeyOfARollback) {
    hireBorn(1985, 5000);
    const auto control = [](const dadeve_char *statement) { QueryClose(OpenQuery(statement, false)); };
    const int bailiffs = OpenTable(u"KOMORNIK", false), amounts = OpenTable(u"POZYCJE KOMORNIKA", false);
    const auto enter = [&] { return TableInsert(bailiffs) && SetTableFieldAsFloat(bailiffs, u"KWOTA", 100); };
    // A finished row, under which the other program can later put its amount.
    ASSERT_TRUE(succeeded(enter() && TablePost(bailiffs)));
    const int other = GetTableFieldAsInteger(bailiffs, u"X_I");
    ASSERT_TRUE(succeeded(TableInsert(bailiffs)));
    // The amount is posted inside a transaction of the host's, and the rollback takes it away and
    // frees its key, while the new bailiff stays in insert.
    control(u"begin tran");
    ASSERT_TRUE(succeeded(TableInsert(amounts) && TablePost(amounts)));
    const QString key = QString::number(GetTableFieldAsInteger(amounts, u"X_I"));
    control(u"rollback");
    onCompany(u"INSERT INTO POZ_KOM (X_I_KOMOR) VALUES (%1)"_s.arg(other)); // by another program
    // Makes sure that the key was given out again, now to a row under the other bailiff. Without
    // that the test would say nothing about a cancel that goes by the key alone.
    ASSERT_EQ(onCompany(u"SELECT X_I FROM POZ_KOM"_s), QStringList(key));
    EXPECT_TRUE(succeeded(TableCancel(bailiffs)));
    EXPECT_EQ(onCompany(u"SELECT X_I FROM POZ_KOM"_s), QStringList(key));
}

// The next firm gives the same keys to rows of its own.
TEST_F(HostOnFailingServer, WhatCouldNotBeClearedUpIsNotLookedForInTheNextFirm) {
    hireBorn(1985, 5000);
    ASSERT_TRUE(add(u"FIRMY", {{u"Nazwa", u"Druga"}}));
    const QString rowsOfNextFirm = u"SELECT COUNT(*) FROM Kadry_dane_2.dbo.POZ_KOM"_s;
    constexpr int writesOfCancel = 4;
    for (int write = 1; write <= writesOfCancel; ++write) {
        OpenTable(u"PRACOWNICY", false);
        const int bailiffs = OpenTable(u"KOMORNIK", false), amounts = OpenTable(u"POZYCJE KOMORNIKA", false);
        ASSERT_TRUE(succeeded(TableInsert(bailiffs) && TableInsert(amounts) && TablePost(amounts)));
        // Gives the next firm a row with the same two keys as the amount just posted here, so that
        // a deletion carried out there by mistake would hit it. IDENTITY_INSERT allows the key to
        // be given.
        onCommon(u"SET IDENTITY_INSERT Kadry_dane_2.dbo.POZ_KOM ON "
                 u"INSERT INTO Kadry_dane_2.dbo.POZ_KOM (X_I, X_I_KOMOR) VALUES (%1, %2)"_s
                     .arg(GetTableFieldAsInteger(amounts, u"X_I"))
                     .arg(GetTableFieldAsInteger(bailiffs, u"X_I")));
        // Each round adds one such row and none may disappear, so their count equals the number of
        // the round.
        ASSERT_EQ(onCommon(rowsOfNextFirm), QStringList(QString::number(write)));
        writesUntilFailure = write;
        // The answer isn't looked at, as a failing write may refuse the change of firm. The call
        // after it, with no failure, must succeed.
        ConnectDaneX(2);
        writesUntilFailure = 0;
        ASSERT_TRUE(succeeded(ConnectDaneX(2)));
        // Opens and moves in the same table of the next firm, to give anything left over from the
        // first one an occasion to act.
        TableFirst(OpenTable(u"KOMORNIK", false));
        EXPECT_EQ(onCommon(rowsOfNextFirm), QStringList(QString::number(write)));
        ASSERT_TRUE(succeeded(ConnectDaneX(1)));
    }
}

TEST_F(HostOnFailingServer, ImportsAllOrNobody) {
    const auto control = [](const dadeve_char *statement) {
        const int query = OpenQuery(statement, false);
        // Read before the query is closed, so that the words are those of the statement.
        refusal = lastError();
        QueryClose(query);
        return query != 0;
    };
    failEachWrite([&] {
        const bool imported = control(u"begin tran") &&
                              add(u"PRACOWNICY", {{u"Nazwisko", u"Lis"}, {u"Imie", u"Jan"}}) &&
                              add(u"PRACOWNICY", {{u"Nazwisko", u"Żak"}, {u"Imie", u"Ewa"}});
        // Kept aside because the rollback goes through control() as well, which overwrites
        // refusal.
        const QString reason = refusal;
        // A commit that fails is not followed by a rollback, so it must by itself leave nothing of
        // the two employees behind.
        if (imported && control(u"commit"))
            return true;
        if (!imported) {
            control(u"rollback");
            refusal = reason;
        }
        return false;
    });
}
