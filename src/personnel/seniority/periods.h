#pragma once

#include "personnel/personnel_components.h"
#include "personnel/seniority/period_length.h"

void showAsPeriod(TField &field); // an integer column that holds a TOkres

// The lengths that rows of the history keep for people to see, and the bounds of that history. Seniority
// itself is never counted from these columns.
class Periods : public virtual PersonnelComponents {
public:
    Periods();

    enum poOps { poOnlyHistoriaT, poAll }; // from the dates alone, or less the absences

    // With CurDate up to the program's current date. Begins an edit only when the length changes.
    static void coCountOkresDB(TDataSet &Dataset, QStringView DataOd, QStringView DataDo,
                               QStringView OkresField, bool CurDate);
    static void coDecOkres(TField &Okres1, TOkres Okres2);
    // The five lengths of a row of HISTORIA that is being edited.
    void coPrzeliczOkresy(RADOTable &Dataset, poOps Mode);
    // The same less the absences. A row that was not being edited is posted, with the table's events off.
    void coUpdateOkresyHistZatrT(RADOTable &Dataset);

    // Also true for ranges that don't meet when the current employment keeps work cards whatever its dates.
    bool CommonPeriodsKP(TDateTime OdDaty1, TDateTime DoDaty1, TDateTime OdDaty2, TDateTime DoDaty2);
    TDateTime FirstHistoriaDate(int IPracownik); // of the earlier employments, schooling aside; 0 for none

    void SetHistZatrMinMaxDates();                                // before an edit or insert of the history
    void HistZatrCheckTotalPeriodLength(const TDataSet &Dataset); // before its post: reports, doesn't refuse

private:
    TDateTime HistZatrMinDate = 0, HistZatrMaxDate = 0;
};
