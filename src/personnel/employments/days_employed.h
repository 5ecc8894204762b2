#pragma once

#include "personnel/employments/employment_spans.h"

#include <memory>
#include <vector>

// The days for which the firm employs somebody, by each of his employments: whoever has come back wasn't
// employed in between, which the dates in his own row don't tell. They are read at the first question, and
// once for a position of a pay list.
class DaysEmployed {
public:
    explicit DaysEmployed(int employee) : employee(employee) {}
    bool anyIn(TDateTime from, TDateTime to);
    bool include(TDateTime day) { return day != 0 && anyIn(day, day); }

private:
    int employee;
    std::shared_ptr<const std::vector<ContractSpan>> spans;
};
