/*
 * Tests fields that users add to a table by rows in USERFIELDS. Definitions are written first and
 * take effect when the table is next opened: columns are added where needed, and lookup and
 * computed fields appear beside them. Other tests follow how such fields get their values, from
 * defaults, formulas or statements, at set moments of an edit. Two helpers, for defaults and for
 * conversions between types, are tested on their own. Broken definitions must never keep the table
 * from opening.
 */
#include "tables/user_defined/user_fields.h"

#include "support/zloty.h"
#include "tables/rado_buffer.h"
#include "tables/user_defined/converted_value.h"
#include "tables/user_definitions.h"

#include <QScopedValueRollback>

using namespace MainVar;
using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

class UserFields : public UserDefinitions {
protected:
    // The position of each name is the number stored in FIELDTYPE, so the order must stay as it
    // is.
    enum Code : int { text, integer, smallInteger, currency, real, date, time, dateTime, boolean };
    static void define(const QString &name, Code type, SqlParameters more = {}) {
        // The three common columns go in front of those the test gives; the base class adds the
        // table's name.
        more.insert(more.begin(), {{u"FIELDNAME"_s, name}, {u"FIELDTYPE"_s, type}, {u"SIZE"_s, 20}});
        UserDefinitions::define(u"USERFIELDS"_s, more);
    }
    QString value(QStringView name) { return purchases.FieldByName(name).AsString(); }
};

} // namespace

TEST_F(UserFields, ReferencesOfAFormulaBecomeNumbers) {
    const auto numberOf = [](const QString &name) {
        // The position in the list is the field's number: ILOSC gives 2 and CENA 4. An unknown
        // name gives -1, which the formula shows as empty brackets.
        return int(QStringList{u"X_I"_s, u"X"_s, u"ILOSC"_s, u"Y"_s, u"CENA"_s}.indexOf(name));
    };
    EXPECT_EQ(rado::withFieldNumbers(u"{ILOSC}*{CENA}"_s, numberOf), u"[2]*[4]"_s);
    EXPECT_EQ(rado::withFieldNumbers(u"([CENA]+{BRAK})/2"_s, numberOf), u"([4]+[])/2"_s);
}

TEST_F(UserFields, DefaultsAreReadByTheFieldsType) {
    const struct {
        TFieldType type;
        QString text;
        // The text {Date} stays as it is in a text field and means the present day in a date
        // field. Truth is given in words, so "1" is false. Numbers have a decimal comma, and 6:00
        // is a quarter of a day, 0.25.
        Variant value;
    } cases[] = {
        {TFieldType::String, u"{Date}"_s, u"{Date}"},
        {TFieldType::Integer, u"12"_s, 12},
        {TFieldType::Boolean, u"tak"_s, true},
        {TFieldType::Boolean, u"Yes"_s, true},
        {TFieldType::Boolean, u"1"_s, false},
        {TFieldType::Currency, u"2,5"_s, zl(2.5)},
        {TFieldType::Date, u"29.02.2024"_s, Variant::dateTime(encodeDate(2024, 2, 29))},
        {TFieldType::Time, u"6:00"_s, Variant::dateTime(0.25)},
    };
    for (const auto &[type, text, value] : cases)
        EXPECT_EQ(rado::defaultUserValue(type, text), value) << text.toStdString();
    EXPECT_THROW(rado::defaultUserValue(TFieldType::Integer, u"dwa"_s), Exception);
    const TDateTime today = rado::defaultUserValue(TFieldType::Date, u"{Date}"_s).toDateTime();
    // A date field gets the day without a time.
    EXPECT_EQ(today, dateOf(today));
    // A field with a time gets the present moment, cut to whole seconds.
    EXPECT_EQ(decodeTime(rado::defaultUserValue(TFieldType::DateTime, u"{Date}"_s).toDateTime()).millisecond,
              0);
}

