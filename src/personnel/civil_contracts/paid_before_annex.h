#pragma once

class RADOTable;

// An annex to a contract by amount states the whole amount, and has copies of the instalments that were paid
// before. Once a new one is stored, this adds those that its copies lack: a list may have paid them while it
// was being entered, and a contract that was paid in full is not copied at all.
void countPaidBeforeAnnex(RADOTable &mandates);
