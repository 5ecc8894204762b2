/*
 * Checks a user's password by connecting with it to the domain's directory, and builds paths to
 * directory objects. CheckCredentials() tests the names, asks DNS for the controllers and opens a
 * session for this one check. A Connect() that returns counts as success; its failures are thrown
 * on as ErrLDAP with the words that callers expect.
 */
#include "platform/net/active_directory.h"

#include "platform/net/ldap_session.h"

#include <QRegularExpression>

#include <ldap.h>

using namespace Qt::StringLiterals;

namespace {

constexpr int securePort = 636;

// The domain's controllers by its name service, whose certificates bear their own names; else the domain
// itself.
QString controllersOf(const QString &domain) {
    char *found = nullptr;
    QString hosts;
    if (ldap_domain2hostlist(domain.toUtf8().constData(), &found) == LDAP_SUCCESS) {
        static const QRegularExpression port(u":\\d+"_s); // the one for the clear
        // "dc1.test:389 dc2.test:389" becomes "dc1.test dc2.test", as the session sets one port
        // for all hosts.
        hosts = QString::fromUtf8(found).remove(port);
    }
    ldap_memfree(found);
    return hosts.isEmpty() ? domain : hosts;
}

QString pathOf(const QString &scheme, const QString &domain, const QString &object) {
    return scheme + domain.trimmed() + (object.trimmed().isEmpty() ? QString() : u'/' + object);
}

} // namespace

bool TActiveDirectoryClientWinapi::CheckCredentials(const QString &Domain, const QString &User,
                                                    const QString &Password) {
    // The domain goes into the host list and the login name, where a space, colon or slash would
    // change the meaning.
    static const QRegularExpression domainName(QRegularExpression::anchoredPattern(u"[\\w.-]+"_s));
    const QString domain = Domain.trimmed();
    if (!domainName.match(domain).hasMatch() || User.trimmed().isEmpty())
        return false;
    TLDAPSession session;
    session.SetServer(controllersOf(domain));
    session.SetPort(securePort);
    session.SetSSL(true);
    session.SetUser(User + u'@' + domain);
    session.SetPassword(Password);
    // Callers know by exactly these words a domain that can't be reached or has no trusted certificate.
    const QString unreachable = u"Serwer nie działa"_s;
    try {
        session.Connect();
    } catch (const ErrLDAP &error) {
        // A rejected password is told apart from an unreachable server; other errors keep their
        // own message. The code is passed on in each case.
        throw ErrLDAP(error.code == LDAP_INVALID_CREDENTIALS ? u"Nieprawidłowe poświadczenia"_s
                      : error.isUnreachable()                ? unreachable
                                                             : error.message(),
                      error.code);
    } catch (const AbortException &) {
        // A connection that was broken off looks to callers like an unreachable domain.
        throw ErrLDAP(unreachable, LDAP_CONNECT_ERROR);
    }
    return true;
}

QString TActiveDirectoryWinapiUtils::GetPathLDAP(const QString &inDomainName, const QString &inObjName) {
    return pathOf(u"LDAP://"_s, inDomainName, inObjName);
}

QString TActiveDirectoryWinapiUtils::GetPathWinNT(const QString &inDomainName, const QString &inObjName) {
    return pathOf(u"WinNT://"_s, inDomainName, inObjName);
}
