/*
 * Counts nested stripes so that the outermost alone opens, steps and closes the progress window.
 * BeginStripe and EndStripe must come in pairs, since InProgress tells which call is the
 * outermost; that one also saves mainUserCommLog and restores it at the end.
 */
#include "foundation/progress.h"

#include "foundation/main_var.h"
#include "foundation/message_windows.h"

using MainVar::mainUserCommLog;

namespace {

std::unique_ptr<ProgressWindow> window; // after the work too, while people read the reports in it
bool PrevUserCommLog = false;

} // namespace

void BeginStripe(int minimum, int total, const QString &FormCaption, bool stayOnTop, bool suppressLog,
                 prgOps sBreak, const QString &text) {
    if (!ProgresEnable || !messageWindows() || ++InProgress != 1)
        return;
    PrevUserCommLog = mainUserCommLog;
    mainUserCommLog = mainUserCommLog && !suppressLog;
    MainVar::ProgresCaption = FormCaption;
    messageWindows()->setBusy(true);
    // Too few steps for a window, yet the busy state and the log setting are in force by now, and
    // EndStripe undoes them.
    if (total < minimum)
        return;
    window.reset();
    window = messageWindows()->openProgress(stayOnTop);
    window->Stripe(total, FormCaption, text, sBreak);
}

void GoStripe(const QString &text) {
    // Steps of inner stripes find InProgress at 2 or more and are ignored.
    if (ProgresEnable && InProgress == 1 && window)
        window->GoStripe(text);
}

void EndStripe() {
    if (!ProgresEnable || InProgress == 0 || --InProgress > 0)
        return;
    if (window && !window->staysForReading())
        window.reset();
    if (messageWindows())
        messageWindows()->setBusy(false);
    mainUserCommLog = PrevUserCommLog;
}

bool isWorkBroken() { return window && window->isBroken(); }
ProgressWindow *progressWindow() { return window.get(); }
void closeProgressWindow() { window.reset(); }
