// Finding and counting rows. A position is the text of the row's key, so that it survives a requery.

#include "foundation/lib_general.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/row_matching.h"
#include "foundation/sql_helpers.h"
#include "platform/system/finally.h"
#include "tables/rado_table.h"
#include "tables/row_follower.h"
#include "tables/rows_by_sql.h"
#include "tables/select/rado_sql.h"
#include "tables/select/rado_statements.h"

using namespace MainVar;
using namespace Qt::StringLiterals;

namespace {

// As the server reads a quoted value, whatever the column's type.
Variant serverText(const Variant &key) {
    return key.holds<DateTimeValue>() || key.holds<double>() || key.holds<Money>() ? key : key.toString();
}

// Behind the key of a row that went while it was current. Reading the number ignores it.
constexpr char goneMark = ' ';

} // namespace

void RADOTable::bringUpToDate(bool Ref) {
    if (!Active())
        Reopen();
    else if (!InMemory && (Ref || mainAlwaysRefresh))
        CheckedRequery();
}

// --- Going to a row

bool RADOTable::Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options, bool Ref) {
    bringUpToDate(Ref);
    return HasRecords() &&
           (CheckLocate(KeyFields, KeyValues, Options) || NewLocate(KeyFields, KeyValues, Options));
}

bool RADOTable::CheckLocate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options) {
    return HasRecords() && rowMatches(*this, KeyFields, KeyValues, Options);
}

// The table moves only once the row is known: callers go on with the current row when nothing is found.
bool RADOTable::NewLocate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options) {
    const auto succeeds = [](const auto &step) {
        try {
            return step();
        } catch (const Exception &) {
            return false;
        }
    };
    // What is half entered, here or in a detail, may refuse to be left. That is no failed search: the caller
    // would take whom he looks for to be missing.
    const auto leaves = [&](const auto &step) {
        const auto left = [&] {
            step();
            return true;
        };
        return isInOwnStep() ? succeeds(left) : left();
    };
    return leaves([&] { CheckBrowseMode(); }) &&
           succeeds([&] { return hasCandidateRow(*this, KeyFields, KeyValues, Options); }) &&
           leaves([&] { leavingRow(false); }) && succeeds([&] {
               DoBeforeScroll();
               const auto row = findMatchingRow(*this, KeyFields, KeyValues, Options);
               if (!row || !Recordset()->moveToBookmark(*row))
                   return false;
               Resync();
               DoAfterScroll();
               return true;
           });
}

// Whether the text of some row stands inside the value; not the other way round.
bool RADOTable::MyLocate(const QString &SearchField, const QString &Value) {
    const TField *field = FindField(SearchField);
    if (!field || Value.isEmpty() || (!isTextType(field->DataType()) && !isMemoType(field->DataType())))
        return false;
    const QString value = Lib::PLUpperCase(Value);
    bool found = false;
    walkDetached([&] {
        const TField &searched = FieldByName(SearchField); // an open may have replaced the field
        const QString text =
            isMemoType(searched.DataType()) ? MemoToStr(searched, true, u" "_s) : searched.AsString();
        found = !text.isEmpty() && value.contains(Lib::PLUpperCase(text));
        return !found;
    });
    return found;
}

// --- Values of another row

Variant RADOTable::Lookup(const QString &KeyFields, const Variant &KeyValues, const QString &ResultFields,
                          bool Ref) {
    if (CursorLocation == TCursorLocation::Server)
        return GetLookup(KeyFields, KeyValues, ResultFields);
    bringUpToDate(Ref);
    return NoRecords() ? Variant() : TADOQuery::Lookup(KeyFields, KeyValues, ResultFields);
}

