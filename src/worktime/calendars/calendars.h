#pragma once

#include "worktime/worktime_components.h"

#include <optional>

struct CalendarYear;

// What the cards need to know of a calendar.
struct CalendarRules {
    int id = 0;
    bool followsFraction = false;  // ETAT: an employee's nominal time is his fraction of the calendar's
    bool dynamic = false;          // never loaded into a card
    bool keepsOvertime100 = false; // Tacho: also on a day of absence
    int minutesOfNewYear = 0;      // of a working day in a year that is made
    int minutesOfDay = 0;          // DZIEN
};

// The patterns of working time and their years.
class Calendars : public virtual WorktimeComponents {
public:
    Calendars();

    // 1 a working day, 0 a Saturday, 9999 a holiday; a Sunday is 9999, with Mode 0.
    static int GetWolne(int Rok, int Mc, int Dzien, bool Mode);

    bool KoniecOkresuRozl(int Rok, int Miesiac, int IKalendarza);

    // As they are stored, whatever a host does with the tables. Of two with one name the employment's own.
    static std::optional<CalendarRules> calendarRules(int id);
    static std::optional<CalendarRules> calendarRules(const QString &name);
    // A year that is missing is made, whoever asks.
    CalendarYear calendarYear(const CalendarRules &calendar, int year);

    // arrRok: as the law has RokKalendarza for the current calendar, from the current year row, and into it.
    void ZerujRokKalend();
    void CzytajRokKalend();
    void ZapiszRokKalend();

private:
    CalendarYear readYear(const CalendarRules &calendar, int year);
    void storeYear(const CalendarRules &calendar, int year);
    void deleteYears();
    void deleteYearsOf(int id);

    void tblKalendarzAfterOpen();
    void tblKalendarzNewRecord();
    void tblKalendarzEarlyBeforePost();
    void tblKalendarzAfterPost();
    void tblKalendarzBeforeCancel();
    void tblLataKalendarzaBeforeOpen();
    void tblLataKalendarzaBeforePost();
};
