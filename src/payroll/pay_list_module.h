#pragma once

#include "payroll/component_slots.h"
#include "payroll/lists/active_parameters.h"
#include "payroll/lists/definition_update.h"
#include "payroll/lists/list_corrections.h"
#include "payroll/lists/list_definitions.h"
#include "payroll/lists/list_marks.h"
#include "payroll/lists/list_tables.h"
#include "payroll/lists/list_templates.h"
#include "payroll/lists/pay_lists.h"
#include "payroll/lists/position_queries.h"
#include "payroll/lists/print_settings.h"
#include "payroll/positions/list_positions.h"
#include "payroll/positions/list_recalculation.h"
#include "payroll/positions/position_columns.h"
#include "payroll/positions/position_computation.h"
#include "payroll/positions/position_links.h"
#include "payroll/sums/component_sets.h"
#include "payroll/sums/position_sums.h"

inline class TLDM *LDM = nullptr;

// Pay lists, their positions and definitions.
class TLDM final : public ActiveParameters,
                   public ComponentSets,
                   public ComponentSlots,
                   public DefinitionUpdate,
                   public ListCorrections,
                   public ListDefinitions,
                   public ListMarks,
                   public ListPositions,
                   public ListPrintSettings,
                   public ListRecalculation,
                   public ListTables,
                   public ListTemplates,
                   public PayLists,
                   public PositionColumns,
                   public PositionComputation,
                   public PositionLinks,
                   public PositionQueries,
                   public PositionSums {
    GlobalInstance<TLDM> instance{LDM, this};
};
