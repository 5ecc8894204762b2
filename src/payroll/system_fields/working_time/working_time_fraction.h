#pragma once

struct TSourceData;

// What contracts say of the time for which the given values of components pay: TEtat, TEtatLicznik or
// TEtatMianownik. Choosing also makes the contract the one that the position is for.
double workingTimeOfGivenValues(const TSourceData &source, int field, bool choosesContract);

// A contract that is in force in the wage month gives an amount for an hour.
bool hasHourlyPay(const TSourceData &source);
