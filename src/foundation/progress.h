#pragma once

#include "foundation/translate.h"

#include <QString>

#include <memory>

// The progress of long work. Stripes may lie within each other; only the outermost one is shown, and only by
// a program with windows (message_windows.h). In a library these routines do nothing.

enum prgOps { prgBreakEnable, prgBreakDisable }; // whether the user may break the work off

// Shown from so many steps on. With suppressLog reports are shown as they come, not collected.
void BeginStripe(int minimum, int total, const QString &FormCaption, bool stayOnTop = false,
                 bool suppressLog = false, prgOps sBreak = prgBreakEnable, const QString &text = {});
void GoStripe(const QString &text = {}); // a step is done; without a text the last one stays
void EndStripe();
bool isWorkBroken(); // the user has broken it off

inline bool ProgresEnable = false;
inline int InProgress = 0; // stripes that are open

class ProgressWindow {
public:
    virtual ~ProgressWindow() = default;

    virtual void Stripe(int total, const QString &FormCaption, const QString &text, prgOps sBreak) = 0;
    virtual void GoStripe(const QString &text) = 0;
    virtual bool isBroken() const = 0;

    // Reports may be collected in it while it works, for people to read at the end.
    virtual bool collectsReports() const = 0;
    virtual void collect(MessageKind kind, const QString &marker, const QString &message) = 0;
    virtual bool staysForReading() = 0; // the work has ended
};
// The one that is open; none while no work is shown.
ProgressWindow *progressWindow();
void closeProgressWindow(); // also one that people still read
