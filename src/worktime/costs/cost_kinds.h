#pragma once

#include "payroll/kept_rows.h"
#include "worktime/costs/cost_codes.h"
#include "worktime/worktime_components.h"

// RODZ_KO: the kinds of cost, numbered without gaps in the order in which they were entered. All firms share
// them. The number names a kind's columns in the cost records, so only the last kind may go.
class CostKinds : public virtual WorktimeComponents {
public:
    CostKinds();

    // From memory, in the order of X_I.
    std::shared_ptr<const std::vector<CostKind>> costKinds() { return keptKinds.get(); }

    // Takes the kinds as they are now into the lists below and into the captions of the cost records.
    void WczytajKosztParametry();
    // The kind numbered n stands at n - 1.
    int IlKosztNazwy = 0;
    std::vector<QString> arrKosztNazwy;
    std::vector<CostMethod> arrKosztRodzaj;

protected:
    void lookForChangedCostKinds() { keptKinds.lookAtCounter(); }

private:
    std::vector<CostKind> readKinds() const;
    bool renumberKinds(const std::vector<CostKind> &kinds) const; // true when any had another number
    void tblRodzKosztAfterOpen();
    void tblRodzKosztNewRecord();
    void tblRodzKosztBeforeInsert();
    void tblRodzKosztBeforeDelete();
    void tblRodzKosztAfterPost();

    KeptRows<std::vector<CostKind>> keptKinds{*tblRodzKoszt, [this] { return readKinds(); }};
};
