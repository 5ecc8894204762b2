#pragma once

#include <QString>

class RADOTable;

// Why the user may not change a row of that table; empty when he may. A row of another user can be forbidden
// alone.
QString reasonNotToEdit(const RADOTable &table, bool isAlien);
void requireRightToEdit(const RADOTable &table); // whatever its rows; throws the reason
