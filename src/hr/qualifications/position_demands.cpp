/*
 * Adds columns for the stage marks and the assessment mark to the demands.
 */
#include "hr/qualifications/position_demands.h"

#include "tables/description/upkeep.h"

void addMissingMarks(RADOTable &demands) {
    for (const QStringView mark : stageMarks)
        upkeep::addColumn(demands, mark);
    upkeep::addColumn(demands, assessmentMark);
}
