#include "foundation/messages.h"

#include "foundation/main_var.h"

using namespace Qt::StringLiterals;

namespace {

MessageStore *messageStore = nullptr;

void record(MessageKind kind, const QString &caption, const QString &message,
            std::optional<int> buttons = {}) {
    if (messageStore)
        messageStore->record(kind, caption, message, buttons);
}

QString markedAsWarning(const QString &message) { return message + u" (Ostrzeżenie)"_s; }

} // namespace

void setMessageStore(MessageStore *store) { messageStore = store; }

// The globals are set first: they must tell the host something even when the row can't be written.

void ErrorMsg(const QString &message, const QString &caption) {
    const QString translated = TranslateKomunikat(message, MessageKind::Error);
    MainVar::mainLastError = translated;
    record(MessageKind::Error, caption, translated);
}

void WarningMsg(const QString &message, const QString &title) {
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    MainVar::mainLastError = markedAsWarning(translated);
    record(MessageKind::Warning, TranslateKomunikat(title, MessageKind::Warning), translated);
}

void InfoMsg(const QString &message, const QString &title) {
    const QString translated = TranslateKomunikat(message, MessageKind::Info);
    MainVar::mainLastInfo = translated;
    record(MessageKind::Info, TranslateKomunikat(title, MessageKind::Info), translated);
}

void DetailErrorMsg(const QString &, const QString &, bool) {}

int Confirm(const QString &message, quint16 buttons) {
    record(MessageKind::Confirm, u"Potwierdzenie"_s, TranslateKomunikat(message, MessageKind::Confirm),
           buttons);
    return buttons & defaultNo ? answerNo : buttons & defaultCancel ? answerCancel : answerYes;
}

int CondWarnMsg(int number, const QString &message, cwOps scope, int defaultAnswer, cwmOps mode) {
    const int answer =
        messageStore ? messageStore->warningAnswer(number, scope, defaultAnswer) : defaultAnswer;
    if (messageStore && !messageStore->isWarningShown(number, scope))
        return answer;
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    if (mode == cwmWarning) {
        MainVar::mainLastError = markedAsWarning(translated);
        record(MessageKind::Warning, {}, translated);
    } else {
        record(MessageKind::Confirm, u"Potwierdzenie"_s, translated);
    }
    return answer;
}

void CondWarnReset(int number, cwOps scope) {
    if (messageStore)
        messageStore->showWarningAgain(number, scope);
}
