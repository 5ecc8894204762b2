#pragma once

#include "payroll/lists/list_numbers.h"

// The day of payment of a list, and the periods that follow from it: the wages paid, and the work cards that
// count for them.
class ListDates : public ListNumbers {
public:
    ListDates();

private:
    void ListaTDatawypatyChange();
    void setPeriods(TDateTime lastDay);
    void setInsurerReport(QStringView kind, TDateTime month);
    void cardMonthChanged();

    bool settingPeriods = false;
};
