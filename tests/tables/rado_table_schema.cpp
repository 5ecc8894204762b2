/*
 * Checks how a table keeps its database up to date: creating and altering itself, its columns,
 * indexes and keys, and recording in VERS which version did so. The Upkeep fixture declares one
 * table, and most tests create it first, change it through RADOTable and read the outcome from the
 * server's system tables. CheckVer decides whether upkeep is due, and a failed step must keep the
 * version from being recorded. Globals steer the behaviour: mainDLL the library mode, NoCreate the
 * refusal of changes, FLDaneX the known column lengths.
 */
#include "foundation/lib_files.h"
#include "tables/editing.h"

#include <QFileInfo>

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

constexpr tables::Table documents = {
    .name = u"DOKUMENTY",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwa", .size = 30},
                {.name = u"Opis", .type = Type::memo},
                {.name = u"Kwota", .type = Type::currency},
                {.name = u"Gotowy", .type = Type::boolean}},
};

// The member initializer declares the table before the constructor's body sets the program names,
// so declaring it can't depend on them. They must be set before a test asks for the version.
class Upkeep : public ScratchCompany {
protected:
    RADOTable &table = declare(u"DokumentT"_s, documents);

    // This test program carries the library's version.
    Upkeep() { mainApplicationExeName = mainDLLName = QFileInfo(u"/proc/self/exe"_s).symLinkTarget(); }

    static QString versions() {
        return select(u"SELECT X_TABLENAME, VER_MAJOR, VER_MINOR, VER_COMPILE, X_FIRMIDE FROM VERS"_s, true);
    }
    static QString ownVersion() {
        QStringList parts = GetFileVersion(mainDLLName).split(u'.');
        // Going through a number drops leading zeros, as the integer columns of VERS have none:
        // 2.07.3 would be compared as 2|7|3.
        for (QString &part : parts)
            part.setNum(part.toInt());
        return u"DokumentT|%1|1"_s.arg(parts.join(u'|'));
    }
    // Gives "type|length|nullable" as the server has it, with the length in bytes. For a missing
    // column there is no row to return.
    static QString column(const QString &name) {
        return select(
            u"SELECT xtype, length, isnullable FROM syscolumns WHERE id=object_id('DOKUMENTY') AND name='%1'"_s
                .arg(name));
    }
};

} // namespace

TEST_F(Upkeep, ATableCreatesItselfOnceAndRecordsItsVersion) {
    table.BeforeOpen = [&](TDataSet &) { table.CreateTable(false); };
    table.Open();
    insert(table, {{u"Nazwa"_s, u"Umowa"}});
    EXPECT_EQ(select(u"SELECT X_I, Nazwa, Opis, Gotowy, X_F7 FROM DOKUMENTY"_s), u"1|Umowa|NULL|False|3"_s);
    EXPECT_EQ(versions(), ownVersion());

    table.Close();
    statements.clear();
    table.Open();
    // The handler asks for the table again at this open, but the recorded version must answer
    // without a look at the system tables.
    EXPECT_EQ(statements.filter(u"dbo.sys"_s), QStringList());

    // Made again with all the fields that the table has by now, but the running number is no column.
    table.DropTable();
    EXPECT_TRUE(table.CreateTable(true));
    EXPECT_TRUE(table.FieldExists(u"X_F6"_s, false));
    EXPECT_FALSE(table.FieldExists(u"Lp"_s, false));
    EXPECT_FALSE(table.CreateTable(true));
}

TEST_F(Upkeep, AFailedUpkeepIsTriedAgain) {
    table.BeforeOpen = [&](TDataSet &) {
        table.CreateTable(false);
        // SQL Server allows one identity column to a table and X_I is it already, so this step
        // fails. The version must then stay unrecorded, or the next open would skip the upkeep.
        EXPECT_FALSE(table.CreateField(u"Drugi"_s, TFieldType::AutoInc, 0, false, 0, false));
    };
    table.Open();
    EXPECT_EQ(versions(), u""_s);
}

