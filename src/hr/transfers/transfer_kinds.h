#pragma once

#include "hr/transfers_components.h"

// The kinds of transfers: those that the rules of transfers rely on, and those of users.
class TransferKinds : public virtual TransfersComponents {
public:
    TransferKinds();

private:
    void storePredefinedKinds();
    void kindsChanged();
};
