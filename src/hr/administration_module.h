#pragma once

#include "hr/administration_components.h"
#include "hr/announcements/announcements.h"
#include "hr/data_protection/consents.h"
#include "hr/data_protection/data_processing.h"
#include "hr/equipment/equipment_check.h"
#include "hr/equipment/equipment_library.h"
#include "hr/equipment/equipment_records.h"
#include "hr/equipment/warehouse.h"
#include "hr/organisation/employers.h"
#include "hr/organisation/job_tasks.h"
#include "hr/organisation/organisation_units.h"
#include "hr/organisation/positions.h"
#include "hr/plans/leave_plan_grid.h"
#include "hr/plans/plan_tables.h"
#include "hr/plans/schedule_grid.h"
#include "hr/qualifications/assessments.h"
#include "hr/qualifications/qualifications.h"
#include "hr/qualifications/recruitment_stages.h"
#include "hr/qualifications/trainings.h"
#include "hr/registers/address_copy.h"
#include "hr/registers/closing_dates.h"
#include "hr/registers/employee_events.h"
#include "hr/registers/examination_sets.h"
#include "hr/registers/form_signatories.h"
#include "hr/registers/history_views.h"
#include "hr/registers/number_registers.h"
#include "hr/registers/register_amounts.h"
#include "hr/registers/registered_titles.h"
#include "hr/registers/validity_periods.h"

inline class TBDM *BDM = nullptr;

// Positions, equipment, training, plans, recruitment and the other registers of HR.
class TBDM final : public virtual AdministrationComponents,
                   public AddressCopy,
                   public Announcements,
                   public Assessments,
                   public ClosingDates,
                   public Consents,
                   public DataProcessing,
                   public EmployeeEvents,
                   public Employers,
                   public EquipmentCheck,
                   public EquipmentLibrary,
                   public EquipmentRecords,
                   public ExaminationSets,
                   public FormSignatories,
                   public HistoryViews,
                   public JobTasks,
                   public LeavePlanGrid,
                   public NumberRegisters,
                   public OrganisationUnits,
                   public PlanTables,
                   public Positions,
                   public Qualifications,
                   public RecruitmentStages,
                   public RegisterAmounts,
                   public RegisteredTitles,
                   public ScheduleGrid,
                   public Trainings,
                   public ValidityPeriods,
                   public Warehouse {
    GlobalInstance<TBDM> instance{BDM, this};
};
