#pragma once

#include "platform/dataset/entered_values.h"
#include "tables/rado_table.h"

namespace rado {

// What is being entered in other tables while a row is posted. The post ends these edits, as those of the
// row's details, and when it is refused it takes back what they have stored. Then they begin again as they
// were.
class EntriesBeside {
public:
    explicit EntriesBeside(const RADOTable &posted);
    bool beginAgain() const; // false: one of them is lost

private:
    struct Entry {
        ComponentPointer<RADOTable> table;
        int edit = 0; // ChangesBegun
        bool isNew = false, isOfHost = false, hasDetails = false;
        Variant key;
        EnteredValues values;

        bool goesOn() const { return table && table->Editing() && table->ChangesBegun == edit; }
        bool beginAgain() const;
    };
    std::vector<Entry> entries;
};

} // namespace rado
