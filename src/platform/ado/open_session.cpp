#include "platform/ado/session.h"
#include "platform/system/exception.h"

namespace ado {

std::unique_ptr<Session> openSession(const QString &, int) {
    throw DatabaseError(QStringLiteral("No provider for this data source"));
}

} // namespace ado
