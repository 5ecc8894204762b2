#pragma once

#include "personnel/contracts/staffing_slots.h"
#include "personnel/employees/childcare_base.h"
#include "personnel/employees/employee_attributes.h"
#include "personnel/employees/employee_features.h"
#include "personnel/employees/employee_summary.h"
#include "personnel/employees/employee_windows.h"
#include "personnel/employees/tax_settings.h"
#include "personnel/employments/absences.h"
#include "personnel/employments/employment_details.h"
#include "personnel/employments/employment_options.h"
#include "personnel/employments/employment_periods.h"
#include "personnel/personal_data/default_rows.h"
#include "personnel/personal_data/employee_addresses.h"
#include "personnel/personal_data/personal_data.h"
#include "personnel/personnel_components.h"
#include "personnel/seniority/earlier_absences.h"
#include "personnel/seniority/earlier_contracts.h"
#include "personnel/seniority/education.h"
#include "personnel/seniority/employment_history.h"
#include "personnel/seniority/leave_seniority.h"
#include "personnel/seniority/periods.h"
#include "personnel/seniority/seniority.h"

inline class TPDM *PDM = nullptr;

// Employees, their employments, contracts and personal data.
class TPDM final : public virtual PersonnelComponents,
                   public Absences,
                   public ChildcareBase,
                   public DefaultRows,
                   public EarlierAbsences,
                   public EarlierContracts,
                   public Education,
                   public EmployeeAddresses,
                   public EmployeeAttributes,
                   public EmployeeFeatures,
                   public EmployeeSummary,
                   public EmployeeWindows,
                   public EmploymentDetails,
                   public EmploymentHistory,
                   public EmploymentOptions,
                   public EmploymentPeriods,
                   public LeaveSeniority,
                   public Periods,
                   public PersonalData,
                   public Seniority,
                   public StaffingSlots,
                   public TaxSettings {
    GlobalInstance<TPDM> instance{PDM, this};
};
