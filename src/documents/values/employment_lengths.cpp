#include "documents/values/employment_lengths.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/period_length.h"
#include "personnel/seniority/seniority_kinds.h"
#include "tables/quiet_change.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

#include <algorithm>

namespace {

int lengthUntilToday(TDateTime from, TDateTime to) {
    const TDateTime today = MainVar::mainCurDate;
    return from == 0 ? 0 : coCountOkres(from, to == 0 ? today : std::min(to, today)).toColumn();
}

} // namespace

void updateEmploymentLengths() {
    RADOTable &employments = *PDM->ZatrT;
    if (employments.Editing()) // whoever edits it stores it
        return;
    const TableWalk walk(employments);
    for (employments.First(); !employments.Eof(); employments.Next()) {
        const int length = lengthUntilToday(employments[u"Od"].AsDateTime(), employments[u"Do"].AsDateTime());
        const auto fieldOf = [&](const FlaggedSeniority &kind) -> TField & {
            return employments.FieldByName(kind.length);
        };
        if (std::ranges::all_of(flaggedSeniorities,
                                [&](const auto &kind) { return fieldOf(kind).AsInteger() == length; }))
            continue;
        const QScopedValueRollback refusalIsNoError(MainVar::mainLastError);
        try {
            changeQuietly(employments, [&] {
                for (const FlaggedSeniority &kind : flaggedSeniorities)
                    fieldOf(kind).SetAsInteger(length);
            });
        } catch (const Exception &) { // the document doesn't depend on it
        }
    }
}
