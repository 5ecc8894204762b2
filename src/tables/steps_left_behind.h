#pragma once

#include <functional>
#include <vector>

namespace rado {
// Whoever called is to hear of the change, not of what went wrong in clearing up.
bool succeeds(const std::function<void()> &step);
} // namespace rado

// Steps that clear up after a change, such as releasing its lock. One that the server refuses, as it does
// while its disk is full, is left behind, to be tried again at the host's next call on a table.
class StepsLeftBehind {
public:
    void run(const std::function<void()> &step);
    void tryAgain();
    void forget(); // after a last try: the databases are about to be left

    size_t count() const { return steps.size(); }
    void forgetSince(size_t earlier); // none is tried, and so taken off, in a transaction

private:
    std::vector<std::function<void()>> steps;
};
