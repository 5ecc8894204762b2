#pragma once

#include "main/main_components.h"

// The bank accounts of the firm on which FirmT stands. One of them is the default; the number and the bank
// of an account follow each other.
class BankAccounts : public virtual MainComponents {
public:
    BankAccounts();

    // Puts BankAccT on the account with the same digits: as a transfer's ordering party has, or as given.
    bool BankAccTLocateKontoZleceniodawcy(const TDataSet &Dataset, QString &konto, QString &nazwa);
    bool BankAccTLocateKontoZleceniodawcy(const QString &KontoZleceniodawcy);

    QString BankAccTSetSection() const; // of the settings of the current account

    void giveFirmAnAccount(); // unless it has one

    // The account that is being edited or deleted, as it was; empty and 0 for a new one.
    QString bankaccLastNazwa;
    int bankaccLastIde = 0;

    bool DisableBankAccTIBankChange = false; // the bank is being set from the number

private:
    int storedAccountCount() const;
    void rememberAccount();
    void storeDefaultMark(bool isDefault);
    void clearOtherDefaults();

    void BankAccTBeforeOpen();
    void BankAccTAfterOpen();
    void BankAccTBeforeInsert();
    void BankAccTNewRecord();
    void BankAccTBeforePost();
    void BankAccTAfterPost();
    void BankAccTAfterDelete();
    void BankAccTCalcFields();
    void BankAccTKontoChange();
    void BankAccTIBankChange();
};
