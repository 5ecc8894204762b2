#pragma once

#include "tables/rado_types.h"

class RADOTable;

// Pay components and definitions of lists are common, but each firm has lists of its own. Refuses the delete
// of the current row when another firm's lists, or whatever the detail tells, refer to it.
void refuseWhenOtherFirmsReferTo(const RADOTable &definitions, TRIDetail lists);
