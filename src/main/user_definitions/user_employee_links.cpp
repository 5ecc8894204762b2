/*
 * Shows the name and employer of the employee that a user is linked to, by querying the database
 * of the link's firm. The constructor gives two fields a select each, and textOfEmployee runs it
 * whenever the text is wanted, so nothing is stored in the link itself.
 */
#include "main/user_definitions/user_employee_links.h"

#include "foundation/connection_strings.h"
#include "foundation/sql_helpers.h"
#include "platform/system/exception.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// What the select gives of the link's employee, "%1" being his firm's database. A user may still have links
// into firms that are gone.
QString textOfEmployee(const TDataSet &link, const QString &select) {
    const int firm = link[u"X_IFirma"].AsInteger();
    if (firm == 0)
        return {};
    QStringList texts;
    // A database error leaves the text empty instead of stopping the display; other exceptions
    // pass through.
    try {
        const auto employee = selectRows(commonDatabase, select.arg(bracketed(companyDatabaseName(firm))),
                                         {{u"Employee"_s, link[u"X_IPracownik"].AsInteger()}});
        for (const TField *field : employee->Fields())
            texts += field->AsString().trimmed();
    } catch (const DatabaseError &) {
    }
    return texts.join(u' ');
}

void show(TField &field, const QString &select) {
    // The select is captured by value, because the handler outlives this call.
    field.OnGetText = [select](TField &sender, QString &text, bool) {
        text = textOfEmployee(*sender.DataSet(), select);
    };
}

} // namespace

UserEmployeeLinks::UserEmployeeLinks() {
    show(UserPracT[u"PracName"],
         u"select [NAZWISKO],[IMIE] from %1.dbo.PRACOWNK WITH (NOLOCK) where [X_I]=:Employee"_s);
    // Both places of %1 get the same database. The left join keeps an employee without an
    // employer, whose text is then empty.
    show(UserPracT[u"Pracodawca"],
         u"select c.[Pracodawca] from %1.dbo.PRACOWNK p WITH (NOLOCK) "
         u"left join %1.dbo.PRACODAWCY c on c.[X_I]=p.[X_IPracodawcy] where p.[X_I]=:Employee"_s);
}
