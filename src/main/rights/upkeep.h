#pragma once

#include "main/rights_components.h"

// Brings the three tables of an older database up to date before they open, and switches their checksums on.
class RightsUpkeep : public virtual RightsComponents {
public:
    // Gives the group being inserted what the built-in group of that name got in older databases when the
    // columns came. Nobody could later: the administrators' group can't be edited.
    void grantLaterRights(QStringView builtInGroup);

protected:
    RightsUpkeep();

private:
    void RightsTBeforeOpen();
    void TbRightsTBeforeOpen();
};
