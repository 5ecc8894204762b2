/*
 * Checks the triggers that users define as rows of USERTRIGGERS: SQL text with directives such as
 * doedit, bound to a moment in a table's work. The first tests only take such text apart. The
 * others store triggers with define, open purchases (and shops where a trigger works on them),
 * then edit, post or delete. They compare what the database holds afterwards, through rows, locks
 * and select, with what the open tables show. A trigger is stored before the opening of the table
 * it belongs to, or that table is opened again.
 */
#include "tables/host_window.h"
#include "tables/user_defined/trigger_text.h"
#include "tables/user_definitions.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// These numbers go into the TRIGGER column, so each value has to stay the one that the tables look
// for at that moment. The gaps between them are moments that no test here uses.
enum TriggerMoment {
    beforeEdit = 2,
    afterEdit = 3,
    beforePost = 4,
    afterPost = 5,
    afterDelete = 7,
    postDone = 15,
    fieldChange = 20,
    afterScroll = 30,
};
// Stored by number from 0 on, which makes error 4. A later test picks its error trigger by TYPE=4,
// so a new type may only be added at the end.
enum TriggerType { action, question, information, warning, error };

class UserTriggers : public UserDefinitions {
protected:
    // Stores an active trigger without naming its table. A test that wants it on another table
    // updates TABLENAME afterwards.
    static void define(TriggerMoment moment, TriggerType type, const QString &definition,
                       const QString &message = {}, const QString &condition = {}) {
        UserDefinitions::define(u"USERTRIGGERS"_s, {{u"TRIGGER"_s, moment},
                                                    {u"TYPE"_s, type},
                                                    {u"DEF"_s, definition},
                                                    {u"KOMUNIKAT"_s, message},
                                                    {u"CONDITION"_s, condition},
                                                    {u"ACTIVE"_s, true}});
    }
    static QString rows() { return select(u"SELECT Nazwa, Ilosc FROM ZAKUP ORDER BY X_I"_s); }
    // The true also goes with the statements on USERTRIGGERS, while ZAKUP and SKLEP are read
    // without it. An empty result means that no lock is left.
    static QString locks() { return select(u"SELECT X_TABLENAME FROM LOCKS"_s, true); }
};

} // namespace

TEST(TriggerText, LinesWithGoPartStatements) {
    // A separator is a whole line with go, in any case and with blanks after it; the quoted 'go'
    // inside a statement parts nothing. Blank lines before a statement are dropped, but its own
    // last line break stays.
    EXPECT_THAT(rado::triggerStatements(u"update Logo\r\nset A=1\r\nGO\r\n\r\nselect 2\ngo \nselect 'go'"_s),
                ElementsAre(u"update Logo\r\nset A=1\r\n"_s, u"select 2\n"_s, u"select 'go'"_s));
    EXPECT_THAT(rado::triggerStatements(u"go\r\n\r\ngo"_s), ElementsAre());
}

TEST(TriggerText, DirectivesAreTakenOff) {
    // Each call cuts its directive out of the text, which is why GetOnCancel finds it once and not
    // again. The calls come in another order than the directives, so none may rely on standing
    // first. What remains in the end is the SQL to run.
    QString text = u"OnChange ={KWOTA}{DATA}\r\ndoedit BANKI\r\ndopost KRAJE\r\ndoscroll select 1 docancel"_s;
    EXPECT_TRUE(rado::GetOnScroll(text));
    EXPECT_TRUE(rado::GetOnCancel(text));
    EXPECT_FALSE(rado::GetOnCancel(text));
    EXPECT_EQ(rado::GetOnPost(text), u"KRAJE"_s);
    EXPECT_EQ(rado::GetOnChangeFields(text), u"{KWOTA}{DATA}"_s);
    EXPECT_EQ(rado::GetOnEdit(text), u"BANKI"_s);
    EXPECT_EQ(text.trimmed(), u"select 1"_s);
}

TEST(TriggerText, TellsTheTablesThatItChanges) {
    // The text is only read, not run, so a delete that could never match a row still names its
    // table. Brackets and the parts before the last dot are taken off: <BIN>.dbo.[BANK] gives
    // BANK.
    EXPECT_THAT(rado::changedTables(u"if 1=1 update PRACOWNK set A=1\r\ninsert into [A B](X) select 1 "
                                    u"delete from <BIN>.dbo.[BANK] where 1=0"_s),
                ElementsAre(u"PRACOWNK"_s, u"A B"_s, u"BANK"_s));
}

