/*
 * Rewrites conditions on a table so that the server compares coded columns in their decoded form;
 * rightsCondition sends RFilter through this first and through withSystemNames after.
 */
#include "tables/select/decoded_columns.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/query_text.h"
#include "tables/field_crypt.h"
#include "tables/rado_table.h"
#include "tables/select/rado_sql.h"

using namespace Qt::StringLiterals;

QString rado::asServerDecodes(const TField &field) {
    return u'(' + DecodeFieldSQL(u"dbo."_s, bracketed(field.FieldName), field.DisplayWidth()) + u')';
}

QString rado::withDecodedColumns(const QString &condition, const RADOTable &table) {
    if (!MainVar::mainFieldEncryption)
        return condition;
    QString result;
    for (qsizetype at = 0, end; at < condition.size(); at = end) {
        end = std::max(at + 1, ado::passageEnd(condition, at));
        const QString passage = condition.sliced(at, end - at);
        // Only a bracketed name without a dot before it is taken for a column of this table.
        // [Name] is replaced when its field is coded, while A.[Name], a name the table lacks and
        // everything between the names are copied unchanged.
        const bool isColumn = passage.startsWith(u'[') && !result.endsWith(u'.');
        const TField *field = isColumn ? table.FindField(passage.sliced(1).chopped(1)) : nullptr;
        result += field && isCodedString(*field) ? asServerDecodes(*field) : passage;
    }
    return result;
}

QString rado::rightsCondition(const RADOTable &table) {
    return withSystemNames(withDecodedColumns(table.RFilter, table));
}
