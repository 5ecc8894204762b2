#pragma once

#include "foundation/dates/okres.h"
#include "personnel/personnel_components.h"

#include <map>
#include <optional>

// The limit of annual leave follows from the seniority for leave, the leave taken at the last employer and
// the working time. Whoever changes one of them calls GetPrevStaz before and CheckLimUrl afterwards. Hist:
// the current row of HistoriaT is the one that changes.
class LeaveSeniority : public virtual PersonnelComponents {
public:
    void GetPrevStaz(bool Hist);
    // When anything differs, has the limits counted again of this year and of each other that the change
    // reaches: in January people enter what has happened last year, and in December next year's leave. They
    // begin with the year of the day from which something else holds; for 0 with the first one whose working
    // time differs.
    void CheckLimUrl(bool Hist, TDateTime changedFrom = 0);

    bool UmPracaSerial_StazFlag = false; // contracts are changed in bulk: no limit is checked

private:
    using WorkingTime = std::map<int, double>; // by year: the sum of each day's fraction of full time
    WorkingTime workingTimeByYear();
    static std::optional<int> firstDifference(const WorkingTime &one, const WorkingTime &other);

    TOkres StazUrlopActYear;
    int StazUrlopWyk = 0;
    WorkingTime EtatUrlopActEtat;
};
