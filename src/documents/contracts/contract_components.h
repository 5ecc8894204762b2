#pragma once

#include "documents/contracts/pay_item_list.h"
#include "documents/engine/tags.h"

#include <functional>

// The pay of the contract on which "UMOWY O PRACĘ" stands, as documents write it. Whoever may not see the pay
// gets none of its values.

std::vector<ContractPayItem> payItemsOfContract(); // whoever may see them

// The value in that slot: as it was given, or as it was computed.
QString SkladnikWartosc(int Index, wwwzOps Kind);

struct PayComponentsToList {
    bool OnlyChanged = false;    // since the terms before
    bool UseDescription = false; // in the place of names, where components want it
};
TagText ListaSkladnikowUmowy(PayComponentsToList which = {});

// Puts the table on the approved terms before the current ones for as long as it reads them. The first terms
// count as their own predecessors.
void readPreviousTerms(const std::function<void()> &read);

// The value in that slot of the current data for calculations.
QString SkladnikDoNaliczenWartosc(int Index);
