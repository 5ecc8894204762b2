#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>

struct ContactDetails {
    QString street, house, flat, postcode, town, telephone, email;
};
ContactDetails contactOfFirm();

bool firmIsNaturalPerson();

// Who owns the firm, not a co-owner or helper. None for most firms that are no natural person's.
struct FirmOwner {
    QString surname, givenName, nip, regon, pesel;
    std::optional<int> kindOfDocument; // 0 an identity card, 1 a passport
    QString document;                  // its series and number
    TDateTime born = 0;                // 0: not given
    ContactDetails contact = {};
    bool usesContactOfFirm = false; // on printouts
};
std::optional<FirmOwner> firmOwner();
