#pragma once

#include "legacy/sql/other_server.h"
#include "platform/ado/session.h"

// Stands before a server that speaks another SQL: takes the library's statements as SQL Server does, sends
// them as that server wants them, and tells where its columns come from. A statement at a time.
std::unique_ptr<ado::Session> rewritingSession(const OtherServer &dialect,
                                               std::unique_ptr<ado::Session> server);
