// A host goes through a sorted table and changes what it is sorted by.

#include "interface/pay_list_host.h"

using namespace Qt::StringLiterals;

namespace {

// Goes through tables with the first, next, prior, last and end calls while rows are renamed,
// added or deleted, and compares the keys met with the expected ones. The fixture gives six banks
// named M1 to M6, and the sort is by name, so a rename moves a row ahead of the walk or behind it.
// Changes made by direct SQL are followed by TableRequery where the table has to see them. The
// later tests on HostWhoPays apply the same rules to employees and to detail tables, whose current
// row depends on the current row of a master.
class HostWhoWalks : public HostWithBanks {
protected:
    void SetUp() override {
        HostWithBanks::SetUp();
        // Old rows go first, because the new ones get fixed keys that the tests name directly.
        onCommon(u"DELETE FROM BANK"_s);
        // SQL Server refuses an explicit value for an identity column unless IDENTITY_INSERT is
        // on. The arg call fills in every %1, so 3 gives key 3, name M3 and number 20301003.
        for (int i = 1; i <= 6; ++i)
            onCommon(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku, Swift) "
                     u"VALUES (%1, 'M%1', '2030100%1', 'S') SET IDENTITY_INSERT BANK OFF"_s.arg(i));
        TableRequery(banks);
    }

    // The first goes to the end, the second to the beginning, and so on; each leaves its filter.
    bool rename(int number) const {
        // The number is the caller's count of rows met, not the key. The prefix goes before the
        // present name: M1 with 1 becomes XM1, M2 with 2 becomes AM2.
        const QString name = (number % 2 == 1 ? u"X%1"_s : u"A%1"_s).arg(textIn(banks, u"Nazwa"));
        // The chain stops at the first call that fails, so nothing is posted unless both fields
        // were set. Swift changes from S to T, and with that the row drops out of the filters on
        // S.
        return TableEdit(banks) && SetTableFieldAsString(banks, u"Nazwa", wide(name)) &&
               SetTableFieldAsString(banks, u"Swift", u"T") && TablePost(banks);
    }
};

} // namespace