TEST(ConvertedValue, IsWholeOrNone) {
    using enum TFieldType;
    // A null Variant is a valid result, as for a blank text, whereas nullopt in the table below
    // says that the value can't be converted. Noon is the day plus 0.5.
    const Variant none, newYearsEve = Variant::dateTime(encodeDate(2024, 12, 31)),
                        noon = Variant::dateTime(encodeDate(2024, 12, 31) + 0.5);
    // A conversion that would lose anything gives nothing: 12.75 has no whole number, 40000
    // exceeds the 32767 of a SmallInt, and noon is neither a pure day nor a pure time. The text
    // "012" is refused as a number, for its zero would be lost, and "31.12" lacks its year.
    const struct {
        TFieldType from;
        Variant value;
        TFieldType to;
        std::optional<Variant> expected;
    } cases[] = {
        {Integer, 13, Currency, zl(13)},
        {Currency, zl(12.75), Integer, std::nullopt},
        {Currency, zl(12), Integer, 12},
        {Currency, zl(12.75), String, u"12,75"},
        {Float, 0.12345, Currency, std::nullopt},
        {Integer, 40000, SmallInt, std::nullopt},
        {Integer, 2, Boolean, std::nullopt},
        {Boolean, true, String, u"Tak"},
        {String, u"Tak", Boolean, true},
        {String, u" ", Integer, none},
        {String, u"1 234,50", Currency, zl(1234.5)},
        {String, u"100", Integer, 100},
        {String, u"601200300", Integer, 601200300},
        {String, u"012", Integer, std::nullopt},
        {String, u"dwa", Integer, std::nullopt},
        {String, u"31.12.2024", Date, newYearsEve},
        {String, u"31.12", Date, std::nullopt},
        {Date, newYearsEve, WideString, u"31.12.2024"},
        {DateTime, newYearsEve, Date, newYearsEve},
        {DateTime, noon, Date, std::nullopt},
        {DateTime, noon, Time, std::nullopt},
        {Integer, 45657, Date, std::nullopt}, // nobody enters a day so
        {Date, newYearsEve, Integer, std::nullopt},
        {String, u"12345678901", WideString, std::nullopt}, // of 10 letters
        {String, u"12345678901", Memo, u"12345678901"},
        {WideString, u"Ω", String, std::nullopt},
        {Graphic, QByteArray("x"), Memo, std::nullopt},
    };
    for (const auto &[from, value, to, expected] : cases)
        EXPECT_EQ(rado::convertedValue(from, value, to, 10), expected)
            << (value.holds<QByteArray>() ? "picture" : value.toString().toStdString()) << " as " << int(to);
}

TEST_F(UserFields, AppearAtTheNextOpenWithTheirColumns) {
    purchases.Open(); // its version is recorded from here on
    EXPECT_EQ(purchases.UserFieldNames, QStringList());
    purchases.Close();

    define(u"Kolor"_s, text, {{u"DISPLAYLABEL"_s, u"Kolor oprawek"}});
    // Left out of UserFieldNames below, since the table's own column goes first.
    define(u"Nazwa"_s, text); // the table has one
    define(u"Stan"_s, smallInteger);
    define(u"Sztuk"_s, smallInteger);
    define(u"Odbior"_s, time);
    // Kind 2 is computed from CALCVALUE and not stored: 10.5 * 2 shows as 21.
    define(u"Podwojna"_s, currency, {{u"FIELDKIND"_s, 2}, {u"CALCVALUE"_s, u"[Cena]*2"}});
    // Kind 1 is a lookup, and its table goes by the name in _OutTableName. The purchase has
    // X_ISklep 2, so the field shows Soczewka.
    define(u"Sklep"_s, text,
           {{u"FIELDKIND"_s, 1},
            {u"LOOKUPTABLE"_s, u"SKLEPY"},
            {u"KEYFIELD"_s, u"X_ISklep"},
            {u"LOOKUPKEYFIELD"_s, u"X_I"},
            {u"LOOKUPRESULTFIELD"_s, u"Nazwa"}});
    // No component answers to this name. The definition is still listed, but no field comes of it.
    define(u"Nigdzie"_s, text, {{u"FIELDKIND"_s, 1}, {u"LOOKUPTABLE"_s, u"NIEMA"}});
    // A type outside the enum must not stop the table from opening either.
    define(u"Nieznane"_s, Code(42));
    // The texts for a number are counted from 0, so a stored 1 shows as "używane". Here the table
    // goes by its SQL name, ZAKUP.
    run(u"INSERT INTO COMBOINIT (TABLENAME, FIELDNAME, STRINGS) VALUES ('ZAKUP', 'Stan', 'nowe|używane|')"_s,
        true);
    purchases.Open();
    EXPECT_THAT(purchases.UserFieldNames,
                ElementsAre(u"Kolor"_s, u"Stan"_s, u"Sztuk"_s, u"Odbior"_s, u"Podwojna"_s, u"Sklep"_s,
                            u"Nigdzie"_s, u"Nieznane"_s));
    EXPECT_EQ(purchases.FindField(u"Nigdzie"), nullptr);
    EXPECT_EQ(purchases.FieldByName(u"Kolor").DisplayLabel(), u"Kolor oprawek"_s);
    EXPECT_EQ(value(u"Podwojna") + value(u"Sklep"), u"21Soczewka"_s);
    // A time is a part of a day: 0.75 shows as 18:00. Sztuk has no texts in COMBOINIT and shows
    // its plain 7.
    change(purchases, {{u"Kolor"_s, u"czarny"}, {u"Stan"_s, 1}, {u"Sztuk"_s, 7}, {u"Odbior"_s, 0.75}});
    EXPECT_EQ(select(u"SELECT Kolor, Stan, Sztuk FROM ZAKUP"_s), u"czarny|1|7"_s);
    EXPECT_EQ(purchases.FieldByName(u"Stan").DisplayText(), u"używane"_s);
    EXPECT_EQ(purchases.FieldByName(u"Sztuk").DisplayText(), u"7"_s);
    EXPECT_EQ(purchases.FieldByName(u"Odbior").DisplayText(), u"18:00"_s);

    purchases.Close();
    // Fields whose definition is gone vanish at the next open, while the remaining one keeps its
    // stored value.
    run(u"DELETE FROM USERFIELDS WHERE FIELDNAME<>'Kolor'"_s, true);
    purchases.Open();
    EXPECT_THAT(purchases.UserFieldNames, ElementsAre(u"Kolor"_s));
    EXPECT_EQ(purchases.FindField(u"Stan"), nullptr);
    EXPECT_EQ(value(u"Kolor"), u"czarny"_s);
}

