#pragma once

#include <vector>

// Days as TDateTime numbers them, both ends included. A run that ends before it starts has no days.
struct DayRun {
    int first = 0, last = -1;

    bool isEmpty() const { return last < first; }
    DayRun within(DayRun other) const;
};

// A set of days, kept as its unbroken runs in order: what overlaps or touches is one run.
class DayRuns {
public:
    void add(DayRun days);
    void remove(DayRun days);
    const std::vector<DayRun> &runs() const { return list; }

private:
    std::vector<DayRun> list;
};
