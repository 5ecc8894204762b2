#pragma once

#include "personnel/personnel_components.h"

// The registers of all modules that hang on the current employment.
class EmploymentDetails : public virtual PersonnelComponents {
public:
    EmploymentDetails();

    // Empties them. The absences are those of DataSet, which is ZatrT or HistoriaT.
    void DeleteZatrTDetails(const TDataSet &DataSet);

    void ZatrDisableControls();
    void ZatrEnableControls();

private:
    void ZatrTAfterOpen();
    std::vector<RADOTable *> detailsOnDisplay() const;
};
