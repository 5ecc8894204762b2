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
        hosts = QString::fromUtf8(found).remove(port);
    }
    ldap_memfree(found);
    return hosts.isEmpty() ? domain : hosts;
}

} // namespace

bool TActiveDirectoryClientWinapi::CheckCredentials(const QString &Domain, const QString &User,
                                                    const QString &Password) {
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
    try {
        session.Connect();
    } catch (const ErrLDAP &error) {
        // Callers know an unreachable domain, one without a trusted certificate included, by exactly these
        // words.
        throw ErrLDAP(error.code == LDAP_INVALID_CREDENTIALS ? u"Nieprawidłowe poświadczenia"_s
                      : error.isUnreachable()                ? u"Serwer nie działa"_s
                                                             : error.message(),
                      error.code);
    }
    return true;
}
