#pragma once

#include "foundation/dates/okres.h"
#include "platform/system/date_time.h"
#include "worktime/cards/day_values.h"

// The figures of a limit of annual leave, under the names by which its explanation gives them. In pairs, "Z"
// and "A" mean this employment alone; the other, or "H", includes the year's earlier ones.
struct TWyjLim {
    int ILS = 0, ILL = 0;                    // years of school; with those of work
    int LR = 0, LRZ = 0;                     // days for a whole year
    int LA1 = 0, LH1 = 0;                    // for the months worked
    int L6 = 0, L = 0;                       // after half a year of the first job; in the first row
    int LN = 0, LNZ = 0, LNA1 = 0, LNH1 = 0; // LR to LH1 after one more year of seniority
    int L12 = 0, LP = 0;                     // after a year of the first job; in the second row
    double DH = 0, DH1 = 0;                  // taken at earlier employers: in the year, and up to its end
    double LH2 = 0, LNH2 = 0;                // LH1 and LNH1 less DH
    TDateTime DPZ = 0, DAZ = 0, DAK = 0;     // start of the first employment; start and end of this one
    TDateTime DZ = 0, D6 = 0, D12 = 0;       // the next threshold; 6 and 12 months of the first job
    TOkres STU0101, STUAZ;                   // seniority before the year, or before the employment
    double WA = 0, WH = 0;                   // months worked
    NumberedFromOne<TDateTime, 12> DM;       // the monthly rows of a first job
    NumberedFromOne<int, 12> LM;
};