TEST_F(HostWhoWalks, ChangesEachRowOnceWhereverItGoes) {
    // Bundles the calls of one direction, so that the same loop serves for walks up and down.
    struct Way {
        decltype(&TableFirst) begin;
        decltype(&TableEOF) hasEnded;
        decltype(&TableNext) step;
    };
    const Way upwards = {TableFirst, TableEOF, TableNext}, downwards = {TableLast, TableBOF, TablePrior};
    // Goes past the table, straight to the database, and raises X_LASTREF in all rows of REFS in
    // the same batch.
    const auto byAnother = [this](const QString &sql) {
        onCommon(sql + u" UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s);
    };
    // The defaults stand for a plain walk by Nazwa. The function narrow runs before the sort is
    // set, and atThird runs on the third row met, before that row is renamed.
    const struct {
        const char *what;
        QString met;
        Way way;
        const dadeve_char *order = u"Nazwa";
        std::function<void()> narrow = [] {};
        std::function<void()> atThird = [] {};
    } cases[] = {
        {"upwards", u"1,2,3,4,5,6"_s, upwards},
        {"downwards", u"6,5,4,3,2,1"_s, downwards},
        {"descending", u"6,5,4,3,2,1"_s, upwards, u"Nazwa DESC"},
        {"filtered", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [&] { TableFilter(banks, u"Swift='S'", u""); }},
        {"on condition", u"1,2,3,4,5,6"_s, upwards, u"Nazwa",
         [&] { TableFilter(banks, u"", u"[Swift]='S'"); }},
        {"on condition, downwards", u"6,5,4,3,2,1"_s, downwards, u"Nazwa",
         [&] { TableFilter(banks, u"", u"[Swift]='S'"); }},
        {"others add and delete", u"1,2,3,4,6,7,8"_s, upwards, u"Nazwa", [] {},
         [&] {
             // Bank 7 is named A and so sorts before the current row, yet it is expected after 6,
             // together with 8. Bank 5 is gone before the walk gets to it.
             byAnother(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku) "
                       u"VALUES (7, 'A', '20301007'), (8, 'Z', '20301008') SET IDENTITY_INSERT BANK OFF "
                       u"DELETE FROM BANK WHERE X_I=5"_s);
         }},
        {"others add, downwards", u"6,5,4,3,2,1,7"_s, downwards, u"Nazwa", [] {},
         [&] {
             // M sorts before M1, so for a walk downwards the new row lies at the far end and is
             // expected last.
             byAnother(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku) "
                       u"VALUES (7, 'M', '20301007') SET IDENTITY_INSERT BANK OFF"_s);
         }},
        {"others rename", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [] {},
         [&] {
             // By the new names 2, already met, would lie ahead again, and 5, not yet met, would
             // lie behind. The walk must neither repeat the one nor miss the other.
             byAnother(u"UPDATE BANK SET Nazwa='Z' WHERE X_I=2 UPDATE BANK SET Nazwa='A' WHERE X_I=5"_s);
         }},
        {"he reads again", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [] {}, [&] { TableRequery(banks); }},
        {"he looks at another", u"1,2,3,4,5,6"_s, upwards, u"Nazwa", [] {},
         [&] {
             // The second search has to end on 3, the row being visited, because the rename that
             // follows edits the current row.
             EXPECT_TRUE(TableLocate(banks, u"X_I", variant(1), false));
             EXPECT_TRUE(TableLocate(banks, u"X_I", variant(3), false));
         }},
    };
    for (const auto &[what, met, way, order, narrow, atThird] : cases) {
        SCOPED_TRACE(what);
        // The filter of the case before must go, or this case would not see all six rows.
        TableFilter(banks, u"", u"");
        onCommon(u"DELETE FROM BANK WHERE X_I>6"_s);
        // Brings back the bank that an earlier case has deleted. Key and number are enough, as the
        // update below sets Nazwa and Swift for all rows.
        if (onCommon(u"SELECT X_I FROM BANK WHERE X_I=5"_s).isEmpty())
            onCommon(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nr_banku) VALUES (5, '20301005') "
                     u"SET IDENTITY_INSERT BANK OFF"_s);
        // Undoes the renames of the case before, so that each case starts from M1 to M6 with Swift
        // S.
        byAnother(u"UPDATE BANK SET Swift='S', Nazwa='M'+CAST(X_I AS varchar(5))"_s);
        TableRequery(banks);
        narrow();
        ASSERT_TRUE(succeeded(TableOrder(banks, order)));

        const auto &[begin, hasEnded, step] = way;
        QStringList keys;
        // The limit of 20 is well above the eight rows that a case can have, so a walk that goes
        // in circles ends with a wrong list instead of hanging.
        for (begin(banks); !hasEnded(banks) && keys.size() < 20; step(banks)) {
            keys += textIn(banks, u"X_I");
            if (keys.size() == 3)
                atThird();
            // Row 1 becomes XM1 and now sorts last. A walk that went by present names would meet
            // it a second time.
            ASSERT_TRUE(succeeded(rename(int(keys.size()))));
        }
        EXPECT_EQ(keys.join(u','), met);
    }
    // The last case leaves AM2, AM4, AM6, XM1, XM3, XM5 in this order. The old order holds for a
    // walk under way, and a new walk must take up the new one.
    QStringList names = walk(banks, u"Nazwa").split(u',');
    EXPECT_TRUE(std::ranges::is_sorted(names)) << "the next walk goes by the new names";
}

TEST_F(HostWhoWalks, TurnsRoundAndDeletesInTheSameOrder) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    TableFirst(banks);
    // Leaves XM1, AM2 and XM3 behind and stops on row 4, which still has its old name.
    for (int number = 1; number <= 3; ++number, TableNext(banks))
        ASSERT_TRUE(succeeded(rename(number)));
    EXPECT_EQ(textIn(banks, u"X_I"), u"4"_s);
    // The delete itself moves on to the next row of the walk, so no TableNext follows.
    ASSERT_TRUE(succeeded(TableDelete(banks)));
    EXPECT_EQ(textIn(banks, u"X_I"), u"5"_s);
    // The way back is the way that was come, without the deleted 4. By present names the row
    // before M5 would be AM2, not 3.
    for (const QString &key : {u"3"_s, u"2"_s, u"1"_s}) {
        TablePrior(banks);
        EXPECT_EQ(textIn(banks, u"X_I"), key);
    }
    TablePrior(banks);
    EXPECT_TRUE(TableBOF(banks));
}

