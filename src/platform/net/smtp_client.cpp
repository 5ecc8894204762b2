/*
 * Sends mail through libcurl, with one transfer handle that lives as long as the client. The
 * constructor sets what holds for the server: address, encryption, certificates and login.
 * connect() then logs in with a harmless command, and send() builds the MIME message and the list
 * of receivers and transfers them. Both set options on the same handle, so each has to undo what
 * the other left there.
 */
#include "platform/net/smtp_client.h"

#include "platform/net/mail_address.h"
#include "platform/system/exception.h"
#include "platform/system/system_path.h"

#include <QDateTime>
#include <QFileInfo>
#include <QMimeDatabase>
#include <QUrl>
#include <QUuid>

#include <memory>

using namespace Qt::StringLiterals;

namespace {

// StartTls shares the plain scheme with None, since such a connection begins unencrypted; the
// constructor asks for the upgrade separately.
QString addressOf(const SmtpServer &server) {
    QUrl url;
    url.setScheme(server.security == SmtpServer::Security::Tls ? u"smtps"_s : u"smtp"_s);
    url.setHost(server.host);
    url.setPort(server.port);
    return url.toString(QUrl::FullyEncoded);
}

// This version and no other.
long tlsVersionOf(SmtpServer::TlsVersion version) {
    // Each pair joins a lowest and a highest version in one number. The lowest alone would let
    // newer versions through as well.
    switch (version) {
    case SmtpServer::TlsVersion::Tls10:
        return long(CURL_SSLVERSION_TLSv1_0) | CURL_SSLVERSION_MAX_TLSv1_0;
    case SmtpServer::TlsVersion::Tls11:
        return long(CURL_SSLVERSION_TLSv1_1) | CURL_SSLVERSION_MAX_TLSv1_1;
    case SmtpServer::TlsVersion::Tls12:
        return long(CURL_SSLVERSION_TLSv1_2) | CURL_SSLVERSION_MAX_TLSv1_2;
    case SmtpServer::TlsVersion::Any:
        break;
    }
    return CURL_SSLVERSION_DEFAULT;
}

QByteArray joined(const QList<MailAddress> &addresses) {
    QByteArrayList headers;
    for (const MailAddress &address : addresses)
        headers << address.header();
    // The line break followed by a blank folds the header, so a long list of addresses still
    // counts as one header.
    return headers.join(",\r\n ");
}

QList<QByteArray> headersOf(const MailMessage &message) {
    const MailAddress sender{message.senderAddress, message.senderName};
    QList<QByteArray> headers = {
        "From: " + sender.header(),
        "To: " + joined(readMailAddresses(message.recipients)),
        "Subject: " + mailHeaderText(message.subject),
        "Date: " + QDateTime::currentDateTime().toString(Qt::RFC2822Date).toLatin1(),
        "Message-ID: <" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces) + '@' +
            mailHeaderText(message.senderAddress.section(u'@', -1)) + '>',
    };
    if (!message.copies.isEmpty())
        headers << "Cc: " + joined(readMailAddresses(message.copies));
    if (message.receipt)
        headers << "Disposition-Notification-To: " + mailHeaderText(message.senderAddress);
    return headers;
}

void attach(curl_mime *mime, const QString &path) {
    const QString file = systemPath(path);
    curl_mimepart *part = curl_mime_addpart(mime);
    if (curl_mime_filedata(part, file.toLocal8Bit().constData()) != CURLE_OK)
        throw Exception(u"Cannot open file \"%1\""_s.arg(path));
    // Replaces the name that curl_mime_filedata took from the local path, so that letters outside
    // ASCII arrive encoded.
    curl_mime_filename(part, mailHeaderText(QFileInfo(file).fileName()).constData());
    // The type comes from the file's extension alone; the contents aren't looked at.
    const QString type = QMimeDatabase().mimeTypeForFile(file, QMimeDatabase::MatchExtension).name();
    curl_mime_type(part, type.toLatin1().constData());
    curl_mime_encoder(part, "base64");
}

int tellProgress(void *progress, curl_off_t, curl_off_t, curl_off_t, curl_off_t sentBytes) {
    (*static_cast<const SmtpClient::Progress *>(progress))(sentBytes);
    // Any other value would make libcurl abort the transfer.
    return 0;
}

} // namespace

