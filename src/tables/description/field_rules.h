#pragma once

#include "tables/rado_table.h"

// A field's handlers also run while its table's events are off. One that must not is bound through this:
//     UmPracaT[u"Status"].OnValidate = withEventsOn([](TField &status) { ... });
// The field belongs to a RADOTable.
template <typename Rule>
auto withEventsOn(Rule rule) {
    return [rule](TField &field) {
        if (!static_cast<const RADOTable *>(field.DataSet())->DisableEvents())
            rule(field);
    };
}

// An equal value would run the handlers, and count as a change.
inline void setWhenOther(TField &field, const Variant &value) {
    if (field.Value() != value)
        field.SetValue(value);
}

// For a column: day 0 stands for none.
inline Variant dateOrNull(TDateTime date) { return date != 0 ? Variant::dateTime(date) : Variant(); }
