/*
 * Finds the band that holds the years, carrying along what the bands before it reached, and counts
 * steps from each band's first year.
 */
#include "worktime/costs/seniority_bands.h"

double rateOfSeniority(const SeniorityBands &bands, int years, bool continuous) {
    double reached = 0;
    for (const SeniorityBand &band : bands) {
        const auto stepsUpTo = [&](int year) { return (year - band.OD) / band.CO_ILE + 1; };
        if (band.OD <= years && (band.DO >= years || band.DO == 0)) {
            if (band.CO_ILE <= 0)
                return band.CO_ILE == 0 ? band.PROCENT : 0;
            // From year 5 in steps of 5 at 2 percent, 15 years make three steps, so 6 plus what
            // was reached; 16 years give 0 unless continuous.
            const bool betweenSteps = (years - band.OD) % band.CO_ILE != 0;
            return betweenSteps && !continuous ? 0 : reached + band.PROCENT * stepsUpTo(years);
        }
        if (band.CO_ILE == 0)
            reached = band.PROCENT;
        else if (band.CO_ILE > 0 && band.DO > 0)
            reached += band.PROCENT * stepsUpTo(band.DO);
    }
    return 0;
}
