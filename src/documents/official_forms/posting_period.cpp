/*
 * Reduces a chain of contracts, which must come ordered from the earliest, to one period by
 * searching it backwards for the latest contract already begun.
 */
#include "documents/official_forms/posting_period.h"

#include "personnel/contracts/contract_kinds.h"

namespace {

TDateTime endOf(const PostingContract &contract) {
    // A contract of the kind ruNieokreslony has an end only if its row is a termination; otherwise
    // 0 leaves it open.
    if (contract.kind != ruNieokreslony)
        return contract.workEnds;
    return contract.type == tuZakonczenie ? contract.to : 0;
}

} // namespace

PostingPeriod postingPeriod(const std::vector<PostingContract> &contracts, TDateTime today) {
    if (contracts.empty())
        return {};
    const auto hasBegun = [&](const PostingContract &contract) {
        return contract.from <= today || (contract.to != 0 && contract.to <= today);
    };
    const auto last = std::find_if(contracts.rbegin(), contracts.rend(), hasBegun);
    // If no contract has begun yet, the first one supplies both ends.
    return {contracts.front().workBegins, endOf(last == contracts.rend() ? contracts.front() : *last)};
}
