#pragma once

#include "platform/ado/session.h"
#include "platform/sqlserver/catalog/catalog.h"
#include "platform/sqlserver/functions/settings.h"
#include "platform/sqlserver/run/cursor.h"
#include "platform/sqlserver/run/routine_cache.h"
#include "platform/sqlserver/run/transaction.h"
#include "platform/sqlserver/store/store.h"
#include "platform/system/exception.h"

namespace sqlserver {

// What SET changes besides Settings. A procedure's changes end with it.
struct Options {
    struct IdentityTable {
        QString database, name;
        int id = 0; // 0: none
        friend bool operator==(const IdentityTable &, const IdentityTable &) = default;
    };

    bool noCount = false;
    bool abortOnError = false; // XACT_ABORT
    bool quotedIdentifiers = true;
    bool holdsReads = false; // the isolation level lets nobody change what a transaction has read
    QString isolationLevel = QStringLiteral("read committed");
    IdentityTable identityInsert;
};

// What the last statements left for the @@ variables.
struct Outcome {
    qint64 rowCount = 0;
    int error = 0;
    int fetchStatus = -1;
    qint64 cursorRows = 0;
    std::optional<qint64> identity;
};

// What the client gets for the batch that is running.
struct Answer {
    bool keyColumns = false;
    ado::WriteLog *writes = nullptr;
    std::vector<ado::Result> results;
    std::optional<DatabaseError> firstError; // of those after which the batch went on
    bool brokenOff = false;                  // by XACT_ABORT, also for the callers that have not set it
};

struct TableDefaults {
    std::shared_ptr<const Table> table; // another one once somebody has changed it
    std::shared_ptr<const ado::Session::Defaults> defaults;
};

// All that lasts from one statement of a session to the next.
struct SessionState {
    explicit SessionState(const QString &folder) : store(folder) {}

    Settings settings;
    Store store;
    Catalog catalog{store};
    Transaction transaction{store};
    RoutineCache routines{catalog};
    Cursors cursors;
    Options options;
    std::pair<Settings, Options>
        beforeReading; // what a batch that may only read has set goes with its changes
    Outcome last;
    Answer answer;
    std::optional<qint64> scopeIdentity;    // the client's batches are all one scope
    QHash<QString, TableDefaults> defaults; // by database and table
    int nesting = 0;                        // procedures, functions and texts that are running
    int number = 0;                         // @@SPID
};

} // namespace sqlserver
