#pragma once

#include "worktime/calendars/calendars.h"
#include "worktime/cards/card_month.h"

// The calendar of a card month: which it is, and what it puts into the buffers.
class CardCalendar : public virtual WorktimeComponents {
public:
    // Loads the nominal days from _DzienOd to _DzienDo; with HCP and time registration also the schedule of
    // the current card. An unknown or dynamic calendar loads nothing. False, and reported, without a name.
    bool WczytajKalendarzDlaKarty(const QString &Nazwa, int Year, int Month, bool HCP, int _DzienOd = 1,
                                  int _DzienDo = 31);
    // The same by the calendar's key; true when it was loaded.
    bool loadCalendar(int calendar, CardMonth month, bool withSchedule, int firstDay = 1, int lastDay = 31);

    // Of the employment's calendar, which they load: Mode 1 working days, 2 the calendar's hours, 3 the
    // employee's hours. The second counts only the days between two dates, and gives minutes for Mode 3.
    double GetNomFromKalendarz(int Year, int Month, int Mode);
    double GetNomFromKalendarzZatrOnly(TDateTime DateP, TDateTime DateK, int Year, int Month, int Mode);

    // The one that the month's card names, else the employment's.
    int calendarOfMonth(CardMonth month) const;
    bool LkKalendarzLocate();
    int GetIRokKalendarza(int Y); // the key of that year of the card month's calendar; 0 for none
    // The same for the card's year, with its night hours (the branch's, if it has its own), its second
    // window, and the changes to summer and winter time.
    int GetNocneRokKalendarza(TDateTime &_Od, TDateTime &_Do, TDateTime &__Od, TDateTime &__Do,
                              TDateTime &Letni, TDateTime &Zimowy);

    // The calendar of the month in the buffers. The calendar tables follow it unless a host is editing them.
    CalendarRules calendarInPlace;
    void placeCalendar(const CalendarRules &calendar, int year);

private:
    bool load(const CalendarRules &calendar, CardMonth month, bool withSchedule, int firstDay, int lastDay);
    double nominalSum(CardMonth month, int firstDay, int lastDay, int Mode);
    void copySchedule(CardMonth month, int firstDay, int lastDay);
};
