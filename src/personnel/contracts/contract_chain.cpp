#include "personnel/contracts/contract_chain.h"

#include "personnel/contracts/contract_kinds.h"

#include <algorithm>

const ContractRow *neighbourIn(const ContractChain &chain, int ide, int distance) {
    const auto own = std::ranges::find(chain, ide, &ContractRow::ide);
    const auto place = own - chain.begin() + distance;
    return own == chain.end() || place < 0 || place >= std::ssize(chain) ? nullptr : &chain[size_t(place)];
}

void linkPeriods(ContractChain &chain) {
    if (chain.empty())
        return;
    TDateTime cap = noEndYet;
    if (ContractRow &last = chain.back(); last.rowKind != tuZakonczenie) {
        last.period.to = last.work.to; // another one may have followed it
    } else if (chain.size() > 1) {
        cap = last.period.to != 0 ? last.period.to : noEndYet;
        last.period.from = std::max(last.period.from, chain[chain.size() - 2].period.from);
    }
    for (size_t next = 1; next < chain.size(); ++next)
        chain[next - 1].period.to = std::min(chain[next].period.from - 1, cap);
}

void linkPeriodsToEarliestStart(ContractChain &chain) {
    TDateTime earliest = noEndYet;
    for (size_t next = chain.size(); next-- > 1;) {
        earliest = std::min(earliest, chain[next].period.from);
        chain[next - 1].period.to = earliest - 1;
    }
}

ContractSpan spanOfMandates(std::span<const Mandate> mandates) {
    const auto endOf = [](const Mandate &mandate) {
        return mandate.work.from > 0 && mandate.work.to == 0 ? noEndYet : mandate.work.to;
    };
    const auto isOutlasted = [&](const Mandate &annex) {
        return std::ranges::any_of(mandates, [&](const Mandate &other) {
            return other.ide != annex.annexTo && other.annexTo != annex.annexTo &&
                   endOf(other) > endOf(annex);
        });
    };
    ContractSpan whole;
    for (const Mandate &mandate : mandates) {
        if (whole.from == 0)
            whole.from = mandate.work.from;
        if (endOf(mandate) > whole.to || (mandate.annexTo >= 1 && !isOutlasted(mandate)))
            whole.to = endOf(mandate);
    }
    return whole;
}
