/*
 * Pins down how dates, numbers and message texts are written and read with Polish regional forms.
 * Most tests work on the default forms or pass their own as an argument. The last one replaces the
 * shared forms for its duration, because Variant takes them from there.
 */
#include "platform/system/exception.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "platform/system/format_text.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

// Blanks between thousands are no-break spaces; expectations are easier to read with "_".
QString visible(QString text) { return text.replace(QChar::Nbsp, u'_'); }

// What holds once the library is initialised.
RegionalFormats withDashes() {
    // Starts from the defaults, which write a dot between the parts of a date.
    RegionalFormats formats;
    formats.dateSeparator = u'-';
    formats.shortDate = u"dd-mm-yyyy"_s;
    return formats;
}

} // namespace

TEST(FormatDate, WritesByPattern) {
    const TDateTime moment = encodeDate(2024, 3, 5) + encodeTime(7, 8, 9);
    // The slash stands for the date separator, so d/m/yyyy gives 5.3.2024, while quoted letters
    // are copied as they are. In "hh:mm dd-mm" the first mm follows the hour and gives the minutes
    // 08, the second follows the day and gives the month 03.
    const struct {
        QString pattern, text;
    } cases[] = {
        {u"dd-mm-yyyy"_s, u"05-03-2024"_s},
        {u"mm.dd.yyyy hh:nn:ss"_s, u"03.05.2024 07:08:09"_s},
        {u"yyyymm"_s, u"202403"_s},
        {u"yymmdd"_s, u"240305"_s},
        {u"HH:mm"_s, u"07:08"_s}, // minutes after the hour
        {u"d/m/yyyy 'dd' h"_s, u"5.3.2024 dd 7"_s},
        {u"hh:mm dd-mm"_s, u"07:08 05-03"_s},
    };
    for (const auto &c : cases)
        EXPECT_EQ(formatDateTime(c.pattern, moment), c.text) << c.pattern.toStdString();
    EXPECT_EQ(dateTimeToStr(moment), u"05.03.2024 07:08:09"_s);
    EXPECT_EQ(dateToStr(0), u"30.12.1899"_s);
    EXPECT_EQ(monthName(10), u"październik"_s);
    // A month out of range gives an empty text, not an exception.
    EXPECT_EQ(monthName(13), QString());
}

TEST(FormatDate, ReadsInTheOrderOfTheShortDate) {
    const TDateTime day = encodeDate(2024, 12, 31);
    EXPECT_EQ(strToDate(u"31.12.2024"), day);
    // Blanks around the date are ignored and the year 24 is read as 2024.
    EXPECT_EQ(strToDate(u" 31-12-24 ", withDashes()), day);
    RegionalFormats yearFirst;
    yearFirst.shortDate = u"yyyy-mm-dd"_s;
    EXPECT_EQ(strToDate(u"2024-12-31", yearFirst), day);
    // Dashes are read even though the default forms write dots, and missing seconds count as zero.
    EXPECT_EQ(strToDateTime(u"31-12-2024 23:59"), day + encodeTime(23, 59, 0));
    EXPECT_EQ(strToTime(u"07:08:09"), encodeTime(7, 8, 9));
    // Refused are missing or empty parts, a wrong order, a day that the month lacks, a year of
    // five digits, and anything left behind the date, even a valid time.
    for (const QString &text : {u""_s, u"31"_s, u"2024-12-31"_s, u"31-02-2024"_s, u"31--12-2024"_s,
                                u"1-1-20240"_s, u"31-12-2024x"_s, u"31-12-2024 10:00"_s})
        EXPECT_THROW(strToDate(text), Exception) << text.toStdString();
    EXPECT_THROW(strToTime(u"24:00"), Exception);
    try {
        strToDate(u"2024-12-31", withDashes());
        ADD_FAILURE();
    } catch (const Exception &refusal) { // a host's author learns from it how dates are written
        EXPECT_TRUE(refusal.message().contains(u"dd-mm-yyyy")) << refusal.what();
    }
}

