#pragma once

#include "hr/administration_components.h"

// The library of positions, and the share of working time that the tasks of a position take.
class Positions : public virtual AdministrationComponents {
public:
    Positions();

    // That the current employee holds on that day by his contracts; 0 for none.
    int DajAktualneStanowisko(TDateTime data);

    int SumaProcCzasu(int nr); // of the current position's tasks but for the one with that X_I; -1: of all
    int SProcCzasu = 0;        // of the tasks beside the one being edited

private:
    void StanowiskaTBeforeOpen();
    void LkStanowiskaTBeforeOpen();
    void StanowiskaTAfterOpen();
    void StanowiskaTNewRecord();
    void upgradePositions(RADOTable &positions);
    void enterUsualPositions();
};
