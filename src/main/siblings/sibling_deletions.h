#pragma once

#include "main/siblings/sibling_connections.h"
#include "main/siblings/sibling_rows.h"

// Nothing is ever deleted in a sibling's database: its own data may hang on the row. The user is told to do
// it there.
class SiblingDeletions : public virtual SiblingConnections {
public:
    void DeleteThisFirm() override;
    void DeleteThisUser() override;
    void DeleteThisBankAcc() override;

private:
    void warnOfRow(const siblings::SharedRow &row, const QString &warning);
};
