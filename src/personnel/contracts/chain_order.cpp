#include "personnel/contracts/chain_order.h"

#include "personnel/contracts/contract_kinds.h"

#include <algorithm>

void orderByTerms(ContractChain &chain) {
    const auto isChange = [](const ContractRow &row) {
        return row.rowKind != tuUmowa && row.rowKind != tuZakonczenie;
    };
    for (auto row = chain.begin(); row != chain.end();) {
        const auto next = std::find_if_not(row + 1, chain.end(), isChange);
        std::ranges::stable_sort(row + 1, next, {},
                                 [](const ContractRow &change) { return change.period.from; });
        row = next;
    }
}

bool isEnteredLast(const ContractChain &chain, int ide) {
    const auto entered = [](const ContractRow &row) { return std::pair(row.concluded, row.ide); };
    const auto own = std::ranges::find(chain, ide, &ContractRow::ide);
    return own == chain.end() ||
           std::ranges::none_of(chain, [&](const ContractRow &row) { return entered(row) > entered(*own); });
}
