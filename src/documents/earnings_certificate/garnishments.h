#pragma once

#include "documents/earnings_certificate/certificate_options.h"
#include "documents/earnings_certificate/garnishment_texts.h"

// Garnishments of the current employee, from the two registers that hold them: deductions of his employment,
// and orders of bailiffs.

// What was paid in the period of a certificate of earnings.
std::vector<PaidGarnishment> paidGarnishments(const CertificateOptions &options);

// What is still open on the last day of work, with all that was paid so far. "from" leaves out older ones.
std::vector<PaidGarnishment> openGarnishments(std::optional<TDateTime> from, TDateTime lastDay);
