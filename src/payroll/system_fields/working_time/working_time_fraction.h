#pragma once

struct TSourceData;

// A contract that is in force in the wage month gives an amount for an hour.
bool hasHourlyPay(const TSourceData &source);
