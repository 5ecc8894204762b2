#pragma once

#include "hr/plans/schedule_records.h"

class TDataSet;

// A template in a row of HCP_TEMPL, as a pattern of a grid.
THarmonogram patternInRow(const TDataSet &row);

// Templates without a colour are given nine in turn.
class PatternColours {
public:
    int next();

private:
    size_t given = 0;
};
