// The SELECT of a table, and the statements that are derived from it.

#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "foundation/sql_helpers.h"
#include "tables/field_crypt.h"
#include "tables/left_on_server.h"
#include "tables/rado_table.h"
#include "tables/select/decoded_columns.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

// Builds the text in stages and keeps each: LPQuery has the fields, the master link and PFilter,
// LRQuery adds RFilter, LCQuery adds CFilter, and LQuery ends with the employer's condition. GROUP
// BY and ORDER BY go into _LQuery alone, so that LQuery still ends with its WHERE and derived
// statements can reuse that part.
void RADOTable::buildSelect() {
    if (!TableName.isEmpty()) {
        SetPFilter();
        addFilter(RFilter);
        LRQuery = LQuery;
        if (FindField(u"X_I"))
            addFilter(CFilter);
        LCQuery = LQuery;
        addCondition(employerCondition());
    }
    _LQuery = LQuery;
    if (!_LQuery.isEmpty()) { // else the text that the owner set stays
        if (!GroupFieldNames.isEmpty())
            _LQuery += u" GROUP BY "_s + GroupFieldNames;
        if (CursorLocation == TCursorLocation::Server)
            _LQuery += rado::orderBy(IndexFieldNames);
        SetSQL(_LQuery);
    }
    if (TParam *link = Parameters.FindParam(MasterFields); link && _CustomMasterDetail)
        link->DataType = TFieldType::Integer;
    // Days are given as plain numbers. Any other parameter without a type travels as what its value is.
    for (int i = 0; mainFastLookup && i < Parameters.Count(); ++i)
        if (Parameters[i].DataType == TFieldType::Unknown && Parameters[i].Name.startsWith(u"D_"))
            Parameters[i].DataType = TFieldType::DateTime;
}

// One entry of the column list. A field with an origin X becomes "(X) AS [Name]"; the parentheses
// also let sourcesOf find the expression again.
QString RADOTable::selectItem(const TField &field) {
    const QString name = bracketed(field.FieldName);
    if (!field.Origin.isEmpty()) {
        const QString expression = ChangeUserConsts(field.Origin);
        return u'(' +
               (IsUserField(field.FieldName) ? rado::withDecodedColumns(expression, *this) : expression) +
               u") AS "_s + name;
    }
    if (isLeftOnServer(field))
        return presenceOf(field) + u" AS "_s + name;
    return isCodedString(field) ? rado::asServerDecodes(field) + u" AS "_s + name : name;
}

// Starts LQuery afresh, so it must run before the other conditions are added; whatever LQuery held
// is lost. Without data fields it selects "*".
void RADOTable::SetPFilter() {
    QStringList columns;
    for (TField *field : Fields()) {
        if (field->FieldKind != TFieldKind::Data)
            continue;
        if (field->Origin.isEmpty() || sqlDialect().can.computedColumns)
            columns += selectItem(*field);
        else
            field->FieldKind = TFieldKind::Calculated; // it shows what the rules of the table give it
    }
    LQuery = u"SELECT %1 FROM %2 WITH (NOLOCK)"_s.arg(columns.isEmpty() ? u"*"_s : columns.join(u", "),
                                                      rado::nameInSql(*this));
    if (FMasterSource) {
        linkToMaster();
        if (DetailFields.isEmpty())
            DetailFields = IndexFieldNames;
        // DetailFields A and MasterFields B give "([A]=:B)".
        addCondition(bracketed(DetailFields) + u"=:"_s + MasterFields);
    } else {
        SetDataSource(nullptr);
    }
    addCondition(PFilter);
    LPQuery = LQuery;
}

// For employer 7 this gives "[X_IPCD]=7 OR [X_IPCD]=0", so rows that belong to no employer in
// particular stay visible. An empty result adds no condition.
QString RADOTable::employerCondition() const {
    const bool applies = mainPracAsFirm && mainPcdIde > 0 && FindField(u"X_IPCD");
    return applies ? u"[X_IPCD]=%1 OR [X_IPCD]=0"_s.arg(mainPcdIde) : QString();
}

// Changes the filter it is given: RFilter or CFilter afterwards holds "X_A" where "@A" was
// written. Decoding of columns goes only into the statement.
void RADOTable::addFilter(QString &filter) {
    filter = rado::withSystemNames(filter);
    if (!rado::isWholeCondition(filter)) // it would end the user's rights, too
        throw DatabaseError(u"Incorrect syntax near ')'."_s);
    addCondition(rado::withDecodedColumns(filter, *this));
}

// The first condition opens the WHERE, later ones join with AND. Parentheses around each keep an
// OR inside it from loosening the others.
void RADOTable::addCondition(const QString &condition) {
    if (!condition.isEmpty())
        LQuery += (rado::wherePart(LQuery).isEmpty() ? u" WHERE ("_s : u" AND ("_s) + condition + u')';
}

// All derived statements share the one LQ, so the returned query is good only until the next call.
// Parameters take value and type from the table's own of the same name; the rest start without a
// value for the caller to fill.
TADOQuery &RADOTable::derivedQuery(const QString &sql, TADOConnection *connection) {
    letLeadersCatchUp();
    LQ->SetSQL(sql);
    LQ->SetConnection(connection);
    LQ->CommandTimeout = 60;
    for (int i = 0; i < LQ->Parameters.Count(); ++i) {
        TParam &param = LQ->Parameters[i];
        const TParam *own = Parameters.FindParam(param.Name);
        param = own ? *own : TParam{.Name = param.Name, .Value = {}};
    }
    // Comes after the copying, as the table's own parameter may still hold the value of an earlier
    // master row.
    if (TParam *link = LQ->Parameters.FindParam(MasterFields); link && MasterTable())
        link->Value = masterValue();
    return *LQ;
}

QString RADOTable::GetFieldsFromFilter() const {
    QStringList names = rado::bracketedNames(Filter());
    for (QString &name : names)
        name = bracketed(name);
    return names.join(u", ");
}

// Works with names only, so "A;A DESC" gives one column. Computed fields come with their
// expression, and a name in the order needs a field of the table.
QString RADOTable::GetFieldsFromSort() {
    QStringList columns;
    for (const rado::OrderItem &item : rado::orderItems(Sort()))
        columns += selectItem(FieldByName(item.name));
    columns.removeDuplicates();
    return columns.join(u", ");
}

// Columns of the filter and the order must be in the clone too, or it couldn't be filtered and
// sorted alike. When there are none, NewFields is used just as written.
QString RADOTable::CloneQuery(const QString &NewFields) {
    QStringList needed = rado::bracketedNames(Filter());
    for (const rado::OrderItem &item : rado::orderItems(Sort()))
        needed += item.name;
    if (needed.isEmpty())
        return u"SELECT [X_I], "_s + NewFields + u' ' + rado::fromPart(LQuery);

    // From here NewFields counts only by its bracketed names. "[A], [B]" with a filter on [B]
    // gives [X_I], [A] and then B as selectItem writes it, so B isn't selected twice.
    QStringList columns = {u"[X_I]"_s};
    for (const QString &name : rado::bracketedNames(NewFields))
        if (!needed.contains(name, Qt::CaseInsensitive))
            columns += bracketed(name);
    for (const QString &name : needed)
        columns += FindField(name) ? selectItem(FieldByName(name)) : bracketed(name);
    columns.removeDuplicates();
    return u"SELECT "_s + columns.join(u", ") + u' ' + rado::fromPart(LQuery);
}
