#pragma once

#include <exception>
#include <utility>

// Runs a step on every way out of a scope. Unlike that of a plain scope guard the step may fail: its error
// goes to the caller, unless another one is on its way already, which then stays the one that is reported.
template <typename Step>
class [[nodiscard]] Finally {
public:
    explicit Finally(Step step) : step(std::move(step)) {}
    Finally(const Finally &) = delete;
    Finally &operator=(const Finally &) = delete;

    ~Finally() noexcept(false) {
        const bool failing = std::uncaught_exceptions() > errorsBefore;
        try {
            step();
        } catch (...) {
            if (!failing)
                throw;
        }
    }

private:
    Step step;
    int errorsBefore = std::uncaught_exceptions();
};
