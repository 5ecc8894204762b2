/*
 * Scales sizes to the screen, turns held keys into the bits of window messages and passes progress
 * texts to whichever window shows the start.
 */
#include "foundation/lib_screen.h"

#include "foundation/main_var.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"

#include <cmath>

using namespace MainVar;

int Lib::Spp(int pixels) {
    if (mainPixelsPerInch == 96 && mainMagnifier == 1)
        return pixels;
    return int(std::ceil(mainMagnifier * pixels * mainPixelsPerInch / 96));
}

int Lib::ShiftStateToInteger(int shiftState) {
    const int sameBits = shiftState & (ssCtrl | ssLeft | ssRight | ssMiddle);
    // Alt moves from 2 to 64, the place of ssDouble, which the mask must therefore drop. Shift,
    // Alt and the left button, 1 + 2 + 8, give 8 + 2 + 64 = 74.
    return sameBits + (shiftState & ssShift ? 2 : 0) + (shiftState & ssAlt ? 64 : 0);
}

void SplashInfo(const QString &text) {
    if (SplashFormHandle > 0) {
        // The message carries no text, so the variable must be set first.
        SplashText = text;
        sendWindowMessage(SplashFormHandle, splashTextMessage);
    } else if (ProgresCaption == u"Otwieranie bazy danych") {
        mainProgres.Text = text;
        sendWindowMessage(MainFormHandle, advanceStripeRequest);
    }
}
