#pragma once

#include "worktime/worktime_components.h"

// The fields of the leave card: what each refuses, what follows from it, and how it reads.
class LeaveFields : public virtual WorktimeComponents {
public:
    LeaveFields();

    // The average pay for an hour of leave in that month: of annual leave, with Mode 1 of other leave, with 2
    // for an equivalent. Annual leave may have begun some months before. A row that is being edited gets the
    // explanation.
    double GetSrGodz(int Year, int MC, int Mode, int monthsSinceItBegan = 0);

    // Of a limit of that kind that gives so many days from that day on.
    static int minutesOfLimit(int kind, TDateTime from, int days);

    // For the row that is being changed.
    void noteKindOfLeave(); // as the change begins
    void fetchHourlyRate(); // where the firm keeps rates on the card, unless somebody has corrected this one

private:
    void bindTexts();
    QString asDays(const TField &minutes) const;
    void validateStart(const TField &start);
    void validateEnd(const TField &end);
    void kindChanged();
    void limitChanged();
    void countPay();

    bool wasCashEquivalent = false;
};
