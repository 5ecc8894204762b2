#pragma once

#include "hr/transfers_components.h"
#include "platform/system/money.h"

// What a month costs in contributions, by fund, and who pays them.
struct TPrzelZusRec {
    Money Spol, Zdrow, FP, FGSP, FEP;
    QString NIP, TypIdent, IdentUzup, TypWplaty; // of the payer
    QString DeklaracjaRok, DeklaracjaMsc, NrDeklaracji;
    QString NazwaKonta; // the firm's account from which they are paid
    TDateTime Data = 0;
    QString Nazwa;          // of the payer, for a date before 2018
    QString Nazwa1, Nazwa2; // and since
    int IOwner = 0;         // above 0: the owner on whom OwnerT stands pays them for himself
    int PlatnikVer = 0;     // of the declaration's data
};

// An advance on the income tax.
struct TPrzelPitRec {
    Money Kwota;
    QString Mc; // number of the period
    int Rok = 0;
    QString Symbol; // of the form or payment
    QString NazwaKonta, TypOkresu;
    TDateTime Data = 0;
};

// Contributions to the employee capital plans.
struct TPrzelPPKRec : TPrzelPitRec {};

// Transfers for what an employer owes for a month. Each replaces the ones made before for the same.
class ObligatoryTransfers : public virtual TransfersComponents {
public:
    void CreatePrzelewyZUS(const TPrzelZusRec &contributions);
    void CreatePrzelewyPIT(const TPrzelPitRec &tax);
    void CreatePrzelewyPPK(const TPrzelPPKRec &contributions);

private:
    // What tells a transfer for the same obligation.
    struct Earlier {
        QString columns;
        Variant::Array values;
        bool mayBeSeveral = false;
    };

    void replace(const Earlier &earlier, const std::function<QString()> &question,
                 const std::function<void()> &create);
    void replacePayment(const TPrzelPitRec &payment, const Earlier &earlier,
                        const std::function<void()> &fillRecipient, const QString &nothingToPay);
    void addTransfer(TDateTime day, const QString &fromAccount, const std::function<void()> &fill);
    void fillForFund(const TPrzelZusRec &owed);
    void fillForZus(const TPrzelZusRec &owed, const QString &account);
    void fillForTaxOffice();
    void fillForCapitalPlan();
};
