#pragma once

#include "personnel/employments/days_employed.h"

// Whether somebody with a civil contract is also employed by the firm: then every insurance is due. The
// contract notes it for the day on which its work begins. When he is hired or leaves while it runs on, its
// pay follows, unless people had noted otherwise than his employments tell.
struct OwnEmployee {
    bool isNoted = false;
    ContractSpan work;

    bool in(TDateTime from, TDateTime to, DaysEmployed &employed) const; // a wage period
};