TEST_F(Upkeep, IsDueForANewerProgramOnly) {
    const struct {
        QStringView older;
        bool library, due;
    } cases[] = {
        {u"VER_MAJOR=VER_MAJOR-1, VER_MINOR=VER_MINOR+98", true, true},
        {u"VER_COMPILE=VER_COMPILE-1", true, true},
        {u"VER_MINOR=VER_MINOR+1, VER_COMPILE=0", false, false},
        {u"VER_DATE=VER_DATE", false, false},
        {u"VER_DATE='20200101'", false, true},
        {u"VER_DATE='20200101'", true, false},
        {u"X_FIRMIDE=2", true, true},
    };
    for (const auto &[older, library, due] : cases) {
        SCOPED_TRACE(qPrintable(older.toString()));
        run(u"DELETE FROM VERS"_s, true);
        table.DeleteVer();
        EXPECT_TRUE(table.CheckVer(true));
        run(u"UPDATE VERS SET "_s + older.toString(), true);
        const QString before = versions();
        // Forgets the remembered answer, since CheckVer would otherwise repeat it and ignore the
        // changed record.
        table.CVDone = false;
        mainDLL = library;
        // With false it just answers and writes nothing. With true it also records the version,
        // provided that upkeep is due.
        EXPECT_EQ(table.CheckVer(false), due);
        EXPECT_EQ(versions(), before);
        EXPECT_EQ(table.CheckVer(true), due);
        // A search rather than a comparison, because the record of firm 2 stays beside the new one
        // in the last case.
        EXPECT_TRUE(versions().contains(due ? ownVersion() : before));
        EXPECT_EQ(table.CheckVer(false), due); // the answer holds until the table is closed
    }
}

TEST_F(Upkeep, ColumnsGetTheirTypes) {
    table.CreateTable(false);
    // A row must exist: the server can then add a NOT NULL column only with a value for it, which
    // is where the 2 is seen.
    run(u"INSERT INTO DOKUMENTY (Nazwa) VALUES ('Umowa')"_s);
    const struct {
        TFieldType type;
        QStringView described, value; // a column that is asked to be NOT NULL with 2
        // Defaults to the member before it, which is already set at this point. Dates read back as
        // DateTime and Bytes as Unknown, so those two cases name the type themselves.
        TFieldType read = type;
    } cases[] = {
        {TFieldType::String, u"167|12|1", u"NULL"},
        {TFieldType::WideString, u"231|24|1", u"NULL"},
        {TFieldType::SmallInt, u"52|2|0", u"2"},
        {TFieldType::Integer, u"56|4|0", u"2"},
        {TFieldType::Boolean, u"104|1|0", u"True"},
        {TFieldType::Float, u"62|8|1", u"NULL"},
        {TFieldType::Currency, u"60|8|1", u"NULL"},
        {TFieldType::Date, u"61|8|1", u"NULL", TFieldType::DateTime},
        {TFieldType::Memo, u"35|16|1", u"NULL"},
        {TFieldType::Graphic, u"34|16|1", u"NULL"},
        {TFieldType::Bytes, u"173|12|1", u"NULL", TFieldType::Unknown},
    };
    const QString name = u"Nowa"_s;
    for (const auto &[type, described, value, read] : cases) {
        SCOPED_TRACE(int(type));
        EXPECT_TRUE(table.CreateField(name, type, 12, false, 2, false));
        EXPECT_FALSE(table.CreateField(name, type, 12, false, 2, false));
        EXPECT_EQ(column(name), described.toString());
        EXPECT_EQ(select(u"SELECT Nowa FROM DOKUMENTY"_s), value.toString());
        EXPECT_EQ(table.FieldType(name), read);
        // Frees the name for the next case. Where the column was given a value, the server demands
        // that its default be removed before the column.
        EXPECT_TRUE(table.DropField(name, false));
    }
}

TEST_F(Upkeep, ColumnsAreAlteredWithTheirValues) {
    table.CreateTable(false);
    table.CreateField(u"Rok"_s, TFieldType::SmallInt, 0, false, 2024, false);
    run(u"INSERT INTO DOKUMENTY (Nazwa) VALUES ('Umowa')"_s);
    // The names differ in case from those of the table, so the entry must be found regardless of
    // case for its length to follow to 80.
    FLDaneX = {{u"NAZWA"_s, 30, u"dokumenty"_s, 167}};
    EXPECT_TRUE(table.AlterField(u"Rok"_s, TFieldType::Integer, 0, true, 0, false));
    EXPECT_TRUE(table.AlterField(u"Nazwa"_s, TFieldType::String, 80, true, 0, false));
    // The text 'Umowa' can't become a number. The refusal has to come back as false and leave the
    // column and its value alone.
    EXPECT_FALSE(table.AlterField(u"Nazwa"_s, TFieldType::Integer, 0, true, 0, false));
    EXPECT_FALSE(table.AlterField(u"Brak"_s, TFieldType::Integer, 0, true, 0, false));
    EXPECT_EQ(select(u"SELECT Nazwa, Rok FROM DOKUMENTY"_s), u"Umowa|2024"_s);
    EXPECT_EQ(column(u"Rok"_s), u"56|4|1"_s);
    EXPECT_EQ(table.FieldLength(u"Nazwa"_s), 80);
    EXPECT_EQ(FLDaneX[0].FieldLength, 80);
    EXPECT_NE(table.FieldCollation(u"Nazwa"_s), u""_s);

    NoCreate = true;
    // The column and FLDaneX both say 80, but with NoCreate the declared size counts. The same
    // switch refuses the next DropField, until its second argument forces it.
    EXPECT_EQ(table.FieldLength(u"Nazwa"_s), 30);
    EXPECT_FALSE(table.DropField(u"Kwota"_s, false));
    EXPECT_TRUE(table.DropField(u"Kwota"_s, true));
    EXPECT_FALSE(table.CreateField(u"Kwota"_s, TFieldType::Currency, 0, true, 0, false));
    // Kwota is still among the table's fields, so making the table anew brings the column back
    // even with NoCreate set.
    table.RecreateTable();
    EXPECT_TRUE(table.FieldExists(u"Kwota"_s, false));
}

