#include "platform/ado/taken_back.h"

#include "platform/ado/session.h"
#include "platform/system/exception.h"

#include <QRegularExpression>
#include <QScopeGuard>

using namespace Qt::StringLiterals;

namespace ado {

namespace {

// A real server can't be told to keep a transaction open, so the words that end one are refused, also in
// texts that the batch may run.
void refuseToEndTransactions(const QString &batch) {
    static const QRegularExpression ending(u"commit|rollback"_s, QRegularExpression::CaseInsensitiveOption);
    if (batch.contains(ending))
        throw DatabaseError(u"Zapytanie może tylko odczytywać dane"_s);
}

void takeBackOnServer(Session &session, const std::function<void()> &work) {
    const bool within = session.inTransaction();
    within ? void(session.execute(u"SAVE TRANSACTION BeforeReading"_s)) : session.begin();
    const auto takeBack = qScopeGuard([&] {
        try {
            within ? void(session.execute(u"ROLLBACK TRANSACTION BeforeReading"_s)) : session.rollback();
        } catch (const DatabaseError &) { // the server has ended the transaction, and with it all changes
        }
    });
    work();
}

} // namespace

void takingBack(Session &session, const QString &batch, const std::function<void()> &work) {
    if (!session.beginReading()) {
        refuseToEndTransactions(batch);
        return takeBackOnServer(session, work);
    }
    const auto end = qScopeGuard([&] { session.endReading(); });
    work();
}

} // namespace ado
