#include "payroll/system_fields/kind_names.h"

#include "payroll/system_fields/field_lists.h"

namespace {

template <typename Value, size_t N>
void noteAtPlaceOf(int id, const int (&fields)[N], std::array<Value, N> &list, const Value &value) {
    if (const auto kind = size_t(fieldLists::kindOf(id, fields)); kind < N)
        list[kind] = value;
}

} // namespace

void noteKindOfField(int id, const QString &name, bool inUse) {
    using namespace fieldLists;
    noteAtPlaceOf(id, deductionsByKind, rodzaj_potr, name);
    noteAtPlaceOf(id, deductionsByKind, potr_aktywne, inUse);
    noteAtPlaceOf(id, flatSumsByKind, rodz_ry, name);
    noteAtPlaceOf(id, flatSumsByKind, ry_aktywny, inUse);
    noteAtPlaceOf(id, savingsByKind, r_wklad, name);
}
