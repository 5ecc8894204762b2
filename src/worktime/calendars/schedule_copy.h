#pragma once

class RADOTable;

// Days of a calendar's schedule that are to be an employee's.
struct ScheduleCopy {
    int calendarYear = 0; // the row of LATA_KAL
    int month = 0;
    int card = 0;
    int firstDay = 0, lastDay = 0;
};

// Afterwards the card's schedule is the calendar's: a day without one there has none here. Gives whether
// anything had to be written, which at most reads of a month is not so.
bool copyCalendarSchedule(const RADOTable &cardSchedule, const ScheduleCopy &copy);
