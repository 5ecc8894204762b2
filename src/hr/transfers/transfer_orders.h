#pragma once

#include "hr/transfers_components.h"

// The orders of transfers: what a new one begins with, and what is checked before it is stored.
class TransferOrders : public virtual TransfersComponents {
public:
    TransferOrders();

    bool NPrzelewTDisablePostErrors = false; // a post checks nothing but the accounts' check digits
    int IBankAcc = 0;                        // the firm's account from which the orders are paid
    bool NPrzelewTModified = true;           // transfers have changed since a list was prepared last

    void PrzelewSetDate(); // what is bound to the transfers shows them anew
    // For a date outside the period that the user works in: asks whether to leave it, and has the host do so.
    void AdjustMonthAndYear(TDateTime ADate);
    void UpdatePrzelewTree(); // in the window bound to the transfers

private:
    void NPrzelewTBeforeOpen();
    void NPrzelewTAfterOpen();
    void NPrzelewTNewRecord();
    void fillDefaults();
    void NPrzelewTBeforePost();
    void checkOrder();
    void completeZusTransfer();
    void NPrzelewTAfterPost();
    void NPrzelewTAfterDelete();
};
