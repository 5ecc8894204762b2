#include "documents/engine/template_sql.h"

#include "foundation/sql_helpers.h"
#include "platform/ado/ado_connection.h"
#include "platform/ado/ado_query.h"
#include "platform/ado/taken_back.h"
#include "platform/system/exception.h"
#include "tables/rows_by_sql.h"
#include "tables/select/password_places.h"

using namespace Qt::StringLiterals;

void askForTemplate(const QString &statement, const std::function<void(TADOQuery &rows)> &read) {
    if (couldReadPasswords(statement))
        throw DatabaseError(u"Szablon nie może odczytywać haseł"_s);
    if (TADOConnection *connection = sqlConnection(companyDatabase); connection && connection->Connected())
        ado::takingBack(connection->Session(), statement, [&] { read(*selectRows(statement)); });
}
