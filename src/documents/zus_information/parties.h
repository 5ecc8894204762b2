#pragma once

#include "documents/catalogue/built_in_document.h"

// Who pays the contributions, who is insured and who signs: on the monthly information as on the yearly one.
std::vector<DocumentContent::Tag> partyTags();
void fillParties(BuiltInDocument &document);

// Fields of the insurer's form that have no value stay blank.
inline const QString emptyFormField = QStringLiteral(" ");

// How the insured person is known to the insurer.
struct PersonalPapers {
    bool hasIdentityCard = true; // else a passport
    QString pesel, identityCard, passport, otherDocument;
};
struct InsuredIdentifier {
    QString kind, number;
    friend bool operator==(const InsuredIdentifier &, const InsuredIdentifier &) = default;
};
InsuredIdentifier insuredIdentifier(const PersonalPapers &papers);
