#pragma once

#include <functional>
#include <vector>

// The order in which values that read each other are computed: as they stand, but each behind those that it
// reads.
struct ComputingOrder {
    std::vector<int> places;    // from 0
    bool goesInCircles = false; // some read each other: once is not enough for them

    using EachRead = std::function<void(int place, const std::function<void(int read)> &)>;
    static ComputingOrder of(int count, const EachRead &eachRead);
};
