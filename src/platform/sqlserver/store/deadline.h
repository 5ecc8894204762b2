#pragma once

#include "platform/sqlserver/errors.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace sqlserver {

// When a command's time is over.
class Deadline {
public:
    using Clock = std::chrono::steady_clock;

    Deadline() = default; // never
    explicit Deadline(int seconds)
        : end(seconds > 0 ? Clock::now() + std::chrono::seconds(seconds) : Clock::time_point::max()) {}

    bool isNever() const { return end == Clock::time_point::max(); }
    bool isOver() const { return !isNever() && Clock::now() >= end; }
    void check() const {
        if (isOver())
            fail(Error::Timeout);
    }

private:
    Clock::time_point end = Clock::time_point::max();
};

// One wait for something that another session holds.
class Wait {
public:
    explicit Wait(const Deadline &deadline) : deadline(deadline) {}

    // Sleeps before the next try, or throws. The pauses stay short: who sleeps long loses his turn.
    void pause() {
        using namespace std::chrono_literals;
        deadline.check();
        const auto now = Deadline::Clock::now();
        if (pauses++ == 0)
            start = now;
        // A thread that waits for one of its own sessions would never wake up.
        if (deadline.isNever() && now - start > 10min)
            fail(Error::LockTimeout);
        std::this_thread::sleep_for(now - start < 200ms ? 200us : 2ms);
    }
    int count() const { return pauses; }

private:
    Deadline deadline;
    Deadline::Clock::time_point start;
    int pauses = 0;
};

} // namespace sqlserver
