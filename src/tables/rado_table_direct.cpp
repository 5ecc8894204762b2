// Writing single columns of the current row straight into the database, without an edit and its rules.

#include "foundation/calendar_dates.h"
#include "foundation/main_var.h"
#include "platform/dataset/field_value.h"
#include "tables/field_crypt.h"
#include "tables/rado_statements.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

// The expression may name the value as :Value.
void RADOTable::updateColumn(const QString &Field, const QString &Expression, const Variant &Value) {
    if (!FindField(u"X_I") && SecondaryIdeField.isEmpty())
        return;
    SqlParameters parameters = {{u"Key"_s, FieldByName(PrimaryKeyField).Value()}};
    if (!Value.isNull())
        parameters.emplace_back(u"Value"_s, Value);
    ExecQuery(u"UPDATE %1 SET %2=%3 WHERE %4=:Key"_s.arg(TableName, bracketed(Field), Expression,
                                                         bracketed(PrimaryKeyField)),
              parameters, _Bin, rado::statementTimeout);
}

void RADOTable::SetIntegerField(const QString &Field, int Value) {
    if (Value != FieldByName(Field).AsInteger())
        updateColumn(Field, u":Value"_s, Value);
}

void RADOTable::IncIntegerField(const QString &Field) { updateColumn(Field, bracketed(Field) + u"+1"_s); }

void RADOTable::DecIntegerField(const QString &Field) { updateColumn(Field, bracketed(Field) + u"-1"_s); }

void RADOTable::SetBooleanField(const QString &Field, bool Value) {
    if (Value != FieldByName(Field).AsBoolean())
        updateColumn(Field, Value ? u"1"_s : u"0"_s);
}

// Four decimals, like every number that rules write in SQL of their own.
void RADOTable::SetFloatField(const QString &Field, double Value) {
    if (Value != FieldByName(Field).AsFloat())
        updateColumn(Field, u":Value"_s, SQLFormatFloat(Value).toDouble());
}

void RADOTable::SetCurrencyField(const QString &Field, Money Value) {
    if (Value != FieldByName(Field).AsCurrency())
        updateColumn(Field, u":Value"_s, Value);
}

void RADOTable::SetStringField(const QString &Field, const QString &Value) {
    const TField &field = FieldByName(Field);
    if (Value != field.AsString())
        updateColumn(Field, u":Value"_s, isCodedString(field) ? EncodeFieldString(Value) : Value);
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
    ExecQuery(u"UPDATE %1 SET [X_F6]=:User, [X_F6DataCzas]=:Moment WHERE %2=:Key"_s.arg(
                  TableName, bracketed(PrimaryKeyField)),
              {{u"User"_s, MainVar::mainUserIde},
               {u"Moment"_s, Variant::dateTime(wholeSeconds(now()))},
               {u"Key"_s, currentKey()}},
              _Bin, rado::statementTimeout);
}

// --- Lists of names

void RADOTable::AddNCPField(const QString &s) { arrNCP += s; }

bool RADOTable::IsNCPField(const QString &s) const { return arrNCP.contains(s); }

bool RADOTable::IsUserField(const QString &s) const { return UserFieldNames.contains(s); }
