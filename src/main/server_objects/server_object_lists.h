#pragma once

#include "foundation/stored_proc.h"
#include "main/main_components.h"

#include <optional>

// The procedures, views and functions that the databases should hold: first those that users wrote, then the
// built-in ones, which so replace a user's object of the same name.
class ServerObjectLists : public virtual MainComponents {
public:
    // Made at each connection to the common database.
    std::optional<RStoredProc> ZAStoredProc;
    std::optional<RView> ZAView;
    std::optional<RFunc> ZAFunc;

    void CreateStoredProc();
    void CreateViews();
    void CreateFunctions();
    void freeServerObjectLists();

    // Both give what went wrong, a line each. A user's object that fails is only written to the trace.
    //
    // Into the connected database of that firm, when this version of the library has not done it yet and the
    // login may. After a failure the next connection tries again.
    QStringList updateCompanyObjects(int firm);
    QStringList installCommonObjects() const { return install(&ServerObjects::InitBin); }

private:
    QStringList install(ServerObjects::Failures (ServerObjects::*intoDatabase)() const) const;
};
