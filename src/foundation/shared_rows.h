#pragma once

#include <QStringTokenizer>

#include <span>
#include <vector>

// Neighbours of a table that are alike share a row, as {.name = u"OD, DO", .type = Type::date}. Here each has
// its own.
template <typename Row>
std::vector<Row> withoutSharedRows(std::span<const Row> rows) {
    std::vector<Row> all;
    for (const Row &row : rows)
        for (const QStringView name : row.name.tokenize(u", ")) {
            all.push_back(row);
            all.back().name = name;
        }
    return all;
}
