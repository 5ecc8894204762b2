#pragma once

#include <QString>

struct ldap;

// Binds by Kerberos, as the domains of Windows do: as that user, or without one as whoever runs this program.
// The result is the LDAP library's.
int bindByNegotiation(ldap *session, const QString &user, const QString &password);
