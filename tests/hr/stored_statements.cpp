/*
 * Checks stored statements with their actions and rights, and the words in angle brackets that
 * PodstawZmienneSpecjalne replaces by values of the session or conditions of a table. A new action
 * or right belongs to the statement that is current when it is added, so the order of the add
 * calls matters. The later tests put a condition into PDM->PracownikT->RFilter and then either
 * compare the expanded text or run it and look at who comes back.
 */
#include "hr/general_module.h"
#include "hr/statements/special_variables.h"
#include "main/data.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using namespace MainVar;
using testing::ElementsAre;

namespace {

class StoredStatementsTest : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        GDM->tblZestawienia->Reopen();
    }
};

} // namespace

TEST_F(StoredStatementsTest, ANameBecomesTheTitleUnlessThereIsOne) {
    // TYTUL is taken from NAZWA only while it is empty, so the later change to "Chorobowe" leaves
    // "Urlopy" in it. A RODZAJ without a text of its own, here 5, is shown as a marker instead of
    // failing.
    add(*GDM->tblZestawienia, {{u"NAZWA", u"Urlopy"}, {u"RODZAJ", 2}});
    EXPECT_EQ(GDM->tblZestawienia[u"TYTUL"].AsString(), u"Urlopy");
    EXPECT_EQ(GDM->tblZestawienia[u"RODZAJ"].DisplayText(), u"Wszędzie");
    change(*GDM->tblZestawienia, {{u"NAZWA", u"Chorobowe"}, {u"RODZAJ", 5}});
    EXPECT_EQ(GDM->tblZestawienia[u"TYTUL"].AsString(), u"Urlopy");
    EXPECT_EQ(GDM->tblZestawienia[u"RODZAJ"].DisplayText(), u"<błędna wartość>");
}

TEST_F(StoredStatementsTest, AStatementGoesWithItsOwnActions) {
    add(*GDM->tblZestawienia, {{u"NAZWA", u"A"}});
    add(*GDM->tblActZest, {{u"NAZWA", u"a"}});
    add(*GDM->tblZestawienia, {{u"NAZWA", u"B"}});
    add(*GDM->tblActZest, {{u"NAZWA", u"b1"}});
    add(*GDM->tblActZest, {{u"NAZWA", u"b2"}});
    add(*GDM->tblRightsZest, {{u"X_I_GRUPY", 1}});
    EXPECT_EQ(GDM->tblRightsZest[u"RODZAJ"].AsInteger(), 1);

    // The filter hides b2 while B is being deleted. Of a, b1 and b2 only a may remain, so the
    // deletion has to reach rows that the open table doesn't show.
    GDM->tblActZest->SetFilter(u"[NAZWA]='b1'"_s); // a host's
    GDM->tblActZest->SetFiltered(true);
    GDM->tblZestawienia->Delete();
    const auto actions = ParseSQL(u"SELECT NAZWA FROM ACTZEST"_s, true, 60);
    EXPECT_EQ(actions->RecordCount(), 1);
    EXPECT_EQ((*actions)[u"NAZWA"].AsString(), u"a");
}

TEST_F(StoredStatementsTest, AFirmWithOwnDefinitionsHasItsOwnStatements) {
    add(*GDM->tblZestawienia, {{u"NAZWA", u"Wspólne"}});
    ExecQuery(u"UPDATE FIRM SET [LocalDef]=1"_s, true, 60);
    // The flag was written past the open table, so FirmT must read it again before the firm is
    // connected.
    DM->FirmT->Requery();
    ASSERT_TRUE(RApi::ConnectDaneX(1)) << mainLastError.toStdString();
    add(*GDM->tblZestawienia, {{u"NAZWA", u"Własne"}});
    add(*GDM->tblActZest, {{u"NAZWA", u"a"}});
    // The statement added before the switch is still found and has number 1, which is why the
    // action of the second one points to 2.
    EXPECT_THAT(stored(u"SELECT NAZWA FROM ZESTAWIENIASQL ORDER BY X_I"_s),
                ElementsAre(u"Wspólne"_s, u"Własne"_s));
    EXPECT_THAT(stored(u"SELECT X_I_ZEST FROM ACTZEST"_s), ElementsAre(u"2"_s));
}

