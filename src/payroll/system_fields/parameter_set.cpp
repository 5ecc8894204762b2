#include "payroll/system_fields/parameter_set.h"

#include "platform/dataset/field_index.h"
#include "platform/system/exception.h"
#include "tables/description/table_data.h"

using namespace Qt::StringLiterals;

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

const ParameterSet *setInForce(std::span<const ParameterSet> sets, TDateTime day) {
    if (sets.empty())
        return nullptr;
    const auto covering =
        std::find_if(sets.rbegin(), sets.rend(), [&](const ParameterSet &set) { return set.covers(day); });
    if (covering != sets.rend())
        return &*covering;
    const auto later = std::ranges::upper_bound(sets, day, {}, &ParameterSet::Od);
    return later == sets.begin() ? &sets.front() : &*std::prev(later);
}
