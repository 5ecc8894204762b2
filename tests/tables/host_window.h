#pragma once

#include "foundation/main_var.h"
#include "platform/system/window_messages.h"

#include <deque>

// The main window of a program that shows what tables say: while it lives, the library mode is off.
struct HostWindow {
    HostWindow() {
        MainVar::mainDLL = false;
        MainVar::MainFormHandle =
            registerWindow([this](int message, qint64, qint64) { return handle(message); });
    }
    ~HostWindow() {
        unregisterWindow(std::exchange(MainVar::MainFormHandle, 0));
        MainVar::mainDLL = true;
    }

    int handle(int message) {
        constexpr int question = 1113, stripeGoesOn = 1116, keepHistory = 1143;
        messages.push_back(message);
        if (message == question)
            questions += MainVar::mainConfirm.Msg;
        if (answers.empty() || (message != question && message != stripeGoesOn && message != keepHistory))
            return 0;
        const int answer = answers.front();
        answers.pop_front();
        return answer;
    }

    std::deque<int> answers; // to the next questions and steps of a stripe
    std::vector<int> messages;
    QStringList questions;
};
