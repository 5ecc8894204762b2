/*
 * Searches the documents from the last to the first for a registration that shares a day with the
 * period. It relies on their being in order of time, since the end of a registration is sought
 * only from its own place onwards.
 */
#include "hr/registers/title_in_force.h"

#include "foundation/dates/calendar_dates.h"

#include <algorithm>

namespace {

constexpr QStringView titlesForAny[] = {u"2240", u"2250", u"2241", u"2242", u"3000"};

// The document itself may hold its end; 0 is open.
TDateTime lastDayOf(std::span<const ZusDocument> fromRegistration) {
    // The day of deregistration is no longer covered: one on 1 April makes 31 March the last day.
    const QString &title = fromRegistration.front().title;
    const auto end = std::ranges::find_if(fromRegistration, [&](const ZusDocument &document) {
        return document.deregistered > 0 && document.title == title;
    });
    return end == fromRegistration.end() ? 0 : end->deregistered - 1;
}

} // namespace

std::optional<ZusDocument> registrationUnder(const QString &title, std::optional<int> kind,
                                             std::span<const ZusDocument> documents, TDateTime from,
                                             TDateTime to) {
    const bool anyTitle = std::ranges::find(titlesForAny, title) != std::end(titlesForAny);
    std::optional<ZusDocument> lastOfAll;
    // Testing before the decrement lets the unsigned place reach 0 without wrapping round.
    for (size_t place = documents.size(); place-- > 0;) {
        const ZusDocument &document = documents[place];
        if (document.registered == 0 ||
            !CommonPeriods(document.registered, lastDayOf(documents.subspan(place)), from, to))
            continue;
        // With no kind asked for, the document is compared with its own kind, which always fits.
        if ((anyTitle || document.title == title) && document.kind == kind.value_or(document.kind))
            return document;
        if (!lastOfAll)
            lastOfAll = document;
    }
    return lastOfAll;
}
