#include "platform/net/http_client.h"

#include <QUrl>

using namespace Qt::StringLiterals;

HttpClient::HttpClient() {
    // Addresses come from settings and data: none of them may read a local file.
    transfer.set(CURLOPT_PROTOCOLS_STR, u"http,https"_s);
    transfer.set(CURLOPT_REDIR_PROTOCOLS_STR, u"http,https"_s);
    transfer.set(CURLOPT_FOLLOWLOCATION, true);
    transfer.set(CURLOPT_MAXREDIRS, 15);
    transfer.set(CURLOPT_FAILONERROR, true);
    transfer.set(CURLOPT_COOKIEFILE, QString()); // cookies of this client's life only
    transfer.set(CURLOPT_USERAGENT,
                 u"Mozilla/5.0 (compatible)"_s); // some servers refuse a client without a name
}

void HttpClient::setProxy(const HttpProxy &proxy) {
    transfer.set(CURLOPT_PROXY, proxy.host);
    transfer.set(CURLOPT_PROXYPORT, proxy.port);
    if (!proxy.user.isEmpty()) {
        transfer.set(CURLOPT_PROXYUSERNAME, proxy.user);
        transfer.set(CURLOPT_PROXYPASSWORD, proxy.password);
    }
}

QByteArray HttpClient::get(const QString &url) {
    transfer.set(CURLOPT_HTTPGET, true);
    return fetch(url, {});
}

QByteArray HttpClient::post(const QString &url, const QByteArray &body, const QList<QByteArray> &headers) {
    transfer.set(CURLOPT_POSTFIELDSIZE, body.size());
    curl_easy_setopt(transfer.handle, CURLOPT_COPYPOSTFIELDS, body.constData());
    return fetch(url, headers);
}

bool HttpClient::wasRefused() const {
    constexpr long firstRefusal = 400, firstFailure = 500; // of the server, or of a proxy that can't reach it
    return transfer.replyCode() >= firstRefusal && transfer.replyCode() < firstFailure;
}

QByteArray HttpClient::fetch(const QString &url, const QList<QByteArray> &headers) {
    transfer.set(CURLOPT_URL, QString::fromLatin1(QUrl(url).toEncoded()));
    transfer.set(CURLOPT_HTTPHEADER, headers);
    return transfer.perform();
}
