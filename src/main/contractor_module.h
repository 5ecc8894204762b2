#pragma once

#include "main/contractors/contractors.h"

inline class TKDM *KDM = nullptr;

// Those who receive transfers, and standard remarks.
class TKDM final : public virtual ContractorComponents, public Contractors {
    GlobalInstance<TKDM> instance{KDM, this};
};