// Not by a post of the table itself: as a detail's post, a rule or a computed column does.
TEST_F(HostWhoWalks, MeetsEachRowOnceWhateverMovesIt) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    // Upwards with Z and downwards with A the renamed row jumps ahead of the walk, where it could
    // be met again. In the other two passes it stays behind.
    for (const bool upwards : {true, false})
        for (const char16_t name : {u'A', u'Z'}) {
            QStringList keys;
            for (upwards ? TableFirst(banks) : TableLast(banks);
                 !(upwards ? TableEOF(banks) : TableBOF(banks)) && keys.size() < 20;
                 upwards ? TableNext(banks) : TablePrior(banks)) {
                keys += textIn(banks, u"X_I");
                // The key fills both places of %2: A and 3 set Nazwa to A3 where X_I is 3. The
                // SELECT gives the batch a result to open.
                QueryClose(OpenQuery(
                    wide(u"UPDATE BANK SET Nazwa='%1%2' WHERE X_I=%2 SELECT 1 AS Done"_s.arg(name).arg(
                        keys.back())),
                    true));
                // The table learns of the new name only by reading again, and must stay on the
                // same row although that row has moved.
                TableRequery(banks);
                EXPECT_EQ(textIn(banks, u"X_I"), keys.back());
            }
            // The two directions give opposite orders, so the keys are sorted before they are
            // compared. A row met twice or missed would still show.
            keys.sort();
            EXPECT_EQ(keys.join(u','), u"1,2,3,4,5,6"_s) << upwards << char(name);
        }
}

TEST_F(HostWhoPays, RaisesEverybodyOnceWhileDepartmentsChange) {
    addComponent(u"Zasadnicza", 1, 1);
    const int departments = OpenTable(u"DZIAŁY", false), employees = OpenTable(u"PRACOWNICY", false),
              employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false),
              contracts = OpenTable(u"UMOWY O PRACĘ", false);
    std::vector<int> keys;
    for (const char16_t *name : {u"Magazyn", u"Zarząd"}) {
        ASSERT_TRUE(succeeded(TableInsert(departments) &&
                              SetTableFieldAsString(departments, u"Nazwa", name) && TablePost(departments)));
        keys.push_back(GetTableFieldAsInteger(departments, u"X_I"));
    }
    // Edits whatever row the employments table is on, so it relies on that table following the
    // current employee.
    const auto moveTo = [&](int department) {
        EXPECT_TRUE(succeeded(TableEdit(employments) &&
                              SetTableFieldAsInteger(employments, u"X_IDzial", department) &&
                              TablePost(employments)));
    };
    for (const char16_t *name : {u"Adamska", u"Bober", u"Cicha"}) {
        hire(name, u"Anna");
        signContract(dateOf(2020, 1, 1), 5000);
        // The QString literal makes this a comparison of text and not of pointers. Adamska starts
        // in Zarząd, the other two in Magazyn.
        moveTo(name == u"Adamska"_s ? keys[1] : keys[0]);
    }

    ASSERT_TRUE(succeeded(TableOrder(employees, u"Dzial;Nazwisko")));
    QStringList raised;
    for (TableFirst(employees); !TableEOF(employees) && raised.size() < 10; TableNext(employees)) {
        raised += textIn(employees, u"Nazwisko");
        constexpr int changeOfTerms = 1;
        // UmPracaBeforeInsert has to come before the insert, as it is told there what kind of
        // contract follows. The pay goes from 5000 to 5500.
        EXPECT_TRUE(succeeded(UmPracaBeforeInsert(changeOfTerms) && TableInsert(contracts) &&
                              SetTableFieldAsDate(contracts, u"Data_zmiany_warunkow", dateOf(2025, 10, 1)) &&
                              SetTableFieldAsFloat(contracts, u"X_01Zadany", 5500) && TablePost(contracts)));
        // Once in Magazyn, Adamska sorts before Bober. A walk by present departments would go on
        // to Bober and raise him again.
        moveTo(keys[0]);
    }
    EXPECT_EQ(raised.join(u','), u"Bober,Cicha,Adamska"_s);
}

