#pragma once

#include "platform/net/curl_transfer.h"

#include <QStringList>

#include <functional>

struct SmtpServer {
    enum class Security {
        None,
        StartTls, // begins in the clear and goes on encrypted; never sends anything when the server can't
        Tls,
    };
    enum class TlsVersion { Any, Tls10, Tls11, Tls12 };

    QString host = {};
    int port = 25;
    QString user = {}, password = {}; // no user: no login
    Security security = Security::None;
    TlsVersion tlsVersion = TlsVersion::Any;
    QString trustedCertificates = {}; // PEM file that replaces the system's
};

struct MailMessage {
    QString senderAddress = {}, senderName = {};
    // Addresses as people type them: "a@x.pl; Jan Kowalski <b@x.pl>", separated by ";" or ",".
    QString recipients = {}, copies = {}, blindCopies = {};
    QString subject = {};
    QByteArray body = {};
    QByteArray bodyType = "text/plain; charset=UTF-8";
    QStringList attachments = {}; // files
    bool receipt = false;         // ask the reader's program to tell the sender that the message was opened
};

// Sends mail through one server. Failures throw with the server's words.
class SmtpClient {
public:
    explicit SmtpClient(const SmtpServer &server);

    using Progress = std::function<void(qint64 sentBytes)>;

    void connect(); // logs in; send() goes on over the same connection
    void send(const MailMessage &message, const Progress &progress = {});

private:
    CurlTransfer transfer;
};
