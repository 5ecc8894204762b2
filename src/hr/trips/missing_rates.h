#pragma once

class TDataSet;

// A row of DELEGACJE can't be paid yet: something in it, or one of its legs and bills, is in a currency whose
// rate nobody knows, and so counts as 0. An advance would not be taken off, and the rest never be paid.
bool lacksRate(const TDataSet &trip);

// Settles a stored trip with the rates that have come since. False when it still lacks one, or somebody is
// editing it.
bool fetchMissingRates(int trip);
