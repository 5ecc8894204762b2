/*
 * Cuts an account number into check digits, the bank's number and the rest, and writes it in the
 * other forms in which it may be stored. accountParts chooses offsets from a table by the kind of
 * the account, and withJoinedBankNumber evens out a bank's number that is split in two. The
 * functions keep no state, so they may be called in any order.
 */
#include "hr/transfers/account_parts.h"

#include "foundation/identifier_checks.h"
#include "foundation/my_lib_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Where the parts begin.
struct AccountForm {
    AccountKind kind;
    int bank, number;
    bool checkDigits = false;  // the account begins with them
    bool bankInGroups = false; // with a separator after the fourth digit
};

// accountParts dereferences the row it finds, so each kind that gets past its early returns needs
// one here. In "94 1090 1522 0000..." the bank's number starts at 3 and the rest at 13.
constexpr AccountForm accountForms[] = {
    {.kind = accountWithoutCheckDigits, .bank = 0, .number = 10, .bankInGroups = true},
    {.kind = groupedAccount, .bank = 3, .number = 13, .checkDigits = true, .bankInGroups = true},
    {.kind = accountWithBankApart, .bank = 3, .number = 12, .checkDigits = true},
    {.kind = plainAccount, .bank = 2, .number = 10, .checkDigits = true},
    {.kind = uncheckedAccount, .bank = 0, .number = 9},
    {.kind = accountInParts, .bank = 0, .number = 9},
    {.kind = invalidAccount, .bank = 0, .number = 9},
};

constexpr int bankDigits = 8;

} // namespace

AccountParts accountParts(const QString &account) {
    const AccountKind kind = accountKindOf(account);
    if (kind == accountWithCountryCode)
        return {.bankNumber = OnlyDigits(account).mid(2, bankDigits), .number = account, .withBank = account};
    // "12345/1020" gives the bank "1020" and the number "12345".
    const qsizetype slash = account.indexOf(u'/');
    if (slash >= 0 && (kind == uncheckedAccount || kind == accountInParts))
        return {.bankNumber = account.mid(slash + 1, 4), .number = account.first(slash), .withBank = account};

    const AccountForm &form = *std::ranges::find(accountForms, kind, &AccountForm::kind);
    // The offsets of a plain account count digits, so separators have to go first.
    const QString text = kind == plainAccount ? OnlyDigits(account) : account;
    AccountParts parts{.bankNumber = text.mid(form.bank, bankDigits),
                       .number = text.mid(form.number),
                       .withBank = text.mid(form.bank)};
    if (form.checkDigits)
        parts.checkDigits = text.first(2);
    // Eight characters cut from "1090 1522 0000" are "1090 152", so the bank's number is taken
    // again once the separator is out: "10901522".
    if (form.bankInGroups) {
        parts.withBank = withJoinedBankNumber(parts.withBank);
        parts.bankNumber = parts.withBank.first(bankDigits);
    }
    return parts;
}

QString accountInGroups(const QString &account) {
    constexpr int nrbDigits = 26;
    if (!IBANFormat(account))
        return {};
    const QString digits = OnlyDigits(account);
    // Only 26 digits fill the groups: 2 and then 6 times 4. Other lengths keep the bank's eight
    // digits together.
    if (digits.size() != nrbDigits)
        return u"%1 %2 %3"_s.arg(digits.first(2), digits.sliced(2, bankDigits),
                                 digits.sliced(2 + bankDigits));
    QString groups = digits.first(2);
    for (int start = 2; start < nrbDigits; start += 4)
        groups += u' ' + digits.sliced(start, 4);
    return groups;
}

QString withJoinedBankNumber(const QString &account) {
    constexpr QStringView twoGroups = u"9999 9999";
    return account.size() >= twoGroups.size() && beginsLike(account, twoGroups)
               ? account.first(4) + account.sliced(5)
               : account;
}

WrittenForms writtenForms(const QString &withBank) {
    constexpr QStringView newForm = u"99999999 9999 9999 9999 9999", oldForm = u"99999999 ";
    // Tested first, because the shorter pattern below fits such an account too.
    if (withBank.size() == newForm.size() && beginsLike(withBank, newForm)) {
        const QString plain = withBank.first(4) + u' ' + withBank.sliced(4);
        return {accountWithoutCheckDigits, plain, CreateLk(plain, clkShort) + u' ' + plain};
    }
    if (withBank.size() > oldForm.size() && beginsLike(withBank, oldForm))
        return {uncheckedAccount, withBank, CreateLk(withBank, clkShort) + withBank[bankDigits] + withBank};
    return {};
}
