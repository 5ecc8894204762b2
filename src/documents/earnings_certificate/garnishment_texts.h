#pragma once

#include "platform/system/money.h"

#include <QString>

#include <vector>

// What certificates say of the bailiffs who are paid from somebody's earnings.
struct PaidGarnishment {
    QString bailiff, matter; // his short name, and what it is about with the number of the case
    QString fullName;        // empty for one who is no recipient of transfers
    Money paid;
};

// The rows of a table that has three columns, for a document that declares the tag.
inline constexpr QStringView garnishmentRows = u"#ZajęciaKomornicze#";

class BuiltInDocument;
// The four tags that both certificates have; "whenNone" stands in each of them without a garnishment.
void setGarnishmentTags(BuiltInDocument &document, const std::vector<PaidGarnishment> &garnishments,
                        const QString &whenNone, bool withAmounts = true);
