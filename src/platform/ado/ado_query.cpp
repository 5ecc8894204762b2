/*
 * Sends an SQL text with the values of its named parameters and turns the answer into rows or a
 * count of affected rows. Setting the text rebuilds the parameters; each run gathers one value for
 * each place in the text and writes output values back afterwards. Reading takes the first result
 * that has columns and defines the fields from it. The link to a master dataset copies field
 * values into the parameters and has the rows read again.
 */
#include "platform/ado/ado_query.h"

#include "platform/ado/column_type.h"
#include "platform/dataset/field_index.h"
#include "platform/dataset/field_value.h"
#include "platform/dataset/params_in_order.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <bitset>

using namespace Qt::StringLiterals;

TADOQuery::~TADOQuery() {
    beginDestruction();
    // Must happen here, while query, master and Parameters still exist; the base destructor runs
    // after they are gone.
    Close();
}

void TADOQuery::SetSQL(const QString &text) {
    Close();
    sql = text;
    query = ado::knownQueryText(sql);
    // With :B and :C before and :A and :B in the new text, B is copied, A starts as Unknown and C
    // is dropped.
    TParams kept;
    for (const QString &name : query.distinctNames) {
        TParam &param = kept.CreateParameter(name, TFieldType::Unknown);
        if (const TParam *before = Parameters.FindParam(name))
            param = *before;
    }
    // The assignment below replaces the whole object, so the callback has to be carried over
    // first.
    kept.BeforeAccess = std::move(Parameters.BeforeAccess);
    Parameters = std::move(kept);
}

TParam &TADOQuery::parameterAt(const QString &name) {
    // The name goes first, so a parameter really named "1" wins over the second place.
    if (TParam *param = Parameters.FindParam(name))
        return *param;
    bool isNumber = false;
    const int position = name.toInt(&isNumber);
    return isNumber ? Parameters[position] : Parameters.ParamByName(name);
}

std::vector<ado::Parameter> TADOQuery::parameterValues() {
    if (!keepsParameters)
        master.takeValues();
    std::vector<ado::Parameter> values;
    ParamsInOrder inOrder(Parameters);
    // A name that stands twice in the text gives two values here, which keeps values and places at
    // the same index.
    for (const QString &name : query.names) {
        const TParam *found = inOrder.find(name);
        const TParam &param = found ? *found : parameterAt(name);
        values.push_back(
            {columnTypeOf(param.DataType), fieldValue(param.DataType, param.Value), param.Output});
    }
    return values;
}

std::vector<ado::Result> TADOQuery::execute(ado::ExecuteOptions options) {
    if (!Connection())
        throw DatabaseError(u"%1: Missing Connection or ConnectionString"_s.arg(Name));
    if (QStringView(sql).trimmed().isEmpty())
        throw DatabaseError(u"%1: Missing SQL property"_s.arg(Name));
    std::vector<ado::Parameter> values = parameterValues();
    options.writes = &Connection()->Writes();
    auto results = Connection()->Session().execute(query.text, values, options);
    for (qsizetype i = 0; i < query.names.size(); ++i)
        if (values[size_t(i)].output)
            parameterAt(query.names[i]).Value = values[size_t(i)].value;
    // Results without a count have a negative one and are passed over: -1, 3, 5 gives 3.
    const auto counted =
        std::ranges::find_if(results, [](const auto &result) { return result.rowsAffected >= 0; });
    rowsAffected = counted == results.end() ? -1 : int(counted->rowsAffected);
    return results;
}

int TADOQuery::ExecSQL() {
    execute({.timeoutSeconds = CommandTimeout});
    return rowsAffected;
}

std::unique_ptr<ado::Recordset> TADOQuery::readRows() {
    if (!Connection() && sql.isEmpty())
        return TADODataSet::readRows();
    auto results = execute({.timeoutSeconds = CommandTimeout, .keyColumns = LockType != TLockType::ReadOnly});
    const auto rows =
        std::ranges::find_if(results, [](const auto &result) { return !result.columns.empty(); });
    if (rows == results.end())
        throw DatabaseError(u"%1: CommandText does not return a result set"_s.arg(Name));

    // Rows read again with the same columns leave the field definitions alone. This has to come
    // before the columns are moved away below.
    if (!heldRows() || heldRows()->columns() != rows->columns)
        defineFields(rows->columns);
    return std::make_unique<ado::Recordset>(
        std::move(rows->columns), std::move(rows->rows),
        ado::Server{&Connection()->Session(), CommandTimeout, &Connection()->Writes()});
}

std::unique_ptr<ado::Recordset> TADOQuery::readRowsBy(const QString &otherText) {
    // The rollback puts the parsed text back even when reading throws; sql itself stays untouched.
    const QScopedValueRollback instead(query, ado::readQueryText(otherText));
    return TADOQuery::readRows();
}

void TADOQuery::defineFields(const ado::Columns &columns) {
    FieldDefs.Clear();
    std::bitset<4096> hashes; // tells most names apart without comparing them
    const auto place = [&](const QString &name) { return hashOfName(name) % hashes.size(); };
    for (const ado::Column &column : columns) {
        if (column.hidden)
            continue;
        // Every field needs a name of its own: those of an expression and of a join don't have one.
        const QString name = column.name.isEmpty() ? u"COLUMN%1"_s.arg(FieldDefs.Count() + 1) : column.name;
        QString unique = name;
        // A clear bit proves the name is new; a set one may be a collision, so the list decides.
        // Three columns named ID become ID, ID_1 and ID_2.
        for (int i = 1; hashes[place(unique)] && FieldDefs.IndexOf(unique) >= 0; ++i)
            unique = name + u"_%1"_s.arg(i);
        hashes.set(place(unique));
        FieldDefs.Add(unique, fieldTypeOf(column), column.size, !column.nullable && !column.identity);
    }
}

// --- The master

bool TADOQuery::MasterLink::takeValues() {
    const TDataSet *master = DataSource() ? DataSource()->DataSet() : nullptr;
    if (!master || !master->Active())
        return false;
    bool changed = false;
    for (TParam &param : detail.Parameters) {
        const TField *field = master->FindField(param.Name);
        if (!field)
            continue;
        const Variant value = field->Value();
        changed |= value != param.Value;
        param.Value = value;
    }
    return changed;
}

void TADOQuery::MasterLink::DataChanged(TDataChange Change, TField *) {
    if (Change == TDataChange::Value || !detail.Active())
        return;
    // The values are taken in either case. Another master row with equal values causes no reading,
    // while a reread master does so even without a change.
    if (const bool otherValues = takeValues(); otherValues || Change == TDataChange::Reread)
        detail.followMaster(otherValues);
}

void TADOQuery::MasterLink::CheckBrowseMode() {
    if (detail.Active() && !detail.Waits()) // nothing is edited in or below one that waits
        detail.CheckBrowseMode();
}
