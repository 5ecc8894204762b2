#pragma once

#include "documents/zus_information/reported_absences.h"

// Benefits and breaks as rows of a payslip's table, under the codes of the insurer.
struct PayslipAbsences {
    QString withoutMaternity, all;
};

// A benefit is shown when one of the positions has paid it, or when it stands in the declaration
// ("01092025").
struct ShownBenefits {
    std::vector<int> sicknessPositions, maternityPositions;
    QString declaration;
};

PayslipAbsences payslipAbsences(const std::vector<ReportedBenefit> &benefits,
                                const std::vector<ReportedAbsence> &breaks, const ShownBenefits &shown);
