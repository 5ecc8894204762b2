#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <vector>

struct TKpOkresRecord {
    TDateTime OdDaty = 0, DoDaty = 0;
    int IlDni = 0;    // of the calendar
    int PelneMce = 0; // only of a period of 28 days or more that ends before the range does
    QString Opis;     // this and the next are for the documents to fill
    int X_IDziecka = 0;
};
using TKpOkresArray = std::vector<TKpOkresRecord>;

// The days of one kind as unbroken periods, from the previous months that the caller has read. Each gives
// their number.
//
// What is a day code, 0 for the working days, or 150 for every day with a code. For a day code Mode 1 looks
// only at working days and 2 only at free ones, so the others don't break a period. Without Mode2 the range
// begins no earlier than the employment's first month.
class DayPeriods {
public:
    static int GetOkresy(TDateTime DateOd, TDateTime DateDo, int What, int Mode, TKpOkresArray &Okresy,
                         bool Mode2);
    // Only the days with that benefit code, or that kind of absence, on the benefit card.
    static int GetOkresyRIP(TDateTime DateOd, TDateTime DateDo, int What, int Mode, int RIP,
                            TKpOkresArray &Okresy, bool Mode2);
    static int GetOkresyNieob(TDateTime DateOd, TDateTime DateDo, int What, int Mode, int Nieob,
                              TKpOkresArray &Okresy, bool Mode2);
};
