#pragma once

#include <functional>

#include <sys/types.h>

// Work in a process of its own, as another program does it. Start it before the test opens databases: a copy
// of an open SQLite file would believe in its parent's locks.
class Process {
public:
    // The work tells of each step that it has finished. What it throws is printed.
    explicit Process(const std::function<void(const std::function<void()> &finishedStep)> &work);
    ~Process(); // kills it
    Process(const Process &) = delete;

    bool awaitStep() const; // false: it has ended without one
    int stepsUntilTheEnd() const;
    void kill();
    bool succeeds(); // waits for its end

    // The work pauses until the test lets it go on: several processes begin at once.
    static void pause();
    void awaitPause();
    void goOn();

private:
    pid_t id = 0;
    bool isPaused = false;
    int news = -1;
};
