#pragma once

#include "main/siblings/sibling_connections.h"

// Users, who work with all programs under one name and password.
class SiblingUsers : public virtual SiblingConnections {
public:
    void SynchronizeThisUser(stuOps stuMode) override;
};