TEST_F(HostWhoPays, RenamesEverybodyOnceThoughEachLeavesTheConditionForTheServer) {
    const int employees = OpenTable(u"PRACOWNICY", false);
    for (const char16_t *name : {u"Adamska", u"Bober", u"Cicha"})
        hire(name, u"Anna");
    ASSERT_TRUE(succeeded(TableOrder(employees, u"Nazwisko")));
    // Adamska becomes ZAdamska, which is not below Y, so each row is outside the condition as soon
    // as it is posted. The step has to go on from a row that the filter no longer lets through.
    TableFilter(employees, u"", u"[Nazwisko]<'Y'");
    QStringList renamed;
    for (TableFirst(employees); !TableEOF(employees) && renamed.size() < 10; TableNext(employees)) {
        renamed += textIn(employees, u"Nazwisko");
        ASSERT_TRUE(succeeded(TableEdit(employees) &&
                              SetTableFieldAsString(employees, u"Nazwisko", wide(u"Z"_s + renamed.back())) &&
                              TablePost(employees)));
    }
    EXPECT_EQ(renamed.join(u','), u"Adamska,Bober,Cicha"_s);
}

// OpenTable gives every part of his program the same table.
TEST_F(HostWhoWalks, GoesOnWhenAnotherPartOfHisProgramHasCountedAllRows) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    const auto goTo = [&](int key) { EXPECT_TRUE(TableLocate(banks, u"X_I", variant(key), false)); };
    for (const bool upwards : {true, false}) {
        // Leaves a walk unfinished on row 4, so that the real one starts with the traces of
        // another. The assertion ends the test if 4 is never found.
        for (TableFirst(banks); GetTableFieldAsInteger(banks, u"X_I") != 4; TableNext(banks)) // and gives up
            ASSERT_FALSE(TableEOF(banks));
        QStringList keys;
        for (upwards ? TableFirst(banks) : TableLast(banks);
             !(upwards ? TableEOF(banks) : TableBOF(banks)) && keys.size() < 20;
             upwards ? TableNext(banks) : TablePrior(banks)) {
            const int key = GetTableFieldAsInteger(banks, u"X_I");
            keys += QString::number(key);
            ASSERT_TRUE(succeeded(rename(int(keys.size()))));
            // The count goes over all rows of the same table and so moves it away from the row
            // being visited.
            EXPECT_EQ(walk(banks, u"X_I").split(u',').size(), 6);
            // Goes back to the row, then to 4, where the abandoned loop stopped, and back once
            // more. The next step must still count from the row of the outer walk.
            goTo(key);
            goTo(4);
            goTo(key);
        }
        // The second pass starts from the names that the first has left, with even keys before odd
        // ones, so only the set of keys is compared.
        keys.sort();
        EXPECT_EQ(keys.join(u','), u"1,2,3,4,5,6"_s) << upwards;
    }
}

