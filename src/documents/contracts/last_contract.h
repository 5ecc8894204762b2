#pragma once

#include <functional>

// Sets a document's values while "UMOWY O PRACĘ" stands on the current employment's last contract, whichever
// the host has chosen.
void withLastContract(const std::function<void()> &setValues);
