#pragma once

#include "personnel/personal_data/default_rows.h"
#include "personnel/personal_data/employee_addresses.h"
#include "personnel/personal_data/personal_data.h"
#include "personnel/personnel_components.h"

inline class TPDM *PDM = nullptr;

// Employees, their employments, contracts and personal data.
class TPDM final : public virtual PersonnelComponents,
                   public DefaultRows,
                   public EmployeeAddresses,
                   public PersonalData {
    GlobalInstance<TPDM> instance{PDM, this};
};
