#pragma once

#include <functional>

// Sets a document's values while "UMOWY O PRACĘ" stands on the current employment's last contract, whichever
// the host has chosen.
void withLastContract(const std::function<void()> &setValues);

// On the last that was approved and has come into force by the end of the work, for papers about the whole
// employment.
void withLastApprovedContract(const std::function<void()> &setValues);
