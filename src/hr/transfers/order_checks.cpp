#include "hr/transfers/order_checks.h"

#include "foundation/identifier_checks.h"
#include "foundation/lib_text.h"
#include "foundation/my_lib_text.h"

namespace {

struct Fault {
    bool found;
    QStringView text;
};

QStringList found(std::initializer_list<Fault> faults) {
    QStringList texts;
    for (const Fault &fault : faults)
        if (fault.found)
            texts += fault.text.toString();
    return texts;
}

bool beginsWithBankNumber(const QString &account) {
    constexpr qsizetype bankDigits = 8;
    if (account.size() <= bankDigits || account.first(bankDigits).contains(u' '))
        return false;
    const QChar next = account[bankDigits];
    return IsDigit(next) || next == u'-' || next == u' ';
}

struct FormSymbol {
    QStringView part;
    rrachOps account;
};
constexpr FormSymbol formSymbols[] = {
    {u"CIT", rrachCIT}, {u"VAT", rrachVAT}, {u"AKC", rrachVAT}, {u"PIT", rrachPIT}};

bool fitsAccount(const QString &title, rrachOps account) {
    const QString symbol = Lib::PLUpperCase(title);
    bool known = false;
    for (const auto &[part, itsAccount] : formSymbols) {
        if (!symbol.contains(part))
            continue;
        if (account != itsAccount)
            return false;
        known = true;
    }
    return known || account == rrachINNE;
}

bool differ(const QString &checkDigits, const QString &account) {
    return !checkDigits.isEmpty() && checkDigits != CreateLk(account, clkShort);
}

} // namespace

QStringList faultsOfForm(const TransferOrder &order, bool fromForeignBank) {
    const qsizetype bankDigits = WithoutChar(order.recipientBank, u' ').size();
    return found({
        {order.toZus && order.zusAccount.isEmpty(), u"Nieokreślony numer rachunku ZUS"},
        {!order.isOrdinaryPayment && order.orderingAccount.isEmpty(),
         u"Nieokreślony numer rachunku zleceniodawcy"},
        {!order.toZus && bankDigits != 8 && bankDigits != 4, u"Nieprawidłowy nr banku odbiorcy"},
        {!order.isOrdinaryPayment && !fromForeignBank && !beginsWithBankNumber(order.orderingAccount),
         u"Nieprawidłowy nr banku zleceniodawcy"},
    });
}

QStringList missingParts(const TransferOrder &order) {
    const bool ordinary = order.kind == OrderKind::ordinary, tax = order.kind == OrderKind::tax;
    return found({
        {!order.toZus && (order.recipientBank.isEmpty() || order.recipientAccount.isEmpty()),
         u"Nieokreślony numer rachunku odbiorcy"},
        {!order.toZus && order.recipient.isEmpty(), u"Nieokreślona nazwa odbiorcy"},
        {order.orderingParty.isEmpty(), u"Nieokreślona nazwa zleceniodawcy"},
        {order.amount == Money(), u"Nieokreślona kwota"},
        {ordinary && order.title.isEmpty(), u"Nieokreślony tytuł"},
        {tax && order.taxNumber.isEmpty(), u"Nieokreślony NIP"},
        {tax && !order.hasTaxYear, u"Nieokreślony rok"},
        {tax && order.taxPeriod.isEmpty(), u"Nieokreślony numer okresu"},
        {tax && order.title.isEmpty(), u"Nieokreślony symbol formularza lub płatności"},
        {tax && !fitsAccount(order.title, order.taxAccount),
         u"Wybrany rodzaj rachunku nie zgadza się z symbolem formularza"},
        {order.kind == OrderKind::zus && order.taxNumber.isEmpty(), u"Nieokreślony NIP płatnika"},
    });
}

QStringList wrongCheckDigits(const TransferOrder &order) {
    return found({
        {differ(order.recipientCheckDigits, order.recipientBank + order.recipientAccount),
         u"Nieprawidłowa liczba kontrolna dla rachunku odbiorcy"},
        {differ(order.orderingCheckDigits, order.orderingAccount),
         u"Nieprawidłowa liczba kontrolna dla rachunku zleceniodawcy"},
    });
}
