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

// Rows of the company's database. Days are read and written past the components: a host may have filtered
// those or be editing them, and a user who may read a card needs no rights on what stands behind it.
std::unique_ptr<TADOQuery> selectRows(const QString &sql, const SqlParameters &parameters);
Variant selectValue(const QString &sql, const SqlParameters &parameters); // null without a row
void execute(const QString &sql, const SqlParameters &parameters);
// Both stamp the row as the component would.
void insertRow(const RADOTable &table, SqlParameters columns);
int updateRow(const RADOTable &table, int key, SqlParameters columns); // 0: there is no such row
// After such statements: other programs are told, and the component reads its rows again if it is open.
void showChanges(RADOTable &table);

// Gives the parameters of a component's filter their values and reads its rows. Opens it when needed.
void requeryWith(RADOTable &table, const SqlParameters &parameters);

[[noreturn]] void refuse(const QString &reason); // reports it, and stops the work silently

// Tells the window bound to the table and gives its answer; 0 without a window.
qint64 tellWindow(const RADOTable &table, int message);

} // namespace worktime
