/*
 * Asks a newly connected server about itself and stores the answers in globals that other code
 * reads. The SQL dialect has the first word: it may supply the settings itself or rule a question
 * out, and then no query is sent. CheckServerSettings has to run before MakeDatabaseAutoCloseOff,
 * which picks its statement by the version text in ServerInfo. Those two swallow an Exception from
 * the database, while CheckDeniedSelect and ReadColumnLengths let it through to the caller.
 */
#include "main/server_facts.h"

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// Relies on the caller having set the month-first format: only dmy and ymd replace it, so a server
// that answers mdy keeps mm.dd.yyyy and gets mm.dd.yyyy hh:nn:ss for times.
void readDateOrder() {
    const auto options = selectRows(commonDatabase, u"DBCC USEROPTIONS"_s);
    if (!options->Locate(u"Set Option"_s, u"dateformat"))
        return;
    const QString order = options->FieldByName(u"Value").AsString();
    if (order == u"dmy")
        SQLDateFormat = u"dd.mm.yyyy"_s;
    else if (order == u"ymd")
        SQLDateFormat = u"yyyy.mm.dd"_s;
    SQLDateTimeFormat = SQLDateFormat + u" hh:nn:ss"_s;
}

void warnOfOldServer() {
    if (ServerInfo.contains(u"8.00"))
        WarningMsg(
            u"Wykryto wersję serwera MSSQL 2000. Nie prowadzimy już wsparcia dla aplikacji "
            u"działających na tej wersji.\r\nProsimy o zainstalowanie wersji MSSQL 2005 lub wyższych."_s);
    else if (ServerInfo.contains(u" 9.0"))
        WarningMsg(u"Wykryto wersję serwera MSSQL 2005. Od stycznia 2021 nie będziemy prowadzić już wsparcia "
                   u"dla aplikacji działających na tej wersji.\r\n"
                   u"Prosimy o zainstalowanie wersji MSSQL 2008 lub wyższych."_s);
}

bool lacksDatabaseOptionProcedure() {
    static constexpr QStringView versions[] = {u" 11.0", u" 12.0", u" 13.0", u" 14.0", u" 15.0"};
    return std::ranges::any_of(versions, [](QStringView version) { return ServerInfo.contains(version); });
}

} // namespace

void CheckServerSettings() {
    SQLDateFormat = u"mm.dd.yyyy"_s;
    if (const auto &known = sqlDialect().settings; !known.serverInfo.isEmpty()) {
        ServerInfo = known.serverInfo.toString();
        SQLDateFormat = known.dateFormat.toString();
        return;
    }
    try {
        readDateOrder();
        ServerInfo = selectRows(commonDatabase, u"SELECT @@VERSION AS ver"_s)->FieldByName(u"ver").AsString();
        warnOfOldServer();
    } catch (const Exception &) {
        // A login that may not ask works with the usual order of dates.
    }
}

void CheckDeniedSelect(bool Bin) {
    bool &denied = Bin ? mainBinDenySelect : mainDaneXDenySelect;
    denied = false;
    if (!sqlDialect().can.serverObjects)
        return;
    // Matches denials recorded for the user himself; one that reaches him through a role has that
    // role as its grantee and isn't counted.
    denied = !selectRows(WhichDatabase(Bin),
                         u"select pe.minor_id from sys.database_permissions pe left join "
                         u"sys.database_principals pr on pe.grantee_principal_id = pr.principal_id "
                         u"where pr.name=CURRENT_USER and pe.permission_name='SELECT' and pe.state='D' "
                         u"and pe.class = 1"_s)
                  ->IsEmpty();
}

// The list and its count are emptied before the query, so they still agree if it throws, and no
// columns of an earlier connection linger.
void ReadColumnLengths(bool Bin) {
    constexpr int wideText = 231; // the server counts its bytes, two for a character
    std::vector<TFL> &columns = Bin ? FLBin : FLDaneX;
    int &count = Bin ? FLBinCount : FLDaneXCount;
    columns.clear();
    count = 0;
    const auto rows = selectRows(WhichDatabase(Bin), sqlDialect().columnLengths());
    const TField &name = rows->FieldByName(u"N"), &length = rows->FieldByName(u"L");
    const TField &type = rows->FieldByName(u"P"), &table = rows->FieldByName(u"T");
    // The field references were taken once and show the current row after each Next. A wide column
    // of 100 bytes is stored as 50 characters; another type keeps its 100.
    for (; !rows->Eof(); rows->Next())
        columns.push_back({.FieldName = name.AsString().left(TFL::nameLength),
                           .FieldLength = length.AsInteger() / (type.AsInteger() == wideText ? 2 : 1),
                           .TableName = table.AsString().left(TFL::nameLength),
                           .Typ = quint8(type.AsInteger())});
    count = int(columns.size());
}

// Despite the name it can also switch the option on: 1 gives on, 2 leaves the database as it is,
// another value gives off.
void MakeDatabaseAutoCloseOff(const QString &DBName) {
    constexpr int leaveAlone = 2;
    if (mainDLL || mainDatabaseKind != 1 || mainSQLAutoClose == leaveAlone)
        return;
    const QString state = mainSQLAutoClose == 1 ? u"on"_s : u"off"_s;
    try {
        // ALTER DATABASE takes no parameter for the name, so it goes into the text in brackets;
        // the procedure gets it as a parameter.
        if (lacksDatabaseOptionProcedure())
            changeRows(commonDatabase,
                       u"alter database %1 set auto_close %2"_s.arg(bracketed(DBName), state));
        else
            changeRows(commonDatabase, u"exec sp_dboption :Name,'autoclose','%1'"_s.arg(state),
                       {{u"Name"_s, DBName}});
    } catch (const Exception &) {
        // Only the speed of the next connection depends on it.
    }
}
