#pragma once

// The relief that a position of a pay list takes from its employment's ("Odlicz"), or its employee's
// ("PODLICZ"), and gives back. The row is found by the position, and changed in whatever transaction is open:
// no table moves while a pay list is computed.

double GetOdlicz(int IPozListy, double Podatek);
double GetPOdlicz(int IPozListy, double Podatek);
void ClearOdlicz(int IPozListy);
void ClearPOdlicz(int IPozListy);
