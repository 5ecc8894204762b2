#pragma once

#include "platform/ado/session.h"

namespace ado {

// For changes in two databases that must be stored together: a server commits as one what one session has
// changed. So the second session works in the first one's transaction until that ends, though still in its
// own database. Its own commit then only tells that its part has ended, too.
class JoinsTransactions {
public:
    virtual bool join(Session &other) = 0;

protected:
    ~JoinsTransactions() = default;
};

// False: the server can't do that.
inline bool joinTransaction(Session &session, Session &other) {
    auto *const able = dynamic_cast<JoinsTransactions *>(&session);
    return able && able->join(other);
}

} // namespace ado
