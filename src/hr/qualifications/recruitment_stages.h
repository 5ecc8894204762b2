#pragma once

#include "hr/administration_components.h"

// The stages that a candidate passes, at most five, each with his grades for what the position demands.
class RecruitmentStages : public virtual AdministrationComponents {
public:
    RecruitmentStages();

    void CountRekrOcena(); // scores the current stage, while it is being edited or inserted

    // A cancelled edit of the candidate takes back his stage number, but not the stages entered meanwhile.
    void candidateCancelled();
    void deleteStagesOfCandidate();

private:
    void RekrEtapyTBeforeInsert();
    void RekrEtapyTNewRecord();
    void RekrEtapyTBeforeDelete();
    void deleteGrades(int stage);
    void followStages(); // with the candidate's stage number

    bool followedInEdit = false; // of the candidate
};
