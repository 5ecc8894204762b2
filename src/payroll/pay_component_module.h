#pragma once

#include "payroll/pay_definition_components.h"

inline class TMmDM *MmDM = nullptr;

// Pay components, system fields, and the definitions of summaries and postings.
class TMmDM final : public virtual PayDefinitionComponents {
    GlobalInstance<TMmDM> instance{MmDM, this};
};
