/*
 * Plays an LDAP server that answers bind requests, over TLS if wanted. Each peer is served by
 * answer() in a loop, until it sends something else or nothing more.
 */
#pragma once

#include "support/local_server.h"

#include <ldap.h>

#include <atomic>

// Lets in "jan@firma.local" with the password "tajne" and counts the questions.
class Directory {
public:
    explicit Directory(bool tls = false)
        : server([this, tls](Peer &peer) {
              if (tls && !peer.startTls())
                  return;
              while (answer(peer)) {
              }
          }) {}

private:
    bool answer(Peer &peer) {
        const QByteArray head = peer.read(2);
        const QByteArray request = head.size() == 2 ? peer.read(quint8(head[1])) : QByteArray();
        // The first three bytes hold the message number, so the fourth tells the operation.
        if (request.size() < 4 || quint8(request[3]) != LDAP_REQ_BIND)
            return false;
        ++binds;
        const bool known = request.contains("jan@firma.local") && request.endsWith("tajne");
        // Both ff bytes, at 4 and 9, are filled in below.
        QByteArray reply = QByteArray::fromHex("300c0201ff61070a01ff04000400");
        reply[4] = request[2]; // the question's number
        reply[9] = char(known ? LDAP_SUCCESS : LDAP_INVALID_CREDENTIALS);
        peer.write(reply);
        return true;
    }

public:
    // Declared before server, so it exists before the first question and outlives the handler.
    std::atomic<int> binds = 0;
    LocalServer server;
};
