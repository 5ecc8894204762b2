/*
 * Checks the history of replaced values that a table keeps in FIELDHIST and the log of changes in
 * USERLOG. Fields are registered by group in BeforeOpen, so that handler must run before an edit.
 * When a field changes, the old values of its group are written with the dates they were valid.
 * The tests edit one employee and read both tables back as text, so a single expectation covers
 * values, dates and order.
 */
#include "tables/description/create_sql.h"
#include "tables/editing.h"
#include "tables/host_window.h"
#include "tables/rado_history.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

// Rodzaj stores a position in its codes, counted from 0, so 1 is shown as godzinowa. The last four
// columns differ in what keeps their value out of the log: type, encryption, tag or name.
constexpr tables::Table employees = {
    .name = u"PRAC",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwisko", .required = true},
                {.name = u"Miasto"},
                {.name = u"Stawka", .type = Type::currency},
                {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"miesięczna", u"godzinowa"}},
                {.name = u"X_IDzial", .type = Type::integer},
                {.name = u"Uwagi", .type = Type::memo},
                {.name = u"Pesel", .encrypted = true},
                {.name = u"Haslo", .tag = 32},
                {.name = u"Password"}},
};

class History : public ScratchCompany {
protected:
    RADOTable &table = create(u"PracT"_s, employees);

    History() {
        run(tables::createWithRows(*tables::findTable(u"FIELDHIST")));
        // X_IDzial stays null, so a later test can give it its first value. The 5 in X_F7 comes
        // out in the log as the row's owner.
        run(u"INSERT INTO PRAC (Nazwisko, Miasto, Stawka, Rodzaj, X_F7) VALUES ('O''Hara', 'Łódź', 30.5, 1, 5)"_s);
        mainCurDate = encodeDate(2024, 1, 31);
        table._OutTableName = u"PRACOWNICY"_s;
        table.DoHistory = table.InAction = table.SilentHistory = true;
        table.BeforeOpen = [this](TDataSet &) {
            for (const QString &group : {u"Osoba"_s, u"Płaca"_s, u"Dział"_s})
                table.AddFieldGroup(group);
            // The number is the group, in the order the groups were added: 1 is Osoba, 2 Płaca, 3
            // Dział. Uwagi goes into group 0, and its change writes no rows.
            table.AddHistoryField(u"Nazwisko"_s, 1);
            table.AddHistoryField(u"Miasto"_s, 1);
            table.AddHistoryField(u"Stawka"_s, 2);
            table.AddHistoryField(u"Rodzaj"_s, 2);
            table.AddHistoryField(u"X_IDzial"_s, 3);
            table.AddHistoryField(u"Uwagi"_s, 0, 1);
        };
        // The handler runs here and again in Open, yet an edit must not write its rows twice.
        table._DoBeforeOpen(); // as another table does that looks into it
        table.Open();
    }

    static QString rows(const QString &field = u"%"_s) {
        return select(
            u"SELECT X_FieldName, [Value], convert(varchar(8), Od, 112), convert(varchar(8), [Do], 112)"
            u" FROM FIELDHIST WHERE X_FieldName LIKE '%1' ORDER BY X_I"_s.arg(field));
    }
    static QString log() {
        return select(u"SELECT X_IUSER, X_IFIRMA, TITLE, [VALUE] FROM USERLOG ORDER BY X_I"_s, true);
    }
};

} // namespace

TEST_F(History, AnEditThatEndsWithTheTablesClosingLeavesNoRows) {
    table.Edit();
    table.Close();
    EXPECT_EQ(rows(), u""_s);
}

