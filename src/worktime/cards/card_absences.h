#pragma once

// The absences of the current employment on its card month.
class CardAbsences {
public:
    // Writes absences, leave and remote work into the buffers and takes the work off those days. UrlPlan
    // shows planned leave on free days too; Silent keeps overlaps to itself; NoCount leaves the rows with
    // formulas.
    void CzytajNieobecn(int Rok, int Miesiac, bool UrlPlan = false, bool Silent = false,
                        bool NoCount = false);
};
