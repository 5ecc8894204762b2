/*
 * Answers whether the user may change a table's rows, as a text that is empty when he may, and
 * whether his rights let him see a given row. The RowChange constants hold pointers to switches,
 * so reasonNotTo puts the same tests to whatever table it gets, and requireRightToEdit turns its
 * answer into an exception.
 */
#include "tables/row_rights.h"

#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/decoded_columns.h"

using namespace Qt::StringLiterals;

constinit const RowChange insertingRows = {u"tworzenia nowych pozycji", &RADOTable::CanInsert},
                          editingRows = {u"poprawiania", &RADOTable::CanEdit, &RADOTable::CanAlienEdit},
                          deletingRows = {u"usuwania", &RADOTable::CanDelete, &RADOTable::CanAlienDelete};

QString nameForUsers(const RADOTable &table) {
    return table._OutTableName.isEmpty() ? table.Name : table._OutTableName;
}

QString lacksRight(QStringView what, const RADOTable &table) {
    return u"Nie masz praw do %1 (%2)"_s.arg(what, nameForUsers(table));
}

QString reasonNotTo(const RowChange &change, const RADOTable &table, const std::function<bool()> &isAlien) {
    if (!(table.*change.right))
        return lacksRight(change.name, table);
    // insertingRows leaves rightToOthersRows null, so the pointer must be tested before it is
    // applied to the table. isAlien comes last and runs only when the switch for other users' rows
    // is off.
    if (isAlien && change.rightToOthersRows && !(table.*change.rightToOthersRows) && isAlien())
        return lacksRight(change.name.toString() + u" pozycji utworzonej przez innego użytkownika"_s, table);
    return {};
}

// Without an RFilter no statement runs, and the answer is true even for a key that has no row. The
// parentheses keep an OR inside the condition from reaching past the key test and finding some
// other row.
bool isShown(const RADOTable &table, int key) {
    return table.RFilter.isEmpty() || findValue(databaseOf(table),
                                                u"SELECT [X_I] FROM %1 WHERE [X_I]=:Key AND (%2)"_s.arg(
                                                    table.TableName, rado::rightsCondition(table)),
                                                {{u"Key"_s, key}});
}

void requireRightToEdit(const RADOTable &table) {
    if (const QString reason = reasonNotTo(editingRows, table); !reason.isEmpty())
        throw Exception(reason);
}
