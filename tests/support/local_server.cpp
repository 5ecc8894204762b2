/*
 * Plays the far end of a network connection for tests, in plain text or TLS. A LocalServer listens
 * on a free loopback port and runs the given function on its own thread, with a new Peer for each
 * client in turn; the end of the Peer closes the connection. A Peer begins in plain text, and from
 * startTls() on its reads and writes go through OpenSSL. One certificate per process serves both
 * the handshake and certificateFile(), so what a client reads there matches what it is shown.
 */
#include "support/local_server.h"

#include <QFile>
#include <QTemporaryDir>

#include <arpa/inet.h>
#include <csignal>
#include <sys/socket.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace {

const TestCertificate &ownCertificate() {
    static const TestCertificate made = makeCertificate("server.test");
    return made;
}

SSL_CTX *tlsContext() {
    static SSL_CTX *const context = [] {
        SSL_CTX *made = SSL_CTX_new(TLS_server_method());
        SSL_CTX_set_min_proto_version(made, TLS1_VERSION); // old mail servers speak nothing newer
        // OpenSSL's higher security levels can refuse the old protocol versions allowed above,
        // whatever the minimum says.
        SSL_CTX_set_cipher_list(made, "DEFAULT:@SECLEVEL=0");
        const TestCertificate &own = ownCertificate();
        // The BIO reads these bytes in place without a copy; the static certificate outlives it.
        BIO *certificate = BIO_new_mem_buf(own.certificate.data(), int(own.certificate.size()));
        BIO *key = BIO_new_mem_buf(own.key.data(), int(own.key.size()));
        X509 *x509 = PEM_read_bio_X509(certificate, nullptr, nullptr, nullptr);
        EVP_PKEY *secret = PEM_read_bio_PrivateKey(key, nullptr, nullptr, nullptr);
        // The context takes its own references to both, so they can be freed below.
        SSL_CTX_use_certificate(made, x509);
        SSL_CTX_use_PrivateKey(made, secret);
        X509_free(x509);
        EVP_PKEY_free(secret);
        BIO_free(certificate);
        BIO_free(key);
        return made;
    }();
    return context;
}

} // namespace

Peer::~Peer() {
    if (tls)
        SSL_shutdown(tls);
    // Does nothing for null, and leaves the socket open, which is closed next.
    SSL_free(tls);
    ::close(descriptor);
}

QByteArray Peer::read(qsizetype size) {
    QByteArray bytes;
    while (bytes.size() < size) {
        char buffer[4096];
        // For 10000 bytes it asks for at most 4096, then 4096, then 1808 when each read is filled.
        const int wanted = int(std::min<qsizetype>(size - bytes.size(), sizeof buffer));
        const qsizetype got = tls ? SSL_read(tls, buffer, wanted) : ::read(descriptor, buffer, wanted);
        if (got <= 0)
            break;
        bytes.append(buffer, got);
    }
    return bytes;
}

// Reads byte by byte, so nothing after the line is taken from the socket: a TLS handshake may
// follow at once. An empty line and a client that has gone both give an empty result.
QByteArray Peer::readLine() {
    QByteArray line;
    for (QByteArray next = read(1); !next.isEmpty() && next != "\n"; next = read(1))
        line += next;
    return line.endsWith('\r') ? line.chopped(1) : line;
}

void Peer::write(const QByteArray &bytes) {
    if (tls)
        SSL_write(tls, bytes.data(), int(bytes.size()));
    else
        ::send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL);
}

bool Peer::startTls() {
    tls = SSL_new(tlsContext());
    SSL_set_fd(tls, descriptor);
    return SSL_accept(tls) == 1;
}

LocalServer::LocalServer(std::function<void(Peer &)> talk) : listener(::socket(AF_INET, SOCK_STREAM, 0)) {
    std::signal(SIGPIPE, SIG_IGN); // a client that gives up early must not end the tests
    // Port 0 lets the system choose a free one, which getsockname() tells below, so servers side
    // by side don't collide.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    ::bind(listener, reinterpret_cast<sockaddr *>(&address), size);
    ::listen(listener, 5);
    ::getsockname(listener, reinterpret_cast<sockaddr *>(&address), &size);
    port = ntohs(address.sin_port);
    // Starts last, when the socket already listens and the port is known. A negative accept() ends
    // the loop.
    thread = std::thread([this, talk] {
        for (int client = ::accept(listener, nullptr, nullptr); client >= 0;
             client = ::accept(listener, nullptr, nullptr)) {
            // A silent client makes a read fail after ten seconds, so it can't hold up the thread
            // in that read for good.
            const timeval patience{.tv_sec = 10, .tv_usec = 0};
            ::setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
            Peer peer(client);
            talk(peer);
        }
    });
}

LocalServer::~LocalServer() {
    ::shutdown(listener, SHUT_RDWR);
    // The shutdown has woken accept(). The listener is closed only after the thread's end, since
    // the thread still uses its number.
    thread.join();
    ::close(listener);
}

// Writes the file on the first call and returns the same path later. The folder goes when the
// process ends.
QString LocalServer::certificateFile() {
    static const QTemporaryDir folder;
    const QString path = folder.filePath(u"server.pem"_s);
    if (QFile file(path); !file.exists() && file.open(QIODevice::WriteOnly))
        file.write(ownCertificate().certificate);
    return path;
}