// From a row that he has looked for as from the first one, while he looks for others in between.
TEST_F(HostWhoWalks, MeetsTheRowsThatFollowedWhateverHeDoesBesides) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    const auto goTo = [&](int key) { EXPECT_TRUE(TableLocate(banks, u"X_I", variant(key), false)); };
    // M3 copy sorts right behind M3 and before M4. A walk by present names would meet the copy
    // next, and copy that too.
    const auto add = [&](int key) {
        EXPECT_TRUE(succeeded(
            TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", wide(u"M%1 copy"_s.arg(key))) &&
            SetTableFieldAsString(banks, u"Nr_banku", wide(u"2030200%1"_s.arg(key))) && TablePost(banks)));
    };
    const auto renameTo = [&](int number) { EXPECT_TRUE(succeeded(rename(number))); };
    const auto remove = [&] { EXPECT_TRUE(succeeded(TableDelete(banks))); };
    // The action atRow runs on each row met, and met lists the keys from 2 on. Where
    // goesOnByItself is set, the action ends with a delete that has already moved to the next row.
    const struct {
        const char *what;
        std::function<void(int key)> atRow;
        QString met = u"2,3,4,5,6"_s;
        bool goesOnByItself = false;
    } cases[] = {
        {"renames", [&](int) { renameTo(1); }},
        {"renames another one, too", [&](int key) { renameTo(1), goTo(6), renameTo(2), goTo(key); }},
        {"copies", add},
        {"copies after a look at another", [&](int key) { goTo(1), add(key); }},
        {"deletes", [&](int) { remove(); }, u"2,3,4,5,6"_s, true},
        {"renames, looks at the next one, and deletes",
         [&](int key) {
             // The look at the next row and back must not make the delete forget where the walk
             // goes on. Row 6 has no next one to look at.
             renameTo(1);
             if (key < 6)
                 goTo(key + 1), goTo(key);
             remove();
         },
         u"2,3,4,5,6"_s, true},
        {"replaces by a copy", [&](int key) { add(key), goTo(key), remove(); }, u"2,3,4,5,6"_s, true},
        {"renames, and deletes the last",
         [&](int key) {
             renameTo(1);
             if (key == 3)
                 goTo(6), remove();
         },
         u"2,3,4,5"_s},
        {"copies after a count", [&](int key) { renameTo(1), walk(banks, u"X_I"), add(key); }},
        {"copies after a look at the first ones",
         [&](int key) { TableFirst(banks), TableNext(banks), TableNext(banks), add(key); }},
        {"copies after a step from another row",
         [&](int key) {
             // Starts the copy from beyond the last row instead of from the row being visited.
             if (key < 6)
                 goTo(6), TableNext(banks);
             add(key);
         }},
        {"copies after a change of all rows",
         [&](int key) {
             // A whole second loop over the same table, with a post on each row, runs inside the
             // outer walk and leaves the table at its end.
             for (TableFirst(banks); !TableEOF(banks); TableNext(banks))
                 EXPECT_TRUE(succeeded(TableEdit(banks) && SetTableFieldAsString(banks, u"Swift", u"T") &&
                                       TablePost(banks)));
             add(key);
         }},
        {"renames another one, and deletes one behind it",
         [&](int key) {
             // Row 4 gets its new name while it is still ahead, and 6 is deleted before its turn.
             // So 4 is expected in its old place and 6 not at all.
             if (key == 2)
                 goTo(4), renameTo(1);
             if (key == 4)
                 goTo(6), remove();
         },
         u"2,3,4,5"_s},
    };
    int number = 0;
    for (const auto &[what, atRow, met, goesOnByItself] : cases)
        for (const bool fromFirst : {true, false}) {
            SCOPED_TRACE(what);
            onCommon(u"DELETE FROM BANK"_s);
            for (int i = 1; i <= 6; ++i)
                onCommon(u"SET IDENTITY_INSERT BANK ON INSERT INTO BANK (X_I, Nazwa, Nr_banku) "
                         u"VALUES (%1, 'M%1', '2030100%1') SET IDENTITY_INSERT BANK OFF"_s.arg(i));
            TableRequery(banks);
            // The loops over the former rows, which had the same keys, are over: no row gets the key of
            // another.
            TableFilter(banks, wide(u"X_I<>-%1"_s.arg(++number)), u"");
            goTo(5); // which is no loop
            QStringList keys;
            // The step is missing from the loop's head because some of the actions make it
            // themselves.
            for (fromFirst ? TableFirst(banks) : goTo(2); !TableEOF(banks) && keys.size() < 20;) {
                const int key = GetTableFieldAsInteger(banks, u"X_I");
                keys += QString::number(key);
                atRow(key);
                // After the delete the table is on the next row already, and a further step would
                // skip it.
                if (goesOnByItself)
                    continue;
                // Row 5 is there in all cases that come this far, since those that delete it have
                // gone on above.
                goTo(5);
                walk(banks, u"X_I"); // as another part of his program counts the rows
                goTo(key);
                TableNext(banks);
            }
            EXPECT_EQ(keys.join(u','), (fromFirst ? u"1,"_s : u""_s) + met) << fromFirst;
        }
}

