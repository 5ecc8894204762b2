/*
 * Sets up an embedded database server in a temporary folder and opens sessions on it by connection
 * string. The constructor makes the folder first and then each named database through a session on
 * master.
 */
#include "support/temporary_server.h"

#include "platform/ado/connection_string.h"
#include "platform/system/exception.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

QString temporaryFolderPattern() {
    const QString memory = u"/dev/shm"_s;
    // QTemporaryDir replaces the X's, so each server gets its own folder.
    return (QFileInfo(memory).isWritable() ? memory : QDir::tempPath()) + u"/dadeve-test-XXXXXX"_s;
}

TemporaryServer::TemporaryServer(const QStringList &databases) : directory(temporaryFolderPattern()) {
    if (!directory.isValid())
        throw Exception(directory.errorString());
    for (const QString &name : databases)
        createDatabase(name);
}

QString connectionTo(const QString &folder, const QString &database) {
    // Both values go in with one call, so a "%2" within the folder's name stays as it is.
    return u"Provider=SQLOLEDB.1;Integrated Security=SSPI;Data Source=%1;Initial Catalog=%2"_s.arg(
        ado::connectionValue(folder), ado::connectionValue(database));
}

QString TemporaryServer::connectionString(const QString &database) const {
    return connectionTo(folder(), database);
}

// The session is on master because the new database doesn't exist yet. A closing bracket is
// doubled: "a]b" becomes [a]]b].
void TemporaryServer::createDatabase(const QString &name) const {
    open(u"master"_s)
        ->execute(u"CREATE DATABASE [%1] COLLATE Polish_CI_AS"_s.arg(QString(name).replace(u']', u"]]"_s)));
}

std::unique_ptr<ado::Session> TemporaryServer::open(const QString &database) const {
    return ado::openSession(connectionString(database));
}
