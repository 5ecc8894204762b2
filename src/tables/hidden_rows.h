#pragma once

#include "platform/system/finally.h"

#include <QString>

#include <functional>
#include <vector>

class RADOTable;

// Those that are open are opened again, each on the same row if possible.
void reopenUnderNewFilters(const std::vector<RADOTable *> &tables);

// For what must not depend on who is at work: while it lives, these tables also hold the rows that are hidden
// from the user. One in which he is entering something stays as it is.
class [[nodiscard]] HiddenRowsShown {
public:
    explicit HiddenRowsShown(const std::vector<RADOTable *> &tables);

private:
    struct Narrowed {
        RADOTable *table;
        QString filter;
    };
    void hide();

    std::vector<Narrowed> narrowed;
    std::vector<RADOTable *> closed;
    const Finally<std::function<void()>> hideThemAgain; // the last member, as it is destroyed first
};
