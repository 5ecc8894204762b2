#pragma once

struct ListDefinition;

// Formulas name rows of the work card and rates of seniority by their place. A firm that comes from another
// installation may miss them here, and its list would pay 0 for them without a word.
void warnOfUnknownRows(const ListDefinition &definition);
