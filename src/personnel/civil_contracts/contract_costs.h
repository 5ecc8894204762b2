#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

class RADOTable;

// The row of the current employment's costs (KOSZTY) that stands for a civil contract by amount.
struct ContractCost {
    explicit ContractCost(const RADOTable &contract); // its current row

    bool isInOpenPeriod() const; // a closed one is reported
    void book() const;           // when the contract's register names a kind of cost
    void remove() const;

    QString keyColumn;
    int contractId, contractRegister, order;
    TDateTime from, to;
    Money amount;
};
