#include "platform/system/window_messages.h"

#include <map>

namespace {

std::map<int, WindowReceiver> &windows() {
    static std::map<int, WindowReceiver> receivers;
    return receivers;
}

int deafness = 0;

} // namespace

int registerWindow(WindowReceiver receiver) {
    // Handles are not used again: a message to a closed window must not reach another one. All have seven
    // digits, as they end names of shared memory behind another number: 1 and 12 must not read as 11 and 2.
    static int lastHandle = 1'000'000;
    windows()[++lastHandle] = std::move(receiver);
    return lastHandle;
}

void unregisterWindow(int handle) { windows().erase(handle); }

qint64 sendWindowMessage(int handle, int message, qint64 wParam, qint64 lParam) {
    const auto window = windows().find(handle);
    if (window == windows().end() || deafness > 0)
        return 0;
    const WindowReceiver receiver = window->second; // the window may close itself while it answers
    return receiver(message, wParam, lParam);
}

bool anyWindowExists() { return !windows().empty(); }

WindowsDeaf::WindowsDeaf() { ++deafness; }
WindowsDeaf::~WindowsDeaf() { --deafness; }
