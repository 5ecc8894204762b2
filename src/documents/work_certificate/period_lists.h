#pragma once

#include "documents/work_certificate/certified_work.h"

class BuiltInDocument;

// Sections 5 to 7 of a certificate of work: periods of absence, of special conditions and of protection, the
// shortened notice, and what a bailiff took of the pay.
void setPeriodLists(BuiltInDocument &document, const CertifiedWork &work);
