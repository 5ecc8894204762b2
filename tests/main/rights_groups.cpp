/*
 * Checks how groups of rights and their rows in TBRIGHTS and FDRIGHTS live together in the
 * database. The tests drive the table components as a host would, with Insert, Edit, Post, Cancel
 * and Delete, and then read the outcome by SQL, past the components' own state. Rows of a group
 * are written as early as its Insert or Edit, so several tests look at them before a Post or after
 * a Cancel. The cursor of RightsT decides which group a step concerns. The last tests carry the
 * groups on to firms that have rights of their own.
 */
#include "main/rights_fixture.h"
#include "tables/description/table_data.h"
#include "tables/rado_buffer.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

using RightsOfGroups = Rights;

TEST(RightTables, EachIsTheOutwardNameOfAComponent) {
    QStringList outwardNames;
    for (const tables::Module *module : tables::allModules())
        for (const tables::Component &component : module->components)
            outwardNames += component.outwardName.toString();
    for (const QString &name : RightTables())
        EXPECT_TRUE(outwardNames.contains(name)) << name.toStdString();
}

TEST_F(RightsOfGroups, AnInstallationHasTheBuiltInOnesWithSoundRows) {
    RDM->CreateBuiltInGroups();
    // Adding 0 makes an int of a bit, so switches read as 1 or 0. The number 108 is the count of
    // tables that a group has rows for, and it returns in the tests below.
    EXPECT_THAT(
        rowsOf(u"SELECT NAZWA, (SELECT COUNT(*) FROM TBRIGHTS WHERE X_I_WZOR=R.X_I AND Z=1), ZA_PP+0, "
               u"NA_ZUDParams+0, DP_OC+0 FROM RIGHTS R ORDER BY X_I"_s),
        ElementsAre(u"Administratorzy|108|1|1|1", u"Serwery ZUD|108|0|1|0", u"Użytkownicy WWW|108|0|0|0",
                    u"Administratorzy SQL|108|1|1|1"));
    EXPECT_THAT(rowsOf(u"SELECT X_IRights FROM USERS"_s), ElementsAre(QString::number(mainUserRights)));
    RADOTable &rows = *RDM->_TbRightsT;
    for (rows.First(); !rows.Eof(); rows.Next())
        ASSERT_TRUE(rows.CheckCRCRecord()) << rows.CRCFieldError.toStdString();
}

TEST_F(RightsOfGroups, AProgramAddsMissingBuiltInOnesWhenItOpensThem) {
    // One group is missing and another has its name spoilt by a character that was lost. Only the
    // missing one may be added: the name with the question mark still counts as that of the web
    // users, or a fifth group would appear.
    onCommon(u"DELETE FROM RIGHTS WHERE NAZWA='Serwery ZUD' "
             u"UPDATE RIGHTS SET NAZWA='U?ytkownicy WWW' WHERE NAZWA='Użytkownicy WWW'"_s);
    RDM->RightsT->ForceReopen();
    EXPECT_EQ(RDM->RightsT->RecordCount(), 3);
    // The reopening before this left three groups, so it is this switch that lets the program add
    // what is missing.
    mainDLL = false;
    RDM->RightsT->ForceReopen();
    EXPECT_THAT(rowsOf(u"SELECT NAZWA FROM RIGHTS ORDER BY X_I"_s),
                ElementsAre(u"Administratorzy", u"U?ytkownicy WWW", u"Administratorzy SQL", u"Serwery ZUD"));
}

