#pragma once

#include "documents/earnings_certificate/counted_lists.h"
#include "worktime/months/day_periods.h"

#include <map>
#include <vector>

// The current employment, and with "all" the others that the employee has or had in this firm.
std::vector<int> certifiedEmployments(bool all);

// The absences of these employments in the months of a certificate. A day counts that is one in any of them:
// of two jobs at a time, one may have the sick note alone.
class CertifiedAbsences {
public:
    CertifiedAbsences(const CountedLists &months, const std::vector<int> &employments);

    // The days with a code of the work card as unbroken periods; only those with that kind of benefit, if any
    // is given.
    TKpOkresArray periods(int code, int benefit = 0) const;

private:
    void takeDays(const CountedLists &months); // of the current employment

    struct Absence {
        int code = 0, benefit = 0;
    };
    std::multimap<TDateTime, Absence> days;
};
