#pragma once

#include "worktime/worktime_components.h"

// Orders, projects and critical processes: lists that need only a default or a detail kept in step.
class SmallWorktimeTables : public virtual WorktimeComponents {
public:
    SmallWorktimeTables();

private:
    void bindOrders();
    void ProcesKrytTNewRecord();
    void ProcesKrytTBeforeDelete();
    void countProcessStaff();
};
