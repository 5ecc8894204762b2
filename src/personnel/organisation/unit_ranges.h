#pragma once

#include <QString>

// Lists and reports choose people by ranges of the order numbers (X_J) of the units in which they work.

struct OrderRange {
    static constexpr int unbounded = 1999999999;
    int from = 0, to = unbounded;

    bool restricts() const { return from != 0 || to != unbounded; }
    bool contains(int number) const { return number >= from && number <= to; }
    bool admits(int number) const { return !restricts() || contains(number); }
};

// Order numbers; 0 where somebody has no unit of the level.
struct Placement {
    int branch = 0, department = 0, team = 0, unit = 0;
};

struct UnitRanges {
    OrderRange branches, departments, teams, units, employers;
    int group = 0; // X_I; 0 admits all

    bool admits(const Placement &place) const {
        return branches.admits(place.branch) && departments.admits(place.department) &&
               teams.admits(place.team) && units.admits(place.unit);
    }
    bool admitsGroup(int ide) const { return group <= 0 || ide == group; }
};
