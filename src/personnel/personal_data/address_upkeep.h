#pragma once

class RADOTable;

// Gives the addresses of an older database the one for the tax forms.
void upgradeAddresses(RADOTable &AdresT);
