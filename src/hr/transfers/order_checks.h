#pragma once

#include "hr/tables/transfer_codes.h"
#include "main/firms/offices.h"

#include <QStringList>

// A transfer as its checks see it.
struct TransferOrder {
    OrderKind kind = OrderKind::ordinary;
    Money amount;
    QString recipient, recipientCheckDigits, recipientBank, recipientAccount;
    QString orderingParty, orderingCheckDigits, orderingAccount;
    bool isOrdinaryPayment = true; // WP is "P": the ordering account may be missing
    bool toZus = false;
    QString zusAccount;
    QString title; // of a tax transfer the symbol of the form
    rrachOps taxAccount = rrachCIT;
    QString taxNumber, taxPeriod;
    bool hasTaxYear = false;
};

// Each gives what is wrong, a line for each fault.
QStringList faultsOfForm(const TransferOrder &order, bool fromForeignBank); // such a transfer can't be stored
QStringList missingParts(const TransferOrder &order); // the user may want it all the same
QStringList wrongCheckDigits(const TransferOrder &order);
