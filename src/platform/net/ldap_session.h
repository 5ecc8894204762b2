#pragma once

#include "platform/system/exception.h"

#include <QStringList>

#include <functional>

struct ldap;
struct ldapcontrol;
struct ldapmsg;
struct timeval;
enum class PendingChange;
class TLdapAttributeList;
class TLdapEntry;
class TLdapEntryList;

// A failure of a directory server or of the way to it.
class ErrLDAP : public Exception {
public:
    ErrLDAP(const QString &message, int code) : Exception(message), code(code) {}

    bool isUnreachable() const; // no answer from the server, or none that can be trusted

    int code; // of the LDAP library
};

// Called after each page of a search, with all that was found so far; AbortSearch ends the search there.
using TSearchCallback = std::function<void(TLdapEntryList &Sender, bool &AbortSearch)>;

// One session with a directory server. What names the server or the user closes an open session when it is
// set; the other settings reach an open session at once. Scopes are those of the LDAP library: 0 the base
// alone, 1 what lies right below it, 2 the whole tree.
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
    int Version() const { return ldapVersion; }
    void SetSSL(bool value);
    // 0: simple bind; 1: Kerberos, without a user as whoever runs this program; 3: the same, and encrypted
    void SetLdapAuthMethod(int value);
    void SetTimeLimit(int value); // seconds; 0: none
    void SetSizeLimit(int value); // entries; 0: none
    void SetDerefAliases(int value);
    void SetChaseReferrals(bool value);
    void SetOperationalAttrs(const QString &names); // separated by commas: also read with an entry
    QString OperationalAttrs() const { return fOperationalAttrs.join(u','); }

    // Throws ErrLDAP and leaves the session closed. With SSL nothing is sent to a server whose certificate is
    // neither trusted nor accepted by the user; when he has refused it, the abort is silent.
    void Connect();
    void Disconnect();
    bool ISConnected() const { return ldappld != nullptr; }

    // Without names of attributes all are read; NoValues asks for their names alone. The entries are added to
    // Result.
    void Search(const QString &Filter, const QString &Base, int Scope, const QStringList &QueryAttrs,
                bool NoValues, TLdapEntryList &Result, const TSearchCallback &SearchProc = {});
    // The attribute's first value in the first entry that fits, else an empty text.
    QString Lookup(const QString &sBase, const QString &sFilter, const QString &sResult, int Scope);
    QString GetDn(const QString &sFilter); // of the first entry below ldapBase that fits, else empty

    // Changes a value of each named attribute in every entry that fits: adds the new one, deletes the old
    // one, or replaces the old one where it is present.
    void ModifySet(const QString &Filter, const QString &Base, int Scope, const QStringList &argNames,
                   const QStringList &argVals, const QStringList &argNewVals, PendingChange ModOp);

    void ReadEntry(TLdapEntry &Entry);
    void WriteEntry(const TLdapEntry &Entry);
    void DeleteEntry(const QString &adn);

    // A number that no entry of the class has yet, picked at random; -1 when all are taken.
    int GetFreeNumber(int Min, int Max, const QString &id, const QString &Objectclass);
    int GetFreeUidNumber(int MinUid, int MaxUID); // throws when all are taken
    int GetFreeGidNumber(int MinGid, int MaxGID);

    QString ldapBase; // where searches begin
    bool fPagedSearch = true;
    int fPageSize = 100;
    int fReferralHops = 32; // only kept: the LDAP library has a limit of its own

    // How people hear of what doesn't stop the work.
    std::function<void(const QString &message)> showError, showWarning;

private:
    struct Question;
    struct Answer;

    void LDAPCheck(int error, bool Critical = true) const;
    void open(const QString &servers);
    void connectSecurely();
    void bind();
    ldap *opened() const; // throws when the session is closed
    void applySettings();

    Answer ask(const Question &question, int sizeLimit, const timeval *timeLimit = nullptr,
               ldapcontrol *control = nullptr) const;
    bool searchPaged(const Question &question, TLdapEntryList &Result, const TSearchCallback &SearchProc);
    void findFirst(const Question &question, TLdapEntryList &found);
    bool checkComplete(const Answer &answer) const;
    void addEntries(const Answer &answer, bool NoValues, TLdapEntryList &to);
    void readAttributes(ldapmsg *entry, TLdapAttributeList &to) const;
    int freeNumberOrThrow(int Min, int Max, const QString &id, const QString &Objectclass);

    ldap *ldappld = nullptr;
    QString ldapServer, ldapUser, ldapPassword;
    int ldapPort = 389;
    int ldapVersion = 3;
    bool ldapSSL = false;
    int ldapAuthMethod = 0;
    int fTimeLimit = 0;
    int fSizeLimit = 0;
    int fDerefAliases = 0;
    bool fChaseReferrals = true;
    QStringList fOperationalAttrs;
};
