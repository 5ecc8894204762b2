#pragma once

#include <QString>

// What the system knows of the screen without drawing on it.

enum ShiftState : quint8 {
    ssShift = 1,
    ssAlt = 2,
    ssCtrl = 4,
    ssLeft = 8, // mouse buttons
    ssRight = 16,
    ssMiddle = 32,
    ssDouble = 64,
};

namespace Lib {

int Spp(int pixels); // scaled to the screen and the chosen zoom, rounded up
// The keys held, as a window message tells them: 2 Shift, 4 Ctrl, 8, 16 and 32 the mouse buttons, 64 Alt.
int ShiftStateToInteger(int shiftState);

} // namespace Lib

// Shows how far the start is: in the host's start-up window, else as the text of the progress of opening a
// database.
void SplashInfo(const QString &text);
