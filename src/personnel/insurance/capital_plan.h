#pragma once

#include "personnel/personnel_components.h"

#include <optional>

// An employee's declarations for the employee capital plan (PPK): joining, other rates, resigning.
class CapitalPlan : public virtual PersonnelComponents {
public:
    CapitalPlan();

    enum CapitalPlanRate { basicPPKRate, additionalPPKRate, employersPPKRate };
    // That rate in percent, by the current employee's last approved declaration that applies on _Od and
    // before _Do. 0 without one, and after a resignation.
    Money GetPPK(int Mode, TDateTime _Od, TDateTime _Do) const;
    static TDateTime lastJoinedPPK(int employee); // 0: never

private:
    void PPKTBeforeOpen();
    void PPKTNewRecord();
    void PPKTBeforePost();
    void PPKTData_deklChange();
    void PPKTRodzajChange();
    TDateTime appliesFrom(int kind) const;
    std::optional<Variant> dateOfNeighbour(QStringView which) const;
    void keepDeclarationsInOrder() const;

    int OldPPKStatus = 0;
};
