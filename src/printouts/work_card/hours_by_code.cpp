/*
 * Builds the closing table as HTML from the sums of minutesByCode. The headings and every row run
 * through the same listed codes, so that the hours stand under their code; in each row the nominal
 * hours come before them.
 */
#include "printouts/work_card/hours_by_code.h"

#include "foundation/lib_general.h"
#include "printouts/printout.h"
#include "worktime/cards/day_predicates.h"
#include "worktime/tables/day_codes.h"

#include <span>

using namespace Qt::StringLiterals;

namespace {

// Leaves out the first two entries and takes the next 23. Each code is also used as an index into
// the counts, so none may exceed lastCountedCode.
constexpr auto listedCodes = std::span(tables::kp_values).subspan(2, 23); // the table has no room for more

std::array<int, lastCountedCode + 1> ofAllKinds(const MinutesByCode &minutes) {
    std::array<int, lastCountedCode + 1> sums{};
    for (const auto &ofKind : minutes)
        std::ranges::transform(sums, ofKind, sums.begin(), std::plus());
    return sums;
}

} // namespace

QString hoursByCode(const MinutesByCode &minutes) {
    const PageParts parts(u"work_card_hours"_s, shades());
    QString headings, rows;
    for (const int code : listedCodes)
        headings += parts.fill(u"heading", {{u"code", rodzaj_dnia(code).abbreviation}});

    // Zero and negative sums give a blank cell, not a 0.
    const auto hours = [&parts](int count) {
        return parts.fill(u"hours", {{u"hours", count < 1 ? PageValue::markup(u"&nbsp;"_s)
                                                          : PageValue(Lib::IntToHoursStr(count, 60))}});
    };
    const auto addRow = [&](const QString &label, const std::array<int, lastCountedCode + 1> &counts) {
        QString cells = hours(counts[kpNominalne]);
        for (const int code : listedCodes)
            cells += hours(counts[size_t(code)]);
        rows += parts.fill(u"row", {{u"label", label}, {u"hours", PageValue::markup(cells)}});
    };
    addRow(u"Dni świąt."_s, minutes[printedHoliday]);
    addRow(u"Dni wolne"_s, minutes[printedDayOff]);
    addRow(u"Dni pracy"_s, minutes[printedWorkingDay]);
    // Adds the three rows above, place by place, nominal hours included.
    addRow(u"Razem"_s, ofAllKinds(minutes));
    return parts.fill({}, {{u"headings", PageValue::markup(headings)}, {u"rows", PageValue::markup(rows)}});
}
