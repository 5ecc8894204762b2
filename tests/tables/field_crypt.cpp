/*
 * Tests the coding of column values under a field key at two levels. Coding takes single strings
 * through EncodeFieldString and DecodeFieldString; CodedColumns takes a table with coded columns
 * through posting, conditions, history and conversion. Both set the same key, and some cases swap
 * it for another one or clear it to see what is really stored.
 */
#include "tables/field_crypt.h"

#include "foundation/stored_constants.h"
#include "foundation/stored_proc.h"
#include "platform/system/code_page_1250.h"
#include "tables/coding_functions.h"
#include "tables/description/create_sql.h"
#include "tables/editing.h"

#include <QDirIterator>

using namespace MainVar;
using namespace Qt::StringLiterals;
using tables::Type;

namespace {

// The step 37 is odd, so the 128 bytes differ from one another modulo 256; seed 11 begins 11, 48,
// 85. Neighbouring seeds differ in every byte.
QByteArray keyFrom(int seed) {
    QByteArray key;
    for (int i = 0; i < 128; ++i)
        key += char(seed + i * 37);
    return key;
}

class Coding : public testing::Test {
protected:
    Coding() { setFieldKey(keyFrom(11)); }
    ~Coding() override { setFieldKey({}); }
};

constexpr tables::Table codedPeople = {
    .name = u"OSOBY",
    .columns = {{.name = u"X_I", .type = Type::identity},
                {.name = u"Nazwisko", .size = 12, .encrypted = true},
                {.name = u"Miasto"},
                {.name = u"Uwagi", .type = Type::memo, .encrypted = true},
                {.name = u"Skan", .type = Type::picture, .encrypted = true}},
};

class CodedColumns : public ScratchCompany {
protected:
    RADOTable &table = create(u"OsobaT"_s, codedPeople);

    // The member table is created before this body runs. The server functions are then added to
    // both databases, and the key is set last.
    CodedColumns() {
        RFunc functions;
        addCodingFunctions(functions);
        EXPECT_TRUE(functions.InitDaneX().empty() && functions.InitBin().empty());
        setFieldKey(keyFrom(11));
    }

    // Without a key the values come back as they are stored. The key is copied first, because
    // setFieldKey({}) replaces mainFieldKey, and put back before returning.
    static QString stored(const QString &columns) {
        const QByteArray key = mainFieldKey;
        setFieldKey({});
        const QString values = select(u"SELECT %1 FROM OSOBY ORDER BY X_I"_s.arg(columns));
        setFieldKey(key);
        return values;
    }
    // Looks for the raw bytes in files directly inside the server's folder; subfolders are not
    // entered.
    bool filesHold(const QByteArray &text) {
        for (QDirIterator files(server.folder(), QDir::Files); files.hasNext();)
            if (QFile file(files.next()); file.open(QIODevice::ReadOnly) && file.readAll().contains(text))
                return true;
        return false;
    }
};

} // namespace

TEST_F(Coding, TheStoredFormOfAText) {
    // Layout of the 13 bytes: 8 marker bytes, one byte that varies the rest, then the length 3 and
    // the three letters. The marker is shifted by key bytes 1 to 8, the text by key bytes from 1
    // on plus byte 8, modulo 256.
    const QByteArray coded = toCodePage1250(EncodeFieldString(u"Żak"_s)),
                     plain = "\3" + toCodePage1250(u"Żak");
    ASSERT_EQ(coded.size(), 13);
    for (int i = 0; i < 8; ++i)
        EXPECT_EQ(quint8(coded[i]), quint8(codedValueMarker[size_t(i)] + mainFieldKey[i + 1]));
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(quint8(coded[9 + i]), quint8(plain[i] + mainFieldKey[i + 1] + coded[8]));
}

TEST_F(Coding, TextsComeBackUnderEveryKeyAndHoldNoZero) {
    QString text;
    for (int seed = 0; seed < 255; ++seed) {
        setFieldKey(keyFrom(seed));
        // The text grows by one character per key, codes 1 to 255, so each length from 1 to 255 is
        // tried. One more no longer fits the single length byte and throws.
        text += fromCodePage1250(QByteArray(1, char(seed + 1)));
        const QString coded = EncodeFieldString(text);
        EXPECT_FALSE(coded.contains(QChar(0))) << seed;
        EXPECT_EQ(DecodeFieldString(coded), text) << seed;
    }
    EXPECT_THROW(EncodeFieldString(text + u'x'), Exception);
}

