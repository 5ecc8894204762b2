#pragma once

#include "tables/host_rows.h"
#include "tables/rado_table.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

// What the steps of inserting, editing and deleting share.
namespace rado {

// A row that was marked as deleted, or deleted past its table, is left as a delete leaves one: for the next.
void leaveDeletedRow(RADOTable &table);

// Gives up the edit whatever its steps run into, as on a full disk. Left open half undone it could be posted
// once more, or be cleared up later under a key that may be another program's by then. False: a step failed,
// and what the edit has written into other tables may still be there.
bool cancelSurely(RADOTable &table);
void giveUpSurely(RADOTable &table);      // with what it has written there
void dropHistoryOfEdit(RADOTable &table); // the rows that it has written to FIELDHIST
// At the next look when the server refuses it now.
void readAgain(RADOTable &table);

// Where a host's details stood: an insert that is given up leads back there.
struct DetailsBeforeInsert {
    std::optional<RowPositions> rows;
};

// When users' triggers run: the numbers stand in USERTRIGGERS.
enum Trigger {
    beforeInsertTrigger = 0,
    afterInsertTrigger = 1,
    beforeEditTrigger = 2,
    afterEditTrigger = 3,
    beforePostTrigger = 4,
    afterPostTrigger = 5,
    beforeDeleteTrigger = 6,
    afterDeleteTrigger = 7,
    newRecordTrigger = 11,
    postCalledTrigger = 14,
    postDoneTrigger = 15,
    fieldChangeTrigger = 20, // a host has set a field
    afterScrollTrigger = 30,
};

// When users' fields are computed: the numbers stand in USERFIELDS.
enum FieldTrigger {
    afterInsertFields = 0,
    newRecordFields = 1,
    afterEditFields = 2,
    beforePostFields = 3,
    fieldChangeFields = 4,
};

enum ActionKind { afterPostActions = 0, forDocumentActions = 1, afterDeleteActions = 2 };

enum LogMode { loggedChange = 6, loggedInsert = 7, loggedDelete = 8 };

// Switches a table's events off until the end of the block; each switch then is as it was.
[[nodiscard]] inline auto eventsOff(RADOTable &table) {
    const bool edit = table.DisableEditEvents(), post = table.DisablePostEvents(),
               calc = table.EnableCalcFields();
    return qScopeGuard([&table, edit, post, calc, all = table.GetDisableEvents()] {
        table.SetDisableEvents(all);
        table.SetDisableEditEvents(edit);
        table.SetDisablePostEvents(post);
        table.SetEnableCalcFields(calc);
    });
}

// A column of the table itself or one that the server computes; a lookup is none, even as a sub-select.
inline bool isOwnData(const TField &field) {
    return field.FieldKind == TFieldKind::Data && !field.LookupDataSet;
}

// A lookup that the server answers in the table's own SELECT.
inline bool isSubSelect(const TField &field) {
    return field.FieldKind == TFieldKind::Data && field.LookupDataSet;
}

// Only ever compared with itself, so a key that is no number may stand as its hash.
inline int lookupKeyOf(const TField &lookup) {
    const TField *key = lookup.DataSet()->FindField(lookup.KeyFields);
    const Variant value = key ? key->Value() : Variant();
    return value.isNull() || value.holds<qint64>() ? value.toInt() : int(qHash(value.toString()));
}

// Sets a field without its handlers: nobody has entered the value anew.
struct FieldRulesOff {
    explicit FieldRulesOff(TField &field)
        : validation(field.OnValidate, nullptr), change(field.OnChange, nullptr) {}
    QScopedValueRollback<std::function<void(TField &)>> validation, change;
};

// Memos, pictures and bytes have no place in a line of text.
inline bool isBulky(const TField &field) {
    return isBlobType(field.DataType()) || field.DataType() == TFieldType::Bytes;
}

} // namespace rado
