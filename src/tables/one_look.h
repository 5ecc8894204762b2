#pragma once

#include <utility>

// While one lives, the server is asked only once what others have written: what they change in so short a
// time might as well have come after it.
class OneLook {
public:
    OneLook() { number += open++ == 0; }
    ~OneLook() { --open; }
    OneLook(const OneLook &) = delete;

    // For whoever keeps such an answer, with the look in which it was given.
    static bool mustAskAgain(int &answeredIn) {
        return open == 0 || std::exchange(answeredIn, number) != number;
    }

private:
    static inline int open = 0, number = 0;
};
