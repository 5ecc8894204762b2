/*
 * Checks conversions between SQL types: numbers, texts, bytes and moments, and the values that a
 * client sends and gets back. Most cases are rows of a table that go through one helper, which
 * starts from a text, converts it step by step and ends with a text again. So a row can show a
 * value that is lost or rounded on the way, and a failure is compared as text like any other
 * result. Columns have a stricter conversion of their own, tested apart.
 */
#include "platform/sqlserver/functions/convert.h"
#include "platform/sqlserver/catalog/type_facts.h"
#include "platform/system/exception.h"
#include "platform/system/variant.h"

#include <gtest/gtest.h>

using namespace sqlserver;
using ado::Type;
using Order = Settings::DateOrder;

namespace {

constexpr SqlType anyText{Type::VarCharMax}, moment{Type::DateTime}, money{Type::Money}, real{Type::Float},
    integer{Type::Int};

// Text -> each of the types in turn -> text in the style, or the number of the error on the way.
std::string through(const char *text, const std::vector<SqlType> &types, int style = 0,
                    Order order = Order::mdy) {
    // The order of day, month and year is the only setting that these tests change.
    const Settings settings{.dateOrder = order};
    try {
        Value value = Value::ofText(text);
        SqlType from = anyText;
        // The exchange hands over the type the value has now and notes the next one for the
        // following turn. Steps on the way use style 0; the row's style counts only for the last
        // conversion to text. With no types the text goes straight to that.
        for (const SqlType &to : types)
            value = convert(value, std::exchange(from, to), to, 0, settings);
        return convert(value, from, {Type::NVarCharMax}, style, settings).bytes.toStdString();
    } catch (const DatabaseError &error) {
        // Gives "error 245" and the like, so that a row can expect a number in place of a text.
        return "error " + std::to_string(error.nativeCode);
    }
}

} // namespace

TEST(Convert, NumbersTextsAndBytes) {
    // Float to int cuts off (-2.9 gives -2), while money to int rounds away from zero (-2.5 gives
    // -3). Money shows two decimals in style 0, commas too in style 1, and four decimals in style
    // 2. Numbers fill binary from the left with zeros, texts from the right. So -2 in two bytes is
    // FFFE, which is -2 again as smallint but 65534 as int.
    const struct {
        const char *text;
        // The types that the text passes through in turn, before it becomes text again. 123 as int
        // doesn't fit varchar(2) and gives "*", but as money it is "123.00", six characters, and
        // fails in varchar(5).
        std::vector<SqlType> types;
        const char *expected;
        // Comes last with a default, so that rows without a style can leave it out.
        int style = 0;
    } cases[] = {
        {" +12 ", {integer}, "12"},
        {"", {integer}, "0"},
        {"1.5", {integer}, "error 245"},
        {"+-1", {integer}, "error 245"},
        {"2147483648", {integer}, "error 248"},
        {"-9223372036854775808", {{Type::BigInt}}, "-9223372036854775808"},
        {"40000", {integer, {Type::SmallInt}}, "error 220"},
        {"True", {{Type::Bit}}, "1"},
        {"-7", {{Type::Bit}}, "1"},
        {"tak", {{Type::Bit}}, "error 245"},
        {"8.0", {real}, "8"},
        {"1234567", {real}, "1.23457e+006"},
        {"0.00001", {real}, "1e-005"},
        {"0.5", {real}, "5.0000000e-001", 1},
        {"1,5", {real}, "error 8114"},
        {"nan", {real}, "error 8114"},
        {"-2.9", {real, integer}, "-2"},
        {"1e30", {real, integer}, "error 8115"},
        {"-2.5", {money, integer}, "-3"},
        {"1234.565", {money}, "1234.57"},
        {"-0.001", {money}, "0.00"},
        {"-$123,456.5", {money}, "-123,456.50", 1},
        {"922337203685477.5807", {money}, "922337203685477.5807", 2},
        {"1.00005", {real, money}, "1.0001", 2},
        {"1 zł", {money}, "error 235"},
        {"2.675", {{Type::Numeric, 5, 2}}, "2.68"},
        {".5", {{Type::Numeric, 5, 3}}, "0.500"},
        {"999.995", {{Type::Numeric, 5, 2}}, "error 8115"},
        {"", {{Type::Numeric, 5, 2}}, "error 8114"},
        {"żółw", {{Type::VarChar, 3}}, "żół"},
        {"żя", {{Type::Char, 4}}, "żia "},
        {"123", {integer, {Type::VarChar, 2}}, "*"},
        {"123", {money, {Type::VarChar, 5}}, "error 8115"},
        {"258", {integer, {Type::Binary, 6}}, "0x000000000102", 1},
        {"-2", {integer, {Type::Binary, 2}, {Type::SmallInt}}, "-2"},
        {"-2", {integer, {Type::Binary, 2}, integer}, "65534"},
        {"1.5", {money, {Type::Binary, 8}, money}, "1.50"},
        {"ż", {{Type::Binary, 2}}, "BF00", 2},
        {"ż", {{Type::NVarChar, 1}, {Type::VarBinary, 9}}, "7C01", 2},
        {"-2", {integer, moment}, "1899-12-30", 23},
        {"-0.25", {real, moment, {Type::Binary, 8}, moment}, "1899-12-31 18:00:00", 120},
        {"1900-01-02 12:00", {moment, integer}, "2"},
        {"3000000", {integer, moment}, "error 8115"},
        {"2024-02-29 23:59:30", {{Type::SmallDateTime}}, "2024-03-01 00:00:00", 120},
        {"2024-02-29 23:59", {dateType}, "2024-02-29"},
    };
    // The row's text is shown on failure; several rows share a text, so the compared values tell
    // which one it was.
    for (const auto &row : cases)
        EXPECT_EQ(through(row.text, row.types, row.style), row.expected) << row.text;
}