TEST_F(RightsOfGroups, ANewOneGetsFullRightsAndManagesWhatItsCreatorDoes) {
    // Takes Z from two tables in every group, the creator's included, so the new group must lack
    // it for the same two.
    onCommon(u"UPDATE TBRIGHTS SET Z=0 WHERE TABLENAME IN ('BANKI', 'OCENY ROZWOJU')"_s);
    const QString rows = u"FROM TBRIGHTS WHERE X_I_WZOR=%1"_s.arg(addGroup(u"Kadry"_s));
    EXPECT_THAT(rowsOf(u"SELECT COUNT(*), COUNT(DISTINCT TABLENAME) "_s + rows), ElementsAre(u"108|108"));
    EXPECT_THAT(rowsOf(u"SELECT TABLENAME %1 AND W=1"_s.arg(rows)),
                UnorderedElementsAre(u"SKŁADNIKI", u"POLA SYSTEMOWE", u"GRUPY PRAW DOSTĘPU", u"PRAWA DOSTĘPU",
                                     u"UŻYTKOWNICY"));
    EXPECT_THAT(rowsOf(u"SELECT TABLENAME %1 AND Z=0"_s.arg(rows)),
                UnorderedElementsAre(u"BANKI", u"OCENY ROZWOJU"));
    // BANKI has Z=0 as well but isn't listed here, so the loss of Z alone leaves the five switches
    // on.
    EXPECT_THAT(rowsOf(u"SELECT TABLENAME %1 AND (F<>0 OR 0 IN (F6, F7, F8, F6A, F8A))"_s.arg(rows)),
                ElementsAre(u"OCENY ROZWOJU"));
    EXPECT_EQ(groupField(u"GO_PR").DisplayText(), u"X");
    EXPECT_TRUE(RDM->RightsT->CheckCRCRecord());
}

TEST_F(RightsOfGroups, AnEditCompletesAndThinsTheRows) {
    goToGroup(rights::webUsers);
    const QString group = groupField(u"X_I").AsString();
    // KURSY goes from every group, then this one gets BANKI twice and two names that belong to no
    // table, one at each end of the alphabet. That makes 108 - 1 + 3 = 110 rows, and Edit has to
    // bring them back to 108 different ones.
    onCommon(u"DELETE FROM TBRIGHTS WHERE TABLENAME='KURSY' INSERT INTO TBRIGHTS (X_I_WZOR, TABLENAME) "
             u"VALUES (%1, 'BANKI'), (%1, 'AAA'), (%1, 'ŻŻŻ')"_s.arg(group));
    // Edit alone puts the rows right; nothing is posted before they are counted.
    RDM->RightsT->Edit();
    EXPECT_THAT(rowsOf(u"SELECT COUNT(*), COUNT(DISTINCT TABLENAME) FROM TBRIGHTS WHERE X_I_WZOR="_s + group),
                ElementsAre(u"108|108"));
    EXPECT_EQ(storedRight(u"KURSY"_s), u"11111|0|");
}

// No firm is connected, so the table has no component.
TEST_F(RightsOfGroups, ATableOfAUsersIsAmongThemAsLongAsItIsDefined) {
    onCommon(u"INSERT INTO USERTABLES (NAME, TABLENAME) VALUES ('Oprawki żółte', 'OPRAWKI')"_s);
    goToGroup(rights::webUsers);
    // The Cancel shows that the rows which Edit has put right stay so, even when the group itself
    // isn't saved.
    const auto editGroup = [] {
        RDM->RightsT->Edit();
        RDM->RightsT->Cancel();
    };
    editGroup();
    // The row goes by NAME in capitals, not by the TABLENAME of the user's table.
    EXPECT_EQ(storedRight(u"OPRAWKI ŻÓŁTE"_s), u"11111|0|");
    setRight(u"OPRAWKI ŻÓŁTE"_s, {{u"F8"_s, false}});
    editGroup();
    // The digits stand for F6, F7, F8, F6A and F8A, so 11010 says that F8A went together with F8.
    // The second edit has kept the choice instead of filling in full rights again.
    EXPECT_EQ(storedRight(u"OPRAWKI ŻÓŁTE"_s), u"11010|0|");
    onCommon(u"DELETE FROM USERTABLES"_s);
    editGroup();
    EXPECT_EQ(storedRight(u"OPRAWKI ŻÓŁTE"_s), u"");
}

TEST_F(RightsOfGroups, RowsGoWithADeletedOrCancelledGroup) {
    const QString count = u"SELECT COUNT(*) FROM TBRIGHTS"_s;
    const QStringList before = rowsOf(count);
    beginGroup(u"Kadry"_s);
    // Insert has already written the group's rows, so Cancel has to take them away again.
    RDM->RightsT->Cancel();
    EXPECT_EQ(rowsOf(count), before);

    addGroup(u"Kadry"_s);
    RDM->FdRightsT->Insert();
    RDM->FdRightsT->FieldByName(u"FIELDNAME").SetAsString(u"Nazwa"_s);
    RDM->FdRightsT->Post();
    // With the filter the component shows a single row, yet the deletion has to reach all rows of
    // the group, including the one that now has a row in FDRIGHTS.
    RDM->TbRightsT->SetFilter(u"TABLENAME='BANKI'"_s, {});
    RDM->RightsT->Delete();
    EXPECT_EQ(rowsOf(count), before);
}

