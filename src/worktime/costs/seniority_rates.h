#pragma once

#include "payroll/kept_rows.h"
#include "worktime/worktime_components.h"

struct SeniorityRate;

// Staze: rates that grow with seniority, such as a seniority bonus or a jubilee award.
class SeniorityRates : public virtual WorktimeComponents {
public:
    SeniorityRates();

    // The percentage that a definition gives the current employment in the period from Date2 to Date1. Ide
    // counts the definitions from 1, in the order in which they were entered. A seniority that can't be
    // counted is reported and gives 0.
    double GetStaz(int Ide, TDateTime Date1, TDateTime Date2);

    void followStLocal(); // after the setting was read: a table that is open in the other database closes

protected:
    void lookForChangedSeniorityRates() { keptRates.lookAtCounter(); }

private:
    void tblStazeBeforeOpen();
    void tblStazeNewRecord();
    void refuseWhenFormulasNameIt();

    KeptRows<std::vector<SeniorityRate>> keptRates;
};
