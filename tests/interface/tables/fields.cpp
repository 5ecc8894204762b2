#include "interface/table_host.h"

#include <ranges>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// A query over a table with a column of every type, and a new row begun in it.
class EveryType : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        onCompany(
            u"CREATE TABLE Typy (X_I int IDENTITY PRIMARY KEY, Tekst varchar(5), Szeroki nvarchar(5), "
            u"Maly smallint, Liczba int, Duzy bigint, Flaga bit, Ulamek float, Kwota money, Chwila datetime, "
            u"Bajty binary(4), Zmienne varbinary(4), Notatka text, SzerokaNotatka ntext, Obraz image)"_s);
        row = OpenQuery(u"SELECT * FROM Typy", false);
        ASSERT_TRUE(succeeded(row && TableInsert(row)));
    }

    void store() {
        EXPECT_TRUE(succeeded(TablePost(row)));
        TableRequery(row);
    }

    int row = 0;
};

template <typename Value>
QByteArray bytesOf(Value value) {
    return QByteArray(reinterpret_cast<const char *>(&value), sizeof value);
}

} // namespace

TEST_F(EveryType, ValuesReachTheServerAndComeBack) {
    EXPECT_TRUE(GetTableFieldIsNull(row, u"Liczba"));
    SetTableFieldAsString(row, u"Tekst", u"Żółwie");
    SetTableFieldAsString(row, u"Szeroki", u"Ελλάς");
    SetTableFieldAsString(row, u"Maly", u"-7");
    SetTableFieldAsInteger(row, u"Liczba", -2'000'000'000);
    SetTableFieldAsString(row, u"Duzy", u"9007199254740993");
    SetTableFieldAsBoolean(row, u"Flaga", 0x101);
    SetTableFieldAsFloat(row, u"Ulamek", 0.125);
    SetTableFieldAsFloat(row, u"Kwota", 1234.5678);
    SetTableFieldAsDate(row, u"Chwila", 45000.75);
    SetTableFieldAsString(row, u"Notatka", wide(QString(9000, u'ą')));
    SetTableFieldAsCodedString(row, u"SzerokaNotatka", u"Hasło 1");
    EXPECT_TRUE(TablePost(row));
    EXPECT_TRUE(lastError().contains(u"\"Tekst\""_s)) << "its last letter is lost";
    TableRequery(row);

    EXPECT_THAT(onCompany(u"SELECT Tekst, Szeroki, Maly, Liczba, Duzy, Flaga, CAST(Kwota*10000 AS int), "
                          u"CONVERT(varchar(16), Chwila, 120) FROM Typy"_s),
                ElementsAre(u"Żółwi|Ελλάς|-7|-2000000000|9007199254740993|1|12345678|2023-03-15 18:00"_s));
    EXPECT_EQ(GetTableFieldAsInteger(row, u"maly"), -7);
    EXPECT_EQ(textIn(row, u"Duzy"), u"9007199254740993"_s);
    EXPECT_EQ(GetTableFieldAsBoolean(row, u"Flaga"), 1);
    EXPECT_EQ(textIn(row, u"Ulamek"), u"0,125"_s);
    EXPECT_EQ(GetTableFieldAsFloat(row, u"Kwota"), 1234.5678);
    EXPECT_EQ(GetTableFieldAsDate(row, u"Chwila"), 45000.75);
    EXPECT_EQ(textOf(GetTableFieldAsMemo, row, u"Notatka"), QString(9000, u'ą'));
    EXPECT_NE(textIn(row, u"SzerokaNotatka"), u"Hasło 1"_s);
    EXPECT_EQ(textOf(GetTableFieldAsDecodedString, row, u"SzerokaNotatka"), u"Hasło 1"_s);
    EXPECT_TRUE(TableLocate(row, u"Chwila", {DADEVE_DATE, {}, {.real = 45000.75}}, false));
    EXPECT_TRUE(TableLocate(row, u"Flaga", {DADEVE_BOOLEAN, {}, {.int16 = -1}}, false));

    // A setter's failure names the call only for texts.
    const QString notEditing = u"Dataset not in edit or insert mode"_s;
    EXPECT_FALSE(SetTableFieldAsCodedString(row, u"Tekst", u"x"));
    EXPECT_TRUE(lastError().endsWith(notEditing + u" (SetTableFieldAsString(%1,Tekst))"_s.arg(row)));
    EXPECT_FALSE(SetTableFieldAsInteger(row, u"Liczba", 1));
    EXPECT_TRUE(lastError().endsWith(notEditing));
    EXPECT_EQ(GetTableFieldAsInteger(row, u"Tekst"), 0);
    EXPECT_TRUE(lastError().endsWith(u" (GetTableFieldAsInteger(%1,Tekst))"_s.arg(row)));

    ASSERT_TRUE(TableEdit(row));
    EXPECT_FALSE(SetTableFieldAsInteger(row, u"Maly", 40000));
    EXPECT_TRUE(SetTableFieldClear(row, u"Liczba"));
    store();
    EXPECT_THAT(onCompany(u"SELECT Maly, Liczba FROM Typy"_s), ElementsAre(u"-7|"_s));
}

TEST_F(EveryType, LettersThatAColumnLacksBecomeTheNearestOnes) {
    SetTableFieldAsString(row, u"Tekst", u"Muñoz");
    SetTableFieldAsString(row, u"Szeroki", u"Muñoz");
    EXPECT_TRUE(TablePost(row));
    EXPECT_TRUE(lastError().contains(u"\"Tekst\""_s)) << lastError().toStdString();
    EXPECT_THAT(onCompany(u"SELECT Tekst, Szeroki FROM Typy WHERE Tekst='Muñoz'"_s),
                ElementsAre(u"Munoz|Muñoz"_s));
    TableRequery(row);
    EXPECT_TRUE(TableLocate(row, u"Tekst", {DADEVE_TEXT, {}, {.text = u"Muñoz"}}, false));
}

TEST_F(EveryType, RawDataHasTheLayoutOfItsType) {
    const struct {
        const char16_t *field;
        int type;
        QByteArray data;
        const char16_t *text;
    } cases[] = {
        {u"Tekst", 1, "\xAF\xF3\xB3w\0"_ba, u"Żółw"},
        {u"Szeroki", 24, bytesOf(std::array{u'λ', u'x', u'\0'}), u"λx"},
        {u"Maly", 2, bytesOf(qint16(-300)), u"-300"},
        {u"Liczba", 3, bytesOf(70000), u"70000"},
        {u"Duzy", 25, bytesOf(qint64(1) << 40), u"1099511627776"},
        {u"Flaga", 5, bytesOf(qint16(1)), u"True"},
        {u"Ulamek", 6, bytesOf(2.5), u"2,5"},
        {u"Kwota", 7, bytesOf(19.99), u"19,99"},
        {u"Chwila", 11, bytesOf(45000.0), u"15-03-2023"},
        {u"Bajty", 12, "A\0\xFF\1"_ba, u"A"},
        {u"Zmienne", 13, bytesOf(qint16(2)) + "BC", u"BC"},
    };
    for (const auto &each : cases)
        EXPECT_TRUE(succeeded(SetTableFieldAsBytes(row, each.field, each.data.constData())));
    store();
    for (const auto &[field, type, data, text] : cases) {
        SCOPED_TRACE(type);
        QByteArray buffer(20, '#');
        EXPECT_TRUE(succeeded(GetTableFieldAsBytes(row, field, buffer.data() + 1)));
        EXPECT_EQ(buffer, ('#' + data).leftJustified(20, '#'));
        EXPECT_EQ(GetTableFieldType(row, field), type);
        EXPECT_EQ(textIn(row, field), QStringView(text));
    }
    EXPECT_EQ(GetTableFieldSize(row, u"Bajty"), 4);
    EXPECT_TRUE(refusedWith(GetTableFieldAsBytes(row, u"Obraz", QByteArray(8, 0).data()),
                            u"Pole Obraz nie ma stałego rozmiaru (GetTableFieldAsBytes(#,Obraz))"_s, row));
}

TEST_F(EveryType, BlobsTravelAsBuffersAndFiles) {
    const QByteArray picture = "\x89PNG\0\1\2"_ba;
    const QString file = installation.folder() + u"/obraz.png"_s;
    EXPECT_TRUE(succeeded(SetTableFieldAsBlob(row, u"Obraz", picture.constData(), int(picture.size()))));
    EXPECT_TRUE(succeeded(SetTableFieldAsBlob(row, u"Obraz", nullptr, 0)));
    store();
    for (const int length : {-1, 0, 3, 10}) {
        QByteArray buffer(10, '#');
        EXPECT_TRUE(GetTableFieldAsBlob(row, u"Obraz", buffer.data(), length));
        EXPECT_EQ(buffer, picture.left(std::max(length, 0)).leftJustified(10, '#'));
    }
    EXPECT_TRUE(succeeded(GetTableFieldToFile(row, u"Obraz", wide(file))));

    ASSERT_TRUE(TableEdit(row));
    EXPECT_TRUE(succeeded(SetTableFieldFromFile(row, u"Obraz", nullptr)));
    EXPECT_TRUE(GetTableFieldIsNull(row, u"Obraz"));
    EXPECT_TRUE(succeeded(SetTableFieldFromFile(row, u"Obraz", wide(file))));
    EXPECT_FALSE(SetTableFieldFromFile(row, u"Obraz", u"/nie/ma"));
    EXPECT_TRUE(lastError().endsWith(u" (SetTableFieldFromFile(%1,Obraz))"_s.arg(row)));
    EXPECT_TRUE(
        refusedWith(SetTableFieldAsBlob(row, u"Liczba", "x", 1), u"Pole Liczba nie jest polem typu BLOB"_s));
    EXPECT_TRUE(refusedWith(SetTableFieldAsBlob(row, u"Obraz", nullptr, 1), u"Brak bufora"_s));
    store();
    EXPECT_THAT(onCompany(u"SELECT COUNT(*) FROM Typy WHERE CAST(Obraz AS varbinary(20))=0x89504E47000102"_s),
                ElementsAre(u"1"_s));
}

using Fields = HostAtWork;

TEST_F(Fields, AreDescribed) {
    const int users = OpenTable(u"UŻYTKOWNICY", false);
    std::vector<TFieldStruct> records(256);
    const int count = GetTableFieldDefs(users, records.data());
    ASSERT_EQ(count, GetTableFieldCount(users));
    const auto described = [&](QStringView name) {
        const TFieldStruct &field = *std::ranges::find(
            records, name, [](const TFieldStruct &record) { return QStringView(record.FieldName + 0); });
        QStringList parts;
        for (const char16_t *text : {field.Name, field.DisplayLabel, field.KeyField, field.LookupTableName,
                                     field.LookupKeyField, field.LookupResultField})
            parts += QStringView(text).toString();
        return parts.join(u'|') + u" %1 %2 %3"_s.arg(field.DataType).arg(field.Size).arg(field.Required);
    };
    EXPECT_EQ(described(u"Nazwa"), u"UserTNazwa|Nazwa|||| 1 20 1"_s);
    EXPECT_TRUE(
        described(u"Grupa").startsWith(u"UserTGrupa|Grupa|X_IRights|GRUPY PRAW DOSTĘPU|X_I|NAZWA 1 "));

    EXPECT_EQ(textOf(GetTableFieldName, users, u"Imię"), u"UserTImie"_s);
    EXPECT_TRUE(refusedWith(GetTableFieldName(users, u"imię", nullptr), {}));
    EXPECT_EQ(textOf(GetTableFieldDispName, users, u"imie"), u"Imię"_s);
    EXPECT_EQ(textOf(GetTableFieldNameFromNr, users, 0), u"Nazwa"_s);
    for (const int number : {-1, count})
        EXPECT_TRUE(refusedWith(GetTableFieldNameFromNr(users, number, nullptr),
                                u"Błędny uchwyt tabeli lub numer pola (GetTableFieldNameFromNr(#))"_s,
                                users));

    // Hosts have room for 256 records, and each text for 128 characters.
    const int places = OpenTable(u"MIEJSCOWOŚCI", false);
    records.resize(size_t(GetTableFieldDefs(places, records.data())));
    EXPECT_EQ(std::ranges::max(records | std::views::transform([](const TFieldStruct &record) {
                                   return QStringView(record.Origin + 0).size();
                               })),
              127);
    const int query = OpenQuery(wide(u"SELECT 1"_s + u",1"_s.repeated(299)), true);
    records = std::vector<TFieldStruct>(256);
    EXPECT_EQ(GetTableFieldDefs(query, records.data()), 300);
    EXPECT_EQ(QStringView(records.back().Name + 0), u"_Field_255"_s);
}

TEST_F(Fields, CodesHaveTextsAndValues) {
    onCommon(
        u"UPDATE USERS SET X_Remote=1 INSERT INTO KODY (TABLENAME, FIELDNAME, VALUE, TEXT) VALUES "
        u"('USERS', 'X_TempIde', 7, 'siedem'), ('USERS', 'X_TempIde', 2, 'dwa'), ('FIRM', 'X_TempIde', 1, 'x')"_s);
    const int users = OpenTableEx(u"UŻYTKOWNICY", false, u"");
    EXPECT_EQ(textIn(users, u"X_Remote"), u"Włączone"_s);
    EXPECT_EQ(GetTableFieldAsInteger(users, u"X_Remote"), 1);
    EXPECT_EQ(textOf(GetTableFieldStrings, users, u"x_remote"),
              u"Wyłączone\r\nWłączone\r\nTylko zdalne\r\n"_s);
    EXPECT_EQ(textOf(GetTableFieldValues, users, u"X_Remote"), u"0\r\n1\r\n2\r\n"_s);
    EXPECT_EQ(textOf(GetTableFieldStrings, users, u"X_TempIde"), u"dwa\r\nsiedem\r\n"_s);
    EXPECT_EQ(textOf(GetTableFieldValues, users, u"X_TempIde"), u"2\r\n7\r\n"_s);
    EXPECT_EQ(textOf(GetTableFieldStrings, users, u"Nazwa"), QString());
    for (const auto list : {GetTableFieldStrings, GetTableFieldValues}) {
        EXPECT_TRUE(refusedWith(list(users, u"X_Remote", nullptr), {}));
        EXPECT_TRUE(succeeded(list(users, u"Nazwa", nullptr)));
    }

    EXPECT_TRUE(refusedWith(SetTableFieldStrings(users, u"X_Remote", u"Off\r\nOn"), {}));
    EXPECT_EQ(textIn(users, u"X_Remote"), u"On"_s);
    OpenTableEx(u"UŻYTKOWNICY", false, u"");
    EXPECT_EQ(textOf(GetTableFieldStrings, users, u"X_Remote"), u"Off\r\nOn\r\n\r\n"_s);

    EXPECT_EQ(textOf(GetSQLDateFormat), u"mm.dd.yyyy"_s);
    EXPECT_EQ(textOf(GetEncryptedField, u"dbo.", u"Pesel", u"P", 11), u"Pesel AS P"_s);
    EXPECT_EQ(textOf(GetEncryptedField, u"dbo.", u"Pesel", nullptr, 11), u"Pesel"_s);
}
