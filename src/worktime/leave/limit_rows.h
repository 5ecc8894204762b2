#pragma once

#include "worktime/leave/leave_row.h"

#include <QString>

#include <vector>

// A limit as the leave card has it.
struct LimitRow {
    LeaveRow row;
    QString explanation;
};

// What the current employment earns in that year. Annual, childcare and additional leave are computed; other
// kinds, and a teacher's annual leave, give nothing.
std::vector<LimitRow> limitsOfYear(int year, int kind);
bool hasLeaveByCivilContract(); // in place of annual leave

// Past the rules of a post and the user's rights: the limit is due, whoever needs it. In place of the row
// with that key, if any, as somebody may stand on it. Gives the key.
int storeLimit(const LimitRow &limit, int key = 0);
void deleteLimit(int key);
