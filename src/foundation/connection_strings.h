#pragma once

#include <QString>

// The databases of the session's server, by the settings in MainVar.

QString commonDatabaseName();          // the prefix and "_bin"
QString companyDatabaseName(int firm); // the prefix, "_dane_" and the firm's number

// For the two connections that stay open.
QString standingConnectionString(const QString &database);
// For a connection that does one job: creating, finding or dropping a database.
QString administrativeConnectionString(const QString &database);

struct ServerLogin {
    QString server, user, password;
    bool windowsAuthentication = false;
};
// For the database of a sibling program, which may lie on another server.
QString siblingConnectionString(const ServerLogin &login, const QString &database);
