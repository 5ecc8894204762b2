#pragma once

#include "main/siblings/sibling_connections.h"

// Bank accounts of firms.
class SiblingAccounts : public virtual SiblingConnections {
public:
    void SynchronizeThisBankAcc(TDataSet &DataSet) override;
};

bool holdsFirm(TADOConnection &sibling, int firm);           // and not another one with that number
void writeAccountsOfFirm(TADOConnection &sibling, int firm); // which is new
