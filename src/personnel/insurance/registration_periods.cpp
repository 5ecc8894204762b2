#include "personnel/insurance/registration_periods.h"

#include "foundation/dates/calendar_dates.h"

std::optional<ZusDocument> registrationInForce(std::span<const ZusDocument> documents, TDateTime from,
                                               TDateTime to) {
    TDateTime lastDay = 0; // open
    for (auto document = documents.rbegin(); document != documents.rend(); ++document) {
        if (document->deregistered > 0)
            lastDay = document->deregistered - 1;
        if (document->registered != 0 && CommonPeriods(document->registered, lastDay, from, to))
            return *document;
    }
    return std::nullopt;
}
