#pragma once

#include "foundation/stored_proc.h"

#include <QSet>

// The objects that the library has installed for users in a database, and as what: what the site's own
// administrator has made or changed there is none of them.
class InstalledObjects {
public:
    explicit InstalledObjects(int firm); // 0 for the common database

    // Word is "VIEW", for example.
    void note(const QString &word, const QString &name);
    void keep(const QString &word, const QString &name); // one that users still want
    ServerObjects::Failures dropOthers();

private:
    QString definitionOf(const QString &name) const; // a digest; empty when there is no such object

    const bool bin;
    const QString section;
    QSet<QString> wanted;
};
