#pragma once

#include "personnel/contracts/component_values.h"
#include "personnel/contracts/pay_answers.h"
#include "personnel/contracts/staffing_slots.h"
#include "personnel/employees/childcare_base.h"
#include "personnel/employees/employee_accounts.h"
#include "personnel/employees/employee_attributes.h"
#include "personnel/employees/employee_features.h"
#include "personnel/employees/employee_numbers.h"
#include "personnel/employees/employee_register.h"
#include "personnel/employees/employee_summary.h"
#include "personnel/employees/employee_windows.h"
#include "personnel/employees/tax_settings.h"
#include "personnel/employments/absences.h"
#include "personnel/employments/current_employments.h"
#include "personnel/employments/employment_details.h"
#include "personnel/employments/employment_lengths.h"
#include "personnel/employments/employment_options.h"
#include "personnel/employments/employment_periods.h"
#include "personnel/employments/employment_views.h"
#include "personnel/employments/new_employments.h"
#include "personnel/insurance/capital_plan.h"
#include "personnel/insurance/pension_rights.h"
#include "personnel/organisation/departments.h"
#include "personnel/organisation/selection_checks.h"
#include "personnel/organisation/selection_html.h"
#include "personnel/organisation/selection_sql.h"
#include "personnel/organisation/staffing.h"
#include "personnel/personal_data/default_rows.h"
#include "personnel/personal_data/employee_addresses.h"
#include "personnel/personal_data/family_members.h"
#include "personnel/personal_data/personal_data.h"
#include "personnel/personnel_components.h"
#include "personnel/registers/recruitment.h"
#include "personnel/registers/remote_work.h"
#include "personnel/registers/safety_training.h"
#include "personnel/registers/small_registers.h"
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
                   public CapitalPlan,
                   public ChildcareBase,
                   public ComponentValues,
                   public CurrentEmployments,
                   public DefaultRows,
                   public Departments,
                   public EarlierAbsences,
                   public EarlierContracts,
                   public Education,
                   public EmployeeAccounts,
                   public EmployeeAddresses,
                   public EmployeeAttributes,
                   public EmployeeFeatures,
                   public EmployeeNumbers,
                   public EmployeeRegister,
                   public EmployeeSummary,
                   public EmployeeWindows,
                   public EmploymentDetails,
                   public EmploymentHistory,
                   public EmploymentLengths,
                   public EmploymentOptions,
                   public EmploymentPeriods,
                   public EmploymentViews,
                   public FamilyMembers,
                   public LeaveSeniority,
                   public NewEmployments,
                   public PayAnswers,
                   public PensionRights,
                   public Periods,
                   public PersonalData,
                   public Recruitment,
                   public RemoteWork,
                   public SafetyTraining,
                   public SelectionChecks,
                   public SelectionHtml,
                   public SelectionSql,
                   public Seniority,
                   public SmallRegisters,
                   public Staffing,
                   public StaffingSlots,
                   public TaxSettings {
    GlobalInstance<TPDM> instance{PDM, this};
};
