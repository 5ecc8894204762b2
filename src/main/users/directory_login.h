#pragma once

#include <QString>

// Whether the company's directory confirms the name and password. It is asked at the servers "Server" and
// "Server2" of the program settings' section "LDAP", and without them at the domain's own controllers. A
// Domain that is given takes the place of the settings "Domain" and "Domain2".
//
// Why it doesn't confirm is reported through ErrorMsg, not thrown.
bool LDAPAuthorization(const QString &User, const QString &Password, const QString &Domain);

QString directorySetting(const QString &key); // of that section
