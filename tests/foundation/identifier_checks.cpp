/*
 * Checks tax numbers and bank account numbers against tables of accepted and refused spellings.
 * The check digits that CreateLk computes are compared with known ones, and then put before their
 * account and given to IBANFormat, so the two functions must agree.
 */
#include "foundation/identifier_checks.h"

#include "support/print_qstring.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

// The last digit is the weighted sum of the first nine modulo 11: for 123456321 the sum is 118,
// and 118 - 110 leaves 8. An empty text passes, separators do not.
TEST(IdentifierChecks, TaxNumbers) {
    const struct {
        const char16_t *text;
        bool nip;
    } cases[] = {
        {u"", true},
        {u"44051401359", false},
        {u"1234563218", true},
        {u"1234563219", false},
        {u"123-456-32-18", false},
        {u"0000000000", true},
        {u"123456321B", false},
        {u"123456321:", false}, // ":" has the code behind "9"
    };
    for (const auto &c : cases) {
        const QString text = QString::fromUtf16(c.text);
        EXPECT_EQ(ValidateNIP(text), c.nip) << text.toStdString();
    }
}

// The 26-digit form takes spaces but no dashes. The 19-digit form takes a dash after its 2nd and
// 10th digit, but not after its 8th.
TEST(IdentifierChecks, BankAccountNumbers) {
    const struct {
        const char16_t *text;
        bool valid;
    } cases[] = {
        {u"94109015220000000052255177", true},
        {u"94 1090 1522 0000 0000 5225 5177", true},
        {u"94-1090-1522-0000-0000-5225-5177", false},
        {u"95109015220000000052255177", false},
        {u"4510901014000007121", true},
        {u"4510901014-000007121", true},
        {u"45-10901014-000007121", true},
        {u"45109010-14000007121", false},
        {u"45-109010-14000007121", false},
        {u"109015220000000052255177", false},
        {u"", false},
    };
    for (const auto &c : cases)
        EXPECT_EQ(IBANFormat(QString::fromUtf16(c.text)), c.valid)
            << QString::fromUtf16(c.text).toStdString();
}

// Spaces, dashes and a leading PL are skipped, and check digits already typed, even 00, are
// computed anew. Too short an account gives an empty text.
TEST(IdentifierChecks, CheckDigitsOfWhateverWasTyped) {
    const struct {
        const char16_t *account, *digits;
    } cases[] = {
        {u"1090152", u""},
        {u"109015220000000052255177", u"94"},
        {u"00 109015220000000052255177", u"94"},
        {u"0010901522-0000000052255177", u"94"},
        {u"94109015220000000052255177", u"94"},
        {u"PL94109015220000000052255177", u"94"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(CreateLk(QString::fromUtf16(c.account), clkLong), QString::fromUtf16(c.digits));
    for (int account = 0; account < 200; ++account) { // always two digits, and always valid together
        // The number is padded to five digits, so the account has 24. Two hundred in a row pass
        // through every remainder by 97, so check digits below 10, which need a leading zero, come
        // up too.
        const QString basic = u"1090152200000000522%1"_s.arg(account, 5, 10, QChar(u'0'));
        const QString check = CreateLk(basic, clkLong);
        EXPECT_EQ(check.size(), 2);
        EXPECT_TRUE(IBANFormat(check + basic));
    }
}
