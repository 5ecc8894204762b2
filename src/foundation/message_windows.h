#pragma once

#include "foundation/messages.h"
#include "foundation/progress.h"

// The windows of a desktop program that show what the system has to say. A library has none: there, reports
// are data for the host and questions answer themselves.
class MessageWindows {
public:
    virtual ~MessageWindows() = default;

    virtual void showError(const QString &message) = 0;
    virtual void showWarning(const QString &message, const QString &title) = 0;
    virtual void showInfo(const QString &message, const QString &title) = 0;
    virtual void showDetails(const QString &message, const QString &details, bool isWarning) = 0;
    virtual int ask(const QString &message, quint16 buttons,
                    const AnswerTexts &texts) = 0; // answers as those of Confirm
    // Of CondWarnMsg: the user may switch it off.
    virtual int showSwitchable(int number, const QString &message, cwOps scope, cwmOps mode) = 0;

    virtual std::unique_ptr<ProgressWindow> openProgress(bool staysOnTop) = 0;
    virtual void setBusy(bool isBusy) = 0; // the look of the mouse
    virtual QString activeWindow() const = 0;
    virtual void endProgram() = 0;
};

void setMessageWindows(MessageWindows *windows);
MessageWindows *messageWindows(); // none in a library
