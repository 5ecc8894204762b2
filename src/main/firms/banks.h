#pragma once

#include "main/firms/account_numbers.h"
#include "main/main_components.h"

// The library of banks.
class Banks : public virtual MainComponents {
public:
    Banks();

    bool isForeignBank(int ide);
    Variant bankNumbered(const QString &number); // its X_I; null when the library has no such bank
    Variant
    bankOfAccount(const QString &account); // the same; some banks keep their number with a "-" behind it

private:
    void BankTBeforePost();
};

// Any number is good at a foreign bank.
AccountKind CheckAccountType(const QString &konto, int IBank);

// For a row with an account number, its computed check digits and, but for the firm's own accounts, X_IBank.
enum AccountCheck { warnOfWrongAccount = 0, refuseWrongAccount = 1 };
void BeforePostCheckAccountNumber(QStringView KontoField, QStringView LkField, const TDataSet &Dataset,
                                  AccountCheck mode);
// The same for a row with several accounts.
void checkAccountNumber(const QString &account, const QString &checkDigits, int bank, AccountCheck mode);
