#include "platform/net/ldap_session.h"

#include "platform/net/ldap_certificate.h"
#include "platform/net/ldap_negotiation.h"

#include <QRegularExpression>

#include <ldap.h>
#include <openssl/x509.h>

#include <utility>

using namespace Qt::StringLiterals;

namespace {

// A server that accepts the connection and then keeps silent must not hold up a login for good.
constexpr timeval patience{.tv_sec = 30, .tv_usec = 0};
constexpr timeval secondPatience{.tv_sec = 5, .tv_usec = 0};   // with one that was just tried
constexpr timeval searchPatience{.tv_sec = 600, .tv_usec = 0}; // all of a large directory in one answer

// How a user proves who he is.
constexpr int simpleBind = 0, negotiation = 1, encryptedNegotiation = 3;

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

QStringList serversIn(const QString &names) { return names.split(u' ', Qt::SkipEmptyParts); }

QByteArray addressOf(const QString &servers, int port, bool ssl) {
    QStringList addresses;
    for (const QString &server : serversIn(servers))
        addresses << (ssl ? u"ldaps://"_s : u"ldap://"_s) + server +
                         (server.contains(u':') ? QString() : u':' + QString::number(port));
    return addresses.join(u' ').toUtf8();
}

// How the session's next connections are secured. The machine's settings for directories hold for it, except
// that they can't switch the check of certificates off.
void setTls(ldap *session, bool trustedOnly) {
    bool hasAuthorities = false;
    for (const int option : {LDAP_OPT_X_TLS_CACERTFILE, LDAP_OPT_X_TLS_CACERTDIR, LDAP_OPT_X_TLS_CERTFILE,
                             LDAP_OPT_X_TLS_KEYFILE, LDAP_OPT_X_TLS_CRLFILE, LDAP_OPT_X_TLS_CIPHER_SUITE}) {
        char *value = nullptr;
        ldap_get_option(nullptr, option, &value);
        if (value)
            ldap_set_option(session, option, value);
        hasAuthorities |=
            value && (option == LDAP_OPT_X_TLS_CACERTFILE || option == LDAP_OPT_X_TLS_CACERTDIR);
        ldap_memfree(value);
    }
    if (!hasAuthorities)
        ldap_set_option(session, LDAP_OPT_X_TLS_CACERTDIR, X509_get_default_cert_dir());
    const int check = trustedOnly ? LDAP_OPT_X_TLS_DEMAND : LDAP_OPT_X_TLS_NEVER, asClient = 0;
    ldap_set_option(session, LDAP_OPT_X_TLS_REQUIRE_CERT, &check);
    ldap_set_option(session, LDAP_OPT_X_TLS_NEWCTX, &asClient);
}

QByteArray certificateOf(ldap *session) {
    berval bytes{};
    ldap_get_option(session, LDAP_OPT_X_TLS_PEERCERT, &bytes);
    const QByteArray certificate(bytes.bv_val, qsizetype(bytes.bv_len));
    ldap_memfree(bytes.bv_val);
    return certificate;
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

void TLDAPSession::SetTimeLimit(int value) {
    fTimeLimit = value;
    applySettings();
}

void TLDAPSession::SetSizeLimit(int value) {
    fSizeLimit = value;
    applySettings();
}

void TLDAPSession::SetDerefAliases(int value) {
    fDerefAliases = value;
    applySettings();
}

void TLDAPSession::SetChaseReferrals(bool value) {
    fChaseReferrals = value;
    applySettings();
}

void TLDAPSession::SetOperationalAttrs(const QString &names) {
    static const QRegularExpression separators(u"[,\\s]+"_s);
    fOperationalAttrs = names.split(separators, Qt::SkipEmptyParts);
}

void TLDAPSession::Connect() {
    Disconnect();
    // A name with an empty password is let in by many servers as a guest: it would prove nothing.
    if (!ldapUser.isEmpty() && ldapPassword.isEmpty())
        LDAPCheck(LDAP_INVALID_CREDENTIALS);
    try {
        if (ldapSSL)
            connectSecurely();
        else
            open(ldapServer);
        bind();
    } catch (...) {
        Disconnect();
        throw;
    }
    ldap_set_option(ldappld, LDAP_OPT_TIMEOUT, &searchPatience);
    if (ldapVersion < LDAP_VERSION3)
        fPagedSearch = false;
    applySettings();
}

void TLDAPSession::open(const QString &servers) {
    Disconnect();
    LDAPCheck(ldap_initialize(&ldappld, addressOf(servers, ldapPort, ldapSSL).constData()));
    LDAPCheck(ldap_set_option(ldappld, LDAP_OPT_PROTOCOL_VERSION, &ldapVersion));
    ldap_set_option(ldappld, LDAP_OPT_NETWORK_TIMEOUT, &patience);
    ldap_set_option(ldappld, LDAP_OPT_TIMEOUT, &patience);
}

// Each server is tried twice. The first time the library checks the certificate, as it alone sees the
// authorities between the server's and a known one. Only if that fails is the server reached without, to
// learn what is wrong and ask about it. The host's name is always checked here.
void TLDAPSession::connectSecurely() {
    int error = LDAP_SERVER_DOWN;
    bool isRefused = false;
    for (const QString &server : serversIn(ldapServer)) {
        bool isTrusted = true;
        open(server);
        setTls(ldappld, true);
        if (ldap_connect(ldappld) != LDAP_SUCCESS) {
            isTrusted = false;
            open(server);
            ldap_set_option(ldappld, LDAP_OPT_NETWORK_TIMEOUT, &secondPatience);
            setTls(ldappld, false);
            error = ldap_connect(ldappld);
            if (error != LDAP_SUCCESS)
                continue;
            setTls(ldappld, true); // for the servers that this one may refer to
        }
        if (VerifyCert(certificateOf(ldappld), server.left(server.lastIndexOf(u':')), isTrusted))
            return;
        isRefused = true;
    }
    if (isRefused)
        throw AbortException();
    LDAPCheck(error);
}

void TLDAPSession::bind() {
    if (ldapAuthMethod == negotiation || ldapAuthMethod == encryptedNegotiation) {
        if (ldapSSL) // domains refuse to encrypt twice
            ldap_set_option(ldappld, LDAP_OPT_X_SASL_SECPROPS, "maxssf=0");
        else if (ldapAuthMethod == encryptedNegotiation)
            LDAPCheck(ldap_set_option(ldappld, LDAP_OPT_X_SASL_SECPROPS, "minssf=56"));
        return LDAPCheck(bindByNegotiation(ldappld, ldapUser, ldapPassword));
    }
    if (ldapAuthMethod != simpleBind)
        throw ErrLDAP(u"Invalid authentication method!"_s, LDAP_AUTH_METHOD_NOT_SUPPORTED);
    QByteArray password = ldapPassword.toUtf8();
    berval credentials{.bv_len = ber_len_t(password.size()), .bv_val = password.data()};
    LDAPCheck(ldap_sasl_bind_s(ldappld, ldapUser.toUtf8().constData(), LDAP_SASL_SIMPLE, &credentials,
                               nullptr, nullptr, nullptr));
}

void TLDAPSession::Disconnect() {
    if (ldappld)
        LDAPCheck(ldap_unbind_ext_s(std::exchange(ldappld, nullptr), nullptr, nullptr), false);
}

ldap *TLDAPSession::opened() const {
    if (!ldappld)
        LDAPCheck(LDAP_SERVER_DOWN);
    return ldappld;
}

void TLDAPSession::applySettings() {
    if (!ldappld)
        return;
    for (const auto &[option, value] : {std::pair<int, const void *>(LDAP_OPT_TIMELIMIT, &fTimeLimit),
                                        {LDAP_OPT_SIZELIMIT, &fSizeLimit},
                                        {LDAP_OPT_DEREF, &fDerefAliases},
                                        {LDAP_OPT_REFERRALS, fChaseReferrals ? LDAP_OPT_ON : LDAP_OPT_OFF}})
        LDAPCheck(ldap_set_option(ldappld, option, value), false);
}

void TLDAPSession::LDAPCheck(int error, bool Critical) const {
    if (error == LDAP_SUCCESS)
        return;
    char *words = nullptr;
    if (ldappld)
        ldap_get_option(ldappld, LDAP_OPT_DIAGNOSTIC_MESSAGE, &words);
    const QString details = QString::fromUtf8(words);
    ldap_memfree(words);
    const QString message = details.isEmpty() ? u"LDAP error: %1!"_s.arg(reasonOf(error))
                                              : u"LDAP error! %1: %2."_s.arg(reasonOf(error), details);
    if (Critical)
        throw ErrLDAP(message, error);
    if (showError)
        showError(message);
}
