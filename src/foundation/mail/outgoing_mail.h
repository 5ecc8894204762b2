#pragma once

#include "platform/net/smtp_client.h"

#include <memory>

// For a window that shows how a mail goes out. Each may be missing.
struct MailNotifications {
    std::function<void()> connected = {}, disconnected = {};
    std::function<void()> workBegins = {}, workEnds = {}; // the message is handed over
    std::function<void(qint64 sentBytes)> works = {};
};

// One mail over SMTP: MailPrepare, MailAddAttachment for each file, MailSend. A failure throws.
class OutgoingMail {
public:
    // Connects, logs in and builds the message. The body goes out as HTML unless mainMailHTML is off.
    void MailPrepare(const SmtpServer &server, const MailMessage &envelope, const QString &body,
                     const MailNotifications &notifications = {});
    // The first file makes a plain text of the message unless mainMailAttachPlain is off.
    void MailAddAttachment(const QString &file);
    void MailSend(); // the next mail must be prepared anew, whatever comes of this one

private:
    void setPlainText(const QString &text);

    std::unique_ptr<SmtpClient> client; // none: nothing is prepared
    MailNotifications notifications;
    MailMessage message;
    QString body;
};

// The way through the user's own mail program. This system knows none, so it always throws; the addresses are
// checked first all the same.
[[noreturn]] void ArtMAPISendMail(const QString &recipients, const QString &copies);
