#pragma once

class RADOTable;

// The rows of three registers (deductions, savings, lump sums) have a kind in RODZAJ, and one system field
// pays each kind. Where users renamed the field, the register shows that name.
void nameKindsAfterFields(RADOTable &registry); // before it opens
void nameKindsAfterFields();                    // in all that are open
