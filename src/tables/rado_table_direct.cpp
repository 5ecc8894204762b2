// Writing single columns of the current row straight into the database, without an edit and its rules.

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "platform/dataset/field_value.h"
#include "tables/field_crypt.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_statements.h"

using namespace Qt::StringLiterals;

namespace {

const QString theValue = u":Value"_s;

std::optional<Variant> ownWrite(const TField &field) {
    const ado::Recordset *rows = field.DataSet()->Recordset();
    return rows ? rows->ownWrite(field.FieldNo() - 1) : std::nullopt;
}

// After a direct write the row is no measure: setting the column back to what the row shows is a change too.
bool wasWritten(const TField &field) { return ownWrite(field).has_value(); }

// What the column holds once the server has added the step.
Variant counted(const TField *field, int step) {
    const Variant before = field ? ownWrite(*field).value_or(field->Value()) : Variant();
    return before.isNull() ? before : Variant(before.toInt() + step);
}

// No counter is raised, so every component that shows the row keeps the old value. Its next post must not
// take the new one for another user's.
void noteWrite(const RADOTable &writer, const QString &column, const Variant &value) {
    const Variant key = writer.FieldByName(writer.PrimaryKeyField).Value();
    for (const RADOTable *table : RADOTable::all()) {
        if (!table->Active() || table->OwesRows() || table->Connection() != writer.Connection() ||
            table->TableName.compare(writer.TableName, Qt::CaseInsensitive) != 0)
            continue;
        ado::Recordset *rows = table->Recordset();
        const int keyColumn = rows->findColumn(writer.PrimaryKeyField), written = rows->findColumn(column);
        if (key.isNull() || keyColumn < 0 || written < 0)
            continue;
        ado::RowFilter sameRow;
        rows->require(sameRow, keyColumn, key);
        if (const auto row = rows->findAny(sameRow))
            rows->noteOwnWrite(*row, written, value);
    }
}

} // namespace

// Value is what the column holds afterwards; the expression may be just that, as :Value.
void RADOTable::updateColumn(const QString &Field, const QString &Expression, const Variant &Value) {
    if (!FindField(u"X_I") && SecondaryIdeField.isEmpty())
        return;
    SqlParameters parameters = {{u"Key"_s, FieldByName(PrimaryKeyField).Value()}};
    if (Expression == theValue)
        parameters.emplace_back(u"Value"_s, Value);
    changeUncounted(databaseOf(*this),
                    u"UPDATE %1 SET %2=%3 WHERE %4=:Key"_s.arg(rado::nameInSql(*this), bracketed(Field),
                                                               Expression, bracketed(PrimaryKeyField)),
                    parameters);
    noteWrite(*this, Field, Value);
}

void RADOTable::SetIntegerField(const QString &Field, int Value) {
    if (const TField &field = FieldByName(Field); Value != field.AsInteger() || wasWritten(field))
        updateColumn(Field, theValue, Value);
}

void RADOTable::IncIntegerField(const QString &Field) {
    updateColumn(Field, bracketed(Field) + u"+1"_s, counted(FindField(Field), 1));
}

void RADOTable::DecIntegerField(const QString &Field) {
    updateColumn(Field, bracketed(Field) + u"-1"_s, counted(FindField(Field), -1));
}

void RADOTable::SetBooleanField(const QString &Field, bool Value) {
    if (const TField &field = FieldByName(Field); Value != field.AsBoolean() || wasWritten(field))
        updateColumn(Field, theValue, int(Value)); // 1 is true on every server
}

// Four decimals, like every number that rules write in SQL of their own.
void RADOTable::SetFloatField(const QString &Field, double Value) {
    if (const TField &field = FieldByName(Field); Value != field.AsFloat() || wasWritten(field))
        updateColumn(Field, theValue, SQLFormatFloat(Value).toDouble());
}

void RADOTable::SetCurrencyField(const QString &Field, Money Value) {
    if (const TField &field = FieldByName(Field); Value != field.AsCurrency() || wasWritten(field))
        updateColumn(Field, theValue, Value);
}

void RADOTable::SetStringField(const QString &Field, const QString &Value) {
    if (const TField &field = FieldByName(Field); Value != field.AsString() || wasWritten(field))
        updateColumn(Field, theValue, isCodedString(field) ? EncodeFieldString(Value) : Value);
}

void RADOTable::NullifyField(const QString &Field) { updateColumn(Field, u"null"_s); }

void RADOTable::FastSetValue(const QString &FieldName, const Variant &Value) {
    TField &field = FieldByName(FieldName);
    const Variant value = fieldValue(field.DataType(), Value);
    if (isCodedString(field) && !value.isNull()) // the rows hold it as an expression, which is not written
        SetStringField(FieldName, value.toString());
    SetStateFieldValue(TDataSetState::NewValue, field, value);
}

void RADOTable::SetF6Fields() {
    if ((!FindField(u"X_I") && SecondaryIdeField.isEmpty()) || !FindField(u"X_F6") ||
        !FindField(u"X_F6DataCzas"))
        return;
    const Variant moment = Variant::dateTime(wholeSeconds(now()));
    changeUncounted(databaseOf(*this),
                    u"UPDATE %1 SET [X_F6]=:User, [X_F6DataCzas]=:Moment WHERE %2=:Key"_s.arg(
                        rado::nameInSql(*this), bracketed(PrimaryKeyField)),
                    {{u"User"_s, MainVar::mainUserIde}, {u"Moment"_s, moment}, {u"Key"_s, currentKey()}});
    noteWrite(*this, u"X_F6"_s, MainVar::mainUserIde);
    noteWrite(*this, u"X_F6DataCzas"_s, moment);
}

// --- Lists of names

void RADOTable::AddNCPField(const QString &s) { arrNCP += s; }

bool RADOTable::IsNCPField(const QString &s) const { return arrNCP.contains(s); }

bool RADOTable::IsUserField(const QString &s) const { return UserFieldNames.contains(s); }
