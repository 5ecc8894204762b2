#pragma once

#include "worktime/worktime_components.h"

// KOSZTY: for periods of an employment, the minutes, amounts and percentages by which each kind of cost goes
// to a cost place.
class CostRecords : public virtual WorktimeComponents {
public:
    CostRecords();

    // What the current employment has entered for that kind in the period of the current pay list; 0 unless
    // the kind goes by amounts.
    Money GetKwotaKosztu(int Kod_WKO);
    // The minutes (Mode 1), amounts (2) or percentages (3) of all kinds in its records that meet the period.
    static double GetKoszt(TDateTime FromDate, TDateTime ToDate, int Mode);

private:
    void tblKosztyBeforeOpen();
    void tblKosztyAfterOpen();
    void tblKosztyNewRecord();
    void tblKosztyCalcFields();
};

// For a new cost record: the department of the current employment, with "ExDzial" also its branch and team.
void takePlaceOfEmployment(TDataSet &record);
