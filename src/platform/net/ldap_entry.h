#pragma once

#include "platform/net/ldap_attribute.h"

#include <QList>

#include <functional>

class TLDAPSession;

enum TLdapEntryState {
    esNew = 1,
    esBrowse = 2,
    esReading = 4,
    esWriting = 8,
    esModified = 16,
    esDeleted = 32
};
Q_DECLARE_FLAGS(TLdapEntryStates, TLdapEntryState)
Q_DECLARE_OPERATORS_FOR_FLAGS(TLdapEntryStates)

using TDataNotifyEvent = std::function<void(TLdapAttributeData &Sender)>;

// Some values of one attribute that are sent together.
struct LdapModification {
    PendingChange change;
    QString attribute;
    QList<QByteArray> values; // none: with `remove`, the whole attribute

    bool operator==(const LdapModification &) const = default;
};

// An entry of the directory. Its session must outlive it.
class TLdapEntry {
public:
    TLdapEntry(TLDAPSession &ASession, const QString &adn) : fSession(ASession), fdn(adn) {}
    Q_DISABLE_COPY_MOVE(TLdapEntry)

    void Read();
    void Write(); // nothing when it has not changed
    void Delete();

    const QString &dn() const { return fdn; }
    void SetDn(const QString &adn); // of an entry that was read: the next write adds a copy with that name

    TLDAPSession &Session() const { return fSession; }
    TLdapEntryStates State() const { return fState; }
    TLdapAttributeList &Attributes() { return fAttributes; }
    TLdapAttributeList &OperationalAttributes() { return fOperationalAttributes; }
    TLdapAttribute &GetNamedAttribute(const QString &AName); // adds a missing one, without values

    // What the next write sends.
    QList<LdapModification> modifications() const;

    TDataNotifyEvent OnChange; // a value has changed
    int Tag = 0;

private:
    friend class TLDAPSession;
    friend class TLdapAttribute;
    friend class TLdapAttributeData;
    void becomeNew();

    TLDAPSession &fSession;
    QString fdn;
    TLdapEntryStates fState = esNew;
    TLdapAttributeList fAttributes{*this}, fOperationalAttributes{*this};
};
