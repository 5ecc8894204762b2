#pragma once

#include <QString>

#include <vector>

// The share of full time in a contract. Either number may have decimals: 0.5/1, 7.5/8.
struct WorkFraction {
    double numerator = 0, denominator = 0;
};

// "3/4" for 1/4 and 1/2; "0/0" for nothing. One decimal is kept, further ones are rounded.
QString sumOfWorkFractions(const std::vector<WorkFraction> &fractions);