TEST_F(UserFields, WithoutDefinitionsAnOpenAsksNothing) {
    define(u"Kolor"_s, text);
    purchases.Open();
    shops.Open();
    shops.Close();
    // The first open may ask for definitions; what counts is that opening the table again does
    // not.
    statements.clear();
    shops.Open();
    EXPECT_TRUE(statements.filter(u"USER"_s).isEmpty()) << statements.join(u'\n').toStdString();

    // Twins for lookups have fields only under a name of their own.
    RADOTable &twin = declare(u"LkZakupT"_s, shop::purchases);
    // The twin bears the same name as purchases, for which Kolor is defined, and still gets no
    // field.
    twin._OutTableName = u"ZAKUPY"_s;
    twin.Open();
    EXPECT_EQ(twin.UserFieldNames, QStringList());
    twin.Close();
    run(u"UPDATE USERFIELDS SET TABLENAME='Zakupy (Lookup)'"_s, true);
    // Now the names agree but for their case, which makes no difference.
    twin._OutTableName = u"ZAKUPY (LOOKUP)"_s;
    twin.Open();
    EXPECT_THAT(twin.UserFieldNames, ElementsAre(u"Kolor"_s));
}

TEST_F(UserFields, WhereNoColumnMayBeMadeTheTableStillOpens) {
    define(u"Kolor"_s, text);
    // Stan gets its column by hand, so its field needs no change to the table. Kolor has none, and
    // NoCreate forbids adding it.
    run(u"ALTER TABLE ZAKUP ADD Stan int NULL"_s);
    define(u"Stan"_s, integer);
    const QScopedValueRollback fixed(NoCreate, true);
    purchases.Open();
    EXPECT_EQ(purchases.FindField(u"Kolor"), nullptr);
    EXPECT_TRUE(purchases.FindField(u"Stan"));
}

TEST_F(UserFields, ALongerTextGetsALongerColumn) {
    define(u"Kolor"_s, text);
    purchases.Open();
    // The text below has 28 letters, too many for the first size of 20. The column can only grow
    // when the table is opened again, hence the Close and Open.
    run(u"UPDATE USERFIELDS SET SIZE=40"_s, true);
    purchases.Close();
    purchases.Open();
    const QString colours = u"czerwony, zielony, niebieski"_s;
    change(purchases, {{u"Kolor"_s, colours}});
    EXPECT_EQ(select(u"SELECT Kolor FROM ZAKUP"_s), colours);
}

TEST_F(UserFields, AnOldDatabaseHasNone) {
    run(u"DROP TABLE USERFIELDS"_s, true);
    // The missing table has to end in an empty list and not in an error, or nobody could log in.
    CheckUserFields(); // a part of the login
    EXPECT_EQ(mainUserFields, QStringList());
}

