#pragma once

#include "platform/system/date_time.h"

#include <array>
#include <vector>

// What an electronic sick note says. Nothing here knows a table.
struct SickNote {
    std::array<bool, 5> letters{}; // A to E
    int Kod_pokrewienstwa = 0;     // who is cared for; 0: the insured person is ill himself
    TDateTime Data_ur_opiek = 0;
    TDateTime Data_od = 0, Data_do = 0;
    TDateTime Data_szp_od = 0, Data_szp_do = 0; // in hospital
};

// The first two letters, as a benefit card has them.
struct SicknessLetters {
    int KOD_CHOR1 = 0, KOD_CHOR2 = 0;
    friend bool operator==(const SicknessLetters &, const SicknessLetters &) = default;
};
SicknessLetters lettersOf(const SickNote &note);

// A stretch of days that becomes a card.
struct TWpisDoKarty {
    TDateTime DataOd = 0, DataDo = 0;
    int Rodzaj = 0; // R_NIEOB
    friend bool operator==(const TWpisDoKarty &, const TWpisDoKarty &) = default;
};
// The stay in hospital apart from the days before and after. None when it reaches outside the note, or has no end.
std::vector<TWpisDoKarty> periodsOf(const SickNote &note);
