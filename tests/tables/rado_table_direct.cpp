// Direct writes, code texts and checksums.

#include "tables/editing.h"

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

constexpr tables::Table contracts = {
    .name = u"UMOWY",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwa", .size = 300},
                {.name = u"Dni", .type = Type::integer},
                {.name = u"Etat", .type = Type::real},
                {.name = u"Kwota", .type = Type::currency},
                {.name = u"Aktywna", .type = Type::boolean},
                {.name = u"Od", .type = Type::date},
                {.name = u"X_P", .type = Type::integer},
                {.name = u"Rodzaj", .type = Type::smallint, .codes = {u"praca", u"zlecenie", u"dzieło"}},
                {.name = u"Stan", .type = Type::smallint, .codes = {{3, u"nowa"}, {7, u"zamknięta"}}}},
};

class Columns : public ScratchCompany {
protected:
    RADOTable &table = create(u"UmowaT"_s, contracts);

    Columns() {
        run(u"INSERT INTO UMOWY (Nazwa, Dni, Rodzaj, Stan) VALUES ('Pierwsza', 5, 1, 7), ('Druga', 5, 2, 3)"_s);
    }

    bool intactAfter(const QString &change) {
        run(u"UPDATE UMOWY SET "_s + change);
        table.Requery();
        return table.CheckCRCRecord();
    }
};

} // namespace

TEST_F(Columns, DirectWritesChangeTheDatabaseAndNotTheTable) {
    table.Open();
    statements.clear();
    table.SetIntegerField(u"Dni"_s, 5);
    table.SetStringField(u"Nazwa"_s, u"Pierwsza"_s);
    table.SetBooleanField(u"Aktywna"_s, false);
    EXPECT_EQ(statements, QStringList());

    table.SetStringField(u"Nazwa"_s, u"True', Dni='0"_s);
    table.SetIntegerField(u"Dni"_s, 9);
    table.IncIntegerField(u"Dni"_s);
    table.DecIntegerField(u"Rodzaj"_s);
    table.SetFloatField(u"Etat"_s, 1.0 / 3);
    table.SetCurrencyField(u"Kwota"_s, Money::fromTenThousandths(12345));
    table.SetBooleanField(u"Aktywna"_s, true);
    table.NullifyField(u"Stan"_s);
    table.SetF6Fields();
    EXPECT_EQ(
        select(u"SELECT Nazwa, Dni, Rodzaj, Etat, Kwota, Aktywna, Stan, X_F6 FROM UMOWY ORDER BY X_I"_s),
        u"True', Dni='0|10|0|0,3333|1,2345|True|NULL|3; Druga|5|2|NULL|NULL|False|3|NULL"_s);
    EXPECT_EQ(table.FieldByName(u"Dni").AsInteger(), 5);

    table.FastSetValue(u"X_P"_s, 6);
    EXPECT_EQ(shown(table, u"X_P"), u"6,"_s);
    EXPECT_EQ(select(u"SELECT X_P FROM UMOWY ORDER BY X_I"_s), u"6; NULL"_s);
}

TEST_F(Columns, ADirectWriteCostsNobodyHisEditButAnotherUsersChangeIsNoticed) {
    RADOTable &twin = declare(u"InnaUmowaT"_s, contracts);
    const QString days = u"Dni"_s;
    const struct {
        std::function<void()> write;
        QString column;
        Variant entered;
    } cases[] = {
        {[&] { table.SetIntegerField(days, 9); }, days, 7},
        {[&] { table.SetIntegerField(days, 9); }, days, 7}, // what the row shows anyway
        {[&] { table.IncIntegerField(days), table.IncIntegerField(days); }, days, 1},
        {[&] { twin.DecIntegerField(days); }, days, 2},
        {[&] { table.NullifyField(days); }, days, 3},
        {[&] { company.BeginTrans(), table.SetIntegerField(days, 9), company.RollbackTrans(); }, days, 4},
        {[&] { table.SetStringField(u"Nazwa"_s, u"Wprost"_s); }, u"Nazwa"_s, u"Wpisana"},
        {[&] { table.SetFloatField(u"Etat"_s, 1.0 / 3); }, u"Etat"_s, 2},
        {[&] { table.SetCurrencyField(u"Kwota"_s, Money::fromDouble(2.5)); }, u"Kwota"_s, 8},
        {[&] { table.SetBooleanField(u"Aktywna"_s, true); }, u"Aktywna"_s, false},
        {[&] { table.SetF6Fields(); }, days, 6},
    };
    for (const auto &[write, column, entered] : cases) {
        SCOPED_TRACE(qPrintable(column + u'=' + entered.toString()));
        table.Requery();
        twin.Requery();
        write();
        EXPECT_EQ(errorOf([&] { change(table, {{column, entered}}); }), u""_s);
        EXPECT_EQ(select(u"SELECT %1 FROM UMOWY WHERE X_I=1"_s.arg(column)), entered.toString());
    }

    table.SetIntegerField(days, 9);
    table.SetIntegerField(days, 6); // back to what the row shows
    EXPECT_EQ(select(u"SELECT Dni FROM UMOWY WHERE X_I=1"_s), u"6"_s);
    run(u"UPDATE UMOWY SET Dni=20"_s);
    EXPECT_EQ(errorOf([&] { change(table, {{days, 1}}); }), silentAbort);
    EXPECT_EQ(shown(table, days), u"20,20"_s);
}

