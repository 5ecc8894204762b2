#pragma once

#include "hr/plans/leave_plan_grid.h"
#include "hr/plans/plan_days.h"
#include "worktime/cards/card_buffers.h"
#include "worktime/registrations/period_norm.h"

inline constexpr int noPattern = -2, noLeave = -2; // on a day; hosts also write 0 and -1
inline constexpr quint8 noRequest = 255;
enum LeavePool { annualLeavePool = 1, additionalLeavePool = 2 };

// What the grids of the work schedule and of the leave plan hold in memory. Durations are minutes.

// The times of a shift and their tolerances.
template <typename Time>
struct ShiftTimes {
    Time GodzWe{}, GodzWy{};
    Time NPlus{}, NMinus{}, KWePlus{}, KweMinus{}, KWyPlus{}, KWyMinus{};
    Time GodzDWe{}, GodzDWy{};

    // In the order above, from 0; none for another number.
    Time *shiftTime(int number) {
        const std::array all = {&GodzWe,   &GodzWy,  &NPlus,    &NMinus,  &KWePlus,
                                &KweMinus, &KWyPlus, &KWyMinus, &GodzDWe, &GodzDWy};
        return number >= 0 && size_t(number) < all.size() ? all[size_t(number)] : nullptr;
    }
    const Time *shiftTime(int number) const { return const_cast<ShiftTimes *>(this)->shiftTime(number); }
};

using CountsByDay = NumberedFromOne<int, mostDaysOfMonth>;

// One way in which a pattern is used: as it is, or with certain times of its own.
struct TWykorzystanySzczeg {
    bool Korekta = false;
    TDateTime GodzWe = 0, GodzWy = 0;
    CountsByDay Wykorzystany, WykorzystaneGodz;
};

// A pattern of a day: a template of HCP_TEMPL, with its times as stored.
struct THarmonogram : ShiftTimes<TDateTime> {
    int ID = 0;
    QString Nazwa;
    int Kolor = 0; // red + 256 * green + 65536 * blue
    int IloscGodz = 0;
    int Ilosc = 0;                              // how often the plan names it
    CountsByDay Wykorzystany, WykorzystaneGodz; // employees planned so, and what their cards have recorded
    std::vector<TWykorzystanySzczeg> WykorzystanySzczeg;
    bool HarmKalendarza = false; // the plan offers it
    quint8 Rodzaj = 0;           // 0 for work, 1 and 2 for free days
    quint8 DniPrzerwy = 0;
};

// A row of a grid: one employment. Its own times hold on the days with Korekta; entries and exits count from
// the day before, so that 1.25 is 6:00 and 2.0 the midnight that ends the day.
struct TPracownik : ShiftTimes<ByCardDay<TDateTime>> {
    int ID = 0, IZatr = 0, IKalendarz = 0;
    QString Nazwisko, Identyfikator, Stanowisko, Oddzial, Dzial, Zespol, Kalendarz;
    bool OkresRozl = false, ETAT = false; // of the calendar

    ByCardDay<int> Harmonogram; // the place in Harmonogramy; below 1: none
    ByCardDay<bool> Maska, Korekta;
    ByCardDay<QString> OpisDnia;
    PlannedCells
        cellsAsStored; // when the grid was filled or approved: others may have changed the plan since

    // Copies of the card month.
    ByCardDay<NominalDay> arrDniNominalne;
    ByCardDay<DayRecord> arrKartaPracy;
    ByCardDay<double> arrEtat;
    ByCardDay<bool> arrPlanUrl;

    TWynikOLG Wynik;      // of the last check
    quint8 StatusKal = 0; // 0 not checked, 1 within the norms, 2 beyond them

    // --- Only in the leave plan

    ByCardDay<int> Urlop;
    ByCardDay<bool> UrlopBlokada;                     // the day's leave may not be changed
    ByCardDay<quint8> UrlopOdrzucony, UrlopPlanowany; // the kind of such a request; 255: none
    ByCardDay<quint8> Plan;
    ByPlannedLeave Dostepne, DostepnePoprzOkres, Uzyte, UzyteRazem, UzyteWszystkie, UzyteWszystkie0,
        UzytePlan, UzyteWszystkiePlan, UzyteWszystkiePlan0;
    CountsByDay Godziny;       // what a day of leave takes
    ByPlannedLeave leftOnCard; // with the month's leave as the card has it
    bool Zmiana = false;

    ByCardDay<int> leaveAsFilled; // Urlop before the host changed it: others may have changed the card since
    ByCardDay<bool> isLeaveFixed; // the grid can't store another, even where UrlopBlokada is not set
};
