#pragma once

#include "platform/system/date_time.h"

#include <vector>

// What an employee's chain of contracts tells about his posting abroad.
struct PostingContract {
    TDateTime workBegins = 0, workEnds = 0; // 0: none
    TDateTime from = 0, to = 0;             // when this row's terms apply
    int kind = 0, type = 0;                 // Rodzaj_umowy, Typ_umowy
};
struct PostingPeriod {
    TDateTime from = 0, to = 0;

    bool isEmpty() const { return from == 0 && to == 0; }
};

// From the beginning of the first contract to the end of the one that applies today, or applied last.
PostingPeriod postingPeriod(const std::vector<PostingContract> &contracts, TDateTime today);
