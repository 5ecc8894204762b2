#pragma once

#include "personnel/insurance/registration_periods.h"

// Of the registrations that have a day in the period, the last one under the title and, where one is given,
// by that kind of document; without such a one the last of all. A deregistration ends only registrations
// under its own title, so several may be in force at once.
std::optional<ZusDocument> registrationUnder(const QString &title, std::optional<int> kind,
                                             std::span<const ZusDocument> documents, TDateTime from,
                                             TDateTime to);
