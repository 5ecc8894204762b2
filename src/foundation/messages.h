#pragma once

#include "foundation/translate.h"

#include <QString>

#include <optional>

// How every part of the system speaks to the user. An error or a warning becomes MainVar::mainLastError, an
// information MainVar::mainLastInfo. A program with windows (message_windows.h) shows them too; elsewhere a
// question is answered at once by its default button. Messages are translated on the way.

// What a program with windows does about an error beside showing it.
struct ErrorHandling {
    bool CreateLog = true;   // it enters the user log
    bool isCollected = true; // while work is under way that collects its reports
    bool endsProgram = false;
};
void ErrorMsg(const QString &message, const QString &caption = QStringLiteral("Błąd"),
              const ErrorHandling &handling = {});
void WarningMsg(const QString &message, const QString &title = {});
void InfoMsg(const QString &message, const QString &title = {},
             bool ForceInfo = false); // shown also while reports are collected
// Recorded nowhere: the host only sees that the operation failed.
void DetailErrorMsg(const QString &message, const QString &details, bool warning = false);

// Buttons and answers are numbered as hosts know them.
inline constexpr quint16 buttonsYesNoCancel = 3, buttonsYesNo = 4, defaultNo = 0x100, defaultCancel = 0x200;
inline constexpr int answerCancel = 2, answerYes = 6, answerNo = 7;
constexpr int defaultAnswer(quint16 buttons) {
    return buttons & defaultNo ? answerNo : buttons & defaultCancel ? answerCancel : answerYes;
}
struct AnswerTexts {
    QString Yes, No, Cancel; // empty for the usual ones
};
int Confirm(const QString &message, quint16 buttons = buttonsYesNo,
            bool ForceConfirm = false, // asked also while reports are collected
            const AnswerTexts &texts = {});
// Goes on only after a "yes", else aborts silently. Where nobody was asked, the question is the last error:
// it tells the host why.
void confirmOrAbort(const QString &question, quint16 buttons = buttonsYesNo);

// Warnings and questions that users may switch off, told apart by number. Gives the answer stored when that
// happened, else the default.
enum cwOps { cwMainIni, cwUserIni }; // switched off for all users, or for the current one
enum cwmOps { cwmWarning, cwmConfirm };
int CondWarnMsg(int number, const QString &message, cwOps scope = cwUserIni, int defaultAnswer = answerYes,
                cwmOps mode = cwmWarning);
void CondWarnReset(int number, cwOps scope = cwUserIni); // shows it again

// What messages keep in the databases. The main data module sets it once it can; without it nothing is
// recorded and every warning counts as shown.
class MessageStore {
public:
    virtual ~MessageStore() = default;

    // Adds a row for the host, while the host keeps the message table open.
    virtual void record(MessageKind kind, const QString &caption, const QString &message,
                        std::optional<int> buttons) = 0;
    virtual bool isWarningShown(int number, cwOps scope) = 0;
    virtual int warningAnswer(int number, cwOps scope, int defaultAnswer) = 0;
    virtual void showWarningAgain(int number, cwOps scope) = 0;
    virtual void hideWarning(int number, cwOps scope, int answer) = 0; // and answer it so from now on
};
void setMessageStore(MessageStore *store);
void hideWarning(int number, cwOps scope, int answer);
