#pragma once

#include <QString>

#include <vector>

// What a formula reads of the position that it is computed for. Numbers that are themselves computed don't
// show.
struct FormulaReads {
    std::vector<int> components, fields;
    std::vector<int> seniorityRates, cardRows; // definitions by their place; no values of the position
    bool anything() const { return !components.empty() || !fields.empty(); }

    // Every text is looked through once.
    static const FormulaReads &of(const QString &formula, bool onPayList);
};
