#include "platform/net/ldap_session.h"

#include <QStringList>

#include <ldap.h>

#include <utility>

using namespace Qt::StringLiterals;

namespace {

// A server that accepts the connection and then keeps silent must not hold up a login for good.
constexpr timeval patience{.tv_sec = 30, .tv_usec = 0};

bool isNoAnswer(int error) {
    return error == LDAP_SERVER_DOWN || error == LDAP_CONNECT_ERROR || error == LDAP_TIMEOUT;
}

// Callers tell the two usual reasons by these words.
QString reasonOf(int error) {
    if (isNoAnswer(error))
        return u"Przerwa pracy serwera"_s;
    if (error == LDAP_INVALID_CREDENTIALS)
        return u"Nieprawidłowe poświadczenia"_s;
    return QString::fromUtf8(ldap_err2string(error));
}

QByteArray addressOf(const QString &servers, int port, bool ssl) {
    QStringList addresses;
    for (const QString &server : servers.split(u' ', Qt::SkipEmptyParts))
        addresses << (ssl ? u"ldaps://"_s : u"ldap://"_s) + server +
                         (server.contains(u':') ? QString() : u':' + QString::number(port));
    return addresses.join(u' ').toUtf8();
}

} // namespace

bool ErrLDAP::isUnreachable() const { return isNoAnswer(code); }

void TLDAPSession::SetServer(const QString &value) {
    Disconnect();
    ldapServer = value;
}

void TLDAPSession::SetPort(int value) {
    Disconnect();
    ldapPort = value;
}

void TLDAPSession::SetUser(const QString &value) {
    Disconnect();
    ldapUser = value;
}

void TLDAPSession::SetPassword(const QString &value) {
    Disconnect();
    ldapPassword = value;
}

void TLDAPSession::SetVersion(int value) {
    Disconnect();
    ldapVersion = value;
}

void TLDAPSession::SetSSL(bool value) {
    Disconnect();
    ldapSSL = value;
}

void TLDAPSession::SetLdapAuthMethod(int value) {
    Disconnect();
    ldapAuthMethod = value;
}

void TLDAPSession::SetDerefAliases(int value) {
    fDerefAliases = value;
    applySettings();
}

void TLDAPSession::SetChaseReferrals(bool value) {
    fChaseReferrals = value;
    applySettings();
}

void TLDAPSession::SetReferralHops(int value) {
    fReferralHops = value;
    applySettings();
}

void TLDAPSession::Connect() {
    Disconnect();
    // A name with an empty password is let in by many servers as a guest: it would prove nothing.
    if (!ldapUser.isEmpty() && ldapPassword.isEmpty())
        LDAPCheck(LDAP_INVALID_CREDENTIALS);
    LDAPCheck(ldap_initialize(&ldappld, addressOf(ldapServer, ldapPort, ldapSSL).constData()));
    try {
        LDAPCheck(ldap_set_option(ldappld, LDAP_OPT_PROTOCOL_VERSION, &ldapVersion));
        ldap_set_option(ldappld, LDAP_OPT_NETWORK_TIMEOUT, &patience);
        ldap_set_option(ldappld, LDAP_OPT_TIMEOUT, &patience);
        bind();
    } catch (...) {
        Disconnect();
        throw;
    }
    applySettings();
}

void TLDAPSession::bind() {
    if (ldapAuthMethod != 0)
        throw ErrLDAP(u"Invalid authentication method!"_s, LDAP_AUTH_METHOD_NOT_SUPPORTED);
    QByteArray password = ldapPassword.toUtf8();
    berval credentials{.bv_len = ber_len_t(password.size()), .bv_val = password.data()};
    LDAPCheck(ldap_sasl_bind_s(ldappld, ldapUser.toUtf8().constData(), LDAP_SASL_SIMPLE, &credentials,
                               nullptr, nullptr, nullptr));
}

void TLDAPSession::Disconnect() {
    if (ldappld)
        ldap_unbind_ext_s(std::exchange(ldappld, nullptr), nullptr, nullptr);
}

void TLDAPSession::applySettings() {
    if (!ldappld)
        return;
    ldap_set_option(ldappld, LDAP_OPT_DEREF, &fDerefAliases);
    ldap_set_option(ldappld, LDAP_OPT_REFERRALS, fChaseReferrals ? LDAP_OPT_ON : LDAP_OPT_OFF);
    ldap_set_option(ldappld, LDAP_OPT_REFHOPLIMIT, &fReferralHops);
}

void TLDAPSession::LDAPCheck(int error) const {
    if (error == LDAP_SUCCESS)
        return;
    char *words = nullptr;
    if (ldappld)
        ldap_get_option(ldappld, LDAP_OPT_DIAGNOSTIC_MESSAGE, &words);
    const QString details = QString::fromUtf8(words);
    ldap_memfree(words);
    throw ErrLDAP(details.isEmpty() ? u"LDAP error: %1!"_s.arg(reasonOf(error))
                                    : u"LDAP error! %1: %2."_s.arg(reasonOf(error), details),
                  error);
}
