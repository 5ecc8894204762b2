#pragma once

#include "foundation/messages.h"
#include "main/main_components.h"

// What the message routines keep in the databases, and the rows that tell when a user came and went.
class HostMessages : public virtual MainComponents, private MessageStore {
public:
    HostMessages();
    ~HostMessages() override { setMessageStore(nullptr); }

    // A row of the host's own among the library's messages; none while DllMessageT is closed.
    void WriteDllMessage(const QString &Text) { record(MessageKind{0}, {}, Text, {}); }

    void OpenUserLog();
    void CloseUserLog(); // once for each OpenUserLog

private:
    void record(MessageKind kind, const QString &caption, const QString &message,
                std::optional<int> buttons) override;
    bool isWarningShown(int number, cwOps scope) override;
    int warningAnswer(int number, cwOps scope, int defaultAnswer) override;
    void showWarningAgain(int number, cwOps scope) override;
    void hideWarning(int number, cwOps scope, int answer) override;

    bool loggedOff = false;
};
