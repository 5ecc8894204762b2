#pragma once

#include "documents/tag_categories.h"

// A tag for each pay component of the firm, empty where the row has none such: "#UPZ_Premia#".
void SetContractComponentTags(ctOps Category); // of the current contract, as set or as computed
void SetCalcDataComponentTags(ctOps Category); // of the current data for calculations
