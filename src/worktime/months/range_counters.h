#pragma once

#include "platform/system/date_time.h"

// Days and hours of the current employment between two dates, from the previous months that the caller has
// read. A range begins no earlier than the employment's first month. Url: see MonthCounters.
class RangeCounters {
public:
    // What 0 is any day, 1 to 99 a day code, 100 to 117 a benefit code plus 100. Mode 0 takes all such days,
    // 1 those on working days, 2 those on free days. For a day code 3, 5 and 7 do the same for days with a
    // benefit code up to 2 or with none, and 4, 6 and 8 for those above. What 0 with Mode 6 counts the
    // working days of the law, with Mode 7 less one for each holiday on a Saturday; these need no months
    // read.
    static int GetDaysOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url,
                           bool NoCheckZatrDate = false);
    // The nominal hours of such days; What 0 with Mode 55 the hours of leave taken for parts of days.
    static double GetHrDaysOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url);
    // What 1 to 30 is card row What + 1, 101 to 103 a kind of actual time (Mode 3 only above, 4 only below
    // zero). What 0 is the nominal time: with Mode 5 the calendar's, with 6 and 7 that of the law's working
    // days.
    static double GetHoursOdDo(TDateTime DateOd, TDateTime DateDo, int What, int Mode, bool Url);
    // The same over the days whose schedule came from the template Ide.
    static double GetGodzHarmOdDo(TDateTime DateOd, TDateTime DateDo, int Ide, int What, int Mode);

    // Of the days whose costs the card books to an order of the group. They read the cards themselves, and
    // leave the card buffers on the last month.
    static int GetGroupZlecDaysOdDo(TDateTime DateOd, TDateTime DateDo, int IGrupy, int What, int Mode);
    static double GetGroupZlecHoursOdDo(TDateTime DateOd, TDateTime DateDo, int IGrupy, int What, int Mode);
};
