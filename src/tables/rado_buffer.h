#pragma once

#include "platform/system/variant.h"

#include <vector>

class RADOTable;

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

    void SaveRecord();                               // the current row
    void SaveLastRecord();                           // the last one in the table's own order
    void LoadRecord();                               // into the current row
    void LoadRecordFromBuffer(const RBuffer &Other); // the like-named fields, without key and stamps
};
