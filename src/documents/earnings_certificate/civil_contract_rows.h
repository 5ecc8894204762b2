#pragma once

#include "documents/engine/tags.h"
#include "platform/system/date_time.h"

// Rows of a certificate's table for the civil contracts of the current employment that share a day with the
// period. The first one has headings.
TagText WierszeUmowCywilnych(TDateTime PeriodStart, TDateTime PeriodEnd, bool withContents);
