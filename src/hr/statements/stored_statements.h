#pragma once

#include "hr/general_components.h"

// SQL statements that users store and run as reports, with their groups, actions, and the groups of users who
// may run them.
class StoredStatements : public virtual GeneralComponents {
public:
    StoredStatements();

private:
    void bindStatements();
};
