/*
 * Checks the control digit of a PESEL number, the birth date coded in it, and how it is compared
 * with a recorded birth date and sex.
 */
#include "foundation/pesel.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(Pesel, TheLastDigitChecksTheOthers) {
    // An empty number passes. For 44051401359 the weights 1, 3, 7, 9 in turn give 101, and the
    // last digit 9 fills this up to 110.
    for (const QString &valid : {u""_s, u"44051401359"_s, u"00000000000"_s})
        EXPECT_TRUE(ValidatePESEL(valid)) << valid.toStdString();
    for (const QString &wrong : {u"44051401358"_s, u"4405140135"_s, u"1234563218"_s,
                                 u"4405140135:"_s, // ":" has the code behind "9"
                                 peselOfForeigners.toString()})
        EXPECT_FALSE(ValidatePESEL(wrong)) << wrong.toStdString();
}

TEST(Pesel, TellsTheDayOfBirthInTwoCenturies) {
    // Months of the 2000s are coded with 20 added, so 27 is July.
    EXPECT_EQ(birthDateInPesel(u"02270803628"_s), encodeDate(2002, 7, 8));
    EXPECT_EQ(birthDateInPesel(u"85010112345"_s), encodeDate(1985, 1, 1));
    EXPECT_EQ(birthDateInPesel(u"00222912345"_s), encodeDate(2000, 2, 29));
    // The second number would be February 29, 1900, a day that did not exist; month 81 belongs to
    // a century not read here.
    for (const QString &other :
         {u"8501011234"_s, u"00022912345"_s, u"85810112345"_s, u"85130112345"_s, u"8A010112345"_s})
        EXPECT_EQ(birthDateInPesel(other), std::nullopt) << other.toStdString();
}

TEST(Pesel, AgainstBirthAndSex) {
    constexpr int woman = 0, man = 1;
    const struct {
        QStringView pesel;
        TDateTime birth;
        int sex;
        // Sex is compared first, so a case wrong in both tells only of sex. The number 85031212343
        // is a woman's by its even tenth digit. Six digits are enough for the date and leave sex
        // unchecked.
        QStringView fault;
    } cases[] = {
        {u"85031212343", encodeDate(1985, 3, 12), woman, u""},
        {u"85031212343", encodeDate(1985, 3, 13), woman, u"data urodzenia <> PESEL"},
        {u"85031212343", encodeDate(1985, 3, 13), man, u"płeć <> PESEL"},
        {u"85031212343", encodeDate(2100, 1, 1), man, u""},
        {u"052201", encodeDate(2005, 2, 1), man, u""},
        {u"998201", encodeDate(1899, 2, 1), man, u""},
        {u"", encodeDate(1985, 3, 12), man, u"data urodzenia <> PESEL"},
        {u"", 0, man, u""},
    };
    for (const auto &[pesel, birth, sex, fault] : cases)
        EXPECT_EQ(disagreementWithPesel(pesel.toString(), birth, sex), fault.toString()) << birth;
}
