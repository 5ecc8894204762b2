/*
 * Speaks enough SMTP for a client to log in and hand over a message, over the connection of a
 * LocalServer. The server's thread runs talk(), which notes each command and sends what replyTo()
 * makes of it; replyTo() reads on by itself where a command has more to come, as login() does for
 * its answers. The log is shared with the test's thread and guarded by the mutex.
 */
#pragma once

#include "platform/net/smtp_client.h"
#include "support/local_server.h"

#include <mutex>

// A mail server that writes down what it is told. It knows jan with the password "tajne".
class MailServer {
public:
    // The server's thread reads these options without the lock, so set them before a client
    // connects.
    QByteArray logins = "PLAIN LOGIN"; // what it offers
    bool offersTls = false, tlsFromStart = false;

    QByteArray heard() { // since the last question
        const std::lock_guard lock(mutex);
        return std::exchange(log, {});
    }

private:
    void talk(Peer &peer) {
        // With TLS from the start the handshake comes before the greeting.
        if (tlsFromStart && !peer.startTls())
            return;
        peer.write("220 ready\r\n");
        // An empty line ends the talk, as does a client that leaves. Blank lines within a message
        // don't come here: replyTo() reads them.
        for (QByteArray line = peer.readLine(); !line.isEmpty(); line = peer.readLine()) {
            note(line);
            if (line == "STARTTLS") {
                peer.write("220 go on\r\n");
                if (!peer.startTls())
                    return;
                // The version, such as "TLSv1.3", stands in the log right after STARTTLS.
                note(peer.tlsVersion());
            } else {
                peer.write(replyTo(line, peer) + "\r\n");
            }
        }
    }

    QByteArray replyTo(const QByteArray &line, Peer &peer) {
        if (line.startsWith("EHLO"))
            return (offersTls ? "250-STARTTLS\r\n250 AUTH " : "250 AUTH ") + logins;
        if (line.startsWith("AUTH"))
            return login(line, peer) ? "235 welcome" : "535 5.7.8 wrong password";
        if (line == "RCPT TO:<nobody@x.pl>")
            return "550 5.1.1 no such user here";
        if (line != "DATA")
            return "250 fine";
        peer.write("354 go on\r\n");
        for (QByteArray text = peer.readLine(); text != "."; text = peer.readLine())
            note(text);
        return "250 queued";
    }

    static bool login(const QByteArray &line, Peer &peer) {
        // Questions and answers travel in Base64. The answers bypass note(), so heard() doesn't
        // show them.
        const auto ask = [&](const QByteArray &question) {
            peer.write("334 " + question.toBase64() + "\r\n");
            return QByteArray::fromBase64(peer.readLine());
        };
        if (line == "AUTH LOGIN")
            return ask("Username:") == "jan" && ask("Password:") == "tajne";
        // Only the name before the digest is compared.
        if (line == "AUTH CRAM-MD5")
            return ask("<1@x.pl>").startsWith("jan ");
        // The length is given because the text begins with a zero byte: 1 + 3 + 1 + 5 = 10.
        return line == "AUTH PLAIN" && ask("") == QByteArray("\0jan\0tajne", 10);
    }

    void note(const QByteArray &line) {
        const std::lock_guard lock(mutex);
        log += line + '\n';
    }

    std::mutex mutex;
    QByteArray log;

public:
    // Declared after the mutex and the log, so its thread is joined before they go, and before the
    // settings, which need its port.
    LocalServer server{[this](Peer &peer) { talk(peer); }};
    SmtpServer settings{.host = QStringLiteral("127.0.0.1"),
                        .port = server.port,
                        .user = QStringLiteral("jan"),
                        .password = QStringLiteral("tajne")};
};
