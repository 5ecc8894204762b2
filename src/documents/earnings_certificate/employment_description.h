#pragma once

#include "documents/earnings_certificate/employment_sentence.h"
#include "documents/engine/tags.h"

// The current employment as certificates describe it: as of today, whatever period their earnings are of.

EmploymentSentence GetOpisZatrudnienia();
void goToEmploymentOfToday(); // of the current employee; stays where there is none

// For a certificate about no period or about one that ends then.
struct EmploymentDescription {
    QString sentence;
    TagText userEmployer; // for whom an agency's worker works, if he has civil contracts only
};
EmploymentDescription GetOpisZatrudnieniaZDzialem(std::optional<TDateTime> PeriodEnd);
