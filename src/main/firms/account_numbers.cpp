/*
 * Tells the kind of an account number by how it is written, and checks a ZUS account.
 * accountKindOf compares the text with the written forms in order and then tries looser tests,
 * while bankNumberOf takes out the bank's digits. VerifyKontoZus returns its first objection as a
 * text, or an empty one if it has none.
 */
#include "main/firms/account_numbers.h"

#include "foundation/identifier_checks.h"
#include "foundation/my_lib_text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct WrittenForm {
    AccountKind kind;
    QStringView form;
    int leastLength = 0; // 0: nothing follows the form
};

// The first that fits decides.
constexpr WrittenForm writtenForms[] = {
    {accountInParts, u"99999999 9999 9999 9999 9999"},
    {accountInParts, u"9999 9999 9999 9999"},
    {uncheckedAccount, u"99999999 ", 11},
    {accountWithBankApart, u"99 99999999 ", 14},
    {accountWithoutCheckDigits, u"9999 9999 9999 9999 9999 9999"},
    {groupedAccount, u"99 9999 9999 9999 9999 9999 9999"},
};

// In a form, 9 asks for a digit and A for a letter; another character, such as the space, is met
// by whatever is not a digit.
bool fits(QChar c, QChar wanted) { return wanted == u'A' ? c.isLetter() : IsDigit(c) == (wanted == u'9'); }

} // namespace

bool beginsLike(const QString &text, QStringView form) {
    return std::ranges::equal(QStringView(text).left(form.size()), form, fits);
}

AccountKind accountKindOf(const QString &account) {
    // The order matters: "12345678 1234 1234 1234 1234" also fits "99999999 " with its least
    // length of 11, and is accountInParts only because that form comes first.
    for (const auto &[kind, form, leastLength] : writtenForms)
        if ((leastLength > 0 ? account.size() >= leastLength : account.size() == form.size()) &&
            beginsLike(account, form))
            return kind;
    if (IBANFormat(account))
        return plainAccount;
    if (account.contains(u'/'))
        return uncheckedAccount;
    return account.size() >= 3 && beginsLike(account, u"AA") ? accountWithCountryCode : invalidAccount;
}

QString bankNumberOf(const QString &account) {
    // In IBAN form the two check digits are skipped: 12 3456 7890 gives 34567890.
    return OnlyDigits(account).mid(IBANFormat(account) ? 2 : 0, 8);
}

QString VerifyKontoZus(const QString &_KontoZus, const QString &_Nip) {
    if (_KontoZus.isEmpty())
        return {};
    const QString digits = WithoutChar(_KontoZus, u' ');
    // Has to come first, as sliced(), last() and first() below need the full length.
    if (digits.size() != 26 || OnlyDigits(digits) != digits)
        return u"Konto ZUS musi się składać z 26 cyfr"_s;
    if (digits.sliced(2, 8) != u"60000002")
        return u"Numer banku w koncie ZUS (cyfry od 3 do 10) musi być równy \"60000002\""_s;
    if (digits.last(10) != OnlyDigits(_Nip))
        return u"Ostatnie 10 cyfr w koncie ZUS musi odpowiadać numerowi NIP płatnika składek"_s;
    if (digits.first(2) != CreateLk(digits.sliced(2), clkShort))
        return u"Liczba kontrolna w koncie ZUS (pierwsze dwie cyfry) jest nieprawidłowa"_s;
    return {};
}
