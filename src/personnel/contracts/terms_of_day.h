#pragma once

class RADOTable;

// A new change of terms begins as a copy of the last ones. Where it is to apply before those, what nobody has
// typed in yet follows the terms in force on its first day.
void followTermsOfDay(RADOTable &contracts);

// Another program may change the terms while a copy of them is being entered, which would undo that. So the
// post follows them, too. A notice or a termination notes first what it has copied.
void noteCopiedTerms(RADOTable &contracts);
void followTermsChangedMeanwhile(RADOTable &contracts);

// Notes which terms are typed in. Bind the table's own handlers first.
void watchTypedTerms(RADOTable &contracts);