Variant RADOTable::GetLookup(const QString &KeyFields, const Variant &KeyValues,
                             const QString &ResultFields) {
    const auto columnsOf = [](const QString &names) {
        QStringList columns;
        for (const rado::OrderItem &item : rado::orderItems(names))
            columns += u"A."_s + bracketed(item.name);
        return columns;
    };
    QStringList conditions = columnsOf(KeyFields);
    const Variant::Array keys = conditions.size() > 1 ? KeyValues.toArray() : Variant::Array{KeyValues};
    if (keys.size() != size_t(conditions.size()))
        throw DatabaseError(u"%1: Key fields and key values differ in number"_s.arg(Name));
    SqlParameters values;
    for (QString &condition : conditions) {
        const QString name = u"Key%1"_s.arg(values.size());
        values.emplace_back(name, serverText(keys[values.size()]));
        condition += u"=:"_s + name;
    }
    const auto row =
        selectRows(databaseOf(*this),
                   u"SELECT %1 FROM %2 A WHERE %3"_s.arg(columnsOf(ResultFields).join(u", "),
                                                         rado::nameInSql(*this), conditions.join(u" AND ")),
                   values);
    if (row->IsEmpty())
        return {};
    Variant::Array results;
    for (const TField *field : row->Fields())
        results.push_back(field->Value());
    return results.size() == 1 ? results.front() : Variant(results);
}

// --- Counting

int RADOTable::RecordCount() const { return NoRecords() ? 0 : TADOQuery::RecordCount(); }

int RADOTable::_RecordCount(const QString &Q) {
    if (PermissionDeny() || !FindField(PrimaryKeyField) || TableName.isEmpty() || Q.isEmpty())
        return 0;
    TADOQuery &count = derivedQuery(
        u"SELECT COUNT(%1) AS RCOUNT %2"_s.arg(bracketed(PrimaryKeyField), rado::fromPart(Q)), Connection());
    count.Open();
    return count.FieldByName(u"RCOUNT").AsInteger();
}

// All rows that the table shows: unlike RecordCount, a walk also knows those that OnFilterRecord refuses.
int RADOTable::SelectedRecordCount() {
    if (NoRecords())
        return 0;
    const Finally back([this, position = GetBookmark()] { SetBookmark(position); });
    int count = 0;
    for (First(); !Eof(); Next())
        ++count;
    return count;
}

// --- Positions

QString RADOTable::positionFieldName() const { return FindField(u"X_I") ? u"X_I"_s : PrimaryKeyField; }

Variant RADOTable::keyAt(const QByteArray &Position) const {
    const TField *key = Position.isEmpty() ? nullptr : FindField(positionFieldName());
    if (!key)
        return {};
    return isTextType(key->DataType()) ? Variant(QString::fromUtf8(Position))
                                       : Variant(Position.toLongLong());
}

QByteArray RADOTable::GetBookmark() const {
    const TField *key = Active() ? FindField(positionFieldName()) : nullptr;
    if (!key)
        return {};
    if (const ado::Recordset &rows = *Recordset(); rows.isOnGoneRow())
        return QByteArray::number(rows.currentKey().value_or(0)) + goneMark;
    return key->AsString().toUtf8();
}

bool RADOTable::goToPosition(const QByteArray &Position) {
    const TField *key = Active() ? FindField(positionFieldName()) : nullptr;
    if (Position.isEmpty() || !key || GetBookmark() == Position)
        return true;
    try {
        return Locate(key->FieldName, keyAt(Position));
    } catch (const Exception &) {
        return false; // a position that can't be looked for is as good as one that is gone
    }
}

void RADOTable::SetBookmark(const QByteArray &Value) {
    if (!goToPosition(Value) && HasRecords() && !Bof())
        First();
}

void RADOTable::returnTo(const QByteArray &Position) {
    if (goToPosition(Position))
        return;
    ado::Recordset &rows = *Recordset();
    const Variant key = keyAt(Position);
    if (Editing() || !rows.canTakeRows() || !key.holds<qint64>() || !follower)
        return SetBookmark(Position);
    const qint64 wanted = key.toInt64();
    if (!stayAt(wanted, !Position.endsWith(goneMark) && follower->hasWritten(wanted), false, nullptr))
        return SetBookmark(Position);
    Resync();
    DoAfterScroll();
}
