#pragma once

class RADOTable;

// The amount of the stored contract that is being edited has changed, and its post will make other
// instalments.
bool awaitsInstalments(const RADOTable &contract);
