#pragma once

#include "personnel/personnel_components.h"

// The employee's courses in safety at work, and when the next one is due.
class SafetyTraining : public virtual PersonnelComponents {
public:
    SafetyTraining();

    // The position of the contract in force on that day, else of the first one, has a kind of safety
    // training. The HR module's LkStanowiskaT is left on that position.
    bool CheckBHPStanowiska(TDateTime ADate) const;
    void bhpUpdateTermin();

private:
    void KursyBHPTNewRecord();
    void KursyBHPTInstr_stan_odValidate() const;
    void KursyBHPTInstr_stan_doValidate() const;
    int positionOn(TDateTime day) const;
    int safetyKindOn(TDateTime day, bool initialTraining) const;
};
