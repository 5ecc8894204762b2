#pragma once

#include "interface/api_guard.h"
#include "tables/details_of_edit.h"
#include "tables/rado_table.h"

// A host knows a table or a query by a number, which the component keeps in its Tag for as long as it lives.
namespace RApi {

RADOTable *GetTable(int Handle); // none for 0 and for a number that no living component has

// The component's place among the tables of all modules, or the next number that is free.
void giveHandle(RADOTable &table, int place);
void giveQueryHandle(RADOTable &query);
bool isQueryHandle(int Handle);
void endQuery(RADOTable &query);                  // the host's handle is unknown from now on
std::unique_ptr<RADOTable> takeQuery(int Handle); // one that has ended, too; none for a table

// A second view of a register, through which other tables look into it. No right governs it.
inline bool isLookupTwin(const RADOTable &table) { return table._OutTableName.contains(u"(LOOKUP)"); }

// The rules of the business modules call each other: while a host has freed one, the tables of all are
// refused.
void requireModulesOf(const RADOTable &table);
bool isRefusedWithout(const TComponent *module, const RADOTable &table);
void requireBusinessModules(); // for work that may reach any table

// Runs work(table) in the guard. An unknown handle is refused in the name of the call.
template <typename Result, typename Wording, typename Work>
Result withTable(const InExport &call, Result onFailure, const Wording &wording, Work &&work) {
    RADOTable *table = GetTable(*call.handle);
    if (!table)
        return refused(onFailure, call(QStringLiteral("Błędny uchwyt tabeli")));
    return guarded(onFailure, wording, [&] {
        requireModulesOf(*table);
        RADOTable::releaseLocksLeftBehind();
        rado::giveUpDetailsLeftBehind();
        return work(*table);
    });
}

// The usual export: forgets the last error first, and names the call in a failure's text. A move may fail
// because a row can't be posted, so there too a rule's reason counts more than its abort.
template <typename Result, typename Work>
Result onTable(const InExport &call, Result onFailure, Work &&work) {
    MainVar::mainLastError.clear();
    return withTable(
        call, onFailure, [&](const QString &text) { return call(reasonLeftByRule(text)); }, work);
}

// The same for work without an answer.
template <typename Work>
void onTable(const InExport &call, Work &&work) {
    onTable(call, false, [&](RADOTable &table) {
        work(table);
        return true;
    });
}

} // namespace RApi
