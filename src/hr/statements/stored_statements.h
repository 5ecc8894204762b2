#pragma once

#include "hr/general_components.h"

inline constexpr int rightToStatement = 1; // RODZAJ in UPRZESTSQL

// SQL statements that users store and run as reports, with their groups, actions, and the groups of users who
// may run them.
class StoredStatements : public virtual GeneralComponents {
public:
    StoredStatements();

private:
    void bindStatements();
};
