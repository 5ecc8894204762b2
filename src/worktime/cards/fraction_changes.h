#pragma once

#include <functional>

// Runs a change of the current employment's contracts. Work cards keep their nominal time once something is
// recorded on them, so where the change gives days another fraction of full time, their cards get it, too.
void changeWithNominalTime(const std::function<void()> &change);
