/*
 * Recomputes the lengths of the current employee's employments up to today and stores those that
 * differ. Each row is computed first and then compared with its fields, so a second call on the
 * same day has nothing to write.
 */
#include "documents/values/employment_lengths.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/absence_rows.h"
#include "personnel/seniority/period_length.h"
#include "personnel/seniority/seniority_kinds.h"
#include "tables/quiet_change.h"
#include "tables/table_walk.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <array>

namespace {

using Lengths = std::array<int, std::size(flaggedSeniorities)>;

// By the rule for the stored lengths: only the kinds to which the employment counts, less its absences.
Lengths lengthsUntilToday(const RADOTable &employment) {
    const TDateTime today = MainVar::mainCurDate, from = employment[u"Od"].AsDateTime(),
                    to = employment[u"Do"].AsDateTime();
    // An employment without a start has no length. One without an end runs until today, and one
    // that ended last month stops at its end.
    const TOkres whole = from == 0 ? TOkres() : coCountOkres(from, to == 0 ? today : std::min(to, today));
    const TOkresArray reductions = reductionsOf(employment[u"X_I"].AsInteger());
    Lengths lengths = {};
    // A kind to which the employment doesn't count keeps 0, which also replaces a length stored
    // earlier.
    for (size_t place = 0; place < lengths.size(); ++place)
        if (const FlaggedSeniority &kind = flaggedSeniorities[place];
            employment.FieldByName(kind.counts).AsBoolean()) {
            // Each kind has reductions of its own, so each starts from a fresh copy of the whole
            // length.
            TOkres length = whole;
            IncOkres(length, reductions.Okres[kind.kind], -1);
            lengths[place] = length.toColumn();
        }
    return lengths;
}

} // namespace

void updateEmploymentLengths() {
    RADOTable &employments = *PDM->ZatrT;
    if (employments.Editing()) // whoever edits it stores it
        return;
    const TableWalk walk(employments);
    for (employments.First(); !employments.Eof(); employments.Next()) {
        const Lengths lengths = lengthsUntilToday(employments);
        const auto fieldOf = [&](const FlaggedSeniority &kind) -> TField & {
            return employments.FieldByName(kind.length);
        };
        if (std::ranges::equal(flaggedSeniorities, lengths, {},
                               [&](const auto &kind) { return fieldOf(kind).AsInteger(); }))
            continue;
        // A refused write may leave its message in mainLastError. The old value comes back at the
        // end of this pass, and the loop goes on with the next employment.
        const QScopedValueRollback refusalIsNoError(MainVar::mainLastError);
        try {
            changeQuietly(employments, [&] {
                for (size_t place = 0; place < lengths.size(); ++place)
                    fieldOf(flaggedSeniorities[place]).SetAsInteger(lengths[place]);
            });
        } catch (const Exception &) { // the document doesn't depend on it
        }
    }
}