TEST_F(Coding, OnlyWholeCodedStringsAreDecoded) {
    const QString first = EncodeFieldString(u"Anna"_s), second = EncodeFieldString(u"Nowak"_s);
    EXPECT_EQ(DecodeFieldString(u"Ω "_s + first + u' ' + second + u'!'), u"Ω Anna Nowak!"_s);
    // Cuts the second coded string at each possible length. An incomplete one must stay as it is,
    // while the whole one before it is still decoded.
    for (int length = 0; length < second.size(); ++length)
        EXPECT_EQ(DecodeFieldString(first + second.left(length)), u"Anna"_s + second.left(length));
    EXPECT_EQ(EncodeFieldString(u"***"_s), u"***"_s);
    EXPECT_EQ(EncodeFieldString({}), u""_s);
    setFieldKey(keyFrom(12));
    // Under another key the marker does not match, so the text is returned unchanged instead of
    // garbled.
    EXPECT_EQ(DecodeFieldString(first), first);
}

TEST_F(CodedColumns, AreUnreadableInTheFileAndPlainThroughTheTable) {
    QByteArray scan = "SkanDowodu";
    for (int i = 0; i < 600; ++i)
        scan += char(i);
    // 15 characters repeated 200 times make 3000, far beyond the 255 that one coded string can
    // hold.
    const QString notes = u"PoufnaUwaga ąę "_s.repeated(200);
    table.Open();
    insert(table, {{u"Nazwisko"_s, u"Brzęczyszczykiewicz"},
                   {u"Miasto"_s, u"Opole"},
                   {u"Uwagi"_s, notes},
                   {u"Skan"_s, scan}});
    insert(table, {{u"Miasto"_s, u"Toruń"}});
    // Coding must not depend on event handlers, so one row is posted with events off. Below,
    // SetStringField covers writing a single field.
    table.SetDisableEvents(true);
    insert(table, {{u"Nazwisko"_s, u"Kowalska"}});
    table.SetDisableEvents(false);
    table.First();
    change(table, {{u"Miasto"_s, u"Radom"}});
    table.Next();
    table.SetStringField(u"Nazwisko"_s, u"Zawadzka"_s);

    table.Close();
    table.IndexFieldNames = u"Nazwisko"_s;
    EXPECT_EQ(shown(table, u"Nazwisko"),
              u"Brzęczyszczy,Kowalska,Zawadzka"_s); // as long as the plain column was
    table.First();
    EXPECT_EQ(table.FieldByName(u"Uwagi").AsString(), notes);
    EXPECT_EQ(table.FieldByName(u"Skan").AsBytes(), scan);
    EXPECT_EQ(select(u"SELECT Nazwisko FROM OSOBY WHERE X_I=3"_s), u"Kowalska"_s);

    common.Close(); // reading a database's file would drop the locks that this process has on it
    company.Close();
    // Miasto is not coded, so finding "Radom" proves that the search looks at the right files;
    // without it the checks for absence could pass on an empty folder.
    EXPECT_TRUE(filesHold("Radom"));
    for (const char *secret : {"czyszczy", "Kowalska", "Zawadzka", "PoufnaUwaga", "SkanDowodu"})
        EXPECT_FALSE(filesHold(secret)) << secret;
}

TEST_F(CodedColumns, ConditionsFindThemByWhatTheyShow) {
    table.Open();
    for (const QString &name : {u"Nowak"_s, u"Żak"_s, u"Żakowski"_s})
        insert(table, {{u"Nazwisko"_s, name}});
    const std::pair<QString, QString> conditions[] = {
        {u"[Nazwisko]='Żak'"_s, u"Żak"_s},
        {u"[Nazwisko] LIKE 'żak%' AND @I>0"_s, u"Żak,Żakowski"_s},
        {u"EXISTS (SELECT 1 FROM OSOBY A WHERE A.[X_I]=OSOBY.[X_I] AND '[Nazwisko]'='[Nazwisko]')"_s,
         u"Nowak,Żak,Żakowski"_s},
    };
    for (const auto &[condition, found] : conditions) {
        table.ResetFilter({}, condition);
        EXPECT_EQ(shown(table, u"Nazwisko"), found);
        // The count is derived from the expected names, two for "Żak,Żakowski", and checks that
        // the counting query obeys the same condition.
        EXPECT_EQ(table._RecordCount(table.LQuery), found.count(u',') + 1);
    }
}

