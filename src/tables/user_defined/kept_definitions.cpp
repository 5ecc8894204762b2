#include "tables/user_defined/kept_definitions.h"

#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "platform/ado/ado_query.h"
#include "tables/one_look.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

constexpr std::chrono::seconds trustedFor{5}; // a register that opens its dozens of tables asks once
constexpr int never = -1;                     // a definition without a moment

std::array<TADOConnection *, 2> bothConnections() {
    return {MainVar::mainBinConnection, MainVar::mainDaneXConnection};
}

struct ForeignChanges {
    const TADOConnection *connection;
    std::optional<qint64> count;
};

std::optional<qint64> foreignChangesOf(TADOConnection &connection) {
    static std::vector<ForeignChanges> asked;
    static int askedIn = 0;
    if (OneLook::mustAskAgain(askedIn))
        asked.clear();
    if (const auto known = std::ranges::find(asked, &connection, &ForeignChanges::connection);
        known != asked.end())
        return known->count;
    return asked.emplace_back(&connection, connection.Session().foreignChanges()).count;
}

} // namespace

bool DefinitionWatch::isUnwritten(const Log &log) const {
    return !log.connection || log.connection->Writes().rowsSince(table, log.mark) == std::vector<qint64>();
}

bool DefinitionWatch::isCurrent() const {
    TADOConnection *connection = sqlConnection(bin);
    if (!connection || !connection->Connected() ||
        !std::ranges::equal(logs, bothConnections(), {},
                            [](const Log &log) { return log.connection.get(); }) ||
        !std::ranges::all_of(logs, [this](const Log &log) { return isUnwritten(log); }))
        return false;
    return foreignChanges ? foreignChanges == foreignChangesOf(*connection) : !trusted.hasExpired();
}

void DefinitionWatch::lookAgain() {
    for (size_t i = 0; TADOConnection * connection : bothConnections())
        logs[i++] = {connection, connection ? connection->CommittedWrites() : 0};
    TADOConnection *connection = sqlConnection(bin);
    foreignChanges = connection && connection->Connected() ? foreignChangesOf(*connection) : std::nullopt;
    trusted.setRemainingTime(trustedFor);
}

DefinedMoments readDefinedMoments(bool Bin, const DefinitionColumns &columns) {
    DefinedMoments moments;
    if (!TableExists(columns.table, Bin)) // the database is of an older version
        return moments;
    const auto rows = selectRows(
        WhichDatabase(Bin), u"SELECT %1 AS [Name], %2 AS [Moment] FROM %3 WITH (NOLOCK) WHERE %4=1"_s.arg(
                                bracketed(columns.outwardName), bracketed(columns.moment),
                                bracketed(columns.table), bracketed(columns.active)));
    const TField &name = rows->FieldByName(u"Name"), &moment = rows->FieldByName(u"Moment");
    for (; !rows->Eof(); rows->Next())
        moments[Lib::PLUpperCase(name.AsString().trimmed())] += moment.IsNull() ? never : moment.AsInteger();
    return moments;
}