TEST_F(RightsOfGroups, ACopyMayDoWhatItsOriginalMay) {
    beginGroup(u"Kadry"_s);
    // Switched off before the Post, so that the group differs from a new one in its own fields
    // too. Its effect on LISTY PŁAC is looked at further down.
    groupField(u"GO_LS").SetAsBoolean(false);
    RDM->RightsT->Post();
    setRight(u"BANKI"_s, {{u"F6"_s, false}, {u"Z"_s, false}});
    setRight(u"FIRMY"_s, {{u"F"_s, 1}, {u"FILTR"_s, u"[X_I]=1"}});
    RDM->FdRightsT->Insert();
    RDM->FdRightsT->FieldByName(u"FIELDNAME").SetAsString(u"Nazwa"_s);
    RDM->FdRightsT->Post();

    // The cursor has to be on the original: SaveRecord keeps that row, and the flag makes the next
    // Insert start from it instead of from an empty one.
    const auto beginCopy = [] {
        RDM->RightsT->Buffer->SaveRecord();
        RDM->RightsT->_FromBufInsert = true;
        RDM->RightsT->Insert();
    };
    // The left join keeps tables without a row in FDRIGHTS; their line ends with an empty
    // FIELDNAME.
    const auto rightsOfGroup = [] {
        return rowsOf(u"SELECT T.TABLENAME, F6+0, F7+0, F8+0, F6A+0, F8A+0, F, FILTR, W+0, Z+0, FIELDNAME "
                      u"FROM TBRIGHTS T LEFT JOIN FDRIGHTS C ON C.X_I_TABLE=T.X_I WHERE X_I_WZOR=%1 "
                      u"ORDER BY T.TABLENAME"_s.arg(groupField(u"X_I").AsString()));
    };
    const QString allRows = u"SELECT (SELECT COUNT(*) FROM TBRIGHTS), (SELECT COUNT(*) FROM FDRIGHTS)"_s;
    const QStringList original = rightsOfGroup(), before = rowsOf(allRows);
    EXPECT_THAT(original, testing::Contains(u"FIRMY|1|1|1|1|1|1|[X_I]=1|0|1|Nazwa"_s));
    // A copy that is given up must leave nothing behind in either table.
    beginCopy();
    RDM->RightsT->Cancel();
    EXPECT_EQ(rowsOf(allRows), before);

    // Now the creator may no longer manage ADRESY, while the original still may.
    onCommon(u"UPDATE TBRIGHTS SET Z=0 WHERE TABLENAME='ADRESY' AND X_I_WZOR=%1"_s.arg(mainUserRights));
    goToGroup(u"Kadry");
    beginCopy();
    groupField(u"NAZWA").SetAsString(u"Płace"_s);
    RDM->RightsT->Post();
    QStringList expected = original;
    // The text reads: five switches, F, FILTR, W, Z, FIELDNAME. Only Z turns from 1 to 0; the
    // rights to the rows of ADRESY are copied as they are.
    expected.replaceInStrings(u"ADRESY|1|1|1|1|1|0||0|1|"_s, u"ADRESY|1|1|1|1|1|0||0|0|"_s);
    EXPECT_EQ(rightsOfGroup(), expected) << "nobody hands on what he may not";
    RADOTable &rows = *RDM->_TbRightsT;
    rows.Requery();
    // The rows of the newest group lie at the end, so the walk goes backwards until another group
    // begins.
    for (rows.Last(); rows[u"X_I_WZOR"].AsString() == groupField(u"X_I").AsString(); rows.Prior())
        ASSERT_TRUE(rows.CheckCRCRecord()) << rows.CRCFieldError.toStdString();

    // Of a group that has gone since, the switches tell.
    RDM->RightsT->Buffer->SaveRecord();
    // With the saved group gone there are no rows to copy. They are made from the fields in the
    // buffer: GO_LS was off, so LISTY PŁAC gets no switch and a filter that no positive X_I
    // passes, while ADRESY gets everything.
    RDM->RightsT->Delete();
    RDM->RightsT->_FromBufInsert = true;
    RDM->RightsT->Insert();
    EXPECT_EQ(storedRight(u"LISTY PŁAC"_s), u"00000|2|[X_I]<0");
    EXPECT_EQ(storedRight(u"ADRESY"_s), u"11111|0|");
    RDM->RightsT->Cancel();

    goToGroup(rights::servers);
    beginCopy();
    // Until it is renamed, the copy bears the name of a protected group. The protection must not
    // hold for it, and the change has to reach the rows at once, before any Post.
    groupField(u"GO_PZ").SetAsBoolean(false); // still under the name of a group that nobody changes
    EXPECT_EQ(storedRight(u"PRZELEWY"_s), u"00000|2|[X_I]<0");
}

