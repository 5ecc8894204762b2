#pragma once

#include "personnel/personnel_components.h"

// Earlier employments and other periods that count to seniority: the rows of HistoriaT. Current employments
// and schooling are rows of the same table, and share the handlers of their dates.
class EmploymentHistory : public virtual PersonnelComponents {
public:
    EmploymentHistory();

    // For the details of a row: they are changed only under a row with both dates that was entered by hand,
    // not taken over from an employment in this firm.
    void CheckIfWlasny() const;
    void checkWithinHistoryRow(const TField &date) const;
    void cohSetMinMaxDates(); // the current row's absences have changed

    void HistoriaTBeforePost(RADOTable &history); // of schooling too

private:
    void bindFields();
    void setFlagsByActivity();
    void writeLegalBasis();
    void checkStartAgainstAbsences(const TField &start) const;
    void checkEndAgainstAbsences(const TField &end) const;
    bool lacksContractForCertificate();
    void historiaCheckWspolneSwiadectwo();

    void HistoriaTBeforeOpen();
    void HistoriaTAfterOpen();
    void HistoriaTBeforeInsert();
    void HistoriaTNewRecord();
    void beginWithoutAbsences();
    void HistoriaTBeforeEdit();
    void HistoriaTAfterPost();
    void HistoriaTBeforeDelete();
    void HistoriaTAfterDelete();

    TDateTime cohMinDate = 0, cohMaxDate = 0; // the span of the absences of the row being edited
};
