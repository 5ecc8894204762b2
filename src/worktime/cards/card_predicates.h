#pragma once

#include "worktime/worktime_components.h"

// Questions about the month in the card buffers. Y and M only say how many days it has.
class CardPredicates : public virtual WorktimeComponents {
public:
    static bool IsNKartDay(int n); // the stored code n counts on a card of RokKarty
    static bool IsKartDay(int i);  // the code of day i is the card's own, not a register's
    static bool IsEmptyDay(int i);

    static bool JestKartaPelna();             // every day has a code
    static bool JestKartaPusta(int Y, int M); // nothing is recorded, and the days are the law's at full time
    bool JestKartaPustaHCP(int Y, int M) const;  // nor was the schedule of the current card corrected
    static bool JestKartaPustaUrl(int Y, int M); // no leave
    static bool JestKartaPustaNom(int Y, int M); // nothing is recorded, and no calendar was loaded
    static bool JestDzienPracy();
    static bool NieMaDniaPracy(bool PracOnly); // without PracOnly an absence counts as well
    static bool JestDzienWolny();

    // Such a card has no days of its own: it takes its calendar's at every read.
    static bool followsCalendar(int card, int Y, int M);
};
