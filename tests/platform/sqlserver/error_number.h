#pragma once

#include "platform/system/exception.h"
#include "support/temporary_server.h"

// An empty folder for a server, in memory where the machine has such a place.
struct ServerFolder : QTemporaryDir {
    ServerFolder() : QTemporaryDir(temporaryFolderPattern()) {}
};

// The number of the server's error that the action ends with; 0: none.
template <typename Action>
int errorNumberOf(Action action) {
    try {
        action();
    } catch (const DatabaseError &error) {
        return error.nativeCode;
    }
    return 0;
}
