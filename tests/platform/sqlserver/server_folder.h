#pragma once

#include "platform/system/exception.h"

#include <QDir>
#include <QTemporaryDir>

// An empty folder for a server, in memory where the machine has such a place.
struct ServerFolder : QTemporaryDir {
    ServerFolder()
        : QTemporaryDir(
              (QDir(QStringLiteral("/dev/shm")).exists() ? QStringLiteral("/dev/shm") : QDir::tempPath()) +
              QStringLiteral("/dadeve-XXXXXX")) {}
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
