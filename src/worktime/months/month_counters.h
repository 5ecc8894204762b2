#pragma once

// Days and hours of one of the previous months, which the caller has read; a month that he has not gives 0.
//
// What is a day code, or 0 for the nominal working days; Mode takes 0 all such days, 1 those on working days,
// 2 those on free days. With Url only the days of the engagement being computed count.
class MonthCounters {
public:
    // These two also know What 100: the working days inside the employment.
    static int GetDays(int Month, int What, int Mode, bool Url);
    static double GetHrDays(int Month, int What, int Mode, bool Url); // their nominal hours
    static double GetHours(int Month, int What, int Mode, bool Url);  // the hours worked on them
    // Hr is a card row, or 100 and a kind of actual time. What 0 is every day with Mode 0, working days
    // with 1.
    static double GetHoursEx(int Month, int What, int Mode, int Hr, bool Url);
    static double GetZaplHours(int Month, int What, bool Url); // overtime paid at 1: 50 %, 2: 100 %
    static int _DaysPerMonth(int Ile);
};
