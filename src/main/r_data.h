#pragma once

#include "main/rights_components.h"

inline class TRDM *RDM = nullptr;

// The rights module: groups of users with their rights on tables, rows and columns. It is the sum of its
// topics.
class TRDM final : public virtual RightsComponents {
    GlobalInstance<TRDM> instance{RDM, this};
};