TEST_F(History, AnEditLeavesOneDatedRowForEachColumnOfTheChangedGroup) {
    change(table, {{u"Stawka"_s, 32}});
    // The old 30,5 is written, not the new 32. Rodzaj did not change but shares group 2, and the
    // start is NULL because no earlier row exists.
    EXPECT_EQ(rows(), u"Stawka|30,5|NULL|20240131; Rodzaj|godzinowa|NULL|20240131"_s);
    EXPECT_EQ(select(u"SELECT DISTINCT X_TableName, X_IRec, X_Group, X_Trans FROM FIELDHIST"_s),
              u"PRAC|1|2|2"_s);
    EXPECT_EQ(HistChangedGroups, u"\"Płaca\""_s);
    EXPECT_EQ(HistRec.FName, u"Stawka"_s);

    const QString before = rows();
    change(table, {{u"Uwagi"_s, u"bez historii"}});
    change(table, {{u"X_IDzial"_s, 4}}); // a reference given for the first time
    table.Edit();
    assign(table, {{u"Stawka"_s, 40}});
    table.Cancel();
    EXPECT_EQ(rows(), before);
}

TEST_F(History, DatesAreChained) {
    for (const auto &[day, rate] : {std::pair(0, 31), {29, 32}, {60, 33}, {60, 34}}) {
        mainCurDate = encodeDate(2024, 1, 31) + day;
        change(table, {{u"Stawka"_s, rate}});
    }
    // A value starts the day after the one before it ended: 30,5 ends on 31 January, so 31 starts
    // on 1 February. The fourth edit falls on the same day as the third, so a start on 1 April
    // would come after the end, and 31 March is taken instead.
    EXPECT_EQ(
        rows(u"Stawka"_s),
        u"Stawka|30,5|NULL|20240131; Stawka|31|20240201|20240229; Stawka|32|20240301|20240331; Stawka|33|20240331|20240331"_s);
}

TEST_F(History, AGivenDateEndsOnlyTheValuesThatChanged) {
    change(table, {{u"Stawka"_s, 32}});
    table.InAction = table.SilentHistory = false;
    run(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s, true); // the edit begins with a requery
    table.DllHistDate = encodeDate(2024, 6, 30);
    change(table, {{u"Miasto"_s, u"Opole"}});
    // With a given date the start is day zero of a TDateTime, 30 December 1899, instead of NULL.
    EXPECT_EQ(rows(u"Miasto"_s), u"Miasto|Łódź|18991230|20240630"_s);
    EXPECT_EQ(rows(u"Stawka"_s), u"Stawka|30,5|NULL|20240131"_s);
    // The given date serves one edit and is then cleared.
    EXPECT_EQ(table.DllHistDate, 0);
}

TEST_F(History, TheHostDecidesWhetherItIsKept) {
    table.SilentHistory = false;
    HostWindow host;
    host.answers = {0, 1};
    change(table, {{u"Miasto"_s, u"Opole"}});
    EXPECT_EQ(rows(), u""_s);
    change(table, {{u"Miasto"_s, u"Toruń"}, {u"Rodzaj"_s, 0}});
    EXPECT_EQ(HistChangedGroups, u"\"Osoba\", \"Płaca\""_s);
    // The first answer, 0, kept no history, but Opole was stored all the same, so it is the old
    // value now.
    EXPECT_EQ(rows(u"Miasto"_s), u"Miasto|Opole|NULL|20240131"_s);
}

TEST_F(History, EarlierRowsSurviveAnEditThatWroteNoneAndAPostThatFailed) {
    change(table, {{u"Stawka"_s, 32}});
    const QString genuine = rows();
    for (const bool post : {true, false}) {
        // This edit begins with InAction off and ends with it on, so it has written no rows of its
        // own. Those of the earlier edit must not be taken for them, whether it is posted or
        // cancelled.
        table.InAction = false;
        table.Edit();
        table.InAction = true;
        assign(table, {{u"Stawka"_s, 30.5}});
        post ? table.Post() : table.Cancel();
        EXPECT_EQ(rows(), genuine);
    }

    const auto failToPost = [&] {
        EXPECT_EQ(errorOf([&] { change(table, {{u"Nazwisko"_s, nullptr}}); }), silentAbort);
    };
    failToPost();
    table.Cancel();
    EXPECT_EQ(rows(), genuine);

    failToPost();
    // Nazwisko is back at its old value, so group 1 adds nothing, and group 2 adds one pair
    // despite the two attempts to post.
    change(table, {{u"Nazwisko"_s, u"O'Hara"}, {u"Stawka"_s, 50}});
    EXPECT_EQ(select(u"SELECT X_FieldName FROM FIELDHIST ORDER BY X_I"_s),
              u"Stawka; Rodzaj; Stawka; Rodzaj"_s);
}

