#pragma once

#include "personnel/employments/employment_spans.h"

// Whether somebody with a civil contract is also employed by the firm: then every insurance is due. The
// contract notes it for the day on which its work begins. When he is hired or leaves while it runs on, its
// pay follows, unless people had noted otherwise than his employment tells.
struct OwnEmployee {
    bool isNoted = false;
    ContractSpan work, employed;

    bool in(TDateTime from, TDateTime to) const; // a wage period
};
bool isEmployedOn(const ContractSpan &employed, TDateTime day);
