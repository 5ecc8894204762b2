#pragma once

#include "documents/work_certificate/employment_periods.h"

class BuiltInDocument;

// Sections 1 to 3 of a certificate of work: with whom, how long, in which working time and as what somebody
// worked. Each is given as rows of a table.
void setEmploymentSections(BuiltInDocument &document, const CertifiedWork &work, bool showsPositionsOnly);

QString swiadectwoOkresyZatrudnienia(const CertifiedWork &work, PeriodForm form);
QString swiadectwoOkresyUmow(const CertifiedEmployment &employment,
                             std::span<const EmploymentPeriod> periods);