SmtpClient::SmtpClient(const SmtpServer &server) {
    transfer.set(CURLOPT_URL, addressOf(server));
    if (server.security == SmtpServer::Security::StartTls)
        transfer.set(CURLOPT_USE_SSL, long(CURLUSESSL_ALL));
    transfer.set(CURLOPT_SSLVERSION, tlsVersionOf(server.tlsVersion));
    if (server.tlsVersion == SmtpServer::TlsVersion::Tls10 ||
        server.tlsVersion == SmtpServer::TlsVersion::Tls11)
        transfer.set(CURLOPT_SSL_CIPHER_LIST,
                     u"DEFAULT:@SECLEVEL=0"_s); // otherwise these two are switched off
    if (!server.trustedCertificates.isEmpty()) {
        transfer.set(CURLOPT_CAINFO, server.trustedCertificates);
        curl_easy_setopt(transfer.handle, CURLOPT_CAPATH, nullptr); // the system's would count beside it
    }
    if (!server.user.isEmpty()) {
        transfer.set(CURLOPT_USERNAME, server.user);
        transfer.set(CURLOPT_PASSWORD, server.password);
    }
}

void SmtpClient::connect() {
    transfer.set(CURLOPT_NOBODY, true);
    transfer.set(CURLOPT_CUSTOMREQUEST, u"NOOP"_s);
    // Receivers of an earlier send() must not become part of this command.
    transfer.set(CURLOPT_MAIL_RCPT, QList<QByteArray>());
    // Servers often offer ways to log in that they aren't set up for. The plain ones work wherever they are
    // offered, so the others are tried only when the server has no plain one.
    transfer.set(CURLOPT_LOGIN_OPTIONS, u"AUTH=PLAIN;AUTH=LOGIN"_s);
    CURLcode result = transfer.attempt();
    // A denied login whose last reply is below 400 means that no way to log in was found, not that
    // the password was rejected. After a reply such as 535 there is no second attempt. The options
    // that worked stay set for send().
    if (result == CURLE_LOGIN_DENIED && transfer.replyCode() < 400) {
        transfer.set(CURLOPT_LOGIN_OPTIONS, u"AUTH=CRAM-MD5;AUTH=DIGEST-MD5"_s);
        result = transfer.attempt();
    }
    if (result != CURLE_OK)
        transfer.fail(result);
}

void SmtpClient::send(const MailMessage &message, const Progress &progress) {
    // Takes the message off the handle before freeing it, so that the handle never keeps a
    // dangling pointer. It runs too when attach() throws over a file.
    const auto release = [this](curl_mime *mime) {
        curl_easy_setopt(transfer.handle, CURLOPT_MIMEPOST, nullptr);
        curl_mime_free(mime);
    };
    const std::unique_ptr<curl_mime, decltype(release)> mime(curl_mime_init(transfer.handle), release);
    curl_mimepart *body = curl_mime_addpart(mime.get());
    curl_mime_data(body, message.body.constData(), message.body.size());
    curl_mime_type(body, message.bodyType.constData());
    curl_mime_encoder(body, "quoted-printable");
    for (const QString &file : message.attachments)
        attach(mime.get(), file);

    // The server delivers by this list and not by the headers, so all three fields go into it.
    QList<QByteArray> receivers;
    for (const QString &typed : {message.recipients, message.copies, message.blindCopies})
        for (const MailAddress &receiver : readMailAddresses(typed))
            receivers << mailHeaderText(receiver.address);
    transfer.set(CURLOPT_MAIL_FROM, message.senderAddress);
    transfer.set(CURLOPT_MAIL_RCPT, receivers);
    transfer.set(CURLOPT_HTTPHEADER, headersOf(message));
    // Undoes the settings of connect(); with them the handle would send NOOP again in place of the
    // message.
    transfer.set(CURLOPT_NOBODY, false);
    curl_easy_setopt(transfer.handle, CURLOPT_CUSTOMREQUEST, nullptr);
    curl_easy_setopt(transfer.handle, CURLOPT_MIMEPOST, mime.get());
    curl_easy_setopt(transfer.handle, CURLOPT_XFERINFOFUNCTION, &tellProgress);
    curl_easy_setopt(transfer.handle, CURLOPT_XFERINFODATA, &progress);
    // Without a callback the progress reports stay off, as tellProgress would otherwise call an
    // empty function, which throws.
    transfer.set(CURLOPT_NOPROGRESS, !progress);
    transfer.perform();
}
