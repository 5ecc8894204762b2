/*
 * Takes each error, warning, information or question through translation and then to whoever can
 * receive it: the globals read by a host, the line list of a service, the message store and the
 * windows. The public functions differ in which of these they use, and share present() for the
 * choice between showing a report and collecting it. Questions start from an answer that needs no
 * user, which a window may then replace.
 */
#include "foundation/messages.h"

#include "foundation/main_var.h"
#include "foundation/message_windows.h"
#include "foundation/sql_helpers.h"
#include "foundation/warnings_for_host.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

// Neither pointer is owned here: whoever registers an object must replace it or set null before
// destroying it.
MessageStore *messageStore = nullptr;
MessageWindows *shownIn = nullptr;

void record(MessageKind kind, const QString &caption, const QString &message,
            std::optional<int> buttons = {}) {
    if (messageStore)
        messageStore->record(kind, caption, message, buttons);
}

const QString questionCaption = u"Potwierdzenie"_s;
constexpr QStringView errorMarker = u" ---BŁĄD--- ", warningMarker = u" ---OSTRZEŻENIE--- ",
                      infoMarker = u" ---INFO--- ", agreementMarker = u" ---POTWIERDZENIE (TAK)--- ";

// A service that has these routines built in has no host to fetch its reports: it collects them as lines.
void logForService(QStringView marker, const QString &caption, const QString &message) {
    using namespace MainVar;
    // All three must hold: not a library without windows, a named service, and a list that has
    // been set up to collect.
    if ((mainDLL && !shownIn) || mainService.isEmpty() || !ServerErrors)
        return;
    // An empty entry separates reports. The first adds three entries (time with marker, caption,
    // message), the second four, which makes seven.
    if (!ServerErrors->isEmpty())
        ServerErrors->append(QString());
    *ServerErrors << dateTimeToStr(now()) + u' ' + marker.toString() << u"*** "_s + caption << message;
}

// None in a library, nor in a service, which nobody watches.
MessageWindows *usableWindows() { return MainVar::mainService.isEmpty() ? shownIn : nullptr; }

// In a program with windows a report is shown, or collected in the progress window while work is under way.
// True where it was collected.
template <typename Show>
bool present(MessageKind kind, QStringView marker, const QString &message, bool mayBeCollected, Show &&show) {
    MessageWindows *const windows = usableWindows();
    if (!windows)
        return false;
    ProgressWindow *const progress = progressWindow();
    // Collecting needs the caller's consent, the user's setting and an open progress window that
    // accepts reports. If one is lacking, the report is shown at once.
    if (!mayBeCollected || !MainVar::mainUserCommLog || !progress || !progress->collectsReports()) {
        show(*windows);
        // False also after showing, so that callers keep the answer which the show callback has
        // set.
        return false;
    }
    progress->collect(kind, marker.toString(), message);
    return true;
}

void logShownError(const MessageWindows &windows, QString message) {
    // The row goes through the common connection, so an error about that very connection being
    // down is not logged.
    if (!MainVar::mainBinConnection || !MainVar::mainBinConnection->Connected())
        return;
    // The row uses line breaks between its own fields, so the message must fit on one line:
    // "A\r\nB" becomes "A B".
    message.replace(u'\r', u' ').remove(u'\n');
    // Both values go in by one call, so a "%1" inside the window's name or the message is not
    // taken for a place to fill. The doubled sign leaves one "%" before each value, as in
    // "Message%A B".
    AddUserLogRow(u"Error Message"_s,
                  u"ActiveForm%%1\r\nMessage%%2\r\n"_s.arg(windows.activeWindow(), message),
                  MainVar::mainFirmaIde);
}

} // namespace

void setMessageStore(MessageStore *store) { messageStore = store; }
void setMessageWindows(MessageWindows *windows) { shownIn = windows; }
MessageWindows *messageWindows() { return shownIn; }

// The globals are set first: they must tell the host something even when the row can't be written.

void ErrorMsg(const QString &message, const QString &caption, const ErrorHandling &handling) {
    // Leaves before the globals are touched, so mainLastError keeps its earlier value.
    if (messagesAreOff)
        return;
    const QString translated = TranslateKomunikat(message, MessageKind::Error);
    MainVar::mainLastError = translated;
    logForService(errorMarker, caption, translated);
    record(MessageKind::Error, caption, translated);
    // Ending the program and writing the user log belong to showing: an error that is collected,
    // or has no window, gets neither.
    present(MessageKind::Error, errorMarker, translated, handling.isCollected, [&](MessageWindows &windows) {
        windows.showError(translated);
        if (handling.endsProgram)
            windows.endProgram();
        if (handling.CreateLog)
            logShownError(windows, translated);
    });
}

