#pragma once

#include <span>
#include <vector>

class TDataSet;
struct PEType;
struct TSourceData;

// The columns of NPOZLIST that say what a position has charged. Contributions, tax and limits of later
// positions build on their sums.

// A system field that a user has fixed counts instead of what the interpreter had found, and on a correction
// each field does.
void carryFieldsIntoResults(TSourceData &results, std::span<const PEType> columns, bool ofCorrection);

// What the interpreter has found for the current position becomes what the position charges. Gives the
// positions whose place it takes.
std::vector<int> completeResults(TSourceData &results);

enum class SummaryChange { none, raised, lowered }; // of its amounts; lowered when any of them is
// Of complete results.
SummaryChange writeSummary(TDataSet &position, const TSourceData &results, const std::vector<int> &corrected);
bool holdsSummary(const TDataSet &position, const TSourceData &results, const std::vector<int> &corrected);
void clearSummaries(int list); // of all its positions, whose amounts are gone
