#pragma once

class TDataSet;

// What the user may see of the pay on contracts.
bool maySeePay();
bool maySeeManagersPay();
bool maySeePayOf(const TDataSet &contract); // the one on which it stands
