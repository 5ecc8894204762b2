// Lookup fields as sub-selects, so that one statement reads the rows with the names from other tables; and
// what the server doesn't let this login read.

#include "foundation/connection_strings.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"

#include <QRegularExpression>

#include <algorithm>

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// Origins that begin so were written by a module, and stay.
constexpr QStringView readyMadeOrigins[] = {
    u"select top 1 a.[",
    u"select top 1 (select top 1 b.[",
    u"select top 1 (case when a.[",
    u"select top 1 (a.[",
};

RADOTable *lookupTableOf(const TField &field) { return dynamic_cast<RADOTable *>(field.LookupDataSet.get()); }

bool isCalculated(const TField *field) { return field && field->FieldKind == TFieldKind::Calculated; }

// A statement of the common database can't name a company's: which one is not known there.
bool canReach(const RADOTable &table, const RADOTable *source) {
    return source && !source->TableName.isEmpty() && (!table._Bin || source->_Bin);
}

bool wantsSubSelect(const RADOTable &table, const TField &field) {
    const RADOTable *source = lookupTableOf(field);
    if (!canReach(table, source))
        return false;
    const TField *result = source->FindField(field.LookupResultField);
    const auto isReadyMade = [&](QStringView beginning) {
        return field.Origin.startsWith(beginning, Qt::CaseInsensitive);
    };
    return result && (result->FieldKind == TFieldKind::Data || !result->Origin.isEmpty()) &&
           std::ranges::none_of(readyMadeOrigins, isReadyMade);
}

bool serverCanLookUp(const RADOTable &table, const TField &field) {
    const RADOTable *source = lookupTableOf(field);
    return canReach(table, source) && !source->PermissionDeny() &&
           !isCalculated(source->FindField(field.LookupKeyFields)) &&
           !isCalculated(source->FindField(field.LookupResultField));
}

QString fullName(const RADOTable &table) {
    return table._Bin ? commonDatabaseName() + u".dbo."_s + rado::nameInSql(table) : rado::nameInSql(table);
}

// Inside a lookup into the same table, the table's name must go on meaning the outer row.
QString aliasOf(const RADOTable &table, const RADOTable &source) {
    const bool same = source.TableName.compare(table.TableName, Qt::CaseInsensitive) == 0;
    return same ? u"ParseLk"_s + table.TableName : QString();
}

// In small letters, which tell it from the FROM and WHERE of the table's own statement.
QString subSelect(const RADOTable &table, const TField &field, const QString &result, const QString &key) {
    const RADOTable &source = *lookupTableOf(field);
    const QString alias = aliasOf(table, source);
    return u"select top 1 %1 from %2%3 with (nolock) where %4=%5"_s.arg(
        result, fullName(source), alias.isEmpty() ? alias : u' ' + alias + u' ',
        bracketed(field.LookupKeyFields), key);
}

QString keyExpression(const RADOTable &table, const TField &key) {
    const auto column = [&](const QString &name) { return fullName(table) + u'.' + bracketed(name); };
    if (!key.LookupDataSet)
        return column(key.FieldName);
    const TField *innerKey = table.FindField(key.KeyFields);
    const QString value =
        innerKey && !innerKey->Origin.isEmpty() ? u'(' + innerKey->Origin + u')' : column(key.KeyFields);
    return u'(' + subSelect(table, key, bracketed(key.LookupResultField), value) + u')';
}

// An origin names the row of its own table by the table's name; under an alias it must use that.
QString originUnderAlias(QString origin, const RADOTable &source, const QString &alias) {
    if (alias.isEmpty())
        return origin;
    const QRegularExpression ownRow(uR"((?<![\w.])%1\.)"_s.arg(QRegularExpression::escape(fullName(source))),
                                    QRegularExpression::CaseInsensitiveOption);
    return origin.replace(alias, alias + u'_').replace(ownRow, alias + u'.');
}

QString resultExpression(const RADOTable &table, const TField &field) {
    const RADOTable &source = *lookupTableOf(field);
    const TField &result = source.FieldByName(field.LookupResultField);
    const QString column = bracketed(field.LookupResultField);
    const auto cast = [&](QStringView type, int size) {
        return u"cast(%1 as %2(%3))"_s.arg(column, type, QString::number(size > 0 ? size : 255));
    };
    if (!result.Origin.isEmpty())
        return u'(' + originUnderAlias(result.Origin, source, aliasOf(table, source)) + u')';
    if (result.DataType() == TFieldType::Memo && ServerInfo.contains(u"8.00")) // no memo in its sub-selects
        return cast(u"varchar", 255);
    if (result.DataType() == TFieldType::Memo && field.DataType() == TFieldType::String)
        return cast(u"varchar", field.Size);
    if (result.DataType() == TFieldType::WideMemo && field.DataType() == TFieldType::WideString)
        return cast(u"nvarchar", field.Size);
    return column;
}

