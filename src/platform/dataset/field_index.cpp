/*
 * Hash table with linear probing over a dataset's fields, built by the first search after
 * forget(). The list isn't compared with the table, so its owner must call forget() after each
 * change.
 */
#include "platform/dataset/field_index.h"

#include "platform/dataset/field.h"

#include <bit>

void FieldIndex::build(const std::vector<TField *> &fields) {
    // Three fields give bit_ceil(7) = 8 places. At least one place stays free, which ends the
    // probing here and in find().
    places.resize(std::bit_ceil(2 * fields.size() + 1));
    const size_t mask = places.size() - 1;
    for (TField *field : fields) {
        const quint32 hash = hashOfName(field->FieldName);
        size_t at = hash & mask;
        while (places[at].field)
            at = (at + 1) & mask;
        places[at] = {field, hash};
    }
}

TField *FieldIndex::find(const std::vector<TField *> &fields, QStringView name, quint32 hash) {
    if (places.empty())
        build(fields);
    const size_t mask = places.size() - 1;
    for (size_t at = hash & mask; places[at].field; at = (at + 1) & mask) {
        const QString &candidate = places[at].field->FieldName;
        if (places[at].hash == hash &&
            (name == candidate || name.compare(candidate, Qt::CaseInsensitive) == 0))
            return places[at].field;
    }
    return nullptr;
}
