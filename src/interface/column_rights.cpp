#include "interface/column_rights.h"

#include "foundation/main_var.h"
#include "interface/table_handles.h"
#include "main/users/users.h"
#include "tables/column_rights.h"
#include "tables/description/user_references.h"
#include "tables/rado_table.h"
#include "tables/select/password_places.h"
#include "tables/select/rado_sql.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace RApi {

namespace {

[[noreturn]] void refuse(const RADOTable &table, const QString &column, bool writing) {
    throw Exception(u"Nie masz praw do %1 pola %2 w tabeli %3"_s.arg(writing ? u"zmiany" : u"odczytu", column,
                                                                     table._OutTableName));
}

void checkRight(const RADOTable &table, QStringView column, bool writing) {
    if (const ColumnRight *right = forbiddingRight(table, column, writing))
        refuse(table, right->FieldName, writing);
}

bool holdsUsers(const RADOTable &table) { return table.TableName == u"USERS"; }

// Those of a register are for whoever keeps it. Its twin for lookups has no rights that would tell who that
// is.
bool mayReadPasswords(const RADOTable &table) {
    return MainVar::mainUserIde == Users::adminIde ||
           (table.CanEdit && !holdsUsers(table) && !isLookupTwin(table));
}

bool isOwnRow(const RADOTable &table) {
    return holdsUsers(table) && MainVar::mainUserIde != 0 &&
           table[u"X_I"].AsInteger() == MainVar::mainUserIde;
}

// Who looks for a password, or sorts by it, learns it as well.
bool namesPassword(const RADOTable &table, const QString &text) {
    return !mayReadPasswords(table) && std::ranges::any_of(table.Fields(), [&](const TField *field) {
        return holdsPassword(*field) && text.contains(field->FieldName, Qt::CaseInsensitive);
    });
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
    if (const auto *table = dynamic_cast<const RADOTable *>(field.DataSet())) {
        checkRight(*table, field.FieldName, false);
        if (holdsPassword(field) && !mayReadPasswords(*table) && !isOwnRow(*table))
            refuse(*table, field.FieldName, false);
    }
    if (const RADOTable *shown = tableShownBy(field))
        checkRight(*shown, field.LookupResultField, false);
}

void checkWritable(const TField &field) {
    if (const auto *table = dynamic_cast<const RADOTable *>(field.DataSet()))
        checkRight(*table, field.FieldName, true);
}

void checkNamesReadable(RADOTable &table, const QString &text) {
    // Letter by letter, a statement within the condition would tell what no field shows.
    if (MainVar::mainUserIde > Users::adminIde && text.contains(u"select", Qt::CaseInsensitive) &&
        couldReadPasswords(text))
        throw Exception(u"Warunek nie może odczytywać haseł"_s);
    if (MainVar::mainFdRightsTables.isEmpty() && !namesPassword(table, text))
        return;
    if (!table.Active())
        table.readColumnRights();
    QStringList names = namesIn(text);
    for (const rado::OrderItem &item : rado::orderItems(text)) // these may hold blanks
        names += item.name;
    for (const QString &name : names)
        if (const TField *field = table.FindField(name)) {
            checkReadable(*field);
            if (holdsPassword(*field) && !mayReadPasswords(table))
                refuse(table, field->FieldName, false);
        }
}

QString expandedForHost(RADOTable &table, const QString &text) {
    for (const TField *field : fieldsReferredTo(table, text))
        checkReadable(*field);
    return table.ParseUserObject(text);
}

} // namespace RApi
