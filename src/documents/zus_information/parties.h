#pragma once

#include "documents/catalogue/built_in_document.h"

// Who pays the contributions, who is insured and who signs: on the monthly information as on the yearly one.
std::vector<DocumentContent::Tag> partyTags();
void fillParties(BuiltInDocument &document);

// A field of the insurer's form. One without a value stays blank.
void setFormField(BuiltInDocument &document, QStringView tag, const TagText &value);

// How the insured person is known to the insurer.
struct PersonalPapers {
    bool hasIdentityCard = true; // else a passport
    QString pesel, identityCard, passport, otherDocument;
};
struct InsuredIdentifier {
    QString kind, number;
    QStringView column = {}; // of the personal data, from which the number comes
    friend bool operator==(const InsuredIdentifier &, const InsuredIdentifier &) = default;
};
InsuredIdentifier insuredIdentifier(const PersonalPapers &papers);