// Which a database of an older version doesn't know yet.
TEST_F(UserTriggers, RunInTheirOrder) {
    for (const QString &mark : {u"1"_s, u"2"_s})
        define(afterPost, action, u"update SKLEP set Miasto=Miasto+'%1' where X_I=1"_s.arg(mark));
    // The triggers have the keys 1 and 2, so 3-X_I gives them 2 and 1 and the second one runs
    // first.
    run(u"UPDATE USERTRIGGERS SET X_J=3-X_I"_s, true);
    purchases.Open();
    change(purchases, {{u"Ilosc"_s, 3}});
    // Without the column the order falls back to that of the keys, and the open table has to
    // manage that without being reopened.
    run(u"ALTER TABLE USERTRIGGERS DROP COLUMN X_J"_s, true);
    change(purchases, {{u"Ilosc"_s, 4}});
    // The first post appended 2 and 1, the second 1 and 2, hence Łódź with 2112.
    EXPECT_EQ(select(u"SELECT Miasto FROM SKLEP WHERE X_I=1"_s), u"Łódź2112"_s);
}

TEST_F(UserTriggers, RunTheirStatementsAndSetFields) {
    // The assignment changes the row in edit, from 2 to 3, before change puts in its own values.
    // The update names no row and so reaches both shops.
    define(afterEdit, action, u"{Ilosc}:= select {Ilosc}+1\r\ngo\r\nupdate SKLEP set Miasto='Gdynia'"_s);
    define(afterEdit, action, u"{Nazwa}:= select 'x'"_s, {}, u"{Ilosc}<0"_s);
    // This text is not a valid SQL condition. It must not stop the edit or the post.
    define(afterEdit, action, u"{Nazwa}:= select 'x'"_s, {}, u"no condition"_s);
    define(afterPost, action, u"update SKLEP set Nazwa={Nazwa} where X_I=1"_s);
    shops.Open();
    purchases.Open();
    // The apostrophe has to survive being put into the SQL of the afterPost trigger, and the word
    // update inside a value must not be taken for a statement.
    change(purchases, {{u"Nazwa"_s, u"O'Neil update"}});
    EXPECT_EQ(rows(), u"O'Neil update|3"_s);
    EXPECT_EQ(shown(shops, u"Nazwa"), u"O'Neil update,Soczewka"_s) << "the open table was read again";
    EXPECT_EQ(shown(shops, u"Miasto"), u"Gdynia,Gdynia"_s);
}

TEST_F(UserTriggers, AskTheCommonDatabaseWhileNoCompanyIsOpen) {
    define(afterEdit, action, u"{Nazwa}:= select min(X_TABLENAME) from REFS"_s);
    purchases.Open();
    change(purchases, {});
    EXPECT_EQ(rows(), u"Okulary|2"_s);
    // The same trigger is now answered by the common database, where ZAKUP is the first name in
    // REFS. With a company open it left the name as it was.
    mainFirmaIde = 0;
    change(purchases, {});
    EXPECT_EQ(rows(), u"ZAKUP|2"_s);
}

TEST_F(UserTriggers, AnErrorRefusesThePost) {
    // The definition of an error trigger is a condition, and the post is refused when it holds. In
    // the message {#Ilosc} is replaced by the plain value, without SQL quotes.
    define(beforePost, error, u"{Ilosc}>5"_s, u"Za dużo: {#Ilosc} x {#Nazwa}"_s);
    // With docancel the refusal also gives up the edit: the row goes back, the lock is released
    // and the transaction ends. Without it the table stays in edit and keeps its lock, so that the
    // user can correct the value.
    define(beforePost, error, u"docancel {Ilosc}<0"_s, u"Za mało"_s);
    purchases._AutoTransact = true;
    ListWindow window(purchases); // transactions belong to edits in windows
    purchases.Open();
    purchases.Edit();
    assign(purchases, {{u"Ilosc"_s, 6}, {u"Nazwa"_s, u"select d'Or"}});
    EXPECT_EQ(errorOf([&] { purchases.Post(); }), u"Za dużo: 6 x select d'Or"_s);
    EXPECT_EQ(purchases.State(), TDataSetState::Edit);
    EXPECT_EQ(locks(), u"ZAKUP"_s);

    // -1 passes the first trigger, since it is not above 5, so the second one decides.
    assign(purchases, {{u"Ilosc"_s, -1}});
    EXPECT_EQ(errorOf([&] { purchases.Post(); }), u"Za mało"_s);
    EXPECT_EQ(purchases.State(), TDataSetState::Browse);
    EXPECT_EQ(locks(), QString());
    EXPECT_FALSE(company.InTransaction());
    EXPECT_EQ(rows(), u"Okulary|2"_s);
}

