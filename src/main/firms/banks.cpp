/*
 * Keeps the library of banks and judges account numbers by it. BankT is the table that gets
 * edited, while questions about a bank go to its lookup LkBankT, which is therefore refreshed
 * after each post and delete. A check first asks whether the bank is foreign, then looks at the
 * form of the number, then at its check digits.
 */
#include "main/firms/banks.h"

#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "main/data.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView wrongForm =
    u"Nieprawidłowy numer rachunku bankowego lub zła liczba kontrolna\r\n\r\n"
    u"Nr rachunku powinien być wprowadzony w jednym z dwóch dozwolonych formatów:\r\n\r\n"
    u"- starym: po obowiązkowych pierwszych 8 cyfrach i kresce następuje dowolny ciąg cyfr, np:\r\n"
    u"10901522-1699986-128-00-0-999\r\n\r\n"
    u"- nowym (NRB): pierwsze 2 cyfry oznaczają liczbę kontrolną, kolejne 8 to nr banku a pozostałe, "
    u"zwykle 16 cyfr, to właściwy nr rachunku, dodatkowo opcjonalnie można wprowadzić odstępy między "
    u"grupami cyfr, np.:\r\n"
    u"94109015220000000052255177 lub\r\n"
    u"94 10901522 00000000 52255177 lub\r\n"
    u"94 1090 1522 0000 0000 5225 5177";

constexpr QStringView wrongCheckDigits =
    u"Nieprawidłowy numer rachunku bankowego\r\n\r\n"
    u"Liczba kontrolna (pierwsze 2 cyfry) nie zgadza się z dalszą częścią numeru rachunku.";

// Refusing throws, so a post that asked for the check is stopped. Warning returns after the
// message, and the caller goes on.
void report(QStringView fault, AccountCheck mode) {
    if (mode == refuseWrongAccount)
        Lib::RaiseException(fault.toString());
    WarningMsg(fault.toString());
}

} // namespace

Banks::Banks() {
    BankT->OnNewRecord = newRow({.usually = [](TDataSet &bank) { bank[u"Zagr"].SetAsBoolean(false); }});
    BankT->BeforePost = handler(this, &Banks::BankTBeforePost);
    BankT->AfterPost = BankT->AfterDelete = handler(LkBankT, &RADOTable::Requery);
}

void Banks::BankTBeforePost() {
    // Only the beginning is tested, so "10901522-" passes as well, the form that bankOfAccount
    // tries second. A foreign bank may have any number or none.
    if (!BankT[u"Zagr"].AsBoolean() && !beginsLike(BankT[u"Nr_banku"].AsString(), u"99999999"))
        Lib::RaiseException(u"Nr banku musi się składać z ośmiu cyfr"_s);
}

// 0 means that no bank is chosen, which counts as not foreign.
bool Banks::isForeignBank(int ide) { return ide != 0 && LkBankT->Lookup(u"X_I"_s, ide, u"Zagr"_s).toBool(); }

Variant Banks::bankNumbered(const QString &number) {
    if (number.isEmpty()) // it would find a foreign bank, which needs no number
        return {};
    return LkBankT->Lookup(u"Nr_banku"_s, number, u"X_I"_s, true);
}

// For "94 1090 1522 0000 0000 5225 5177" this looks for "10901522" and, failing that, for
// "10901522-".
Variant Banks::bankOfAccount(const QString &account) {
    const QString number = bankNumberOf(account);
    const Variant bank = bankNumbered(number);
    return bank.isNull() ? bankNumbered(number + u'-') : bank;
}

AccountKind CheckAccountType(const QString &konto, int IBank) {
    return DM->isForeignBank(IBank) ? uncheckedAccount : accountKindOf(konto);
}

void BeforePostCheckAccountNumber(QStringView KontoField, QStringView LkField, const TDataSet &Dataset,
                                  AccountCheck mode) {
    // The firm's own accounts are checked with bank 0, so their form is judged whatever bank they
    // have.
    const int bank = &Dataset == DM->BankAccT ? 0 : Dataset[u"X_IBank"].AsInteger();
    checkAccountNumber(Dataset.FieldByName(KontoField).AsString(), Dataset.FieldByName(LkField).AsString(),
                       bank, mode);
}

void checkAccountNumber(const QString &account, const QString &checkDigits, int bank, AccountCheck mode) {
    if (account.isEmpty())
        return;
    // The digits are compared here only where a sign that is no digit follows them: "95 1090 1522
    // 0000 0000 5225 5177" with "94" computed is reported. In a plain number accountKindOf has
    // already judged them.
    if (CheckAccountType(account, bank) == invalidAccount)
        report(wrongForm, mode);
    else if (beginsLike(account, u"99 ") && account.first(2) != checkDigits)
        report(wrongCheckDigits, mode);
}
