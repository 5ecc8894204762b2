#pragma once

#include "main/main_components.h"

// What the rights of a user depend on in the connected firm. Both are due whenever the firm has changed.
class UserRights : public virtual MainComponents {
public:
    // Fills mainUserSuperiorList: the employees below the user, as many levels deep as his group says.
    void CheckUserRights();
    // Moves the rights tables into the company database of a firm that keeps its own rights, or back.
    void CheckLocalRights();

    static void useCommonRights(); // whatever the firm keeps, until the next CheckLocalRights

private:
    bool locateGroupOfUser();
};