TEST_F(UserTriggers, AskAndTell) {
    define(beforePost, question, u"{Nazwa}:= select 'tak'"_s, u"Zmienić"_s);
    define(beforePost, information, u"{Ilosc}>0"_s, u"Jest {#Ilosc}"_s);
    purchases.Open();
    HostWindow host;
    // The first answer refuses and the second agrees. A refusal skips the assignment and the
    // information after it, but the post itself goes through, so 4 is stored.
    host.answers = {7, 6};
    change(purchases, {{u"Ilosc"_s, 4}});
    EXPECT_EQ(rows(), u"Okulary|4"_s);
    EXPECT_EQ(mainInfo.Msg, QString()) << "a refusal ends the triggers of the moment";
    change(purchases, {{u"Ilosc"_s, 5}});
    EXPECT_EQ(rows(), u"tak|5"_s);
    EXPECT_EQ(mainInfo.Msg, u"Jest 5"_s);
    EXPECT_THAT(host.questions, ElementsAre(u"Zmienić?"_s, u"Zmienić?"_s));
}

TEST_F(UserTriggers, ReactToTheFieldsThatTheyName) {
    define(fieldChange, action, u"onchange={ILOSC}\r\n{Nazwa}:= select {Nazwa}+'i'"_s);
    define(fieldChange, action, u"{Nazwa}:= select {Nazwa}+'*'"_s);
    purchases.Open();
    purchases.Edit();
    // Ilosc sets off both triggers, as ILOSC matches in any case and the second names no field:
    // Okularyi*. Cena sets off only the second, which adds the other asterisk.
    purchases.DoUserTriggers(fieldChange, u"Ilosc"_s);
    purchases.DoUserTriggers(fieldChange, u"Cena"_s);
    EXPECT_EQ(purchases.FieldByName(u"Nazwa").AsString(), u"Okularyi**"_s);
}

TEST_F(UserTriggers, OtherMomentsAskTheServerNothing) {
    define(afterScroll, action, u"select {X_I}"_s);
    run(u"INSERT INTO ZAKUP (Nazwa) VALUES ('Futerał')"_s);
    purchases.Open();
    purchases.Edit();
    // Opening and editing may read the triggers; only what follows is counted. It includes Next,
    // for which an afterScroll trigger does exist.
    statements.clear();
    purchases.DoUserTriggers(fieldChange, u"Ilosc"_s);
    purchases.Cancel();
    purchases.Next();
    EXPECT_TRUE(statements.filter(u"USERTRIGGERS"_s).isEmpty());

    ListWindow window(purchases);
    purchases.First();
    EXPECT_THAT(window.take(), testing::Contains(1146));
    // The text is kept with {X_I} not yet filled in.
    EXPECT_EQ(purchases.TrgAfterScrollStr, u"select {X_I}"_s);
}

TEST_F(UserTriggers, EditAndPostOtherTablesAndEndWhereTheyMeetThemselves) {
    // The three parts put the shops in edit, copy the name of the purchase into their town and
    // post them, all after the purchase itself is done.
    define(postDone, action,
           u"doedit SKLEPY\r\nselect 1\r\ngo\r\n{SKLEPY.Miasto}:= select {Nazwa}\r\ngo\r\n"
           u"dopost SKLEPY\r\nselect 1"_s);
    // This trigger and the next name the very table that sets them off. Edit and post would call
    // themselves without end if the second entry were not cut short.
    define(beforeEdit, action, u"doedit ZAKUPY\r\nselect 1"_s);
    define(beforePost, action, u"dopost ZAKUPY\r\nselect 1"_s);
    shops.Open();
    purchases.Open();
    change(purchases, {{u"Nazwa"_s, u"Lupa"}});
    EXPECT_EQ(rows(), u"Lupa|2"_s);
    EXPECT_EQ(shops.FieldByName(u"Miasto").AsString(), u"Lupa"_s);
    EXPECT_EQ(shops.State(), TDataSetState::Browse);
    EXPECT_EQ(locks(), QString());
}

