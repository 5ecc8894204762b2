/*
 * Keeps column descriptions in the order they were added; finding and deleting by name share one
 * linear search, in which the first match wins.
 */
#include "platform/dataset/field_def.h"

#include <algorithm>

// The reference points into a vector, so a later Add or Delete may leave it dangling.
TFieldDef &TFieldDefs::Add(const QString &name, TFieldType type, int size, bool required) {
    return defs.emplace_back(name, type, size, required);
}

int TFieldDefs::IndexOf(QStringView name) const {
    const auto found = std::ranges::find_if(defs, [&](const TFieldDef &def) {
        return def.Name.size() == name.size() && name.compare(def.Name, Qt::CaseInsensitive) == 0;
    });
    return found == defs.end() ? -1 : int(found - defs.begin());
}

TFieldDef *TFieldDefs::Find(QStringView name) {
    const int index = IndexOf(name);
    return index < 0 ? nullptr : &defs[size_t(index)];
}

void TFieldDefs::Delete(QStringView name) {
    if (const int index = IndexOf(name); index >= 0)
        defs.erase(defs.begin() + index);
}