TEST_F(RightsOfGroups, BuiltInOnesAreProtected) {
    RADOTable &groups = *RDM->RightsT;
    // The message is cleared first, so that an empty result means a refusal without a word and not
    // a message left from the attempt before. The exception itself is the same silent abort in
    // either case.
    const auto refusal = [](const std::function<void()> &work) {
        mainLastError.clear();
        EXPECT_EQ(failureOf(work), aborted);
        return mainLastError;
    };
    for (const QStringView name : {rights::administrators, rights::servers}) {
        goToGroup(name);
        EXPECT_EQ(refusal([&] { groups.Edit(); }),
                  u"Nie wolno zmieniać właściwości grupy \"%1\""_s.arg(name));
    }
    // The cursor is still on the last group of the loop, so its rows are refused with the same
    // message as the group.
    EXPECT_EQ(refusal([] { RDM->TbRightsT->Edit(); }),
              u"Nie wolno zmieniać właściwości grupy \"Serwery ZUD\"");

    goToGroup(rights::webUsers);
    groups.Edit();
    groupField(u"NAZWA").SetAsString(u"Goście"_s);
    groups.Post();
    // The edit passes but the name doesn't change: Post puts the built-in one back.
    EXPECT_EQ(groupField(u"NAZWA").AsString(), rights::webUsers);
    EXPECT_EQ(refusal([] { RDM->TbRightsT->Insert(); }), u"");
    EXPECT_EQ(refusal([] { RDM->TbRightsT->Delete(); }), u"");
    goToGroup(rights::sqlAdministrators);
    groups.Edit();
    groups.Post();

    const auto builtIn = {rights::administrators, rights::servers, rights::webUsers,
                          rights::sqlAdministrators};
    for (const QStringView name : builtIn) {
        goToGroup(name);
        EXPECT_EQ(refusal([&] { groups.Delete(); }), u"Nie wolno usuwać grupy \"%1\""_s.arg(name));
    }
    // A refused Post leaves the new row in its insertion, so one Insert serves all four names.
    groups.Insert();
    for (const QStringView name : builtIn) {
        groupField(u"NAZWA").SetAsString(name.toString());
        EXPECT_EQ(refusal([&] { groups.Post(); }), u"Grupa praw \"%1\" już istnieje"_s.arg(name));
    }
}

TEST_F(RightsOfGroups, FirmsWithLocalRightsFollowTheCommonGroups) {
    onCommon(u"UPDATE FIRM SET LocalRights=1"_s);
    connectCompany();
    // The firm's table has just the two columns that are compared here.
    onCompany(u"CREATE TABLE RIGHTS (X_I int, NAZWA varchar(30))"_s);
    // The apostrophe has to survive the way into the firm's SQL.
    const int group = addGroup(u"D'Arc"_s);
    EXPECT_THAT(rowsOf(u"SELECT * FROM RIGHTS"_s, false), ElementsAre(u"%1|D'Arc"_s.arg(group)));
    EXPECT_TRUE(mainLastError.startsWith(
        u"W firmach: Żuraw są włączone lokalne prawa dostępu. Należy w tych firmach je ustawić"));
    RDM->RightsT->Delete();
    EXPECT_THAT(rowsOf(u"SELECT * FROM RIGHTS"_s, false), IsEmpty());

    // The group is added in both databases before the exception, so the transaction has to take
    // back the firm's row too.
    EXPECT_NE(failureOf([] {
                  allOrNothing([] {
                      addGroup(u"Goście"_s);
                      throw Exception(u"Pomyłka"_s);
                  });
              }),
              u"");
    EXPECT_THAT(rowsOf(u"SELECT * FROM RIGHTS"_s, false), IsEmpty()) << "it was taken back";
    RDM->RightsT->Cancel();
}

