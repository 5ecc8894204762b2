/*
 * Builds one mail and sends it over SMTP, wrapping failures in a text that names the stage. The
 * open connection doubles as the state of the object: MailPrepare stores it only once the message
 * is complete, the later steps refuse to run without it, and MailSend gives it up on the way out.
 */
#include "foundation/mail/outgoing_mail.h"

#include "foundation/mail/mail_text.h"
#include "foundation/main_var.h"
#include "platform/net/mail_address.h"
#include "platform/system/exception.h"
#include "platform/system/finally.h"
#include "platform/system/system_path.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {

const QString problemPreparing = u"Problem podczas przygotowywania maila : "_s;
const QString problemAttaching = u"Problem przy próbie dodania załącznika : "_s;
const QString problemSending = u"Problem przy próbie wysłania maila : "_s;
const QString notPrepared = u"mail nie został wcześniej przygotowany."_s;

[[noreturn]] void failMail(const QString &problem, const QString &reason) {
    throw Exception(problem + u"\r\n"_s + reason);
}

// Only an Exception is reworded; other types pass through unchanged. A message "x" from the work
// comes out as the problem text, a line break and "(x)".
template <typename Work>
void failingWith(const QString &problem, Work &&work) {
    try {
        work();
    } catch (const Exception &failure) {
        failMail(problem, u'(' + failure.message() + u')');
    }
}

void tell(const std::function<void()> &listener) {
    if (listener)
        listener();
}

// Text without "@" counts as no address at all, so "brak" becomes empty while "a@b" stays as
// typed.
QString addressesIn(const QString &typed) { return typed.contains(u'@') ? typed : QString(); }

} // namespace

void OutgoingMail::MailPrepare(const SmtpServer &server, const MailMessage &envelope, const QString &text,
                               const MailNotifications &listeners) {
    // Dropped before anything can throw, so a failed preparation never leaves the previous mail
    // ready to be sent.
    client.reset();
    notifications = listeners;
    auto connected = std::make_unique<SmtpClient>(server);
    failingWith(problemPreparing, [&] { connected->connect(); });
    tell(notifications.connected);
    if (!envelope.recipients.contains(u'@'))
        throw Exception(u"Brak adresu e-mail"_s);
    message = envelope;
    message.copies = addressesIn(envelope.copies);
    message.blindCopies = addressesIn(envelope.blindCopies);
    // Kept as typed beside the formatted message, because MailAddAttachment may have to format it
    // again as plain text.
    body = text;
    if (MainVar::mainMailHTML) {
        message.body = htmlMailText(message.subject, body);
        message.bodyType = "text/html; charset=\"windows-1250\"";
    } else {
        setPlainText(body);
    }
    // Must stay last: an exception above destroys the local connection and leaves client empty.
    client = std::move(connected);
}

// Bytes and declared charset are set together and must keep matching.
void OutgoingMail::setPlainText(const QString &text) {
    message.body = text.toUtf8();
    message.bodyType = "text/plain; charset=UTF-8";
}

void OutgoingMail::MailAddAttachment(const QString &file) {
    if (!client)
        failMail(problemAttaching, notPrepared);
    if (file.isEmpty())
        failMail(problemAttaching, u"nie podano załącznika."_s);
    if (!QFileInfo(systemPath(file)).isFile())
        failMail(problemAttaching, u"plik załącznika nie istnieje."_s);
    // Tested before the file is added, so only the first one triggers the change. Attachments
    // already in the envelope count too.
    if (MainVar::mainMailAttachPlain && message.attachments.isEmpty())
        setPlainText(plainMailText(body));
    message.attachments += file;
}

void OutgoingMail::MailSend() {
    if (!client)
        failMail(problemSending, notPrepared);
    // Guards run in reverse order, also after an exception: workEnds is told first, then the
    // connection goes, then disconnected is told.
    const Finally disconnect([this] {
        client.reset();
        tell(notifications.disconnected);
    });
    tell(notifications.workBegins);
    const Finally work([this] { tell(notifications.workEnds); });
    failingWith(problemSending, [this] { client->send(message, notifications.works); });
}

void ArtMAPISendMail(const QString &recipients, const QString &copies) {
    constexpr int mostAddresses = 10;
    if (!recipients.contains(u'@'))
        throw Exception(u"Nieprawidłowy adres mailowy."_s);
    // Copies count too: 8 recipients and 3 copies make 11 and are refused, 7 and 3 pass.
    if (readMailAddresses(recipients).size() + readMailAddresses(addressesIn(copies)).size() > mostAddresses)
        throw Exception(u"Zbyt wielu adresatów. Maksymalna liczba adresatów - 10."_s);
    throw Exception(
        u"W systemie Windows na tym komputerze brak biblioteki MAPI32.DLL.\r"
        u"Wysłanie wiadomości za pomocą domyślnego klienta poczty nie jest możliwe.\r"
        u"Wybierz inną wartość parametru na zakładce SMTP w oknie Ustawienia - Środowisko - Internet."_s);
}
