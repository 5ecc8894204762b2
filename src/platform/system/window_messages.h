#pragma once

#include <QtGlobal>

#include <functional>

// Windows of the host and of this library, known to each other by number. A message is handled at once, on
// the caller's thread.
using WindowReceiver = std::function<qint64(int message, qint64 wParam, qint64 lParam)>;

int registerWindow(WindowReceiver receiver); // gives the new window's handle, never 0
void unregisterWindow(int handle);
// The receiver's answer; 0 when nobody has the handle.
qint64 sendWindowMessage(int handle, int message, qint64 wParam = 0, qint64 lParam = 0);
bool anyWindowExists();

// While one lives, no message reaches its window.
class WindowsDeaf {
public:
    WindowsDeaf();
    ~WindowsDeaf();
    WindowsDeaf(const WindowsDeaf &) = delete;
};
