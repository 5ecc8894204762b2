#pragma once

class TField;

// The password of an employee or a candidate is stored scrambled and has letters and digits only. It is shown
// as asterisks; only the text for editing gives it away.
void showAsPassword(TField &field);
