#pragma once

#include "foundation/sql_helpers.h"
#include "platform/system/date_time.h"

class RADOTable;

// What the rules of work time share: whom they are about, and how they reach rows and windows.
namespace worktime {

// Of the employment and the employee on which the personnel module stands.
int employment(); // 0: none
int employmentCalendar();
bool hasOption(QStringView name); // "ECP", "NadgOdprac" ...
QString employeeName();

// Gives the parameters of a component's filter their values and reads its rows. Opens it when needed.
void requeryWith(RADOTable &table, const SqlParameters &parameters);

[[noreturn]] void refuse(const QString &reason); // reports it, and stops the work silently

// Tells the window bound to the table and gives its answer; 0 without a window.
qint64 tellWindow(const RADOTable &table, int message);

} // namespace worktime