void WarningMsg(const QString &message, const QString &title) {
    if (messagesAreOff)
        return;
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    addForHost(translated);
    logForService(warningMarker, title, translated);
    record(MessageKind::Warning, TranslateKomunikat(title, MessageKind::Warning), translated);
    present(MessageKind::Warning, warningMarker, translated, true,
            [&](MessageWindows &windows) { windows.showWarning(translated, title); });
}

void InfoMsg(const QString &message, const QString &title, bool ForceInfo) {
    const QString translated = TranslateKomunikat(message, MessageKind::Info);
    MainVar::mainLastInfo = translated;
    logForService(infoMarker, title, translated);
    record(MessageKind::Info, TranslateKomunikat(title, MessageKind::Info), translated);
    present(MessageKind::Info, infoMarker, translated, !ForceInfo,
            [&](MessageWindows &windows) { windows.showInfo(translated, title); });
}

// Bypasses present(), so the window opens even while reports are being collected. In the service's
// lines the message takes the place of the caption, with the details below it.
void DetailErrorMsg(const QString &message, const QString &details, bool warning) {
    const QString translated = TranslateKomunikat(message, MessageKind::Details),
                  translatedDetails = TranslateKomunikat(details, MessageKind::Details);
    logForService(warning ? warningMarker : errorMarker, translated, translatedDetails);
    if (MessageWindows *const windows = usableWindows())
        windows->showDetails(translated, translatedDetails, warning);
}

int Confirm(const QString &message, quint16 buttons, bool ForceConfirm, const AnswerTexts &texts) {
    // Stands unless a window asks. Buttons 0x104 (yes and no, default no) give 7, plain 4 gives 6.
    int answer = defaultAnswer(buttons);
    const QString translated = TranslateKomunikat(message, MessageKind::Confirm);
    // The marker logged for a service is also the answer returned, because a named service rules
    // out windows and nobody can change it.
    const QStringView marker = answer == answerNo       ? u" ---NEGACJA (NIE)--- "
                               : answer == answerCancel ? u" ---ANULUJ--- "
                                                        : agreementMarker;
    logForService(marker, questionCaption, translated);
    record(MessageKind::Confirm, questionCaption, translated, buttons);
    // True only when the question was collected; it then counts as a yes even if the default
    // button is "no".
    if (present(MessageKind::Confirm, marker, translated, !ForceConfirm,
                [&](MessageWindows &windows) { answer = windows.ask(translated, buttons, texts); }))
        return answerYes; // the work goes on
    return answer;
}

void confirmOrAbort(const QString &question, quint16 buttons) {
    if (Confirm(question, buttons) == answerYes)
        return;
    // Without windows this point is reached only with defaultNo or defaultCancel among the
    // buttons, since plain buttonsYesNo answers yes. After a user's own refusal the last error
    // stays as it was.
    if (!usableWindows())
        MainVar::mainLastError = TranslateKomunikat(question, MessageKind::Confirm);
    throw AbortException();
}

int CondWarnMsg(int number, const QString &message, cwOps scope, int defaultAnswer, cwmOps mode) {
    int answer = messageStore ? messageStore->warningAnswer(number, scope, defaultAnswer) : defaultAnswer;
    // A warning that was switched off ends here: it is not translated, logged, recorded or shown,
    // and only its answer goes back.
    if (messageStore && !messageStore->isWarningShown(number, scope))
        return answer;
    const QString translated = TranslateKomunikat(message, MessageKind::Warning);
    const bool asks = mode == cwmConfirm;
    if (!asks) {
        addForHost(translated);
        logForService(warningMarker, {}, translated);
        record(MessageKind::Warning, {}, translated);
    } else {
        logForService(u"  ---POTWIERDZENIE (TAK)---  ", questionCaption, translated);
        record(MessageKind::Confirm, questionCaption, translated);
    }
    const bool isCollected =
        present(asks ? MessageKind::Confirm : MessageKind::Warning, asks ? agreementMarker : warningMarker,
                translated, true, [&](MessageWindows &windows) {
                    answer = windows.showSwitchable(number, translated, scope, mode);
                });
    // A collected question counts as yes, whereas a collected warning keeps its answer. With
    // defaultAnswer 7 and nothing stored, cwmConfirm gives 6 and cwmWarning gives 7.
    return asks && isCollected ? answerYes : answer;
}

void CondWarnReset(int number, cwOps scope) {
    if (messageStore)
        messageStore->showWarningAgain(number, scope);
}

// Without a store the choice is dropped, and the next CondWarnMsg treats the warning as not
// switched off.
void hideWarning(int number, cwOps scope, int answer) {
    if (messageStore)
        messageStore->hideWarning(number, scope, answer);
}
