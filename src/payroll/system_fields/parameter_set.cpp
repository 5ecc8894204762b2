#include "payroll/system_fields/parameter_set.h"

#include "platform/dataset/field_index.h"
#include "platform/system/exception.h"
#include "tables/description/table_data.h"

using namespace Qt::StringLiterals;

namespace {

const ParameterSet *setWithBound(std::span<const ParameterSet> sets, TDateTime ParameterSet::*bound,
                                 TDateTime day) {
    const auto exact = std::ranges::find(sets, day, bound);
    return exact == sets.end() ? setOn(sets, day) : &*exact;
}

} // namespace

size_t ParameterSet::AnyCase::operator()(QStringView name) const { return hashOfName(name); }

bool ParameterSet::AnyCase::operator()(QStringView a, QStringView b) const { return tables::sameName(a, b); }

std::optional<Money> ParameterSet::find(QStringView column) const {
    const auto found = columns->find(column);
    return found == columns->end() ? std::nullopt : std::optional(amounts[found->second]);
}

Money ParameterSet::operator[](QStringView column) const {
    const std::optional<Money> amount = find(column);
    if (!amount)
        throw DatabaseError(u"ParametrPolaSysT: Field '%1' not found"_s.arg(column));
    return *amount;
}

const ParameterSet *setOn(std::span<const ParameterSet> sets, TDateTime day) {
    const auto found =
        std::find_if(sets.rbegin(), sets.rend(), [&](const ParameterSet &set) { return set.covers(day); });
    return found == sets.rend() ? nullptr : &*found;
}

const ParameterSet *setFrom(std::span<const ParameterSet> sets, TDateTime firstDay) {
    return setWithBound(sets, &ParameterSet::Od, firstDay);
}

const ParameterSet *setUntil(std::span<const ParameterSet> sets, TDateTime lastDay) {
    return setWithBound(sets, &ParameterSet::Do, lastDay);
}
