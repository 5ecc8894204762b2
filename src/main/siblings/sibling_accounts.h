#pragma once

#include "main/siblings/sibling_connections.h"

// Bank accounts of firms.
class SiblingAccounts : public virtual SiblingConnections {
public:
    void SynchronizeThisBankAcc(TDataSet &DataSet) override;
};

void writeAccountsOfFirm(TADOConnection &sibling, int firm); // which is new