bool readsColumn(const TField &field, const QString &table, const QString &column) {
    const auto has = [&](const QString &text) { return field.Origin.contains(text, Qt::CaseInsensitive); };
    return field.KeyFields.compare(column, Qt::CaseInsensitive) == 0 ||
           (has(bracketed(column)) && (!has(u"FROM"_s) || has(u"FROM %1 "_s.arg(table))));
}

} // namespace

void RADOTable::ParseLookupFields() {
    if (!mainFastLookup)
        return;
    for (size_t i = 0; i < Fields().size() && !TableName.isEmpty(); ++i) {
        TField &field = *Fields()[i];
        if (!wantsSubSelect(*this, field))
            continue;
        lookupTableOf(field)->prepareAsLookupSource();
        const TField *key = FindField(field.KeyFields);
        if (key && canReach(*this, lookupTableOf(*key)))
            lookupTableOf(*key)->prepareAsLookupSource();
        if (key && !isCalculated(key) && (!key->LookupDataSet || serverCanLookUp(*this, *key)) &&
            serverCanLookUp(*this, field)) {
            field.Origin =
                subSelect(*this, field, resultExpression(*this, field), keyExpression(*this, *key));
            field.Required = false;
            field.FieldKind = TFieldKind::Data;
        } else if (lookupTableOf(field)->PermissionDeny()) { // it may have been readable in another company
            field.Origin.clear();
            field.FieldKind = TFieldKind::Lookup;
        }
    }
}

// What stays a lookup of the dataset searches the rows of the other table, and shows nothing while that is
// closed.
void RADOTable::openOrdinaryLookups() {
    for (size_t i = 0; i < Fields().size(); ++i) {
        RADOTable *source =
            Fields()[i]->FieldKind == TFieldKind::Lookup ? lookupTableOf(*Fields()[i]) : nullptr;
        if (!source || source->Active() || source->BeforeOpenRunning)
            continue;
        if (const TADOConnection *connection = sqlConnection(source->_Bin);
            connection && connection->Connected())
            source->Reopen();
    }
}

// --- Denied tables and columns

bool RADOTable::isReadDenied() const {
    return (_Bin ? mainBinDenySelect : mainDaneXDenySelect) && !TableName.isEmpty();
}

bool RADOTable::PermissionDeny() const { return isReadDenied() && !Connection(); }

void RADOTable::PreparePermissions() {
    if (!isReadDenied() || Active() || !Connection())
        return;
    const auto denials = selectRows(
        databaseOf(*this),
        u"select pe.minor_id, cl.name from sys.database_permissions pe "
        u"left join sys.database_principals pr on pe.grantee_principal_id = pr.principal_id "
        u"left join sys.columns cl on cl.object_id = pe.major_id and cl.column_id=pe.minor_id "
        u"where pr.name=CURRENT_USER and pe.permission_name='SELECT' and pe.state='D' and pe.class = 1 "
        u"and pe.major_id = object_id(:Name) order by pe.minor_id"_s,
        {{u"Name"_s, TableName}});
    if (denials->IsEmpty())
        return;
    if (denials->FieldByName(u"minor_id").AsInteger() == 0) { // the table as a whole
        SetConnection(nullptr);
        FieldDefs.Clear();
        return;
    }
    for (const TDataSet &row : denials)
        hideColumn(row.FieldByName(u"name").AsString());
}

void RADOTable::hideColumn(const QString &name) {
    const TField *column = FindField(name);
    for (TField *field : Fields())
        if (field == column || (field->FieldKind == TFieldKind::Data && readsColumn(*field, TableName, name)))
            HiddenOrigins.emplace_back(field, std::exchange(field->Origin, u"NULL"_s));
}

// The next open may be in a database where nothing is denied.
void RADOTable::showHiddenColumns() {
    for (; !HiddenOrigins.empty(); HiddenOrigins.pop_back())
        if (const auto &[field, origin] = HiddenOrigins.back(); field)
            field->Origin = origin;
}
