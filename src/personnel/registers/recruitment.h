#pragma once

#include "personnel/personnel_components.h"

// Candidates for positions. Their personal data and addresses stand in the tables of the employees; the
// stages that they pass belong to the HR module.
class Recruitment : public virtual PersonnelComponents {
public:
    Recruitment();

    // Makes PracDaneT and AdresT details of RekrutT, or of PracownikT again.
    void linkPersonalRowsToCandidates(bool candidates);

private:
    void RekrutTNewRecord();
    void RekrutTBeforePost();
    void RekrutTAfterPost();
    void RekrutTBeforeDelete();
};