TEST(Convert, ReadsMomentsByTheDateOrder) {
    // A date with dashes follows the order of day and month even behind the year: under dmy
    // 2024-03-01 is 3 January. With a T, or as eight digits, it is read the same in every order.
    // Two-digit years turn at 50: 49 is 2049 and 50 is 1950. Error 242 is for dates that can be
    // read but don't exist or lie out of range, 241 for texts that are no date.
    const struct {
        // After a dot the digits are a fraction, so .5 is half a second; after a colon they are
        // milliseconds. A datetime counts in 1/300 of a second: 5 ms is 1.5 steps, rounded to 2,
        // which shows as .007. In the same way .999 becomes the next full second, here in the next
        // year.
        const char *text, *expected;
        Order order = Order::mdy;
    } cases[] = {
        {"", "1900-01-01T00:00:00"},
        {"03.01.2024", "2024-03-01T00:00:00"},
        {"03.01.2024", "2024-01-03T00:00:00", Order::dmy},
        {"2024-03-01", "2024-03-01T00:00:00"},
        {"2024-03-01", "2024-01-03T00:00:00", Order::dmy},
        {"2024-03-01T08:05:00", "2024-03-01T08:05:00", Order::dmy},
        {"20240301 8:05", "2024-03-01T08:05:00", Order::dmy},
        {"1/2/49", "2049-01-02T00:00:00"},
        {"50/1/2", "1950-01-02T00:00:00", Order::ymd},
        {"12.30.1899", "1899-12-30T00:00:00"},
        {"Mar  1 2024 12:05AM", "2024-03-01T00:05:00"},
        {"1 march, 2024 4 pm", "2024-03-01T16:00:00"},
        {"10:20:30.5", "1900-01-01T10:20:30.500"},
        {"10:20:30:5", "1900-01-01T10:20:30.007"},
        {"2023-12-31 23:59:59.999", "2024-01-01T00:00:00"},
        {"1753-01-01", "1753-01-01T00:00:00"},
        {"9999-12-31 23:59:59.997", "9999-12-31T23:59:59.997"},
        {"1752-12-31", "error 242"},
        {"13.01.2024", "error 242"},
        {"2023-02-29", "error 242"},
        {"24:00", "error 242"},
        {"2024-03", "error 241"},
        {"2024-03-01-", "error 241"},
        {"jutro", "error 241"},
    };
    // Style 126 writes all parts with the year first, so a swap of day and month shows.
    for (const auto &row : cases)
        EXPECT_EQ(through(row.text, {moment}, 126, row.order), row.expected) << row.text;
}

TEST(Convert, WritesMomentsByStyle) {
    // Styles below 100 can shorten the year to two digits, as 4 does; 101 and 102 write four. The
    // .123 survives because it lies next to a step of 1/300 second. An unknown style is an error
    // and doesn't fall back to 0.
    const std::pair<int, const char *> cases[] = {
        {0, "Mar  1 2024  2:05PM"}, {4, "01.03.24"},
        {101, "03/01/2024"},        {102, "2024.03.01"},
        {105, "01-03-2024"},        {106, "01 Mar 2024"},
        {108, "14:05:09"},          {109, "Mar  1 2024  2:05:09:123PM"},
        {112, "20240301"},          {121, "2024-03-01 14:05:09.123"},
        {99, "error 281"},
    };
    for (const auto &[style, expected] : cases)
        EXPECT_EQ(through("2024-03-01 14:05:09.123", {moment}, style), expected) << style;
}

// A plain conversion cuts "żółw" to three letters without a word. For a column only trailing
// blanks may go; a lost letter or byte must throw.
TEST(Convert, AColumnLosesNothingButBlanks) {
    // The length counts characters, not bytes: "żó" fits although it takes four bytes in UTF-8.
    const SqlType column{Type::VarChar, 2};
    EXPECT_EQ(convertForColumn(Value::ofText("żó  "), anyText, column, {}).bytes, "żó");
    EXPECT_THROW(convertForColumn(Value::ofText("żół"), anyText, column, {}), DatabaseError);
    EXPECT_THROW(convertForColumn(Value::ofBytes("abc"), {Type::Image}, {Type::Binary, 2}, {}),
                 DatabaseError);
}

TEST(Convert, ClientValuesComeBackAsTheyWent) {
    // Starts with a null. The text and the bytes have a zero within, so their lengths are given,
    // and a conversion that stopped at the zero would be found out.
    const Variant values[] = {{},
                              true,
                              7,
                              qint64(1) << 40,
                              0.1,
                              Money::fromTenThousandths(-12345),
                              Variant::dateTime(-1.25),
                              QString::fromUtf16(u"ż\0я", 3),
                              QByteArray("\0\xFF", 2)};
    for (const Variant &value : values) {
        // The type is derived from the value itself, as a client sends no type along, and both
        // directions must use the same one.
        const SqlType type = typeOfVariant(value);
        EXPECT_TRUE(toVariant(fromVariant(value, type, {}), type) == value) << int(type.type);
    }
    EXPECT_EQ(fromVariant(2.0, moment, {}).integer, 0); // the client's day 2 is 1 January 1900
}
