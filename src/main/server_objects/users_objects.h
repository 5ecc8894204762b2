#pragma once

#include "foundation/stored_proc.h"

// The procedures, views and functions that users have written (USERFUNCS, USERVIEWS). They change them at any
// time, also for firms to which nobody is connected then.
class UsersObjects {
public:
    // Past the components: a host's filter on them must not hide an object.
    static RStoredProc readProcedures();
    static RView readViews();
    static RFunc readFunctions();

    // Into the common database (firm 0) or that of the connected firm, unless it has them as they are now.
    // Those that users have renamed or deleted go. A name of the library's own objects is left to those.
    void installChanged(int firm) const;
    static void forgetInstalled(int firm); // the next call installs all

private:
    QString markOfTexts(bool bin) const;

    RStoredProc procedures = readProcedures();
    RView views = readViews();
    RFunc functions = readFunctions();
};
