#pragma once

#include "payroll/pay_list_module.h"

#include <algorithm>

// Whether the columns hold what a host has typed into the position that he is editing. It stays until he
// posts or cancels, like every field of the row.
inline bool holdsTypedAmounts(TLDM &lists) {
    return lists.PozListT->Editing() && lists.columnsShowCurrentPosition() &&
           std::ranges::any_of(arrPP, &PEType::typedIn);
}
