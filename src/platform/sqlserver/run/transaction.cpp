#include "platform/sqlserver/run/transaction.h"

#include "platform/sqlserver/store/store.h"

#include <algorithm>

namespace sqlserver {

// The store ends a transaction by itself when it loses a deadlock.
int Transaction::count() const { return store.inTransaction() ? begun : 0; }

void Transaction::begin() {
    begun = count() + 1;
    if (begun > 1)
        return;
    ++begunSoFar;
    store.begin();
}

void Transaction::commit() {
    if (count() <= held)
        fail(Error::CommitWithoutBegin);
    if (--begun == 0)
        store.commit();
}

void Transaction::rollback() {
    if (count() <= held)
        fail(Error::RollbackWithoutBegin);
    if (held > 0)
        begun = held; // the changes go with the rest
    else
        store.rollback();
}

void Transaction::forgetBeginsAbove(int earlierCount) {
    earlierCount = std::max(earlierCount, held);
    if (count() <= earlierCount)
        return;
    if (earlierCount == 0)
        store.rollback();
    begun = earlierCount;
}

} // namespace sqlserver