TEST_F(Upkeep, IndexesAndKeysComeAndGo) {
    table.CreateTable(false);
    const QString index = u"IX_N"_s;
    table.CreateIndex(index, true, u"Nazwa;Kwota;"_s);
    EXPECT_FALSE(table.IndexExists(index)); // not in library mode
    mainDLL = false;
    table.CreateIndex(index, true, u"Nazwa;Kwota;"_s, u"Gotowy"_s);
    // The two names differ in case alone and count as equal for the index. Being one statement,
    // the refused insert leaves neither row behind, so it can be repeated once the index is gone.
    const QString twice = u"INSERT INTO DOKUMENTY (Nazwa, Kwota) VALUES ('A', 1), ('a', 1)"_s;
    EXPECT_NE(errorOf([&] { run(twice); }), u""_s);
    EXPECT_TRUE(table.DropIndex(index));
    EXPECT_FALSE(table.DropIndex(index));
    run(twice);

    EXPECT_FALSE(table.AddPrimaryKey(u"X_I"_s)); // it has one
    EXPECT_TRUE(table.DropPrimaryKey());
    EXPECT_FALSE(table.DropPrimaryKey());
    EXPECT_TRUE(table.AddPrimaryKey(u"X_I"_s));
}

TEST_F(Upkeep, TheTableOfLocksIsMadeWithItsUniqueKey) {
    RADOTable &locks = declare(u"LockT"_s, *tables::findTable(u"LOCKS"));
    ASSERT_TRUE(locks.DropTable());
    ASSERT_TRUE(locks.CreateTable(false));
    // The first lock must go in and an equal second one must fail, which shows that the table was
    // made with its key and not just its columns.
    lockByOther(u"T"_s, 1);
    EXPECT_NE(errorOf([] { lockByOther(u"T"_s, 1); }), u""_s);
}

TEST_F(Upkeep, FieldsFitTheColumnsOfTheirDatabase) {
    RADOTable &note =
        declare(u"NotatkaT"_s,
                {.name = u"NOTATKI",
                 .columns = {identity, {.name = u"X_IDok", .type = Type::integer}, {.name = u"Temat"}}},
                {{.name = u"Skrot", .origin = u"left([Temat],3)"},
                 {.name = u"Dokument", .lookup = u"X_IDok -> DokumentT.Nazwa"}});
    FLDaneX = {{u"Nazwa"_s, 80, u"Dokumenty"_s, 231},
               {u"OPIS"_s, 16, u"DOKUMENTY"_s, 99},
               {u"Temat"_s, 50, u"NOTATKI"_s, 231}};
    const TField &name = table.FieldByName(u"Nazwa");
    // Only note is asked, but the fields of DokumentT, to which its lookup leads, change as well.
    // The lookup field takes length 80 and the wide type from Nazwa, and Skrot its type from the
    // Temat in its expression.
    note.CheckFieldsLength();
    for (const TField *field : {&name, const_cast<const TField *>(note.FindField(u"Dokument"))}) {
        EXPECT_EQ(field->Size, 80);
        EXPECT_EQ(field->DataType(), TFieldType::WideString);
    }
    EXPECT_EQ(table.FieldByName(u"Opis").DataType(), TFieldType::WideMemo);
    EXPECT_EQ(note.FieldByName(u"Skrot").DataType(), TFieldType::WideString);

    table.CreateFieldsFromTable(note);
    // The five fields of the table are replaced, not extended: note has three columns and Skrot,
    // while its lookup is left out. The second variant brings the lookup too.
    EXPECT_EQ(table.FieldCount(), 4);
    table.CreateFieldsFromTable2(note);
    EXPECT_EQ(table.FieldByName(u"Dokument").LookupResultField, u"Nazwa"_s);
}
