/*
 * Checks a name and password against the company's directory. LDAPAuthorization settles the
 * domain, then asks the LDAP server if one is set, else the domain itself through askDomain. A
 * second server is asked whenever the first doesn't confirm, be it down or refusing. Reasons are
 * shown through refuse, whose false serves as the caller's result.
 */
#include "main/users/directory_login.h"

#include "foundation/messages.h"
#include "main/data.h"
#include "platform/net/active_directory.h"
#include "platform/net/ldap_session.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView wrongCredentials = u"Nieprawidłowe poświadczenia";

struct Login {
    QString user, password, domain;
};

bool refuse(const QString &reason) {
    ErrorMsg(reason);
    return false;
}

bool askServer(const QString &server, const Login &login, bool reportFailure) {
    TLDAPSession session; // its usual settings are the ones wanted: a simple bind, version 3, no SSL
    session.SetServer(server);
    // "firma.local" becomes "dc=firma,dc=local".
    session.ldapBase = u"dc="_s + login.domain.split(u'.').join(u",dc=");
    session.SetUser(login.user + u'@' + login.domain);
    session.SetPassword(login.password);
    try {
        session.Connect();
        return session.ISConnected();
    } catch (const Exception &error) {
        if (!reportFailure)
            return false;
        // The cause is recognised by the Polish text in the message; any other message is shown as
        // it is.
        if (error.message().contains(u"Przerwa pracy serwera"))
            return refuse(u"Serwer LDAP nie odpowiada"_s);
        return refuse(error.message().contains(wrongCredentials) ? wrongCredentials.toString()
                                                                 : error.message());
    }
}

bool askDomain(const Login &login) {
    try {
        return TActiveDirectoryClientWinapi().CheckCredentials(login.domain, login.user, login.password) ||
               refuse(wrongCredentials.toString());
    } catch (const Exception &error) {
        return refuse(error.message() == u"Serwer nie działa" ? u"Serwer domeny nie odpowiada"_s
                                                              : error.message());
    }
}

} // namespace

QString directorySetting(const QString &key) { return DM->ReadProgramIniString(u"LDAP"_s, key, {}); }

bool LDAPAuthorization(const QString &User, const QString &Password, const QString &Domain) {
    Login login = {User, Password, Domain.isEmpty() ? directorySetting(u"Domain"_s) : Domain};
    if (login.domain.isEmpty())
        return refuse(u"Nieokreślona domena"_s);
    if (Password.isEmpty()) // servers take a name without a password for a guest, and let him in
        return refuse(wrongCredentials.toString());

    const QString server = directorySetting(u"Server"_s);
    if (server.isEmpty())
        return askDomain(login);
    const QString secondServer = directorySetting(u"Server2"_s);
    // The first server's exception stays unreported while a second can still confirm, so the user
    // sees no error before a login that succeeds.
    if (askServer(server, login, secondServer.isEmpty()))
        return true;
    if (secondServer.isEmpty())
        return false;

    // A domain given by the caller holds for both servers; otherwise the second has a domain of
    // its own.
    if (Domain.isEmpty())
        login.domain = directorySetting(u"Domain2"_s);
    return login.domain.isEmpty() ? refuse(u"Nieokreślona domena"_s) : askServer(secondServer, login, true);
}
