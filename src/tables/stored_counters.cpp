#include "tables/stored_counters.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"
#include "platform/ado/ado_query.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

void StoredCounters::read() {
    if (!mainBinConnection || !mainBinConnection->Connected())
        return;
    // Asked first: a change between the two costs one more reading and is not missed.
    const std::optional<qint64> changes = mainBinConnection->Session().foreignChanges();
    if (readings > 0 && firm == mainFirmaIde && changes && changes == foreignChanges)
        return;
    values.clear();
    const auto rows = selectRows(commonDatabase,
                                 u"SELECT [X_TABLENAME], [X_FIRMIDE], [X_LASTREF] FROM REFS WITH (NOLOCK) "
                                 u"WHERE [X_FIRMIDE]=0 OR [X_FIRMIDE]=:Firm"_s,
                                 {{u"Firm"_s, mainFirmaIde}});
    for (const std::vector<TField *> &column = rows->Fields(); !rows->Eof(); rows->Next())
        values[{column[0]->AsString().toUpper(), column[1]->AsInteger()}] = column[2]->AsInteger();
    foreignChanges = changes;
    firm = mainFirmaIde;
    ++readings;
}

int StoredCounters::counterOf(const RADOTable &table) const {
    return values.value({table.TableName.toUpper(), rado::firmOf(table._Bin)});
}

void OwnWrites::look() {
    for (const bool bin : {false, true})
        if (TADOConnection *connection = sqlConnection(bin)) {
            const ado::WriteLog &log = connection->Writes();
            const ado::WriteLog::Mark since = std::exchange(marks[bin], log.mark());
            anyTable |= !log.knowsAllSince(since);
            for (const QString &name : log.tablesSince(since))
                names += name;
        }
}

bool OwnWrites::concern(const RADOTable &table) const {
    return anyTable || names.contains(table.TableName.toUpper());
}
