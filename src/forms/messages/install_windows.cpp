#include "forms/messages/install_windows.h"

#include "forms/messages/detail_error_form.h"
#include "forms/messages/progress_form.h"
#include "forms/messages/switchable_warning.h"
#include "foundation/main_var.h"
#include "foundation/message_windows.h"
#include "foundation/window_message_numbers.h"
#include "platform/system/window_messages.h"
#include "tables/transaction.h"

#include <QApplication>

using namespace MainVar;

namespace {

void prepare(TXForm &form) {
    form.TellsOfFailures = true;
    if (mainRC)
        setTag(form, shownAsMessage);
}

int showMessage(MessageForm::Kind kind, const QString &message, const QString &caption = {},
                quint16 buttons = 0, const AnswerTexts &texts = {}) {
    const auto form = TXForm::Create<MessageForm>(kind);
    form->Msg = message;
    form->Buttons = buttons;
    form->Texts = texts;
    if (!caption.isEmpty())
        form->setWindowTitle(caption);
    prepare(*form);
    return form->ShowModal();
}

// While a window waits for its user, an open transaction would keep all others from writing.
void showReport(MessageForm::Kind kind, const QString &message, const QString &caption = {}) {
    afterAllOrNothing([=] { showMessage(kind, message, caption); });
}

class Windows : public MessageWindows {
public:
    void showError(const QString &message) override { showReport(MessageForm::error, message); }
    void showWarning(const QString &message, const QString &title) override {
        showReport(MessageForm::warning, message, title);
    }
    void showInfo(const QString &message, const QString &title) override {
        showReport(MessageForm::info, message, title);
    }
    void showDetails(const QString &message, const QString &details, bool isWarning) override {
        const auto form = TXForm::Create<TDetailErrF>();
        prepare(*form);
        form->MyShowModal(message, details, isWarning);
    }
    int ask(const QString &message, quint16 buttons, const AnswerTexts &texts) override {
        const int answer = showMessage(MessageForm::confirm, message, {}, buttons, texts);
        return answer == answerCancel || answer == answerYes ? answer : answerNo;
    }
    int showSwitchable(int number, const QString &message, cwOps scope, cwmOps mode) override {
        const auto form = TXForm::Create<TCondWarnF>(mode);
        prepare(*form);
        return form->MyShowModal(number, message, scope);
    }
    std::unique_ptr<ProgressWindow> openProgress(bool staysOnTop) override {
        auto form = TXForm::Create<TProgress>(staysOnTop);
        form->TellsOfFailures = true;
        return form;
    }
    void setBusy(bool isBusy) override {
        isBusy ? QApplication::setOverrideCursor(Qt::WaitCursor) : QApplication::restoreOverrideCursor();
    }
    QString activeWindow() const override {
        const QWidget *const active = QApplication::activeWindow();
        return active ? active->objectName() : QString();
    }
    void endProgram() override { QApplication::quit(); }
};

qint64 answerTables(int request, qint64, qint64) {
    switch (request) {
    case showErrorRequest:
        ErrorMsg(mainError.Msg, mainError.Caption, {.CreateLog = mainError.CreateLog});
        return 0;
    case showWarningRequest:
        WarningMsg(mainWarning.Msg, mainWarning.Title);
        return 0;
    case showInfoRequest:
        InfoMsg(mainInfo.Msg, mainInfo.Title, mainInfo.ForceInfo);
        return 0;
    case askQuestionRequest:
        return Confirm(mainConfirm.Msg, mainConfirm.Buttons, mainConfirm.ForceConfirm);
    case showDetailErrorRequest:
        DetailErrorMsg(mainDetailError.__Msg, mainDetailError.__DetailMsg, mainDetailError.__Wrn);
        return 0;
    case openStripeRequest:
        BeginStripe(mainProgres.Min, mainProgres.Total, mainProgres.FormCaption, false, false,
                    prgOps(mainProgres.BreakMode), mainProgres.Text);
        return 0;
    case advanceStripeRequest:
        GoStripe(mainProgres.Text);
        return isWorkBroken();
    case closeStripeRequest:
        EndStripe();
        return 0;
    default:
        return 0;
    }
}

int ownMainWindow = 0;

} // namespace

void installWindows() {
    static Windows windows;
    setMessageWindows(&windows);
    ProgresEnable = true;
    if (MainFormHandle == 0)
        MainFormHandle = ownMainWindow = registerWindow(answerTables);
}

void becomeMainWindow(TXForm &window) {
    MainFormHandle = handleOf(window);
    for (int message = showErrorRequest; message <= closeStripeRequest; ++message)
        window.answer(message, [message](qint64 wParam, qint64 lParam) {
            return answerTables(message, wParam, lParam);
        });
}

void removeWindows() {
    closeProgressWindow();
    setMessageWindows(nullptr);
    ProgresEnable = false;
    if (ownMainWindow != 0 && MainFormHandle == ownMainWindow)
        MainFormHandle = 0;
    unregisterWindow(std::exchange(ownMainWindow, 0));
}
