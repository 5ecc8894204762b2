#pragma once

#include "main/data.h"
#include "personnel/staff.h"
#include "worktime/months/month_buffers.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

// Anna Nowak works full time since 1 January 2020, on the calendar "Główny"; the tables stand on her. She has
// no card yet. What a test only takes for given is stored past the rules of its register.
class AtWork : public Staff {
protected:
    void SetUp() override;

    // Another such employee, on whom the tables then stand. Gives the employment's X_I.
    static int takeOn(QStringView surname, TDateTime from, TDateTime to = 0, double fraction = 1);
    static int employment() { return worktime::employment(); }

    // Stores a row by SQL and gives its X_I. Dates are plain numbers.
    static int put(QStringView table, Values values);
    static void sql(const QString &statement);
    static void setEmployment(Values values);
    static void setOptions(std::initializer_list<QStringView> names,
                           bool on = true); // the firm's: u"ECP" ...

    // All for the current employment; further columns may follow.
    static int putContract(TDateTime from, TDateTime to = 0, double fraction = 1, Values more = {});
    static int putLeave(LeaveKind kind, TDateTime from, TDateTime to, Values more = {});
    static int putHourlyLeave(LeaveKind kind, TDateTime date, int minutes);
    static int putAbsence(int kind, TDateTime from, TDateTime to, Values more = {});
    static int putSickness(int kind, TDateTime from, TDateTime to, Values more = {});
    static int putCalendar(QStringView name, double hours, Values more = {});
    static void addCardRow(Values values); // of PARAM_KA; it becomes the last row of the card

    // The month gets a card with every planned day worked. Gives its X_I.
    static int workMonth(int year, int month);
    // Reads the month and begins the change of its card, or a new card with the employment's calendar.
    static void editCard(int year, int month);
    static bool read(int year, int month);

    // Of the card buffers, for some days.
    static std::vector<int> codes(int firstDay, int lastDay);
    static std::vector<int> minutes(int row, int firstDay, int lastDay);
    static QString reported() { return std::exchange(MainVar::mainLastError, {}); }
};
