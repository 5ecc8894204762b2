#pragma once

#include "worktime/worktime_components.h"

// What rules ask before they change a month or grant a leave. No table moves.
class CardChecks : public virtual WorktimeComponents {
public:
    // False, and reported, when the date's card is accepted for payroll.
    static bool CheckKPAcceptDate(TDateTime ADate);

    // A break of the trip begins before the period and ends after it.
    static bool PrzerwaDelegacjiQ(TDateTime dat_od, TDateTime dat_do, int x_i_deleg);

    // Whether the current row of the leave card meets a business trip, a sickness, an absence of its
    // substitute.
    bool SprawdzDelegacje() const;
    bool SprawdzZasilki() const;
    bool SprawdzNieobZastepcy() const;
    // Names somebody who is on leave then, with the current employee as his substitute.
    void SprawdzUrlopZastepowanego(QString &Nazwa) const;

private:
    bool meetsLeave(const TDataSet &period) const;
    bool anyMeetsLeave(const QString &sql, int key) const;
};
