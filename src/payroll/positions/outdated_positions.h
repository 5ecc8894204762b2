#pragma once

#include <functional>
#include <vector>

class TDataSet;

// Somebody's positions on a list share the relief and costs of the month, what a bailiff must leave, and the
// limits of the year. Each takes what the others had left when it was computed. So when one of them changes
// or goes, those that were computed before it may be outdated.

// For the rules of a post and a delete.
void noteStored(const TDataSet &position, bool outdatesOthers);

// Runs work that stores or deletes positions, and gives those that it has left outdated. Of nested calls the
// outermost gives them all.
std::vector<int> outdatedBy(const std::function<void()> &work);

// Has them computed, and those that this leaves outdated in its turn.
void bringUpToDate(std::vector<int> outdated, const std::function<void(const std::vector<int> &)> &compute);
// Of the current list, each for itself: one that can't be computed stays as it was, and a host hears nothing.
void bringUpToDate(const std::vector<int> &outdated);

// The current position, which nobody has asked for. So only what the positions share may come out
// differently: should a formula, a contract, an absence or a tax choice have changed since, it waits for
// whoever computes it. Where nothing differs it isn't written, as others may be editing it.
void recomputeWithSamePay();
