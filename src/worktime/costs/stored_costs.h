#pragma once

#include "worktime/costs/cost_split.h"

class RADOTable;

// Cost records and cost structures on the server. A place has only the members that the settings "ExDzial",
// "ProjektywKosztach" and "Pracodawcy" make part of the key: the others are neither read nor written.

// Those of the current employment that meet the period, by their first day. An end of 0 is open.
std::vector<CostRecord> costRecordsBetween(TDateTime from, TDateTime to);

// The lines replace what was computed for the position before. Rows entered by hand stay, and each stands for
// the line with its key. False when nothing had to be written.
bool storeCostStructure(const RADOTable &structure, int position, TKosztArray lines);
