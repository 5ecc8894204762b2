#pragma once

#include "worktime/worktime_components.h"

// A day's plan as a printed card shows it.
struct PrintedSchedule {
    TDateTime WeNom = 0, WyNom = 0, NadgPlus = 0;
    TDateTime KWePlus = 0, KWyMinus = 0;        // how late one may come, and how early leave
    bool plansEntry = false, plansExit = false; // else the time is only the usual one
};

// The tables that show one day of the card month. A new row belongs to the day on which its table was put.
class DayTables : public virtual WorktimeComponents {
public:
    DayTables();

    // The registrations, and with them the day's schedule, notes and requests.
    void GetECP(int Day);
    void _GetHCPKal(int Day); // the schedule of the card's calendar

    // The card's schedule. Gives the name of its template, if it has one. A day without times has NGP minutes
    // from the usual start.
    QString GetHCP(int Day, int Month, int NGP, PrintedSchedule &Schedule);

private:
    void bindRequests();
};