TEST_F(Columns, UsersTextsReplaceTheFirstOnesOfACodeField) {
    const struct {
        QStringView texts, values, expected;
        std::vector<int> expectedValues;
    } cases[] = {
        {u"A|B", u"", u"A,zamknięta", {3, 7}},
        {u"A\r\nB\r\nC\r\n", u"1\r\n2\r\n3\r\n", u"A,B", {1, 2}},
        {u"A|B|\r\n", u"1|x|", u"A,B", {1, 7}},
        {u"", u"", u"nowa,zamknięta", {3, 7}},
    };
    for (const auto &[texts, values, expected, expectedValues] : cases) {
        run(u"DELETE FROM COMBOINIT; INSERT INTO COMBOINIT (TABLENAME, FIELDNAME, STRINGS, [VALUES])"
            u" VALUES ('UMOWY', 'Stan', '%1', '%2')"_s.arg(texts, values),
            true);
        table.Open();
        EXPECT_EQ(table.CodeTexts(u"Stan"_s)->Texts.join(u','), expected.toString());
        EXPECT_EQ(table.CodeTexts(u"Stan"_s)->Values, expectedValues);
        EXPECT_EQ(table.FieldByName(u"Rodzaj").Text(), u"zlecenie"_s);
        table.Close();
    }
}

TEST_F(Columns, AUsersFieldHasAllItsTextsFromTheDatabase) {
    run(u"INSERT INTO COMBOINIT (TABLENAME, FIELDNAME, STRINGS) VALUES ('UMOWY', 'Dni', 'zero|jeden|dwa')"_s,
        true);
    table.Open();
    TField &field = table.FieldByName(u"Dni");
    table.ShowCodesAsTexts(field);
    EXPECT_EQ(field.Text(), u""_s);
    table.SetSmallIntValTables(field.FieldName, table.GetSmallIntVals(field));
    EXPECT_EQ(field.Text(), u"<błędna wartość>"_s);
    table.Edit();
    field.SetText(u"jeden"_s);
    field.SetText(u"dwa"_s); // no separator behind it
    EXPECT_EQ(field.AsInteger(), 1);
}

TEST_F(Columns, AChecksumShowsAChangeMadePastTheProgram) {
    table.CRCRestricted = true;
    table.CRCAddExclField(u"Stan"_s);
    table.Open(); // gains the column, and checksums for the rows that are there
    EXPECT_TRUE(table.CheckCRCRecord());
    table.Last();
    EXPECT_TRUE(table.CheckCRCRecord());

    insert(table, {{u"Nazwa"_s, u"Marka® Łódź"},
                   {u"Etat"_s, 0.75},
                   {u"Kwota"_s, 4242.5},
                   {u"Aktywna"_s, true},
                   {u"Od"_s, Variant::dateTime(45000)}});
    EXPECT_TRUE(intactAfter(u"X_P=4, Stan=3"_s)) << qPrintable(table.CRCFieldError);
    for (const QString &forgery :
         {u"Nazwa='Inna'"_s, u"Etat=1"_s, u"Kwota=Kwota+0.01"_s, u"Aktywna=0"_s, u"Od=NULL"_s}) {
        EXPECT_FALSE(intactAfter(forgery)) << qPrintable(forgery);
        EXPECT_EQ(table.CRCFieldError, forgery.section(u'=', 0, 0));
        change(table, {});
        EXPECT_TRUE(table.CheckCRCRecord());
    }

    change(table, {{u"Nazwa"_s, QString(256, u'x')}});
    EXPECT_TRUE(intactAfter(u"Nazwa='too long to be covered'"_s));
    for (const QString &damage : {u"X_CRC=NULL"_s, u"X_CRC=0x0100"_s, u"X_CRC=0xFFFFFFFF41"_s})
        EXPECT_FALSE(intactAfter(damage)) << qPrintable(damage);
}