// Who looks for what he has added means it: he is copying nothing.
TEST_F(HostWhoWalks, GoesFromARowThatHeLookedForToThoseThatHeHasAdded) {
    // Leaves M1 alone, so that any row after it must be one that was added here.
    onCommon(u"DELETE FROM BANK WHERE X_I>1"_s);
    TableRequery(banks);
    const auto goTo = [&](const QString &name) {
        EXPECT_TRUE(TableLocate(banks, u"Nazwa", variant(wide(name)), false)) << name.toStdString();
    };
    goTo(u"M1"_s);
    for (const QString &name : {u"N1"_s, u"N2"_s}) {
        ASSERT_TRUE(succeeded(TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", wide(name)) &&
                              SetTableFieldAsString(banks, u"Nr_banku", wide(u"2030200"_s + name.back())) &&
                              TablePost(banks)));
        // This search sets the test apart from the copying above, where the added rows are not to
        // be met.
        goTo(name);
    }
    goTo(u"M1"_s);
    TableNext(banks);
    EXPECT_FALSE(TableEOF(banks));
    EXPECT_EQ(textIn(banks, u"Nazwa"), u"N1"_s);
}

// Whoever moves the master needs no TableFirst for its details.
TEST_F(HostWhoPays, MeetsTheOnlyRowOfADetailAfterEachMoveOfItsMaster) {
    addComponent(u"Zasadnicza", 1, 1);
    const int employees = OpenTable(u"PRACOWNICY", false), contracts = OpenTable(u"UMOWY O PRACĘ", false);
    std::vector<int> keys;
    for (const char16_t *name : {u"Adamska", u"Bober"}) {
        hire(name, u"Anna");
        signContract(dateOf(2020, 1, 1), 5000);
        keys.push_back(GetTableFieldAsInteger(employees, u"X_I"));
    }
    const auto goTo = [&](int key) { EXPECT_TRUE(TableLocate(employees, u"X_I", variant(key), false)); };
    // Counts from where the detail stands, without TableFirst, and leaves it at its end. The limit
    // of 5 stops a walk that would not end.
    const auto contractsMet = [&] {
        int met = 0;
        for (; !TableEOF(contracts) && met < 5; TableNext(contracts))
            ++met;
        return met;
    };
    // Both employees have one contract, so the count is 1 whichever of them a move ends on.
    const struct {
        const char *what;
        std::function<void()> move;
    } cases[] = {
        {"there and back by a search", [&] { goTo(keys[0]), goTo(keys[1]); }},
        {"by steps", [&] { TablePrior(employees), TableNext(employees); }},
        {"read again", [&] { TableRequery(employees); }},
        {"changed",
         [&] {
             EXPECT_TRUE(succeeded(TableEdit(employees) &&
                                   SetTableFieldAsString(employees, u"Imie", u"Ewa") &&
                                   TablePost(employees)));
         }},
    };
    for (const auto &[what, move] : cases) {
        TableFirst(contracts);
        // Brings the detail to its end. Unless the move sets it on a row again, the second count
        // is 0.
        EXPECT_EQ(contractsMet(), 1) << what;
        move();
        EXPECT_EQ(contractsMet(), 1) << what;
    }
}

