/*
 * Runs work in a forked child and lets the test follow it. The child writes one byte into a pipe
 * for each finished step, and the parent reads them in awaitStep(); the child's end shows as the
 * end of the pipe. Stopping and going on works by signals, and waitpid() collects the child in
 * kill() or succeeds(), which then forget its id.
 */
#include "support/process.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <csignal>
#include <iostream>
#include <sys/wait.h>
#include <unistd.h>

Process::Process(const std::function<void(const std::function<void()> &finishedStep)> &work) {
    int ends[2];
    EXPECT_EQ(::pipe(ends), 0);
    id = ::fork();
    // The child leaves by _exit() on each path here, so it never returns into the copied test or
    // runs its exit handlers.
    if (id == 0) {
        const auto tell = [&] {
            if (::write(ends[1], ".", 1) != 1)
                ::_exit(1);
        };
        try {
            work(tell);
            ::_exit(0);
        } catch (const std::exception &error) {
            std::cerr << error.what() << '\n';
            ::_exit(1);
        }
    }
    ::close(ends[1]);
    // The parent has closed its writing end first; otherwise read() would never see the end of the
    // pipe.
    news = ends[0];
}

Process::~Process() {
    kill();
    ::close(news);
}

bool Process::awaitStep() const {
    char sign;
    ssize_t count;
    do
        count = ::read(news, &sign, 1);
    while (count < 0 && errno == EINTR); // the end of a process that an earlier test has begun
    return count == 1;
}

int Process::stepsUntilTheEnd() const {
    int steps = 0;
    while (awaitStep())
        ++steps;
    return steps;
}

void Process::kill() {
    // A zero id must not reach the system call, which would signal the whole process group of the
    // tests.
    if (id > 0 && ::kill(id, SIGKILL) == 0)
        ::waitpid(std::exchange(id, 0), nullptr, 0);
}

bool Process::succeeds() {
    int status = -1;
    return ::waitpid(std::exchange(id, 0), &status, 0) > 0 && status == 0;
}

void Process::pause() { ::raise(SIGSTOP); }

void Process::awaitPause() {
    // A stop is reported once, so a second wait for the same pause would block; the flag prevents
    // it.
    if (!std::exchange(isPaused, true))
        ::waitpid(id, nullptr, WUNTRACED);
}

void Process::goOn() {
    awaitPause(); // it would pause later, and for good
    isPaused = false;
    ::kill(id, SIGCONT);
}
