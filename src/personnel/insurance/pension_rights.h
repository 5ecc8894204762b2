#pragma once

#include "personnel/personnel_components.h"

// The employee's one row of insurance data, and the periods of rights to a pension, which go with that row.
class PensionRights : public virtual PersonnelComponents {
public:
    PensionRights();

private:
    void UbezpieczeniaTNewRecord();
    void UbezpieczeniaTBeforeDelete();
    void UbezpieczeniaTRecordsetChangeComplete();
    void EmeryturyTBeforeOpen();
    void EmeryturyTNewRecord();
};
