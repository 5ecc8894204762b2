/*
 * Carries out a planned change once its row in FIELDFTR is approved. Hooks remember the row's
 * Status before an edit or insert, and FieldFtrTAfterPost compares it with the posted one, so only
 * a change of status acts. applyPlannedValues then turns the texts of POZFIELDFTR into values by
 * the type of each field and posts them to the target record in one edit.
 */
#include "main/field_history/planned_changes.h"

#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/description/upkeep.h"
#include "tables/rado_history.h"
#include "tables/rado_table.h"
#include "tables/record_masters.h"
#include "tables/rows_by_sql.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace {

constexpr int changeApproved = 1, changeRejected = 2; // Status

// The value that a planned text means; none for the types that no plan changes. The history writes a null
// number or date as an empty text.
std::optional<Variant> plannedValue(const TField &field, const QString &text) {
    switch (field.DataType()) {
    case TFieldType::String:
    case TFieldType::WideString:
        return text.left(field.Size);
    case TFieldType::Boolean:
        return text == u"Tak";
    case TFieldType::SmallInt:
        // A field with OnSetText is planned by the text it shows, which codeEnteredAs turns back
        // into the code; without it the text is the number itself.
        if (field.OnSetText)
            return codeEnteredAs(field, text);
        [[fallthrough]];
    case TFieldType::Integer:
        return text.isEmpty() ? Variant() : Variant(Variant(text).toInt());
    case TFieldType::Float:
    case TFieldType::Currency:
        return text.isEmpty() ? Variant() : Variant(Money::fromDouble(strToFloat(text)));
    case TFieldType::Date:
    case TFieldType::DateTime:
        return text.isEmpty() ? Variant() : Variant::dateTime(strToDateTime(text));
    default:
        // No value differs from a null Variant: the first leaves the field alone, the second
        // empties it.
        return std::nullopt;
    }
}

} // namespace

PlannedChanges::PlannedChanges() {
    FieldFtrT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*FieldFtrT); };
    // A new row counts as 0, so one inserted with Status 1 takes effect at once.
    FieldFtrT->BeforeInsert = [this](TDataSet &) { OldFStatus = 0; };
    FieldFtrT->BeforeEdit = [this](TDataSet &) { OldFStatus = FieldFtrT[u"Status"].AsInteger(); };
    FieldFtrT->AfterPost = handler(this, &PlannedChanges::FieldFtrTAfterPost);
    PozFieldFtrT->BeforeOpen = [this](TDataSet &) { upkeep::addColumns(*PozFieldFtrT); };
}

void PlannedChanges::FieldFtrTAfterPost() {
    const int status = FieldFtrT[u"Status"].AsInteger();
    // A step from 0 to 1 goes on to apply the values; a later post that leaves the 1 stops here,
    // so they aren't applied again.
    if (status == OldFStatus || (status != changeApproved && status != changeRejected))
        return;
    const QString outwardName = FieldFtrT[u"X_TableName"].AsString();
    RADOTable *target = outwardName.isEmpty() ? nullptr : RADOTable::FindTableByName(outwardName);
    if (!target)
        return;
    atRecord(*target, FieldFtrT[u"X_IRec"].AsInteger(), [&] {
        if (status == changeApproved)
            applyPlannedValues(*target);
    });
}

void PlannedChanges::applyPlannedValues(RADOTable &target) {
    const auto lines = selectRows(
        u"SELECT [X_FieldName], [Value] FROM POZFIELDFTR WHERE [X_IMaster]=:Change ORDER BY [X_I]"_s,
        {{u"Change"_s, FieldFtrT[u"X_I"].Value()}});
    const int group = FieldFtrT[u"X_Group"].AsInteger();

    target.InAction = FieldFtrT->InAction;
    // Made before Edit(), so an exception from there to Post() still cancels the edit and resets
    // InAction. The confirmation is off only during this Cancel().
    const Finally leaveNothingHalfDone([&] {
        target.InAction = false;
        const QScopedValueRollback noQuestion(target._BeforeCancelConfirmation, false);
        target.Cancel();
    });
    target.Edit();
    // Loops over a copy, so handlers that run during SetValue() can't upset it by changing the
    // list.
    for (const THistoryField &entry : std::vector(target.HistoryFields)) {
        if (entry.Group != group || !lines->Locate(u"X_FieldName"_s, entry.Name, {.CaseInsensitive = true}))
            continue;
        TField &field = target.FieldByName(entry.Name);
        if (const auto value = plannedValue(field, lines->FieldByName(u"Value").AsString()))
            field.SetValue(*value);
    }
    target.Post();
}
