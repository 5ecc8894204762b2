#pragma once

#include <array>

// Years of seniority, and the rate that they give.
struct SeniorityBand {
    int OD = 0, DO = 0; // first and last year; DO 0: open
    double PROCENT = 0;
    int CO_ILE = 0; // 0: the rate of the whole band; else it is added at the start of every so many years
};
using SeniorityBands = std::array<SeniorityBand, 6>;

// By the first band that holds the years; 0 for none. A band with steps builds on what the earlier ones have
// reached. Unless continuous, it gives a rate only in the first year of each step, as a jubilee award does.
double rateOfSeniority(const SeniorityBands &bands, int years, bool continuous);
