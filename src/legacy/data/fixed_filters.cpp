/*
 * Adapts two fixed filters to the kind of the main database whenever a table opens, so the kind is
 * read then and not when the handlers are joined.
 */
#include "legacy/data/fixed_filters.h"

#include "foundation/main_var.h"
#include "legacy/data/joined_handlers.h"
#include "tables/rado_table.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int sqlServerKind = 1, db2Kind = 2; // of mainDatabaseKind

} // namespace

void findCurrentOnEveryServer(RADOTable &employments) {
    // Runs after the shared handlers, so a condition that they set is rewritten too.
    runAfter(employments.BeforeOpen, [&employments](TDataSet &) {
        if (MainVar::mainDatabaseKind > sqlServerKind)
            employments.PFilter.replace(u"[AktZatrudnienie]=1"_s, u"[AktZatrudnienie]<>0"_s);
    });
}

void filterMonthsByServer(RADOTable &monthsOfOpeningBalance) {
    RADOTable &months = monthsOfOpeningBalance;
    // The filter as it stands at this call is kept and put back for servers other than DB2.
    runBefore(months.BeforeOpen, [&months, usual = months.PFilter](TDataSet &) {
        months.PFilter = MainVar::mainDatabaseKind == db2Kind ? u"([X_U_Z]=:UZ) AND ([BZ]=0)"_s : usual;
    });
}