// A reference is written in the server's order, "<DATE>" as people write it.
TEST_F(UserFields, StatementsAnswerWithDatesOfBothForms) {
    const auto statement = [](const QString &sql) {
        // A definition of type 1 is a statement, and trigger 3 is the moment before a post, as
        // numbered in AreFilledAtTheirMoments.
        return SqlParameters{{u"DEF"_s, sql}, {u"DEFTYPE"_s, 1}, {u"FTRIGGER"_s, 3}};
    };
    define(u"Od"_s, date);
    define(u"Kopia"_s, date, statement(u"select {Od}"_s));
    define(u"Wpisana"_s, date, statement(u"select '10-03-2024'"_s));
    purchases.Open();
    // The 10th of March is also a valid date with day and month swapped, so a mix-up would show as
    // 03.10.2024 instead of passing unseen.
    change(purchases, {{u"Od"_s, Variant::dateTime(encodeDate(2024, 3, 10))}});
    EXPECT_EQ(select(u"SELECT Kopia, Wpisana FROM ZAKUP"_s), u"10.03.2024|10.03.2024"_s);
}

TEST_F(UserFields, ANewFieldHidesNoForgedRow) {
    purchases.CRCRestricted = true;
    purchases.Open();
    EXPECT_TRUE(purchases.CheckCRCRecord());
    // Plain SQL changes the price without renewing the row's checksum, so the row is now false.
    run(u"UPDATE ZAKUP SET Cena=0"_s);
    define(u"Kolor"_s, text);
    purchases.Close();
    purchases.Open();
    EXPECT_TRUE(purchases.FindField(u"Kolor"));
    // Adding a column must not compute the checksums anew, as that would make the changed row look
    // genuine.
    EXPECT_FALSE(purchases.CheckCRCRecord());
}

TEST_F(UserFields, ACopiedRowKeepsItsValues) {
    define(u"Kolor"_s, text, {{u"DEFVAL"_s, u"czarny"}});
    define(u"Stan"_s, text, {{u"DEFVAL"_s, u"nowe"}, {u"READONLY"_s, true}}); // which no copy takes over
    purchases.Open();
    change(purchases, {{u"Kolor"_s, u"biały"}});
    // The order matters: the row is saved while it is current, then the flag tells Insert to fill
    // the new row from the buffer.
    purchases.Buffer->SaveRecord();
    purchases._FromBufInsert = true;
    purchases.Insert();
    // The copied "biały" wins over the default "czarny". Stan is read-only, so it isn't copied and
    // gets its default.
    EXPECT_EQ(value(u"Kolor") + value(u"Stan"), u"białynowe"_s);
}

TEST_F(UserFields, ComputedOnesLoseNoRowOfABatch) {
    define(u"Podwojna"_s, currency, {{u"FIELDKIND"_s, 2}, {u"CALCVALUE"_s, u"[Cena]*2"}});
    // In this mode the new row waits in the component until UpdateBatch sends it. The computed
    // field has no column of its own and must not disturb that.
    purchases.LockType = TLockType::BatchOptimistic;
    purchases.Open();
    insert(purchases, {{u"Nazwa"_s, u"Futerał"}});
    purchases.UpdateBatch();
    EXPECT_EQ(select(u"SELECT Nazwa FROM ZAKUP"_s), u"Okulary; Futerał"_s);
}

// Else one entry, or a misspelt name, would keep everybody out of the table.
TEST_F(UserFields, ComputedOnesThatFailLeaveTheTableOpen) {
    define(u"Sztuka"_s, currency, {{u"FIELDKIND"_s, 2}, {u"CALCVALUE"_s, u"[Cena]/[Ilosc]"}});
    purchases.Open();
    // 10.5 / 2 gives 5.25.
    EXPECT_EQ(value(u"Sztuka"), u"5,25"_s);
    purchases.Edit();
    purchases[u"Ilosc"].SetAsInteger(0);
    purchases.Post();
    // Dividing by 0 leaves the computed field empty, and the post goes through all the same. The
    // joined text proves both at once: "0" and nothing after it.
    EXPECT_EQ(value(u"Ilosc") + value(u"Sztuka"), u"0"_s);

    purchases.Close();
    purchases.Open();
    // The row with the 0 is read again here, so the failure now happens during the open.
    EXPECT_EQ(value(u"Nazwa") + value(u"Sztuka"), u"Okulary"_s);
    purchases.Edit();
    purchases[u"Ilosc"].SetAsInteger(2);
    purchases.Post();
    EXPECT_EQ(value(u"Sztuka"), u"5,25"_s);

    // A name that no field has makes the formula fail for every row, not just for one with a 0.
    define(u"Literowka"_s, currency, {{u"FIELDKIND"_s, 2}, {u"CALCVALUE"_s, u"[Cenna]"}});
    purchases.Close();
    purchases.Open();
    EXPECT_EQ(value(u"Nazwa") + value(u"Literowka"), u"Okulary"_s);
}

