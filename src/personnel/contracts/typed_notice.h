#pragma once

class RADOTable;

// Called where the end of a notice changes: one that is typed in stays when the day or the mode is set
// afterwards, until another length is typed in.
void noteTypedEnd(const RADOTable &contracts);