// A transaction of the embedded server holds ten databases at most.
TEST_F(RightsOfGroups, AnyNumberOfFirmsWithLocalRightsFollowsTheCommonGroups) {
    const QString groups = u"SELECT COUNT(*) FROM Kadry_dane_%1.dbo.RIGHTS"_s;
    // Firms 11 to 22 make twelve databases, too many for a single transaction.
    for (int firm = 11; firm < 23; ++firm) {
        onCommon(u"INSERT INTO FIRM (X_I, Nazwa, LocalRights) VALUES (%1, 'Filia', 1)"_s.arg(firm));
        onCommon(u"CREATE DATABASE Kadry_dane_%1"_s.arg(firm));
        onCommon(u"CREATE TABLE Kadry_dane_%1.dbo.RIGHTS (X_I int, NAZWA varchar(30))"_s.arg(firm));
    }
    addGroup(u"Kadry"_s);
    for (int firm = 11; firm < 23; ++firm)
        EXPECT_THAT(rowsOf(groups.arg(firm)), ElementsAre(u"1"_s));
    RDM->RightsT->Delete();
    for (int firm = 11; firm < 23; ++firm)
        EXPECT_THAT(rowsOf(groups.arg(firm)), ElementsAre(u"0"_s));
}

TEST_F(RightsOfGroups, OlderLocalTablesGetTheLaterColumnsWhereTheyLie) {
    onCommon(u"UPDATE FIRM SET LocalRights=1"_s);
    connectCompany();
    RADOTable &groups = *RDM->RightsT;
    // Each table is closed and allowed to be local before its copy is made in the firm.
    for (RADOTable *table : {&groups, &*RDM->TbRightsT, &*RDM->FdRightsT}) {
        table->Close();
        table->NoLocalCreate = false;
        DM->MakeLocalRTable(*table);
    }
    for (const QString &column : {u"ZS_TE"_s, u"GO_RE"_s, u"NA_ZUDParams"_s})
        ASSERT_TRUE(groups.DropField(column, true));
    // DOK is emptied before it is narrowed, since the server refuses to cut off longer data. The
    // other values give the groups different starting points for the columns that were dropped.
    onCompany(
        u"UPDATE RIGHTS SET ZS_OK=0, DOK=NULL UPDATE RIGHTS SET BI_ST=0, ZS_OK=1 WHERE NAZWA='Serwery ZUD' "
        u"ALTER TABLE RIGHTS ALTER COLUMN DOK binary(200) UPDATE TBRIGHTS SET Z=0"_s);
    const QString later = u"SELECT ZS_TE+0, GO_RE+0, NA_ZUDParams+0 FROM RIGHTS ORDER BY X_I"_s;
    const QStringList common = rowsOf(later);

    groups.Open();
    // ZS_TE follows ZS_OK and GO_RE follows BI_ST: the servers with 1 and 0 get 1 and 0, the web
    // users with ZS_OK=0 get 0 and 1. Both groups of administrators get 1 throughout, although
    // their ZS_OK is 0 as well.
    EXPECT_THAT(rowsOf(later, false), ElementsAre(u"1|1|1", u"1|0|1", u"0|1|0", u"1|1|1"));
    EXPECT_EQ(rowsOf(later), common);
    // Z was cleared only in the firm, so the answer comes from the local rows.
    EXPECT_FALSE(RDM->CanManage(u"BANKI"_s));
    goToGroup(rights::webUsers);
    const QByteArray documents = groupField(u"DOK").AsBytes();
    // More ones than the 200 bytes had room for, so the column was widened as well as filled.
    EXPECT_EQ(documents.count('\1'), 991);
    EXPECT_EQ(documents.first(7), QByteArray::fromHex("01010101010001"));
    EXPECT_TRUE(groups.CheckCRCRecord());
}
