#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

// Who owns the firm, not a co-owner or helper. None for most firms that are no natural person's.
struct FirmOwner {
    QString surname, givenName, pesel;
    int kindOfDocument = 0; // 0 an identity card, 1 a passport
    QString document;       // its series and number
    TDateTime born = 0;     // 0: not given
};
std::optional<FirmOwner> firmOwner();
