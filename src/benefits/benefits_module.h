#pragma once

#include "benefits/benefit_base/benefit_base.h"
#include "benefits/benefit_base/linked_employment.h"
#include "benefits/benefit_components.h"
#include "benefits/deductions/deduction_buffer.h"
#include "benefits/deductions/deductions.h"
#include "benefits/deductions/garnishment_buffer.h"
#include "benefits/deductions/garnishments.h"
#include "benefits/deductions/savings.h"
#include "benefits/deductions/savings_buffer.h"
#include "benefits/piecework/piecework.h"
#include "benefits/piecework/piecework_buffer.h"
#include "benefits/piecework/piecework_kinds.h"
#include "benefits/registers/courses.h"
#include "benefits/registers/lump_sums.h"
#include "benefits/registers/other_contracts.h"
#include "benefits/sickness/benefit_buffer.h"
#include "benefits/sickness/benefit_queries.h"

inline class TZDM *ZDM = nullptr;

// Sickness benefits, deductions, garnishments, piecework and lump sums.
class TZDM final : public virtual BenefitsComponents,
                   public BenefitBase,
                   public BenefitBuffer,
                   public BenefitQueries,
                   public Courses,
                   public DeductionBuffer,
                   public Deductions,
                   public GarnishmentBuffer,
                   public Garnishments,
                   public LinkedEmployment,
                   public LumpSums,
                   public OtherContracts,
                   public Piecework,
                   public PieceworkBuffer,
                   public PieceworkKinds,
                   public Savings,
                   public SavingsBuffer {
    GlobalInstance<TZDM> instance{ZDM, this};
};
