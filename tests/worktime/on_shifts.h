/*
 * Plans shifts for the current employment on the given days of a month and then fills the card
 * from that plan.
 */
#pragma once

#include "worktime/at_work.h"

class OnShifts : public AtWork {
protected:
    // Shifts from 8 to 16 in the place of those planned before, and on the card.
    static void planShifts(CardMonth month, const std::vector<int> &days) {
        using namespace Qt::StringLiterals;
        const auto at = [](int hour) { return Variant::dateTime(encodeTime(hour, 0, 0)); };
        const int shift = put(u"HCP_TEMPL", {{u"GWE", at(8)}, {u"GWY", at(16)}, {u"NGP", at(8)}});
        const int plan = put(u"GRAFIKPPLANY", {{u"Rok", month.year}, {u"Mc", month.month}});
        // The condition names no month, so days planned in other months go as well.
        sql(u"DELETE FROM GRAFIKPDZIEN WHERE X_I_Zatr=%1"_s.arg(employment()));
        for (const int number : days)
            put(u"GRAFIKPDZIEN", {{u"X_I_GrafikP", plan},
                                  {u"X_I_Zatr", employment()},
                                  {u"Dzien", number},
                                  {u"X_I_HCP", shift}});
        // Must come last, since it works from the rows put in above.
        dtmTabele->FillFromPlan(month.year, month.month);
    }
};
