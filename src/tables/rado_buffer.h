#pragma once

#include "platform/system/variant.h"

#include <functional>
#include <vector>

class RADOTable;
class TField;

// A copy of one row of a table by value: it can be put into a new row, of this table or by the fields' names
// of another one, and tells what the row held before an edit. It has a place for each field that its table
// had when the buffer was made.
class RBuffer {
public:
    explicit RBuffer(RADOTable &owner);

    RADOTable &Owner;
    bool IsDataInBuffer = false;
    // By the position of the field; null when the field was null or isn't kept (lookups, calculated fields).
    std::vector<Variant> Values;
    Variant valueOf(const TField &field) const; // a field of Owner

    void SaveRecord();                               // the current row
    void SaveLastRecord();                           // the last one in the table's own order
    void LoadRecord();                               // into the current row
    void LoadRecordFromBuffer(const RBuffer &Other); // the like-named fields, without key and stamps

private:
    int savedKey() const;
    // detailsOf: the key of the row whose details the new one gets, 0 for none.
    void loadSilently(int detailsOf, const std::function<void(TField &)> &loadField);
};
