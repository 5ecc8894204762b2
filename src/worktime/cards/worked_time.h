#pragma once

#include "worktime/cards/card_month.h"
#include "worktime/worktime_components.h"

// What the stored cards say of overtime that is to be worked off, and of the time worked.
class WorkedTime : public virtual WorktimeComponents {
public:
    // Minutes of overtime earned before the month, and neither paid nor given back before it.
    int GetOdprac50(int IZatr, int Year, int Month);
    int GetOdprac100(int IZatr, int Year, int Month);
    int broughtForward(int kind, int employment,
                       CardMonth month); // the same by the kind of actual time, else 0

    // Both only for an employment that works its overtime off.
    void OdpracSum(); // renews the buffers' totals of work and overtime
    // Hours at the end of the month, which must be the newest of the previous months, less the time off that
    // is approved for the next.
    void GetLastOdprac(int Rok, int Miesiac, double &G50, double &G100);

    // Of an employee in all his current employments. Minutes and days of work leave out every day with an
    // absence.
    static int GetGodzPrac(int IPrac, int Year, int Month);
    static int GetDniPrac(int IPrac, int Year, int Month);
    static int GetDniZatr(int IPrac, int Year, int Month);
    static int GetGodzNomPrac(int IPrac, int Year, int Month); // the nominal minutes of the days worked

    static int GetAllDni(int IZatr, int What); // days with that stored code on all its cards

    // When the time worked on a day of the card month was given back; 0 when it was not.
    TDateTime GetOddanyDate(int Day);
    TDateTime dateGivenBack(int employment, int card, int day);
};

double approvedTimeOff(int card); // the hours of overtime that its requests give back

// Time off comes off the overtime at 100 % first; no balance falls below 0.
void takeTimeOff(double hours, double &balance50, double &balance100);
