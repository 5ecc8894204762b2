#include "interface/column_rights.h"

#include "foundation/main_var.h"
#include "tables/column_rights.h"
#include "tables/description/user_references.h"
#include "tables/rado_table.h"
#include "tables/select/rado_sql.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace RApi {

namespace {

void checkRight(const RADOTable &table, QStringView column, bool writing) {
    if (const ColumnRight *right = forbiddingRight(table, column, writing))
        throw Exception(u"Nie masz praw do %1 pola %2 w tabeli %3"_s.arg(
            writing ? u"zmiany" : u"odczytu", right->FieldName, table._OutTableName));
}

// Whatever could name a column: in brackets, in quotation marks or bare, but not inside a value or a comment.
QStringList namesIn(const QString &text) {
    static const QRegularExpression piece(
        uR"~('[^']*'|--[^\n]*|/\*.*?\*/|\[([^\]]*)\]|"([^"]*)"|([\w@]+))~"_s,
        QRegularExpression::UseUnicodePropertiesOption | QRegularExpression::DotMatchesEverythingOption);
    QStringList names;
    for (const QRegularExpressionMatch &match : piece.globalMatch(text))
        if (match.lastCapturedIndex() > 0)
            names += rado::withSystemNames(match.captured(match.lastCapturedIndex()).trimmed());
    return names;
}

} // namespace

void checkReadable(const TField &field) {
    if (const auto *table = dynamic_cast<const RADOTable *>(field.DataSet()))
        checkRight(*table, field.FieldName, false);
    if (const RADOTable *shown = tableShownBy(field))
        checkRight(*shown, field.LookupResultField, false);
}

void checkWritable(const TField &field) {
    if (const auto *table = dynamic_cast<const RADOTable *>(field.DataSet()))
        checkRight(*table, field.FieldName, true);
}

void checkNamesReadable(RADOTable &table, const QString &text) {
    if (MainVar::mainFdRightsTables.isEmpty())
        return;
    if (!table.Active())
        table.readColumnRights();
    QStringList names = namesIn(text);
    for (const rado::OrderItem &item : rado::orderItems(text)) // these may hold blanks
        names += item.name;
    for (const QString &name : names)
        if (const TField *field = table.FindField(name))
            checkReadable(*field);
}

QString expandedForHost(RADOTable &table, const QString &text) {
    for (const TField *field : fieldsReferredTo(table, text))
        checkReadable(*field);
    return table.ParseUserObject(text);
}

} // namespace RApi
