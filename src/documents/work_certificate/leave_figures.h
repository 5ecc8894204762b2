#pragma once

#include "documents/work_certificate/certified_work.h"

class BuiltInDocument;

// Section 6 of a certificate of work: how much leave was taken, and the days of sickness and of child care.
void setLeaveFigures(BuiltInDocument &document, const CertifiedWork &work);