// The post reads the employee again, and all that hangs on him.
TEST_F(HostWhoPays, StaysOnHisRowOfADetailWhenItsMasterIsPosted) {
    addComponent(u"Zasadnicza", 1, 1);
    const int employees = OpenTable(u"PRACOWNICY", false),
              employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false),
              bailiffs = OpenTable(u"KOMORNIK", false);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    for (const char16_t *name : {u"A", u"B", u"C"})
        ASSERT_TRUE(succeeded(TableInsert(bailiffs) && SetTableFieldAsString(bailiffs, u"OPIS", name) &&
                              SetTableFieldAsFloat(bailiffs, u"KWOTA", 100) && TablePost(bailiffs)));
    int changes = 0;
    // The counter makes each value new, Z1, Z2 and so on, so that every post has a real change to
    // write.
    const auto change = [&](int table, const char16_t *field) {
        EXPECT_TRUE(succeeded(TableEdit(table) &&
                              SetTableFieldAsString(table, field, wide(u"Z%1"_s.arg(++changes))) &&
                              TablePost(table)));
    };
    const std::pair<int, const char16_t *> masters[] = {{employees, u"Nazwisko"},
                                                        {employments, u"Email_sluzb"}};
    for (const auto &[master, field] : masters) {
        QString met;
        // If the post sent the detail back to its first row, the loop would read A again and again
        // up to the limit of 10.
        for (TableFirst(bailiffs); !TableEOF(bailiffs) && met.size() < 10; TableNext(bailiffs)) {
            change(master, field);
            met += textIn(bailiffs, u"OPIS");
        }
        EXPECT_EQ(met, u"ABC"_s);

        EXPECT_TRUE(TableLocate(bailiffs, u"OPIS", variant(u"C"), false)); // of those that he has shown
        change(master, field);
        EXPECT_EQ(textIn(bailiffs, u"OPIS"), u"C"_s);

        TableNext(master); // to the end
        EXPECT_EQ(walk(bailiffs, u"OPIS"), u"A,B,C"_s);
        // Leaves an edit open for the step of the master to post. It writes C, so the second
        // master finds A, B and C again.
        ASSERT_TRUE(succeeded(TableEdit(bailiffs) && SetTableFieldAsString(bailiffs, u"OPIS", u"C")));
        TableNext(master); // which posts it
        change(master, field);
        EXPECT_EQ(textIn(bailiffs, u"OPIS"), u"C"_s);
        ASSERT_TRUE(succeeded(TableInsert(bailiffs) && SetTableFieldAsString(bailiffs, u"OPIS", u"D") &&
                              SetTableFieldAsFloat(bailiffs, u"KWOTA", 100) && TablePost(bailiffs)));
        // Searches for the row that the master is on already, which must not make the detail
        // forget the added D.
        EXPECT_TRUE(TableLocate(master, u"X_I", variant(GetTableFieldAsInteger(master, u"X_I")), false));
        change(master, field);
        EXPECT_EQ(textIn(bailiffs, u"OPIS"), u"D"_s);
        // Takes D away again, as the second master expects just three rows.
        ASSERT_TRUE(succeeded(TableDelete(bailiffs)));
    }
}

// A loop to the end means no row, until he adds something below the one on which it has left him.
TEST_F(HostWhoPays, KeepsTheJobBelowWhichHeHasAddedSomething) {
    addComponent(u"Zasadnicza", 1, 1);
    const int employees = OpenTable(u"PRACOWNICY", false),
              employments = OpenTable(u"AKTUALNE ZATRUDNIENIE", false),
              loans = OpenTable(u"EWIDENCJA POTRĄCEŃ", false);
    hire(u"Nowak", u"Anna");
    signContract(dateOf(2020, 1, 1), 5000);
    ASSERT_TRUE(succeeded(TableInsert(employments) &&
                          SetTableFieldAsString(employments, u"AzNazwa", u"Drugie") &&
                          TablePost(employments)));
    const QString second = textIn(employments, u"X_I");
    // The walk goes past the last job, and the loan is added after that, with no search for the
    // job in between.
    ASSERT_TRUE(walk(employments, u"X_I").endsWith(second));
    ASSERT_TRUE(
        succeeded(TableInsert(loans) && SetTableFieldAsFloat(loans, u"KWOTA", 300) && TablePost(loans)));
    ASSERT_TRUE(succeeded(TableEdit(employees) && SetTableFieldAsString(employees, u"Imie", u"Ewa") &&
                          TablePost(employees)));
    EXPECT_EQ(textIn(employments, u"X_I"), second);
    // Compares three characters, so that decimals after the amount don't matter.
    EXPECT_EQ(textIn(loans, u"KWOTA").left(3), u"300"_s);
}

