#pragma once

#include "hr/transfers_components.h"

inline class TPrzDM *PrzDM = nullptr;

// Bank transfers, their packages and the transfers to ZUS.
class TPrzDM final : public virtual TransfersComponents {
    GlobalInstance<TPrzDM> instance{PrzDM, this};
};
