// The system does not yet run the workflow actions that users defined (OBIEGDOK). The table calls these hooks
// at the moments at which they act, and behaves as in a database that holds none.

#include "tables/rado_table.h"

void RADOTable::CheckUserActions() {}
void RADOTable::DoUserActions(int, int, int) {}
int RADOTable::CheckTableUserActions(int) { return 0; }