TEST_F(UserTriggers, OnlyAnErrorTriggerRefuses) {
    define(beforePost, action, u"doedit SKLEPY\r\nselect 1"_s);
    define(beforePost, action, u"dopost SKLEPY\r\nselect 1"_s);
    purchases.Open();
    change(purchases, {{u"Ilosc"_s, 3}}); // the shops are closed
    shops.Open();
    // Now the shops are open but their row is locked by somebody else, so doedit fails. As with
    // the closed table, a trigger of type action must not hold up the purchase.
    lockByOther(u"SKLEP"_s, 1);
    change(purchases, {{u"Ilosc"_s, 4}});
    EXPECT_EQ(rows(), u"Okulary|4"_s);

    run(u"DELETE FROM LOCKS"_s, true);
    define(beforePost, error, u"1=1"_s, u"Sklep zamknięty"_s);
    // Moves the only trigger of type 4 to the shops. Their refusal, met through dopost, then has
    // to come out of the post of the purchase.
    run(u"UPDATE USERTRIGGERS SET TABLENAME='SKLEPY' WHERE TYPE=4"_s, true);
    shops.Close();
    shops.Open();
    EXPECT_EQ(errorOf([&] { change(purchases, {{u"Ilosc"_s, 5}}); }), u"Sklep zamknięty"_s);
}

TEST_F(UserTriggers, KnowANewRowFromAChangedOne) {
    // <INS> holds only for a row that was inserted, so the change to Lupa adds nothing. For the
    // new row {$Nazwa} is empty and only the plus sign is added.
    define(afterPost, action, u"update SKLEP set Miasto=Miasto+{$Nazwa}+'+' where X_I=1 and <INS>"_s);
    purchases.AfterPost = [this](TDataSet &) {
        // The nested change posts the row again while the first post is still under way. With
        // events on, it would call this handler again and again.
        purchases.SetDisableEvents(true);
        change(purchases, {{u"Ilosc"_s, 1}});
        purchases.SetDisableEvents(false);
    };
    purchases.Open();
    change(purchases, {{u"Nazwa"_s, u"Lupa"}});
    insert(purchases, {{u"Nazwa"_s, u"Futerał"}});
    EXPECT_EQ(select(u"SELECT Miasto FROM SKLEP WHERE X_I=1"_s), u"Łódź+"_s);
}

TEST_F(UserTriggers, WhatOneRefusesAfterwardsIsTakenBack) {
    for (const TriggerMoment moment : {afterPost, postDone}) {
        SCOPED_TRACE(moment);
        define(moment, error, u"{Ilosc}>5"_s, u"Za dużo"_s);
        purchases.Close();
        purchases.Open();
        // Both moments come after the row was written, so the refusal must undo it in the
        // database, in the open table and in LOCKS. For an insert the new row has to disappear.
        EXPECT_EQ(errorOf([&] { change(purchases, {{u"Ilosc"_s, 6}}); }), u"Za dużo"_s);
        EXPECT_EQ(rows(), u"Okulary|2"_s);
        EXPECT_EQ(purchases[u"Ilosc"].AsInteger(), 2);
        EXPECT_EQ(locks(), QString());
        EXPECT_EQ(errorOf([&] { insert(purchases, {{u"Ilosc"_s, 7}}); }), u"Za dużo"_s);
        EXPECT_EQ(rows(), u"Okulary|2"_s);
        // Otherwise the afterPost trigger would refuse in the second round before postDone had its
        // turn.
        run(u"DELETE FROM USERTRIGGERS"_s, true);
    }
}

TEST_F(UserTriggers, AfterADeleteTheyAreAboutTheDeletedRow) {
    run(u"INSERT INTO ZAKUP (Nazwa, Ilosc) VALUES ('Lupa', 1)"_s);
    define(afterDelete, action, u"update SKLEP set Nazwa={Nazwa} where X_I=1"_s);
    define(afterDelete, error, u"{Ilosc}=1"_s, u"{#Nazwa} zostaje"_s);
    purchases.Open();
    // The table stands on Lupa once Okulary is gone, yet {Nazwa} must still give Okulary.
    purchases.Delete();
    EXPECT_EQ(select(u"SELECT Nazwa FROM SKLEP WHERE X_I=1"_s), u"Okulary"_s);
    // Lupa has the quantity 1, so the second trigger refuses. The row comes back, and the table
    // stands on it again.
    EXPECT_EQ(errorOf([&] { purchases.Delete(); }), u"Lupa zostaje"_s);
    EXPECT_EQ(rows(), u"Lupa|1"_s);
    EXPECT_EQ(purchases[u"Nazwa"].AsString(), u"Lupa"_s);
}
