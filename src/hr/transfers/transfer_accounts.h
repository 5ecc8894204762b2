#pragma once

#include "hr/transfers_components.h"
#include "main/firms/account_numbers.h"

// The account numbers of a transfer, which keeps them in parts.
class TransferAccounts : public virtual TransfersComponents {
public:
    TransferAccounts();

    // Of the transfer that is being edited. The number may be in any written form.
    void SetRachunekOdbiorcy(const QString &account);
    void SetRachunekZleceniodawcy(const QString &account);
    static QString NrBankuOdbiorcy(const QString &account);

    // The whole number in groups. False, and no text, when its check digits are wrong.
    static bool ZleceniodawcaIBAN(const TDataSet &Dataset, QString &Konto);
    static bool OdbiorcaIBAN(const TDataSet &Dataset, QString &Konto);
    static QString FormatIBAN(const QString &account); // a wrong one stays as it is

    // The forms in which a library may hold the number. For invalidAccount both texts stay as they were.
    static AccountKind OdtworzOryginalnyRachunekZleceniodawcy(const TDataSet &Dataset, QString &ZLk,
                                                              QString &BezLk);
    static AccountKind OdtworzOryginalnyRachunekOdbiorcy(const TDataSet &Dataset, QString &ZLk,
                                                         QString &BezLk);

private:
    void NPrzelewTIRodzajRachunkuChange();
    void tellWindowOfChanges();
};

// What a transfer holds of an ordering party's account.
struct OrderingAccount {
    QString checkDigits, number;
};
OrderingAccount orderingAccount(const QString &account);
