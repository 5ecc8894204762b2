#pragma once

#include "tables/notes_of_edit.h"
#include "tables/rado_table.h"

#include <set>

// Asked in a field's OnChange: a person or a host's program has given the value, and no rule. Whoever fills
// in what follows from the rest of the row leaves that alone, also when it equals what was there.
inline bool isTypedIn(const RADOTable &table) {
    constexpr int onlyThisHandler = 1;
    return TDataSet::RulesAtWork == onlyThisHandler && !table.DisableEvents();
}

// What the OnChange of fields has noted: which of them were set during the insert or edit that runs, and
// which of these were typed in.
struct FieldsOfEdit {
    std::set<const TField *> set, typedIn;

    static FieldsOfEdit &of(const TField &field) {
        return noteOfEdit<FieldsOfEdit>(static_cast<const RADOTable &>(*field.DataSet()));
    }
};

inline void noteChange(const TField &field) {
    FieldsOfEdit::of(field).set.insert(&field);
    if (isTypedIn(static_cast<const RADOTable &>(*field.DataSet())))
        FieldsOfEdit::of(field).typedIn.insert(&field);
}
inline bool wasSet(const TField &field) { return FieldsOfEdit::of(field).set.contains(&field); }
inline bool wasTypedIn(const TField &field) { return FieldsOfEdit::of(field).typedIn.contains(&field); }

// Several topics may watch one event of a table or a field: this one comes before those that are bound so
// far.
template <typename Event, typename Rule>
void runFirst(Event &event, Rule rule) {
    event = [rule, others = event](auto &sender) {
        rule(sender);
        if (others)
            others(sender);
    };
}
