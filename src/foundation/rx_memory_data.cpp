/*
 * Runs a memory table that starts anew on each open and can keep its rows in the order of a
 * position field. The overrides share the work in event order: DoBeforeOpen looks for the field,
 * DoAfterOpen sorts by it, DoBeforeInsert notes the position of the current row, and DoOnNewRecord
 * derives that of the new one.
 */
#include "foundation/rx_memory_data.h"

#include "foundation/row_matching.h"

using namespace Qt::StringLiterals;

namespace {

const QString position = u"X_Pos"_s;

} // namespace

TRxMemoryData::TRxMemoryData(TComponent *owner) : TADODataSet(owner) { AutoCalcFields = false; }

void TRxMemoryData::Open() {
    Close();
    TADODataSet::Open();
}

void TRxMemoryData::EmptyTable() {
    if (!Active())
        Open();
    First();
    while (!IsEmpty())
        Delete();
}

bool TRxMemoryData::Locate(const QString &KeyFields, const Variant &KeyValues, TLocateOptions Options, bool) {
    try {
        if (IsEmpty())
            return false;
        // The current row is tried first; if it matches, nothing moves and only DoAfterScroll
        // runs.
        if (!rowMatches(*this, KeyFields, KeyValues, Options)) {
            CheckBrowseMode();
            const auto row = findMatchingRow(*this, KeyFields, KeyValues, Options);
            if (!row)
                return false;
            DoBeforeScroll();
            if (!Recordset()->moveToBookmark(*row))
                return false;
            Resync();
        }
        DoAfterScroll();
        return true;
    } catch (const Exception &) {
        return false; // a key that the column can't hold is simply not there
    }
}

void TRxMemoryData::DoBeforeOpen() {
    TADODataSet::DoBeforeOpen();
    Sequenced = FieldDefs.Find(position) || FindField(position);
    SequenceMode = true;
    for (const TField *field : Fields())
        if (field->LookupDataSet) // a lookup shows nothing while the other table is closed
            field->LookupDataSet->Open();
}

void TRxMemoryData::DoAfterOpen() {
    if (Sequenced)
        SetSort(position);
    TADODataSet::DoAfterOpen();
}

void TRxMemoryData::DoBeforeInsert() {
    TADODataSet::DoBeforeInsert();
    // Must be read before the insert, while the fields still show the old current row.
    if (Sequenced)
        LastPos = FieldByName(position).AsInteger();
}

void TRxMemoryData::DoOnNewRecord() {
    // With LastPos 5 the new row gets 4 and so sorts ahead of it.
    if (Sequenced)
        FieldByName(position).SetAsInteger(SequenceMode ? LastPos - 1 : RecordCount());
    TADODataSet::DoOnNewRecord();
}
