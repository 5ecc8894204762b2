#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

#include <curl/curl.h>

#include <concepts>
#include <map>

// A libcurl handle that carries out one transfer after another and keeps connections and cookies between
// them.
class CurlTransfer {
public:
    CurlTransfer();
    ~CurlTransfer();
    Q_DISABLE_COPY_MOVE(CurlTransfer)

    void set(CURLoption option, std::integral auto value) { (curl_easy_setopt)(handle, option, long(value)); }
    void set(CURLoption option, const QString &value) {
        (curl_easy_setopt)(handle, option, value.toUtf8().constData());
    }
    void set(CURLoption option, const QList<QByteArray> &lines);

    QByteArray perform(); // gives the bytes that came; a failure throws
    CURLcode attempt();
    [[noreturn]] void fail(CURLcode result) const;
    long replyCode() const; // the server's last one

    CURL *const handle;

private:
    std::map<CURLoption, curl_slist *> lists; // libcurl reads them during a transfer
    QByteArray received;
    QByteArray refusal; // in the server's own words
    char problem[CURL_ERROR_SIZE] = "";
};
