#pragma once

#include <vector>

struct TSourceData;

// Another position that pays the employment for the same period. An absence lowers each component of a period
// once, but only one position claims it: what the others have computed tells which it has lowered already.
struct PositionBeside {
    struct Component {
        int id = 0;
        bool isLowered = false; // an absence has taken some of it
    };

    int position = 0;
    bool isCorrection = false; // of the second level
    double benefitDays = 0;    // that it has counted
    // Without those that were typed in or pay nothing: no absence has lowered them.
    std::vector<Component> components;

    const Component *find(int component) const;
};

std::vector<PositionBeside> positionsBeside(const TSourceData &computed);
