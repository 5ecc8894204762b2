#pragma once

#include "support/local_server.h"

#include <QStringList>

#include <functional>
#include <map>

struct berelement;

struct DirectoryEntry {
    QByteArray dn;
    QList<std::pair<QByteArray, QList<QByteArray>>> attributes;
};

// A directory server that lets everybody in. It finds all entries that `fits` doesn't turn away, whatever the
// base and scope, and notes what it is asked to do.
class EntryDirectory {
public:
    QList<DirectoryEntry> entries;
    std::function<bool(const DirectoryEntry &, const QByteArray &request)> fits;
    std::map<int, int> pageResults; // of searches in pages, by page; the others succeed
    int sizeLimit = 0;              // of searches without pages

    // "100 from 0" (a page), "search", "modify cn=a: replace mail x,y", "add ...", "delete cn=a"
    QStringList heard;

private:
    bool answer(Peer &peer);
    void search(Peer &peer, berelement *request, int id, const QByteArray &bytes);
    void noteWrite(berelement *request, bool isNew);

public:
    LocalServer server{[this](Peer &peer) {
        while (answer(peer)) {
        }
    }};
};
