#pragma once

#include "personnel/what_follows/what_follows.h"

// A sick note is paid until the employment ends, and by the working time and the pay of its months, also where
// those are entered later. What somebody has typed in stays, and what a closed list has paid: then a warning
// names the list to correct.
void renewSickNotes(TDateTime since);

// Of a position that is being written: whose pay it corrects, and since when.
std::vector<Owner> paidByCorrection(const RADOTable &position,
                                    const std::function<Variant(QStringView)> &stored);
