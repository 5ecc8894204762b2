#pragma once

#include "personnel/organisation/unit_levels.h"

#include <functional>

// The posts that branches, departments and teams plan to fill (HR_STANOW). A post may belong to one of each.
// Every level shows its posts in a component of its own, and its units keep totals of them in the same
// columns.

// Sums the posts of the unit and their funds into its row. One that is being edited stays in edit.
void countPosts(UnitLevel level, int unit);

void startWithoutPosts(TDataSet &unit); // a new row that was copied from another unit has that one's totals

struct PostRules {
    UnitLevel level;
    RADOTable &posts, &units;
    std::function<bool()> isProtected; // the current post may not be changed
    std::function<void()> beforePost;
};
void bindPosts(const PostRules &rules);
