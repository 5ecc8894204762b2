#pragma once

#include "interface/table_handles.h"

namespace RApi {

inline constexpr QStringView unknownHandleOrField = u"Błędny uchwyt tabeli lub błędna nazwa pola";

// Forgets the last error and runs work(table, field) in the guard. The call's argument is the field's name.
template <typename Result, typename Wording, typename Work>
Result onField(const InExport &call, Result onFailure, const Wording &wording, Work &&work) {
    MainVar::mainLastError.clear();
    RADOTable *table = GetTable(*call.handle);
    TField *field = table ? table->FindField(*call.argument) : nullptr;
    if (!field)
        return refused(onFailure, call(unknownHandleOrField.toString()));
    return guarded(onFailure, wording, [&] { return work(*table, *field); });
}

template <typename Result, typename Work>
Result onField(const InExport &call, Result onFailure, Work &&work) {
    return onField(call, onFailure, call, work);
}

} // namespace RApi
