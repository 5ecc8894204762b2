#pragma once

#include "platform/system/exception.h"

#include <QString>

struct ldap;

// A failure of a directory server or of the way to it.
class ErrLDAP : public Exception {
public:
    ErrLDAP(const QString &message, int code) : Exception(message), code(code) {}

    bool isUnreachable() const; // no answer from the server, or none that can be trusted

    int code; // of the LDAP library
};

// One session with a directory server. What names the server or the user closes an open session when it is
// set; the other settings reach an open session at once.
class TLDAPSession {
public:
    TLDAPSession() = default;
    ~TLDAPSession() { Disconnect(); }
    Q_DISABLE_COPY_MOVE(TLDAPSession)

    void SetServer(const QString &value); // several names are separated by blanks, each may end in ":port"
    void SetPort(int value);
    void SetUser(const QString &value);
    void SetPassword(const QString &value);
    void SetVersion(int value);
    void SetSSL(bool value);
    void SetLdapAuthMethod(int value); // 0: simple bind
    void SetDerefAliases(int value);
    void SetChaseReferrals(bool value);
    void SetReferralHops(int value);

    void Connect(); // throws ErrLDAP and leaves the session closed
    void Disconnect();
    bool ISConnected() const { return ldappld != nullptr; }

    QString ldapBase; // where searches begin
    bool fPagedSearch = true;
    int fPageSize = 100;

private:
    void LDAPCheck(int error) const;
    void bind();
    void applySettings();

    ldap *ldappld = nullptr;
    QString ldapServer, ldapUser, ldapPassword;
    int ldapPort = 389;
    int ldapVersion = 3;
    bool ldapSSL = false;
    int ldapAuthMethod = 0;
    int fDerefAliases = 0;
    bool fChaseReferrals = true;
    int fReferralHops = 32;
};
