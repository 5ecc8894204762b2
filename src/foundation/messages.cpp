#include "foundation/messages.h"

#include "foundation/main_var.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

MessageStore *messageStore = nullptr;

void record(MessageKind kind, const QString &caption, const QString &message,
            std::optional<int> buttons = {}) {
    if (messageStore)
        messageStore->record(kind, caption, message, buttons);
}

const QString questionCaption = u"Potwierdzenie"_s;
constexpr QStringView errorMarker = u" ---BŁĄD--- ", warningMarker = u" ---OSTRZEŻENIE--- ";

// A service that has these routines built in has no host to fetch its reports: it collects them as lines.
void logForService(QStringView marker, const QString &caption, const QString &message) {
    using namespace MainVar;
    if (mainDLL || mainService.isEmpty() || !ServerErrors)
        return;
    if (!ServerErrors->isEmpty())
        ServerErrors->append(QString());
    *ServerErrors << dateTimeToStr(now()) + u' ' + marker.toString() << u"*** "_s + caption << message;
}

QString markedAsWarning(const QString &message) { return message + u" (Ostrzeżenie)"_s; }

} // namespace

void setMessageStore(MessageStore *store) { messageStore = store; }

// The globals are set first: they must tell the host something even when the row can't be written.

void ErrorMsg(const QString &message, const QString &caption) {
    const QString translated = TranslateKomunikat(message, MessageKind::Error);
    MainVar::mainLastError = translated;
    logForService(errorMarker, caption, translated);
    record(MessageKind::Error, caption, translated);
}

void WarningMsg(const QString &message, const QString &title) {
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    MainVar::mainLastError = markedAsWarning(translated);
    logForService(warningMarker, title, translated);
    record(MessageKind::Warning, TranslateKomunikat(title, MessageKind::Warning), translated);
}

void InfoMsg(const QString &message, const QString &title) {
    const QString translated = TranslateKomunikat(message, MessageKind::Info);
    MainVar::mainLastInfo = translated;
    logForService(u" ---INFO--- ", title, translated);
    record(MessageKind::Info, TranslateKomunikat(title, MessageKind::Info), translated);
}

void DetailErrorMsg(const QString &message, const QString &details, bool warning) {
    logForService(warning ? warningMarker : errorMarker, TranslateKomunikat(message, MessageKind::Details),
                  TranslateKomunikat(details, MessageKind::Details));
}

int Confirm(const QString &message, quint16 buttons) {
    const int answer = defaultAnswer(buttons);
    const QString translated = TranslateKomunikat(message, MessageKind::Confirm);
    logForService(answer == answerNo       ? QStringView(u" ---NEGACJA (NIE)--- ")
                  : answer == answerCancel ? QStringView(u" ---ANULUJ--- ")
                                           : QStringView(u" ---POTWIERDZENIE (TAK)--- "),
                  questionCaption, translated);
    record(MessageKind::Confirm, questionCaption, translated, buttons);
    return answer;
}

int CondWarnMsg(int number, const QString &message, cwOps scope, int defaultAnswer, cwmOps mode) {
    const int answer =
        messageStore ? messageStore->warningAnswer(number, scope, defaultAnswer) : defaultAnswer;
    if (messageStore && !messageStore->isWarningShown(number, scope))
        return answer;
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    if (mode == cwmWarning) {
        MainVar::mainLastError = markedAsWarning(translated);
        logForService(warningMarker, {}, translated);
        record(MessageKind::Warning, {}, translated);
    } else {
        logForService(u"  ---POTWIERDZENIE (TAK)---  ", questionCaption, translated);
        record(MessageKind::Confirm, questionCaption, translated);
    }
    return answer;
}

void CondWarnReset(int number, cwOps scope) {
    if (messageStore)
        messageStore->showWarningAgain(number, scope);
}
