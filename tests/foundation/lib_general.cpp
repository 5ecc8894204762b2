/*
 * Checks small helpers for hours, colours, texts, errors and dataset fields. Most compare a result
 * with a fixed value. The field test builds a table in memory and counts change events, because
 * the setters must not assign a value that is already there.
 */
#include "foundation/lib_general.h"

#include "foundation/main_var.h"
#include "platform/ado/ado_dataset.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

TEST(LibGeneral, HoursAndMinutes) {
    // The value counts parts of an hour: 25 parts of 100 are 15 minutes. The sign survives when
    // the hours are 0, as in -0:05, and 999 of 1000 gives 59.94 minutes, which rounds to 60 and
    // carries into 1:00.
    struct Case {
        int value, partsOfHour;
        QString expected;
    };
    for (const Case &c : std::initializer_list<Case>{{90, 60, u"1:30"_s},
                                                     {-65, 60, u"-1:05"_s},
                                                     {-5, 60, u"-0:05"_s},
                                                     {25, 100, u"0:15"_s},
                                                     {5, 8, u"0:38"_s}, // 37.5 goes to the even minute
                                                     {999, 1000, u"1:00"_s}})
        EXPECT_EQ(Lib::IntToHoursStr(c.value, c.partsOfHour), c.expected);
    // An hour of no parts cannot be divided, so this must throw.
    EXPECT_THROW(Lib::IntToHoursStr(5, 0), Exception);
}

TEST(LibGeneral, Colors) {
    // Red is the lowest byte and blue the highest, so yellow, which is red and green, is 00FFFF. A
    // text of digits is taken as the number itself, and an unknown name gives 0.
    EXPECT_EQ(ColorNameToColor(u"Yellow"_s), 0x00FFFF);
    EXPECT_EQ(ColorNameToColor(u"skyblue"_s), 0xF0CAA6);
    EXPECT_EQ(ColorNameToColor(u"255"_s), 255);
    EXPECT_EQ(ColorNameToColor(u"abc"_s), 0);
}

TEST(LibGeneral, Texts) {
    EXPECT_EQ(DoubleAsterisks(u"O'Neil"_s), u"O''Neil"_s);
    // The tail starts at the hash and loses its quotation marks, but keeps the space at the end.
    EXPECT_EQ(GetHashTail(u" bgcolor=\"#dcdcdc\" "_s), u"#dcdcdc "_s);
    EXPECT_EQ(GetHashTail(u"dcdcdc"_s), QString());
    // The _s literal keeps the zero character, so it really reaches the function and comes back as
    // ý.
    EXPECT_EQ(CheckSpCh(u"a;b\0"_s), u"aţbý"_s);
    // The month comes first in this format, and the quotation marks belong to the result.
    EXPECT_EQ(MyFormatDateTime(u"mm.dd.yyyy"_s, encodeDate(2024, 3, 1)), u"'03.01.2024'"_s);
}

TEST(LibGeneral, RaisingLeavesTheLastError) {
    const QScopedValueRollback library(MainVar::mainDLL, true);
    try {
        Lib::RaiseException(u"Brak danych"_s);
    } catch (const Exception &e) {
        EXPECT_EQ(e.message(), u"Brak danych"_s);
    }
    EXPECT_EQ(MainVar::mainLastError, u"Brak danych"_s);
    // No rollback guards this global, so it is emptied by hand for the tests that follow.
    MainVar::mainLastError.clear();
}

TEST(LibGeneral, SettersLeaveEqualValuesAlone) {
    TADODataSet table;
    table.FieldDefs.Add(u"NAZWA"_s, TFieldType::String, 20);
    table.FieldDefs.Add(u"ILE"_s, TFieldType::Integer);
    table.FieldDefs.Add(u"PLIK"_s, TFieldType::Blob);
    table.FieldDefs.Add(u"KOPIA"_s, TFieldType::Blob);
    table.Open();
    TField &name = table.FieldByName(u"NAZWA"), &count = table.FieldByName(u"ILE");
    // A field takes values only while a record is being edited or added.
    table.Append();
    // Null is no value yet: even an empty text and 0 are assigned.
    SetStringField(name, {});
    SetIntegerField(count, 0);
    EXPECT_FALSE(name.IsNull());
    EXPECT_FALSE(count.IsNull());
    SetStringField(name, u"Ala"_s);

    int changes = 0;
    // The handler is attached after the first assignments, so it counts just those that follow.
    // Both fields share it.
    name.OnChange = count.OnChange = [&](TField &) { ++changes; };
    SetStringField(name, u"Ala"_s);
    SetIntegerField(count, 0);
    EXPECT_EQ(changes, 0);
    // The comparison heeds case, so "ala" is a new value.
    SetStringField(name, u"ala"_s);
    EXPECT_EQ(changes, 1);

    TField &file = table.FieldByName(u"PLIK"), &copy = table.FieldByName(u"KOPIA");
    // The zero byte in the middle shows that the content is copied by its length and not as a C
    // string.
    file.SetAsBytes("a\0b"_ba);
    CopyBlobField(file, copy);
    EXPECT_EQ(copy.AsBytes(), "a\0b"_ba);
    file.Clear();
    // A null source must clear what the copy held before.
    CopyBlobField(file, copy);
    EXPECT_TRUE(copy.IsNull());

    name.SetDisplayLabel(u"Nazwa firmy"_s);
    EXPECT_EQ(FieldByDisplayLabel(table, u"Nazwa firmy"_s), &name);
    EXPECT_EQ(FieldByDisplayLabel(table, u"nazwa firmy"_s), nullptr);
}
