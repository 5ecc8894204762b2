#pragma once

#include "support/local_server.h"

#include <map>
#include <mutex>

// A web server on this machine with a few pages; all others are missing.
class PageServer {
public:
    explicit PageServer(std::map<QByteArray, QByteArray> pages) : pages(std::move(pages)) {}

    QString address() const { return QStringLiteral("http://127.0.0.1:%1").arg(server.port); }
    QStringList takeRequests() { // since the last call
        const std::scoped_lock lock(mutex);
        return std::exchange(requests, {});
    }

private:
    void answer(Peer &peer) {
        const QByteArray path = peer.readLine().split(' ').value(1);
        while (!peer.readLine().isEmpty())
            ;
        {
            const std::scoped_lock lock(mutex);
            requests += QString::fromLatin1(path);
        }
        const auto page = pages.find(path);
        const bool found = page != pages.end();
        const QByteArray body = found ? page->second : "none";
        peer.write((found ? "HTTP/1.1 200 OK" : "HTTP/1.1 404 Not Found") +
                   QByteArray("\r\nConnection: close\r\nContent-Length: ") + QByteArray::number(body.size()) +
                   "\r\n\r\n" + body);
    }

    const std::map<QByteArray, QByteArray> pages;
    std::mutex mutex;
    QStringList requests;
    const LocalServer server{[this](Peer &peer) { answer(peer); }}; // last: it uses the others at once
};
