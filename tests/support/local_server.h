#pragma once

#include "support/certificate.h"

#include <QByteArray>
#include <QString>

#include <openssl/ssl.h>

#include <functional>
#include <thread>

// The far end of one connection to a LocalServer.
class Peer {
public:
    explicit Peer(int descriptor) : descriptor(descriptor) {}
    ~Peer();
    Q_DISABLE_COPY_MOVE(Peer)

    QByteArray read(qsizetype size); // shorter when the client has gone
    QByteArray readLine();           // without its end
    void write(const QByteArray &bytes);
    bool startTls();
    QByteArray tlsVersion() const { return SSL_get_version(tls); }

private:
    int descriptor;
    SSL *tls = nullptr;
};

// Listens on 127.0.0.1 and talks to one client after another, each in the way given.
class LocalServer {
public:
    explicit LocalServer(std::function<void(Peer &)> talk);
    ~LocalServer();
    Q_DISABLE_COPY_MOVE(LocalServer)

    int port = 0;

    // What a client must trust to accept startTls(); it is made out to 127.0.0.1.
    static QString certificateFile();

private:
    int listener;
    std::thread thread;
};