TEST_F(StoredStatementsTest, VariablesOfTheSessionGetTheirValues) {
    const int anna = hire();
    const QString employment = PDM->ZatrT[u"X_I"].AsString();
    const QScopedValueRollback user(mainUserIde, 7), group(mainUserRights, 3), mask(mainUserMask, 64);
    const QScopedValueRollback web(_FreeWWWUser, true);
    // The value itself holds an apostrophe, a variable and %%. The apostrophe must come out
    // doubled, while the other two stay, since inserted text is not expanded again.
    const QScopedValueRollback name(mainUserName, u"O'Hara <USERNAME> %%"_s);
    const QScopedValueRollback date(mainCurDate, day(2024, 3, 9));
    const std::pair<QString, QString> cases[] = {
        {u"<USERIDE>,<USERGROUPIDE>,<USERMASK>,<FIRMIDE>,<FPRACIDE>"_s, u"7,3,64,1,0"_s},
        {u"N=<\"><USERNAME><\">"_s, u"N='O''Hara <USERNAME> %%'"_s},
        {u"select * from <USERTEMPTABLE>"_s, u"select * from dbo.USR_TEMP_TABLE_7"_s},
        {u"'<CURDATE>'"_s, u"'03.09.2024'"_s},
        {u"<PRACIDE>/<ZATRIDE>/<API>"_s, u"%1/%2/2"_s.arg(QString::number(anna), employment)},
        {u"<BIN>.USERS <DB>"_s, u"%1_bin.dbo.USERS %1"_s.arg(mainSQLDatabase)},
        // Another letter case counts only while the exact one follows.
        {u"<userIde> <USERIDE> <userIde>"_s, u"7 7 <userIde>"_s},
        {u"like 'a%%%%' <X>"_s, u"like 'a%' <X>"_s},
        {u"<Imie.ENCRYPTED>"_s, u"Imie"_s},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(PodstawZmienneSpecjalne(text), expected);

    // Without a current employee the number becomes 0 rather than an empty text, which keeps a
    // comparison with it valid SQL.
    PDM->PracownikT->Close();
    EXPECT_EQ(PodstawZmienneSpecjalne(u"<PRACIDE>"_s), u"0");
}

TEST_F(StoredStatementsTest, VariablesOfATableTellHowToReadIt) {
    const QScopedValueRollback rights(PDM->PracownikT->RFilter, u"[X_IDzial]=2 or [X_I]=3"_s);
    // The prefix of the columns is the table's own name, the alias after the slash, or nothing
    // after a bare slash. Each condition gets its own brackets, as the "or" in the rights would
    // otherwise let rows past the other two.
    const std::pair<QString, QString> cases[] = {
        {u"<PRACOWNICY.FILTER>"_s, u"(PRACOWNK.[X_I]>0) and (PRACOWNK.[Skasowany]=0) and "
                                   u"(PRACOWNK.[X_IDzial]=2 or PRACOWNK.[X_I]=3)"_s},
        {u"a<5 and <pracownicy/p.FILTER>"_s,
         u"a<5 and (p.[X_I]>0) and (p.[Skasowany]=0) and (p.[X_IDzial]=2 or p.[X_I]=3)"_s},
        {u"<PRACOWNICY/.FILTER>"_s, u"([X_I]>0) and ([Skasowany]=0) and ([X_IDzial]=2 or [X_I]=3)"_s},
        {u"<ADRESY/a.FILTER> <GMINY.FILTER>"_s, u"(a.[X_IPracownik]>0) (1=1)"_s}, // no X_I; no key at all
        {u"<ADRESY.TABLENAME> <ADRESY.MASTERTABLE> <PRACOWNICY.MASTERTABLE>"_s, u"ADRES PRACOWNK "_s},
        {u"<ADRESY.DETAILFIELD> <ADRESY/a.DETAILFIELD> <ADRESY/.DETAILFIELD> <PRACOWNICY.DETAILFIELD>"_s,
         u"ADRES.X_IPracownik a.X_IPracownik X_IPracownik "_s},
        {u"<NIE MA.FILTER> <NIE MA.TABLENAME>"_s, u"<NIE MA.FILTER> <NIE MA.TABLENAME>"_s},
    };
    for (const auto &[text, expected] : cases)
        EXPECT_EQ(PodstawZmienneSpecjalne(text), expected);

    // A register that nobody has opened yet.
    PDM->PracownikT->Close();
    // With PFilter emptied and the table closed, the same text as in the first case shows that the
    // answer doesn't hang on an earlier opening.
    PDM->PracownikT->PFilter.clear();
    EXPECT_EQ(PodstawZmienneSpecjalne(cases[0].first), cases[0].second);
}

// Else people would see who is hidden from them.
TEST_F(StoredStatementsTest, RightsHoldHoweverTheyAreWritten) {
    for (const QString &name : {u"Nowak"_s, u"Wilk"_s, u"Żak"_s})
        hire(name);
    // The last condition has brackets inside a literal, '[x]', which must not be taken for a
    // column.
    for (const QString &condition :
         {u"[Nazwisko] not like '[A-TŻ]%'"_s, u"Nazwisko='Wilk'"_s, u"PRACOWNK.[Nazwisko]='Wilk'"_s,
          u"[Nazwisko] in ('Wilk','[x]') and not([Nazwisko] is null)"_s}) {
        const QScopedValueRollback rights(PDM->PracownikT->RFilter, condition);
        // The second PRACOWNK, q, is Wilk in every joined row. A column left without a prefix
        // would be ambiguous, and one tied to q would let all three people through.
        EXPECT_THAT(stored(PodstawZmienneSpecjalne(
                        u"SELECT p.Nazwisko FROM PRACOWNK p JOIN PRACOWNK q ON q.Nazwisko='Wilk' "
                        u"WHERE <PRACOWNICY/p.FILTER>"_s)),
                    ElementsAre(u"Wilk"_s))
            << condition.toStdString();
    }
}

// Such a condition names columns of other tables too.
TEST_F(StoredStatementsTest, RightsThatAskOtherTablesHoldInAStatementWithSeveral) {
    hire(u"Nowak");
    hire(u"Wilk");
    // The outer statement knows the table only as p, so PRACOWNK.[X_I] can't be pasted as it
    // stands, while the inner alias A has to keep its meaning.
    const QScopedValueRollback rights(
        PDM->PracownikT->RFilter,
        u"(select A.[Nazwisko] from PRACOWNK A where A.[X_I]=PRACOWNK.[X_I])='Wilk'"_s);
    EXPECT_THAT(stored(PodstawZmienneSpecjalne(
                    u"SELECT p.Nazwisko FROM PRACOWNK p JOIN HISTORIA z ON z.X_IPracownik=p.X_I "
                    u"WHERE <PRACOWNICY/p.FILTER>"_s)),
                ElementsAre(u"Wilk"_s));
}
