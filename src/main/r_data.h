#pragma once

#include "main/r_data_apply.h"
#include "main/r_data_cascade.h"
#include "main/r_data_filters.h"
#include "main/r_data_groups.h"
#include "main/r_data_rows.h"
#include "main/r_data_upkeep.h"
#include "main/right_tables.h"

inline class TRDM *RDM = nullptr;

// The rights module: groups of users with their rights on tables, rows and columns. It is the sum of its
// topics, which reach each other through RDM.
class TRDM final : public RightsUpkeep,
                   public RightsGroups,
                   public TableRightRows,
                   public RightsCascade,
                   public RowFilters,
                   public AppliedRights {
public:
    TRDM();

private:
    GlobalInstance<TRDM> instance{RDM, this};
};
