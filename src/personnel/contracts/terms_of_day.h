#pragma once

class RADOTable;

// A new change of terms begins as a copy of the last ones. Where it is to apply before those, what nobody has
// typed in yet follows the terms in force on its first day.
void followTermsOfDay(RADOTable &contracts);
// At the post: another program may have changed the terms since, and the copy of the former ones would undo
// that.
void followTermsChangedMeanwhile(RADOTable &contracts);

// Notes which terms are typed in. Bind the table's own handlers first.
void watchTypedTerms(RADOTable &contracts);
