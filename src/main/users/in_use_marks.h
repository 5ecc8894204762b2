#pragma once

#include "main/main_components.h"

enum iuOps { iuSet, iuClear, iuForceEnd };

// A user's row tells every program on the database whether he is logged in, where and since when.
class InUseMarks : public virtual MainComponents {
public:
    // At login, at logout, and to ask his running session to end. UserT stays where it is.
    void UserInUse(iuOps mode, int i, bool NoCount = false);
    // A login's mark. False when another program has logged in as that user since he was found free; accounts
    // of web users serve many at once.
    bool beginOnlySession(int ide);
    static void ReleaseAllUserLocks(int UserIde);

    // For marks that sessions left behind.
    void UnblockUser(int UserIde);
    void UnblockAllUsers();

    // Gives the logged-in user the lowest number from 1 to 30 that nobody holds; 0 when there is none.
    int SetFirstFreeUserTempIde();

private:
    void FillUserRegistry(int ide);
    void ClearUserRegistry();
};
