#include "tables/row_rights.h"

#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

QString reasonNotToEdit(const RADOTable &table, bool isAlien) {
    if (!table.CanEdit)
        return u"Nie masz praw do poprawiania (%1)"_s.arg(table._OutTableName);
    if (!table.CanAlienEdit && isAlien)
        return u"Nie masz praw do poprawiania pozycji utworzonej przez innego użytkownika (%1)"_s.arg(
            table._OutTableName);
    return {};
}

void requireRightToEdit(const RADOTable &table) {
    if (const QString reason = reasonNotToEdit(table, false); !reason.isEmpty())
        throw Exception(reason);
}
