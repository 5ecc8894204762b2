// The system does not yet run what users defined: their own fields (USERFIELDS), triggers (USERTRIGGERS) and
// workflow actions (OBIEGDOK). The table calls these hooks at the moments at which such definitions act, and
// behaves as in a database that holds none.

#include "tables/rado_table.h"

void RADOTable::_AddUserFields(const QString &) {}
void RADOTable::DefUserFields() {}
void RADOTable::CalcUserFields(int) {}

void RADOTable::CheckUserTriggers() {}
void RADOTable::DoUserTriggers(int, const QString &) {}

void RADOTable::CheckUserActions() {}
void RADOTable::DoUserActions(int, int, int) {}
int RADOTable::CheckTableUserActions(int) { return 0; }
