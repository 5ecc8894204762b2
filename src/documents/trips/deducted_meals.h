#pragma once

#include <QString>

#include <vector>

class TDataSet;

// Breakfasts, dinners, suppers and, abroad, others that were provided and lower a trip's per diems.
struct DeductedMeals {
    std::vector<int> counts;

    bool any() const;
    QString text() const; // "(potr.śn.x 1 ob.x 0 kol.x 0)"

    static DeductedMeals atHome(const TDataSet &trip), abroad(const TDataSet &trip);
};
