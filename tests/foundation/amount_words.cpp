#include "foundation/amount_words.h"

#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(AmountWords, WritesAmounts) {
    const struct {
        const char16_t *amount;
        quint8 mode;
        const char16_t *words;
    } cases[] = {
        {u"1234.56", 3, u"jeden tysiąc dwieście trzydzieści cztery złote pięćdziesiąt sześć groszy"},
        {u"1234.56", 2, u"jeden tysiąc dwieście trzydzieści cztery 56/100"},
        {u"1.01", 3, u"jeden złoty jeden grosz"},
        {u"0.25", 3, u"dwadzieścia pięć groszy"},
        {u"15", 3, u"piętnaście złotych"},
        {u"-22", 3, u"minus dwadzieścia dwa złote"},
        {u"12000000", 3, u"dwanaście milionów złotych"},
        {u"123.45", 0, u"*jed*dwa*trz*45/100"},
        {u"123.05", 0, u"*jed*dwa*trz*5/100"},
        {u"0.50", 0, u"*zer*50/100"},
        {u"0", 0, u"zero"},
        {u"0", 1, u"zero złotych"},
        {u"2000000", 3, u"dwa miliony złotych"},
        {u"5000", 3, u"pięć tysięcy złotych"},
        {u"21000", 3, u"dwadzieścia jeden tysięcy złotych"},
        {u"112000", 3, u"sto dwanaście tysięcy złotych"},
        {u"1001", 3, u"jeden tysiąc jeden złotych"},
        {u"100", 3, u"sto złotych"},
        {u"100", 2, u"sto 00/100"},
        {u"1.05", 2, u"jeden 05/100"},
        {u"0.12", 3, u"dwanaście groszy"},
        {u"0.22", 3, u"dwadzieścia dwa grosze"},
        // Rounded to whole grosze in words, cut digit by digit.
        {u"1.995", 3, u"dwa złote"},
        {u"0.995", 3, u"jeden złoty"},
        {u"1.9999", 0, u"*jed*99/100"},
        {u"-0.001", 3, u"zero złotych"},
        {u"999999999999.99", 2,
         u"dziewięćset dziewięćdziesiąt dziewięć miliardów dziewięćset dziewięćdziesiąt dziewięć milionów "
         u"dziewięćset dziewięćdziesiąt dziewięć tysięcy dziewięćset dziewięćdziesiąt dziewięć 99/100"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(CurrToWords(c.mode, Money::fromText(QString::fromUtf16(c.amount))),
                  QString::fromUtf16(c.words));
    EXPECT_THROW(CurrToWords(3, Money::fromInteger(1'000'000'000'000)), Exception);
}
