#pragma once

#include "platform/ado/session.h"

#include <QTemporaryDir>

// For a QTemporaryDir. In memory where the machine allows: every commit waits for the disk several times.
QString temporaryFolderPattern();
QString connectionTo(const QString &folder, const QString &database); // of an embedded server

// An embedded server in a folder of its own, which goes when this does. Close its sessions first.
class TemporaryServer {
public:
    explicit TemporaryServer(const QStringList &databases = {});

    QString folder() const { return directory.path(); } // what "Data Source" names
    QString connectionString(const QString &database) const;

    void createDatabase(const QString &name) const;
    std::unique_ptr<ado::Session> open(const QString &database) const;

private:
    QTemporaryDir directory;
};
