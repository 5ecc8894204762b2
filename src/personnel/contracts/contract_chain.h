#pragma once

#include "personnel/employments/employment_spans.h"

#include <vector>

// A row of an employment's chain of contracts, as far as the rules between the rows need it. A date of 0 is
// empty.
struct ContractRow {
    int ide = 0;
    int rowKind = 0, contractKind = 0; // tuOps, ruOps
    int status = 0, position = 0;
    int contract = 0; // to which a change, notice or termination belongs; 0 in rows of other programs
    TDateTime concluded = 0;
    TDateTime opened = 0; // the day of the contract, change or notice
    ContractSpan work;    // of the contract
    ContractSpan period;  // in which the terms of this row apply
    friend bool operator==(const ContractRow &, const ContractRow &) = default;
};

// By the day of conclusion, then as they were entered: changes keep the day of their contract.
using ContractChain = std::vector<ContractRow>;

// The row so many places from the one with that identifier; none beyond the ends, and without such a row.
const ContractRow *neighbourIn(const ContractChain &chain, int ide, int distance);

// The terms of each row end on the day before those of the next begin. A termination at the end begins no
// earlier than the row before it, and no row outlasts it.
void linkPeriods(ContractChain &chain);

// After the last row was deleted: each row ends before any of the later ones begins.
void linkPeriodsToEarliestStart(ContractChain &chain);

// --- Spans of whole employments

inline constexpr TDateTime noEndYet = 1'000'000; // in the place of an empty end, so that it is the latest

struct Mandate {
    int ide = 0;
    int annexTo = 0; // the contract that it amends
    ContractSpan work;
};

// Of mandates in the order of their starts. An annex may also shorten its contract, and then the whole,
// unless another contract lasts longer.
ContractSpan spanOfMandates(std::span<const Mandate> mandates);