TEST_F(History, ACancelTakesBackWhatTheHostsWindowWrote) {
    table.Edit();
    // Places follow the AddHistoryField calls from 0: 1 is Miasto and 3 is Rodzaj. Cancel stores
    // the values marked as changed, turning the text miesięczna back into its code 0.
    for (const auto &[place, text] : {std::pair(1, u"Opole"), {3, u"miesięczna"}}) {
        table.HistoryFields[size_t(place)].Value = QString::fromUtf16(text);
        table.HistoryFields[size_t(place)].Changed = true;
    }
    table.Cancel();
    EXPECT_EQ(select(u"SELECT Miasto, Rodzaj FROM PRAC"_s), u"Opole|0"_s);
    EXPECT_EQ(table.FieldByName(u"Miasto").AsString(), u"Opole"_s);
}

TEST_F(History, TheLogNamesEveryChangeMadeInAWindow) {
    run(u"INSERT INTO USERS (X_I, Nazwa) VALUES (5, 'EWA')"_s, true);
    mainUserDBLog = true;
    change(table, {{u"Miasto"_s, u"Opole"}});
    EXPECT_EQ(log(), u""_s);

    // The change made before this window existed was not logged; the three after it are.
    ListWindow window(table);
    change(table, {{u"Miasto"_s, u"Toruń"}});
    table.Delete();
    insert(table, {{u"Nazwisko"_s, u"Nowak"}});
    const QString lines = u"Table%PRACOWNICY\r\nFirmaIde%1\r\nIde%"_s,
                  ofEwa = lines + u"1\r\nRec.owner%EWA (5)\r\n"_s;
    EXPECT_EQ(log(), u"3|1|F6|"_s + ofEwa + u"; 3|1|F8|"_s + ofEwa + u"; 3|1|F7|"_s + lines +
                         u"2\r\nRec.owner% (3)\r\n"_s);

    run(u"DROP TABLE USERLOG"_s, true);
    // With the log table gone the change must still go through; an exception here would fail the
    // test.
    change(table, {{u"Miasto"_s, u"Opole"}});
}

TEST_F(History, TheLogHoldsThePostedRowsValuesButNoSecrets) {
    run(u"INSERT INTO PRAC (Nazwisko, Miasto) VALUES ('Inna', 'Łódź')"_s);
    table.Close();
    table.Name = u"VersionT"_s; // always logged in full
    table.PFilter = u"[Miasto]='Łódź'"_s;
    table.Open();
    run(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s, true);
    // The counter goes up again in the middle of the post. Once Miasto is Opole, PFilter hides the
    // row and Inna becomes current, yet the log has to hold O'Hara's values.
    table.BeforePost = [](TDataSet &) { run(u"UPDATE REFS SET X_LASTREF=X_LASTREF+1"_s, true); };
    const Variant secret = u"tajne";
    change(table, {{u"Miasto"_s, u"Opole"},
                   {u"Uwagi"_s, secret},
                   {u"Pesel"_s, secret},
                   {u"Haslo"_s, secret},
                   {u"Password"_s, secret}});
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Inna"_s); // the posted row has left
    EXPECT_TRUE(log().contains(
        u"Ide%1\r\nRec.owner% (5)\r\nData_X_I%1\r\nData_Nazwisko%O'Hara\r\nData_Miasto%Opole\r\n"))
        << qPrintable(log());
    EXPECT_FALSE(log().contains(u"tajne"));
}
