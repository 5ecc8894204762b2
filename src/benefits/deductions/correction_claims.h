#pragma once

#include "platform/system/money.h"

#include <algorithm>
#include <vector>

// How a row of a register names the position that has claimed it, and what it has taken.
template <typename Row>
struct ClaimColumns {
    int Row::*position, Row::*list;
    std::vector<Money Row::*> amounts;
    bool (*isFixed)(
        const Row &row); // its amount isn't the position's to decide: it is claimed whole or not at all
};

// A correction is computed as if it were the position that it corrects, with whole amounts. In the registers
// it gets rows of its own with the differences: these go when it is deleted, and what was there before
// remains.
class CorrectionClaims {
public:
    static CorrectionClaims ofComputedPosition();

    // The rows of the corrected positions and those that the correction had itself become one claim.
    template <typename Row>
    void join(std::vector<Row> &rows, const ClaimColumns<Row> &columns) const {
        if (own == 0)
            return;
        std::vector<Row> joined;
        size_t claim = rows.size();
        for (Row &row : rows) {
            const bool isClaimed = row.*columns.position == own || isCorrected(row.*columns.position);
            if (isClaimed)
                row.*columns.position = original;
            if (isClaimed && !columns.isFixed(row) && claim < joined.size()) {
                for (const auto amount : columns.amounts)
                    joined[claim].*amount += row.*amount;
                continue;
            }
            if (isClaimed && !columns.isFixed(row))
                claim = joined.size();
            joined.push_back(row);
        }
        rows = std::move(joined);
    }

    // What the corrected positions have taken, of the rows that were read.
    template <typename Row>
    Row takenBefore(const std::vector<Row> &asRead, const ClaimColumns<Row> &columns) const {
        Row taken;
        for (const Row &before : asRead)
            if (!columns.isFixed(before) && isCorrected(before.*columns.position))
                for (const auto amount : columns.amounts)
                    taken.*amount += before.*amount;
        return taken;
    }

    // The rows to be stored: those that were read, and the correction's own.
    template <typename Row>
    std::vector<Row> part(const std::vector<Row> &rows, const std::vector<Row> &asRead,
                          const ClaimColumns<Row> &columns) const {
        if (own == 0)
            return rows;
        const auto isClaim = [&](const Row &row) {
            return row.*columns.position == original && !columns.isFixed(row);
        };
        std::vector<Row> parted;
        for (const Row &before : asRead) {
            const bool isFixed = columns.isFixed(before);
            if (!isFixed && before.*columns.position == own)
                continue;
            const auto now = std::ranges::find(rows, before.X_I, &Row::X_I);
            if (!isFixed && (isCorrected(before.*columns.position) || (now != rows.end() && isClaim(*now))))
                parted.push_back(before);
            else if (now != rows.end())
                parted.push_back(claimedBy(*now, before.*columns.position, before.*columns.list, columns));
        }
        Row difference;
        for (const Row &row : rows)
            if (isClaim(row))
                difference = withoutAmounts(row, columns);
            else if (row.X_I == 0)
                parted.push_back(claimedBy(row, 0, 0, columns));
        const Row before = takenBefore(asRead, columns);
        for (const auto amount : columns.amounts) {
            for (const Row &row : rows)
                difference.*amount += isClaim(row) ? row.*amount : Money();
            difference.*amount -= before.*amount;
        }
        difference.*columns.position = own;
        difference.*columns.list = ownList;
        if (std::ranges::any_of(columns.amounts,
                                [&](const auto amount) { return difference.*amount != Money(); }))
            parted.push_back(difference);
        return parted;
    }

private:
    bool isCorrected(int position) const { return std::ranges::count(corrected, position) > 0; }

    template <typename Row>
    Row claimedBy(Row row, int before, int listBefore, const ClaimColumns<Row> &columns) const {
        if (row.*columns.position == original) {
            row.*columns.position = isCorrected(before) ? before : own;
            row.*columns.list = isCorrected(before) ? listBefore : ownList;
        }
        return row;
    }
    template <typename Row>
    static Row withoutAmounts(Row row, const ClaimColumns<Row> &columns) {
        row.X_I = 0;
        for (const auto amount : columns.amounts)
            row.*amount = {};
        return row;
    }

    int own = 0, ownList = 0, original = 0; // own is 0 unless it corrects one
    std::vector<int> corrected;
};