TEST_F(UserFields, AreFilledAtTheirMoments) {
    // The numbers are those stored in FTRIGGER, so the order is fixed.
    enum { afterInsert, newRecord, afterEdit, beforePost, fieldChange };
    const auto computed = [](const QString &definition, int moment, bool isStatement = false) {
        // Each of these is read-only to the user, and DEFTYPE tells a statement (1) from a formula
        // (0).
        return SqlParameters{{u"DEF"_s, definition},
                             {u"FTRIGGER"_s, moment},
                             {u"DEFTYPE"_s, isStatement ? 1 : 0},
                             {u"READONLY"_s, true}};
    };
    // The default steps in where the definition yields nothing or fails.
    const auto withDefault = [](SqlParameters parameters, const QString &text) {
        parameters.emplace_back(u"DEFVAL"_s, text);
        return parameters;
    };
    // With 249.5 and 5 entered below, this gives 1247.5.
    define(u"Razem"_s, currency, computed(u"{Cena}*{Ilosc}"_s, beforePost));
    define(u"Duzo"_s, boolean, computed(u"{Ilosc}>2"_s, beforePost));
    // 5 / 2 is 2.5, of which the whole-number field keeps 2.
    define(u"Pol"_s, integer, computed(u"{Ilosc}/2"_s, beforePost));
    // In a text field the formula isn't worked out: the field gets the characters "{Nazwa}"
    // themselves.
    define(u"Uwaga"_s, text, computed(u"{Nazwa}"_s, newRecord));
    // A price is no point in time, so the field stays null.
    define(u"Chwila"_s, dateTime, computed(u"{Cena}"_s, beforePost));
    define(u"Miasto"_s, text,
           withDefault(computed(u"select Miasto from SKLEP where X_I={%X_ISklep}"_s, fieldChange, true),
                       u"brak"_s));
    // The name before := receives the result, so Nazwa is filled and Licznik itself stays null.
    // Uwaga already holds its value by then, as newRecord comes before afterInsert despite its
    // higher number.
    define(u"Licznik"_s, integer, computed(u"{Nazwa}:= select 'Nowe ' + {Uwaga}"_s, afterInsert, true));
    // The statement fails, as there is no such table, and the default 5 is used.
    define(u"Zly"_s, integer, withDefault(computed(u"select x from y"_s, afterInsert, true), u"5"_s));
    // The prefix SQL: makes this a statement although DEFTYPE says formula. With EXEC:, as in the
    // next definition, the field stays empty.
    define(u"Dawne"_s, integer, computed(u"SQL:select 3"_s, newRecord)); // of an earlier version
    define(u"Dawniej"_s, text, computed(u"EXEC:select 3"_s, newRecord));
    purchases.Open();

    purchases.Insert();
    EXPECT_EQ(value(u"Dawne") + u'|' + value(u"Dawniej"), u"3|"_s);
    EXPECT_EQ(value(u"Uwaga") + u'|' + value(u"Nazwa") + u'|' + value(u"Zly"), u"{Nazwa}|Nowe {Nazwa}|5"_s);
    assign(purchases, {{u"Cena"_s, 249.5}, {u"Ilosc"_s, 5}, {u"X_ISklep"_s, 1}});
    // Assigning the shop doesn't suffice here: the test itself calls for the moment of a changed
    // field. Shop 1 lies in Łódź.
    purchases.CalcUserFields(fieldChange);
    EXPECT_EQ(value(u"Miasto"), u"Łódź"_s);
    // The statement now finds the row but a null city, for which the default "brak" steps in.
    run(u"UPDATE SKLEP SET Miasto=NULL"_s);
    purchases.CalcUserFields(fieldChange);
    EXPECT_EQ(value(u"Miasto"), u"brak"_s);
    purchases.Post();
    // The new purchase has X_I 2, since the fixture has already written one.
    EXPECT_EQ(select(u"SELECT Razem, Duzo, Pol, Chwila, Licznik FROM ZAKUP WHERE X_I=2"_s),
              u"1247,5|True|2|NULL|NULL"_s);
    // Razem is read-only, so entering a value by hand must end in an error.
    EXPECT_NE(errorOf([&] { change(purchases, {{u"Razem"_s, 1}}); }), QString());
}
