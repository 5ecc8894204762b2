/*
 * Checks the ways of finding a row: Locate and goTo move to it, Lookup and MyLocate answer without
 * moving, and bookmarks lead back to it. The tests compare the row reached with the one expected,
 * and make sure that a miss leaves the position alone. Some also follow the messages a window
 * gets, the effect of filters, and reads made by the server for a table that stays closed.
 */
#include "tables/staff.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

using Finding = Staff;

TEST_F(Finding, LocateGoesToTheRowOrStays) {
    // These become rows 5 and 6. Row 6 has no department, which is what the search for a null
    // value must find.
    run(u"INSERT INTO OSOBA (Nazwisko, X_IDzial) VALUES ('KOWAL', 2), ('O''Neil #1', NULL)"_s);
    constexpr TLocateOptions anyCase = {.CaseInsensitive = true}, partial = {.PartialKey = true};
    constexpr int stays = 0;
    const struct {
        QString fields;
        Variant values;
        TLocateOptions options;
        int found;
    } cases[] = {
        {u"X_I"_s, 3, {}, 3},
        {u"X_I"_s, u"3", {}, 3},
        {u"X_I"_s, 99, {}, stays},
        {u"X_I"_s, u"trzy", {}, stays},
        {u"Nazwisko"_s, u"KOWAL", {}, 5},
        {u"Nazwisko"_s, u"Kowal", {}, stays},
        {u"Nazwisko"_s, u"żAK", anyCase, 3},
        {u"Nazwisko"_s, u"Kow", partial, 2},
        {u"Nazwisko"_s, u"kOw", {true, true}, 4},
        {u"Nazwisko"_s, u"O'Neil #1", {}, 6},
        {u"X_IDzial"_s, {}, {}, 6},
        {u"Dzial"_s, u"Płace", {}, 2},
        {u"X_IDzial;Nazwisko"_s, Variant::Array{2, u"kowal"}, {}, 4},
        {u"X_IDzial;Nazwisko"_s, Variant::Array{1, u"kowal"}, {}, stays},
    };
    for (int line = 0; const auto &[fields, values, options, found] : cases) {
        SCOPED_TRACE(testing::Message() << "case " << ++line);
        goTo(1);
        EXPECT_EQ(people.Locate(fields, values, options), found != stays);
        // A miss must leave the table on row 1, where goTo(1) put it, hence the max. The bookmark
        // reads as the row's X_I.
        EXPECT_EQ(people.GetBookmark().toInt(), std::max(found, 1));
    }
}

TEST_F(Finding, OnlyAMoveIsAScroll) {
    people.Open();
    ListWindow window(people);
    EXPECT_TRUE(goTo(1));
    EXPECT_FALSE(goTo(99));
    EXPECT_THAT(window.take(), IsEmpty());
    // The case differs from Żak, so this is a miss: 1039 comes without the 1040 that a move adds.
    // take() empties the list, so the next step is judged alone.
    EXPECT_FALSE(people.Locate(u"Nazwisko"_s, u"ŻAK"));
    EXPECT_THAT(window.take(), ElementsAre(1039));
    EXPECT_TRUE(goTo(2));
    EXPECT_THAT(window.take(), ElementsAre(1039, 1040));
}

TEST_F(Finding, RowsBehindTheFilterArePassedOver) {
    people.Open();
    people.SetFilter(u"[X_I]<>2"_s, {});
    EXPECT_FALSE(goTo(2));
    // Row 2 is the first of department 2 but is filtered out, so the search ends on row 4.
    EXPECT_TRUE(people.Locate(u"X_IDzial"_s, 2));
    EXPECT_EQ(name(), u"kowal"_s);
}

TEST_F(Finding, OthersChangesAreSeenWhenAskedFor) {
    people.Open();
    run(u"INSERT INTO OSOBA (Nazwisko) VALUES ('Lis')"_s);
    people.SetRef(false);
    EXPECT_FALSE(goTo(5));
    EXPECT_TRUE(people.Locate(u"X_I"_s, 5, {}, true));
    run(u"INSERT INTO OSOBA (Nazwisko) VALUES ('Wilk')"_s);
    people.SetRef(false);
    mainAlwaysRefresh = true;
    // The switch does here what the last argument of Locate did above: row 6 is seen, while Lis
    // stays current.
    EXPECT_EQ(people.Lookup(u"X_I"_s, 6, u"Nazwisko"_s), Variant(u"Wilk"));
    EXPECT_EQ(name(), u"Lis"_s);
}

TEST_F(Finding, AServerSideTableAsksTheServer) {
    run(u"INSERT INTO OSOBA (Nazwisko, X_IDzial) VALUES ('O''Neil', 7), ('12', 8)"_s);
    people.CursorLocation = TCursorLocation::Server;
    EXPECT_EQ(people.Lookup(u"X_I"_s, 2, u"Nazwisko"_s), Variant(u"Kowalski"));
    // The number 12 has to match the text '12' in a text column.
    EXPECT_EQ(people.Lookup(u"Nazwisko"_s, 12, u"X_IDzial"_s), Variant(8));
    EXPECT_EQ(people.Lookup(u"Nazwisko;X_IDzial"_s, Variant::Array{u"O'Neil", 7}, u"X_I;X_ISzef"_s),
              Variant(Variant::Array{5, {}}));
    EXPECT_TRUE(people.Lookup(u"Nazwisko"_s, u"' OR ''='", u"X_I"_s).isNull());
    EXPECT_FALSE(people.Active());
}

TEST_F(Finding, MyLocateLooksForARowsTextInsideTheValue) {
    // An empty text lies inside any value, so this row would match "Now" below were it not passed
    // over.
    run(u"INSERT INTO OSOBA (Nazwisko) VALUES ('')"_s);
    goTo(2);
    EXPECT_TRUE(people.MyLocate(u"Nazwisko"_s, u"pan żak i inni"_s));
    EXPECT_FALSE(people.MyLocate(u"Nazwisko"_s, u"Now"_s));
    EXPECT_FALSE(people.MyLocate(u"X_I"_s, u"1"_s));
    // Even the hit on Żak did not move the table from row 2.
    EXPECT_EQ(name(), u"Kowalski"_s);
    EXPECT_TRUE(departments.MyLocate(u"Opis"_s, u"Biuro NA PIĘTRZE"_s));
}

TEST_F(Finding, CountsLeaveOutTheLaterFilters) {
    // This column brings a FROM and a WHERE of its own into the statement, which must not disturb
    // the counts.
    people.AddField(TFieldType::Integer, u"Umow"_s).Origin =
        u"SELECT COUNT(*) FROM UMOWA WHERE X_IOsoba=OSOBA.X_I"_s;
    people.PFilter = u"X_I>1"_s;
    people.RFilter = u"X_I>2"_s;
    people.CFilter = u"X_I>3"_s;
    people.Open();
    // The filters add up: X_I>1 leaves three rows, X_I>2 two and X_I>3 one.
    EXPECT_THAT((std::array{people.P_RecordCount(), people.R_RecordCount(), people.RecordCount()}),
                ElementsAre(3, 2, 1));
}

TEST_F(Finding, APositionSurvivesAReopenAndAGoneOneIsTheFirstRow) {
    EXPECT_TRUE(people.GetBookmark().isEmpty());
    goTo(3);
    const QByteArray position = people.GetBookmark();
    people.ForceReopen();
    people.SetBookmark(position);
    EXPECT_EQ(name(), u"Żak"_s);
    // Nobody has this identifier, so the table goes to its first row instead of staying on Żak.
    people.SetBookmark("99");
    EXPECT_EQ(name(), u"Nowak"_s);
}
