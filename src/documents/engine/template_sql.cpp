#include "documents/engine/template_sql.h"

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/taken_back.h"
#include "tables/select/rado_statements.h"

void askForTemplate(const QString &statement, const std::function<void(TADOQuery &rows)> &read) {
    if (TADOConnection *connection = sqlConnection(false); connection && connection->Connected())
        ado::takingBack(connection->Session(), statement,
                        [&] { read(*ParseSQL(statement, false, rado::statementTimeout)); });
}
