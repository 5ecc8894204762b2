#pragma once

#include "hr/administration_components.h"
#include "hr/announcements/announcements.h"
#include "hr/data_protection/consents.h"
#include "hr/data_protection/data_processing.h"
#include "hr/organisation/employers.h"
#include "hr/organisation/job_tasks.h"
#include "hr/plans/leave_plan_grid.h"
#include "hr/plans/schedule_grid.h"
#include "hr/registers/address_copy.h"
#include "hr/registers/assessment_marks.h"
#include "hr/registers/closing_dates.h"
#include "hr/registers/examination_sets.h"
#include "hr/registers/register_amounts.h"
#include "hr/registers/validity_periods.h"

inline class TBDM *BDM = nullptr;

// Positions, equipment, training, plans, recruitment and the other registers of HR.
class TBDM final : public virtual AdministrationComponents,
                   public AddressCopy,
                   public Announcements,
                   public AssessmentMarks,
                   public ClosingDates,
                   public Consents,
                   public DataProcessing,
                   public Employers,
                   public ExaminationSets,
                   public JobTasks,
                   public LeavePlanGrid,
                   public RegisterAmounts,
                   public ScheduleGrid,
                   public ValidityPeriods {
    GlobalInstance<TBDM> instance{BDM, this};
};