TEST_F(CodedColumns, TheirHistoryIsCodedToo) {
    run(tables::createWithRows(*tables::findTable(u"FIELDHIST")));
    table.DoHistory = table.InAction = table.SilentHistory = true;
    table.AddFieldGroup(u"Osoba"_s);
    table.AddHistoryField(u"Nazwisko"_s, 1);
    table.Open();
    insert(table, {{u"Nazwisko"_s, u"Kowalska"}});
    change(table, {{u"Miasto"_s, u"Opole"}});
    change(table, {{u"Nazwisko"_s, u"Nowak"}});
    // One entry is expected, the old name from the last change, as the change of Miasto adds none.
    // Its 18 bytes are 8 of marker, 1 varying, 1 of length and 8 letters, so it lies coded while
    // the select shows it plain.
    EXPECT_EQ(select(u"SELECT [Value], DATALENGTH([Value]) FROM FIELDHIST"_s), u"Kowalska|18"_s);
}

TEST_F(CodedColumns, AWholeTableIsConvertedBothWays) {
    run(u"INSERT INTO OSOBY (Nazwisko, Uwagi, Skan) VALUES ('Dwanaście li', 'Uwaga', 0x414243), ('Nowak', NULL, NULL), (NULL, '', NULL)"_s);
    const QString columns = u"Nazwisko, Uwagi, Skan"_s, plain = stored(columns);
    table.NoLocalCreate = true; // its version is recorded
    table.EncryptTable(true, u"X_I<>2"_s);
    // The string grows by 10 bytes, 12 to 22; memo and picture by 9, 5 to 14 and 3 to 12. Row 2 is
    // left out by the condition and keeps its 5, and NULL and empty values stay as they were.
    EXPECT_EQ(stored(u"DATALENGTH(Nazwisko), DATALENGTH(Uwagi), DATALENGTH(Skan)"_s),
              u"22|14|12; 5|NULL|NULL; NULL|0|NULL"_s);
    EXPECT_EQ(shown(table, u"Nazwisko"), u"Dwanaście li,Nowak,"_s);
    // Decoding runs over the whole table, including row 2, which was never coded and must come
    // through unchanged.
    table.EncryptTable(false, {});
    EXPECT_EQ(stored(columns), plain);
}

TEST_F(CodedColumns, AValueUnderAnotherKeyIsNotCutByAPost) {
    table.Open();
    insert(table, {{u"Nazwisko"_s, u"Kowalska"}});
    table.Close();
    setFieldKey(keyFrom(12));
    table.Open();
    // Under key 12 the name cannot be decoded and is 18 characters long in a column of 12. Posting
    // Miasto must not cut it, or key 11 could no longer read it.
    change(table, {{u"Miasto"_s, u"Opole"}});
    setFieldKey(keyFrom(11));
    EXPECT_EQ(select(u"SELECT Nazwisko, Miasto FROM OSOBY"_s), u"Kowalska|Opole"_s);
}

TEST_F(CodedColumns, TheServersFunctions) {
    for (const bool bin : {false, true})
        EXPECT_EQ(
            select(
                u"SELECT dbo.fn_Ord('Ż'), dbo.fn_Byte(7), dbo.fn_Byte(-1), dbo.fn_Byte(-256), dbo.fn_Byte(-300), dbo.fn_Byte(-600)"_s,
                bin),
            u"175|7|255|0|212|-88"_s);
}

TEST_F(CodedColumns, AnEditOfOtherColumnsKeepsATextThatWasWrittenDirectly) {
    table.Open();
    insert(table, {{u"Nazwisko"_s, u"Nowak"}});
    // Written past Edit and Post, so the later post of Miasto must not bring back the "Nowak" it
    // had read earlier.
    table.SetStringField(u"Nazwisko"_s, u"Kowalska"_s);
    change(table, {{u"Miasto"_s, u"Łódź"}});
    EXPECT_EQ(select(u"SELECT Nazwisko, Miasto FROM OSOBY"_s), u"Kowalska|Łódź"_s);
}
