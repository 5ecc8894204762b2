/*
 * Makes a field required by a row in USERTRIGGERS and reads the state back from the same row, so
 * no separate flag has to be kept in step. Such a row is found by its table and its message.
 */
#include "forms/modification/required_fields.h"

#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"
#include "tables/user_defined/required_field.h"

using namespace Qt::StringLiterals;

namespace {

// The message is also what tells these triggers from those that users write themselves. Servers don't compare
// the long texts of such columns as they are.
const QString ofField = u" WHERE [TABLENAME]=:Table AND CAST([KOMUNIKAT] AS nvarchar(max))=:Message"_s;

// Query, deletion and insertion share these two values. The message contains no more than the
// field decides, so it has to come out the same each time for a rule to be found again.
SqlParameters ruleOf(const QString &table, const QString &field) {
    return {{u"Table"_s, table}, {u"Message"_s, rado::requiredFieldMessage(field)}};
}

} // namespace

bool isFieldRequired(const QString &table, const QString &field) {
    const auto rules =
        selectRows(commonDatabase, u"SELECT [TABLENAME] FROM USERTRIGGERS"_s + ofField, ruleOf(table, field));
    // A result that isn't open counts as "not required".
    return rules->Active() && !rules->Eof();
}

void requireField(const QString &table, const QString &field, bool isRequired, bool isDate) {
    // Also prevents a second row for the same rule.
    if (isRequired == isFieldRequired(table, field))
        return;
    SqlParameters rule = ruleOf(table, field);
    if (!isRequired) {
        changeRows(commonDatabase, u"DELETE FROM USERTRIGGERS"_s + ofField, rule);
        return;
    }
    // Added only now, as the deletion has no such parameter.
    rule.push_back({u"Condition"_s, rado::emptyFieldCondition(field, isDate)});
    changeRows(commonDatabase,
               u"INSERT INTO USERTRIGGERS ([TABLENAME], [TRIGGER], [DEF], [ACTIVE], [KOMUNIKAT], [TYPE], "
               "[DOALWAYS]) VALUES (:Table, 4, :Condition, 1, :Message, 4, 1)"_s,
               rule);
}
