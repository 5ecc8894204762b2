/*
 * Holds a query's parameters and finds them by name or number. Both ways run BeforeAccess first,
 * but Count(), begin() and end() don't, so a walk over the parameters may see them before the
 * owner has filled them.
 */
#include "platform/dataset/param.h"

#include "platform/system/exception.h"

#include <algorithm>

using namespace Qt::StringLiterals;

TParam &TParams::CreateParameter(const QString &name, TFieldType type, bool output, int size,
                                 const Variant &value) {
    return params.emplace_back(name, type, output, size, value);
}

TParam *TParams::FindParam(QStringView name) {
    // Runs before the search, so parameters that the hook adds or changes are seen by it.
    if (BeforeAccess)
        BeforeAccess();
    const auto found = std::ranges::find_if(
        params, [&](const TParam &param) { return name.compare(param.Name, Qt::CaseInsensitive) == 0; });
    return found == params.end() ? nullptr : &*found;
}

TParam &TParams::ParamByName(QStringView name) {
    if (TParam *param = FindParam(name))
        return *param;
    throw DatabaseError(u"Parameter '%1' not found"_s.arg(name));
}

// An unknown name throws, and the values set before it stay set.
void TParams::SetValues(const std::vector<std::pair<QString, Variant>> &values) {
    for (const auto &[name, value] : values)
        ParamByName(name).Value = value;
}

TParam &TParams::operator[](int index) {
    if (BeforeAccess)
        BeforeAccess();
    if (index < 0 || index >= Count())
        throw DatabaseError(u"Parameter index %1 is out of range"_s.arg(index));
    return params[size_t(index)];
}
