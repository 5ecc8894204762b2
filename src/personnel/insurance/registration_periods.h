#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>
#include <span>

// RODZAJ of ZUSUBEZP
enum ZusDocumentKind {
    zusZUA,  // registration for social and health insurance
    zusZZA,  // for health insurance only
    zusZWUA, // deregistration
};

struct ZusDocument {
    int kind = zusZUA;
    QString title;
    TDateTime registered = 0;
    TDateTime deregistered = 0; // the first day without insurance, by whichever registration before
    int contract = 0;           // of employment, that has made it
    bool isSent = false;        // what the insurer has got stays
};

// Of the registrations that have a day in the period, the one that comes last among the documents.
std::optional<ZusDocument> registrationInForce(std::span<const ZusDocument> documents, TDateTime from,
                                               TDateTime to);
