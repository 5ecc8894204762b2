/*
 * Tells which rows of an employment a certificate is about: the whole chain, or for a partial one
 * the chosen contract with the rows up to the next tuUmowa.
 */
#include "documents/work_certificate/certified_work.h"

#include <algorithm>

size_t CertifiedWork::firstOfContract() const {
    size_t first = chosen;
    // Other kinds of row are taken as the beginning themselves. Without a tuUmowa before it, the
    // search stops at row 0.
    if (contract().rowKind == tuZakonczenie)
        while (first > 0 && employment.contracts[first].rowKind != tuUmowa)
            --first;
    return first;
}

std::span<const CertifiedContract> CertifiedWork::certifiedContracts() const {
    const std::span all = employment.contracts;
    if (!isPartial)
        return all;
    const auto first = all.begin() + std::ptrdiff_t(firstOfContract());
    // Starts behind the first row, which may be a tuUmowa itself and would leave the range empty.
    return {first, std::ranges::find(first + 1, all.end(), int(tuUmowa), &CertifiedContract::rowKind)};
}