TEST_F(HostWhoWalks, GoesOnFromARowWhoseDeleteWasTakenBack) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    QStringList keys;
    for (TableFirst(banks); !TableEOF(banks) && keys.size() < 20; TableNext(banks)) {
        keys += textIn(banks, u"X_I");
        if (keys.size() != 3) {
            ASSERT_TRUE(succeeded(rename(int(keys.size()))));
            // Still makes the step, which stands in the loop's head.
            continue;
        }
        // The rollback restores the row behind the table's back. The table has moved on from it,
        // so it is looked for by its key, and the next step must lead to 4.
        QueryClose(OpenQuery(u"begin tran", true));
        EXPECT_TRUE(succeeded(TableDelete(banks)));
        QueryClose(OpenQuery(u"rollback", true));
        EXPECT_TRUE(TableLocate(banks, u"X_I", variant(3), false));
    }
    EXPECT_EQ(keys.join(u','), u"1,2,3,4,5,6"_s);
}

// The table has gone to its first row, as rules make rows anew so.
TEST_F(HostWhoWalks, GoesOnFromARowThatHisProgramHasDeletedOutOfSight) {
    // The rows are not restored in between, so each pass lacks what the former ones deleted: six
    // rows, then five without 3, then four without 1.
    for (const int deleted : {3, 1, 6}) {
        QStringList keys;
        for (TableFirst(banks); !TableEOF(banks) && keys.size() < 20; TableNext(banks)) {
            keys += textIn(banks, u"X_I");
            if (keys.back().toInt() != deleted)
                continue;
            QueryClose(
                OpenQuery(wide(u"DELETE FROM BANK WHERE X_I=%1 SELECT 1 AS Done"_s.arg(deleted)), true));
            // The current row no longer exists. After 3 the step must lead to 4, and after 6 to
            // the end, wherever the reading has put the table.
            TableRequery(banks);
        }
        EXPECT_EQ(keys.join(u','), deleted == 3   ? u"1,2,3,4,5,6"_s
                                   : deleted == 1 ? u"1,2,4,5,6"_s
                                                  : u"2,4,5,6"_s);
    }
}

TEST_F(HostWhoWalks, ComesToAnEnd) {
    ASSERT_TRUE(succeeded(TableOrder(banks, u"Nazwa")));
    // The second action runs after each step and before the check for the end, so also after the
    // step that leaves the last row.
    const auto keysOfWalk = [&](const std::function<void()> &atRow, const std::function<void()> &afterStep) {
        QStringList keys;
        for (TableFirst(banks); !TableEOF(banks) && keys.size() < 20; TableNext(banks), afterStep()) {
            keys += textIn(banks, u"X_I");
            atRow();
        }
        return keys.join(u',');
    };
    const auto nothing = [] {};
    EXPECT_EQ(keysOfWalk(nothing, [&] { TableRequery(banks); }), u"1,2,3,4,5,6"_s);

    // Each new row is named Z and sorts behind all the others. A walk that met them would add one
    // more for each and go on up to the limit.
    const auto addAnother = [&] {
        const int key = GetTableFieldAsInteger(banks, u"X_I");
        EXPECT_TRUE(succeeded(TableInsert(banks) && SetTableFieldAsString(banks, u"Nazwa", u"Z") &&
                              SetTableFieldAsString(banks, u"Nr_banku", wide(u"2030200%1"_s.arg(key))) &&
                              TablePost(banks)));
        EXPECT_TRUE(TableLocate(banks, u"X_I", variant(key), false));
    };
    EXPECT_EQ(keysOfWalk(addAnother, nothing), u"1,2,3,4,5,6"_s);

    onCommon(u"DELETE FROM BANK WHERE Nazwa='Z'"_s);
    TableRequery(banks);
    int met = 0;
    // Steps only from rows that stay. The delete of 6 must itself bring the table to its end.
    for (TableFirst(banks); !TableEOF(banks) && met < 20; ++met)
        if (textIn(banks, u"X_I") == u"6")
            EXPECT_TRUE(succeeded(TableDelete(banks)));
        else
            TableNext(banks);
    EXPECT_EQ(met, 6) << "the row before the deleted last one is not met again";
}
