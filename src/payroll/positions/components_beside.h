#pragma once

#include "platform/system/date_time.h"

#include <QString>

#include <optional>
#include <span>
#include <vector>

struct TSourceData;

// The benefit cards and the leave whose days a position has counted. Earlier versions didn't store them.
struct AbsencesOfPosition {
    std::optional<std::vector<int>> benefitCards, leave;

    static AbsencesOfPosition storedBy(int position);
    static QString text(std::span<const int> absences); // as a position stores either
};

// Another position that pays the employment. An absence lowers each component once, but only one position
// claims it: what the others have computed tells which it has lowered already.
struct PositionBeside {
    struct Component {
        int id = 0;
        bool isLowered = false; // an absence has taken some of it
    };

    int position = 0, definition = 0; // of its list
    TDateTime from = 0, to = 0;       // the wage period
    double benefitDays = 0;           // that it has counted
    AbsencesOfPosition absences;
    // Without those that were typed in or pay nothing: no absence has lowered them.
    std::vector<Component> components;

    const Component *find(int component) const;
};

// All but one position, or two when it corrects another. What a later correction has changed stands with the
// position that it corrects.
struct PositionsWanted {
    int employment = 0, without = 0, withoutCorrected = 0;
    TDateTime from = 0, to = 0; // of this very wage period
    // Also those that pay the months of these days, and the later ones that have counted days of absences.
    TDateTime absentFrom = 0, absentTo = 0;

    static PositionsWanted beside(const TSourceData &computed);
};
std::vector<PositionBeside> positionsBeside(const PositionsWanted &wanted);
