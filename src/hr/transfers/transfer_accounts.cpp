#include "hr/transfers/transfer_accounts.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "hr/transfers/account_parts.h"
#include "hr/transfers/official_accounts.h"
#include "main/firms/current_firm.h"
#include "main/firms/office_accounts.h"

using namespace MainVar;

namespace {

struct ShownColumn {
    QStringView name;
    std::initializer_list<SubjectMessage> messages;
};
constexpr int bankAndSeparator = 9; // in front of an ordering party's own number

constexpr ShownColumn shownColumns[] = {
    {u"Nr_banku", {recipientChangedMessage, recipientsBankChangedMessage}},
    {u"Nr_rachunku_odbiorcy", {recipientChangedMessage, recipientsBankChangedMessage}},
    {u"Nr_rachunku_zleceniodawcy", {orderingPartyChangedMessage}},
    {u"ZLk", {orderingPartyChangedMessage}},
    {u"Nr_rachunku_ZUS", {zusAccountChangedMessage}},
    {u"Lk", {recipientChangedMessage, zusAccountChangedMessage, recipientsBankChangedMessage}},
};

AccountKind takeForms(const WrittenForms &forms, QString &ZLk, QString &BezLk) {
    if (forms.kind != invalidAccount) {
        ZLk = forms.withCheckDigits;
        BezLk = forms.plain;
    }
    return forms.kind;
}

} // namespace

TransferAccounts::TransferAccounts() {
    // A host may want less than the columns hold.
    mainPrzelewNazwaMaxLength = NPrzelewT[u"Nazwa_zleceniodawcy_1"].Size;
    mainPrzelewNrRachOdbMaxLength = NPrzelewT[u"Nr_rachunku_odbiorcy"].Size;
    mainPrzelewNrRachZlecMaxLength = NPrzelewT[u"Nr_rachunku_zleceniodawcy"].Size - bankAndSeparator;

    NPrzelewT[u"X_IRodzajRachunku"].OnChange =
        handler(this, &TransferAccounts::NPrzelewTIRodzajRachunkuChange);
    NPrzelewT[u"Nr_rachunku_ZUS"].OnGetText = [](TField &code, QString &text, bool) {
        text = fundName(code.AsString());
    };
    NPrzelewT[u"Nr_rachunku_ZUS"].OnSetText = [](TField &code, const QString &text) {
        code.SetAsString(fundOfName(text));
    };
    NPrzelewT->OnCalcFields = [](TDataSet &transfer) {
        transfer[u"Nr_rachunku_bankowego_ZUS"].SetAsString(
            FormatIBAN(fundAccount(transfer[u"Nr_rachunku_ZUS"].AsString())));
    };
    tellWindowOfChanges();
}

void TransferAccounts::tellWindowOfChanges() {
    for (const ShownColumn &column : shownColumns)
        NPrzelewT->FieldByName(column.name).OnChange = [this, &column](TField &) {
            if (NPrzelewT->_LFormHandle != 0)
                for (const SubjectMessage message : column.messages)
                    NPrzelewT->SendMessage(NPrzelewT->_LFormHandle, message);
        };
}

// A tax office has an account for each tax.
void TransferAccounts::NPrzelewTIRodzajRachunkuChange() {
    const int office = NPrzelewT[u"X_IOdbiorca"].AsInteger();
    if (office == 0 || NPrzelewT[u"X_Kontrahent"].AsBoolean()) // contractors are numbered anew
        return;
    const auto account = accountOfOffice(office, rrachOps(NPrzelewT[u"X_IRodzajRachunku"].AsInteger()));
    if (account)
        SetRachunekOdbiorcy(hasOwnTaxAccount(mainCurDate) ? chosenFirmValue(u"KontoPIT").toString()
                                                          : *account);
}

// --- The parts of a number

void TransferAccounts::SetRachunekOdbiorcy(const QString &account) {
    const AccountParts parts = accountParts(account);
    NPrzelewT[u"Lk"].SetAsString(parts.checkDigits);
    NPrzelewT[u"Nr_banku"].SetAsString(parts.bankNumber);
    NPrzelewT[u"Nr_rachunku_odbiorcy"].SetAsString(parts.number.left(mainPrzelewNrRachOdbMaxLength));
}

OrderingAccount orderingAccount(const QString &account) {
    const AccountParts parts = accountParts(account);
    return {parts.checkDigits, parts.withBank.left(bankAndSeparator + mainPrzelewNrRachZlecMaxLength)};
}

void TransferAccounts::SetRachunekZleceniodawcy(const QString &account) {
    const auto [checkDigits, number] = orderingAccount(account);
    NPrzelewT[u"ZLk"].SetAsString(checkDigits);
    NPrzelewT[u"Nr_rachunku_zleceniodawcy"].SetAsString(number);
}

QString TransferAccounts::NrBankuOdbiorcy(const QString &account) { return accountParts(account).bankNumber; }

// --- The whole number again

bool TransferAccounts::ZleceniodawcaIBAN(const TDataSet &Dataset, QString &Konto) {
    Konto = accountInGroups(Dataset[u"ZLk"].AsString() + Dataset[u"Nr_rachunku_zleceniodawcy"].AsString());
    return !Konto.isEmpty();
}

bool TransferAccounts::OdbiorcaIBAN(const TDataSet &Dataset, QString &Konto) {
    Konto = accountInGroups(Dataset[u"Lk"].AsString() + Dataset[u"Nr_banku"].AsString() +
                            Dataset[u"Nr_rachunku_odbiorcy"].AsString());
    return !Konto.isEmpty();
}

QString TransferAccounts::FormatIBAN(const QString &account) {
    const QString grouped = accountInGroups(account);
    return grouped.isEmpty() ? account : grouped;
}

AccountKind TransferAccounts::OdtworzOryginalnyRachunekZleceniodawcy(const TDataSet &Dataset, QString &ZLk,
                                                                     QString &BezLk) {
    return takeForms(writtenForms(Dataset[u"Nr_rachunku_zleceniodawcy"].AsString()), ZLk, BezLk);
}

AccountKind TransferAccounts::OdtworzOryginalnyRachunekOdbiorcy(const TDataSet &Dataset, QString &ZLk,
                                                                QString &BezLk) {
    const QString bank = Dataset[u"Nr_banku"].AsString(),
                  number = Dataset[u"Nr_rachunku_odbiorcy"].AsString();
    WrittenForms forms = writtenForms(bank + u' ' + number);
    if (forms.kind == uncheckedAccount) // the old form has a dash
        forms = writtenForms(bank + u'-' + number);
    return takeForms(forms, ZLk, BezLk);
}
