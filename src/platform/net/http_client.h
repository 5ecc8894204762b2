#pragma once

#include "platform/net/curl_transfer.h"

#include <QList>

struct HttpProxy {
    QString host = {}; // empty: no proxy
    int port = 8080;
    QString user = {}, password = {};
};

// Fetches pages over HTTP and HTTPS, follows redirections and keeps cookies. Without setProxy() the proxy is
// the one that the system names. Whatever isn't a page, an answer such as "404" included, throws.
class HttpClient {
public:
    HttpClient();

    void setProxy(const HttpProxy &proxy);
    QByteArray get(const QString &url);
    QByteArray post(const QString &url, const QByteArray &body, const QList<QByteArray> &headers = {});
    bool wasRefused() const; // the server works, but has no such page for this client

private:
    QByteArray fetch(const QString &url, const QList<QByteArray> &headers);

    CurlTransfer transfer;
};
