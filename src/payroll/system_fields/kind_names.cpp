#include "payroll/system_fields/kind_names.h"

#include "payroll/system_fields/field_ids.h"

#include <algorithm>

namespace {

using enum SysField::Id;

constexpr int deductionFields[] = {TKZPRata,      TPozMieszk,    TKomornik,     TInnePoz,      TPotracenie1,
                                   TPotracenie2,  TPotracenie3,  TPotracenie4,  TPotracenie5,  TPotracenie6,
                                   TPotracenie7,  TPotracenie8,  TPotracenie9,  TPotracenie10, TPotracenie11,
                                   TPotracenie12, TPotracenie13, TPotracenie14, TPotracenie15};
constexpr int lumpSumFields[] = {TEkwiwZaOdziez, TEkwiwZaPranie, TRyczaltSamoch, TRyczalt1,
                                 TRyczalt2,      TRyczalt3,      TRyczalt4,      TRyczalt5};
constexpr int depositFields[] = {TKZPWklad, TMieszkWklad, TInneWklad};

template <typename Value, size_t N>
void noteAtPlaceOf(int id, const int (&fields)[N], std::array<Value, N> &list, const Value &value) {
    if (const int *found = std::ranges::find(fields, id); found != std::end(fields))
        list[size_t(found - fields)] = value;
}

} // namespace

void noteKindOfField(int id, const QString &name, bool inUse) {
    noteAtPlaceOf(id, deductionFields, rodzaj_potr, name);
    noteAtPlaceOf(id, deductionFields, potr_aktywne, inUse);
    noteAtPlaceOf(id, lumpSumFields, rodz_ry, name);
    noteAtPlaceOf(id, lumpSumFields, ry_aktywny, inUse);
    noteAtPlaceOf(id, depositFields, r_wklad, name);
}
