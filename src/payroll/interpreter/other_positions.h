#pragma once

#include "payroll/sums/charged_sums.h"

#include <vector>

struct TSourceData;

struct SumOptions {
    QString KTU;                     // the position's title of insurance
    bool garnishedByPayment = false; // garnishments look at the month of payment too
    bool postedWorkers = false;      // the firm has some
};

// What a position must know of the employee's others, and into which member of the source each sum goes.
std::vector<WantedSum> sumsOfOtherPositions(TSourceData &Source, const SumOptions &options);
