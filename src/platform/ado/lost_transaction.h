#pragma once

#include <QString>

#include <functional>

class TADOConnection;

// Some errors make a server take an open transaction back by itself: a full disk, a deadlock.
namespace ado {

// The server's words for the last such error. Whoever ran into it may have kept it to himself.
inline QString causeOfLostTransaction;

// Asked before each use of a connection; throws when what would be written now must not be stored alone.
inline std::function<void(const TADOConnection &connection)> refuseAfterLostTransaction;

} // namespace ado