TEST(FormatNumber, WritesByMask) {
    // The sections serve positive, negative and zero values in turn. The value 0.001 rounds to
    // zero at two places, so it takes the third section, where a lone # writes nothing.
    const QString amount = u"###########0,.00;-###########0,.00;#"_s;
    // Digits fill a mask from the right and surplus ones go before its first place: 12345 in 00-00
    // gives 123-45. A value that rounds to zero loses its minus, as -0.004 does. An empty negative
    // section falls back to the first one with a minus, and a quoted semicolon does not end a
    // section.
    const struct {
        QString mask;
        double value;
        QString text;
    } cases[] = {
        {u"#,##0.00"_s, 1234567.891, u"1_234_567,89"_s},
        {u"#,##0.00"_s, -1234.5, u"-1_234,50"_s},
        {u"#,##0.00"_s, 0.125, u"0,13"_s}, // halves away from zero
        {u"0.00"_s, -0.004, u"0,00"_s},
        {u"0.00"_s, 99.995, u"100,00"_s},
        {u"0000"_s, 36, u"0036"_s},
        {u"0000"_s, 123456, u"123456"_s},
        {u"P/000'-0'"_s, 7, u"P/007-0"_s},
        {u"00-00"_s, 12345, u"123-45"_s},
        {u"0.######"_s, 8, u"8"_s},
        {u"0.####"_s, 0.05, u"0,05"_s},
        {u"#.##"_s, 0.5, u",5"_s},
        {amount, 1234.5, u"1_234,50"_s},
        {amount, -1234.5, u"-1_234,50"_s},
        {amount, 0, QString()},
        {amount, 0.001, QString()},
        {u"0;(0);\"brak;\""_s, -5, u"(5)"_s},
        {u"0;(0);\"brak;\""_s, 0, u"brak;"_s},
        {u"0;;-"_s, -5, u"-5"_s},
        {QString(), 1234.5, u"1234,5"_s},
    };
    for (const auto &c : cases)
        EXPECT_EQ(visible(formatFloat(c.mask, c.value)), c.text) << c.mask.toStdString() << " of " << c.value;
    // The largest amount has 19 digits, more than a double can hold, so it must be formatted
    // without passing through one.
    EXPECT_EQ(visible(formatFloat(u"#,##0.00", Money::fromText(u"922337203685477.5807"_s))),
              u"922_337_203_685_477,58"_s);
}

TEST(FormatNumber, WritesTheShortestForm) {
    // The sum 0.1 + 0.2 is slightly above 0.3 as a double, and that excess must not show.
    // Exponents appear from 1E15 upwards and for small values such as 0.000015, but not yet for
    // 0.0001.
    const struct {
        double value;
        QString text;
    } cases[] = {
        {8, u"8"_s},           {0.5, u"0,5"_s},         {0.1 + 0.2, u"0,3"_s}, {-0.0, u"0"_s},
        {0.0001, u"0,0001"_s}, {0.000015, u"1,5E-5"_s}, {-1e15, u"-1E15"_s},   {1e14, u"100000000000000"_s}};
    for (const auto &c : cases)
        EXPECT_EQ(floatToStr(c.value), c.text);
    EXPECT_EQ(currToStr(Money::fromText(u"-922337203685477.5"_s)), u"-922337203685477,5"_s);
    EXPECT_EQ(currToStr(Money::fromText(u"0.0005"_s)), u"0,0005"_s);
    EXPECT_THROW(floatToStr(std::numeric_limits<double>::infinity()), Exception);
}

TEST(FormatNumber, ReadsTheDecimalComma) {
    EXPECT_EQ(strToFloat(u" -12,5 "), -12.5);
    EXPECT_EQ(strToCurr(u"0,1"), Money::fromText(u"0.1"_s));
    // Neither a decimal point, a blank between thousands, a unit nor a word for infinity is
    // accepted.
    for (const QString &text : {u""_s, u"1.5"_s, u"1 234"_s, u"12 zł"_s, u"inf"_s}) {
        EXPECT_THROW(strToFloat(text), Exception) << text.toStdString();
        EXPECT_THROW(strToCurr(text), Exception) << text.toStdString();
    }
}

TEST(FormatText, PutsArgumentsIn) {
    EXPECT_EQ(formatText(u"%.4d.rml"_s, {36}), u"0036.rml"_s);
    // Precision counts digits without the sign, so -5 with .2 becomes -05; a minus before the
    // width aligns to the left.
    EXPECT_EQ(formatText(u"%2.0d%d|%-4d|%.2d"_s, {3, 2024, 7, -5}), u" 32024|7   |-05"_s);
    // Without a precision %n writes two places, and -1.005 is exact as Money, so it rounds away
    // from zero to -1,01.
    EXPECT_EQ(visible(formatText(u"%8.2n %n"_s, {1234.5, Money::fromText(u"-1.005"_s)})),
              u"1_234,50 -1,01"_s);
    // An explicit index also moves the position: after %0:s the plain %s takes argument 1. The %s
    // inside that argument is text and is not filled in again.
    EXPECT_EQ(formatText(u"%s '%s' '%1:s' %0:s %s 100%%"_s, {u"a"_s, u"b%s"_s}),
              u"a 'b%s' 'b%s' a b%s 100%"_s);
    EXPECT_THROW(formatText(u"%s %s"_s, {1}), Exception);
    EXPECT_THROW(formatText(u"%"_s, {1}), Exception);
}

TEST(Variant, WritesAndReadsRegionalForms) {
    // Restores the shared forms when the test ends, also after a failure, so that other tests see
    // the defaults.
    const QScopedValueRollback keep(regionalFormats(), withDashes());
    EXPECT_EQ(Variant(0.5).toString(), u"0,5"_s);
    EXPECT_EQ(Variant(Money::fromText(u"12.50"_s)).toString(), u"12,5"_s);
    EXPECT_EQ(Variant::dateTime(45351.5).toString(), u"29-02-2024 12:00:00"_s);
    EXPECT_EQ(Variant(u"29-02-2024"_s).toDateTime(), 45351);
    EXPECT_EQ(Variant(u"0,5"_s).toDouble(), 0.5);
    // Money is read with a decimal point here, though strToCurr refuses one.
    EXPECT_EQ(Variant(u"0.5"_s).toMoney(), Money::fromText(u"0.5"_s));
}
