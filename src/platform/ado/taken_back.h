#pragma once

#include <QString>

#include <functional>

namespace ado {

class Session;

// For SQL whose author may only read: runs the work, which sends the batch and reads its rows. Whatever the
// batch changes is taken back, and it ends no transaction that is open. Within one, a batch that changes
// anything fails on the embedded server, which can't take back a part.
void takingBack(Session &session, const QString &batch, const std::function<void()> &work);

} // namespace ado
