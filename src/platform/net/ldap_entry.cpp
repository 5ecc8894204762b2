/*
 * Keeps a directory entry's local copy and tracks what must be sent to bring the server in line
 * with it. Read, Write and Delete leave the traffic to the session and only move the state flags
 * around it; modifications turns the marks on attributes and values into the list to send. A write
 * clears those marks only after the session has returned normally, so after an exception the same
 * changes are still pending. Giving a read entry another name turns it into a new one, with its
 * values marked as additions.
 */
#include "platform/net/ldap_entry.h"

#include "platform/net/ldap_names.h"
#include "platform/net/ldap_session.h"

#include <QScopeGuard>

void TLdapEntry::Read() {
    fAttributes.Clear();
    fOperationalAttributes.Clear();
    fState = esReading;
    // The guard also runs when the session throws, so the entry doesn't stay in the reading state.
    // The assignment drops all other flags, such as esNew.
    const auto done = qScopeGuard([this] { fState = esBrowse; });
    fSession.ReadEntry(*this);
}

void TLdapEntry::Write() {
    if (!(fState & esModified))
        return;
    {
        fState |= esWriting;
        const auto done = qScopeGuard([this] { fState.setFlag(esWriting, false); });
        fSession.WriteEntry(*this);
    }
    // Reached only when WriteEntry hasn't thrown. A deleted attribute starts over as new; others
    // just lose their modified flag.
    fState.setFlag(esModified, false);
    for (const auto &attribute : fAttributes) {
        attribute->fState = attribute->fState & asDeleted ? asNew : attribute->fState & ~asModified;
        attribute->replacesAll = false;
        // What is deleted stays so: as unchanged it would come back with the next replacement of the
        // attribute.
        for (const auto &value : attribute->fValues)
            value->fModOp = value->isDeleted() ? PendingChange::dropped : PendingChange::unchanged;
    }
}

void TLdapEntry::Delete() {
    fSession.DeleteEntry(fdn);
    fState |= esDeleted;
}

void TLdapEntry::SetDn(const QString &adn) {
    if (adn != fdn && fState & esBrowse) {
        // From "cn=Jan,ou=Kadry" to "cn=Anna,ou=Kadry" the cn attribute becomes "Anna". If only
        // the parent changes, the attribute is left alone.
        if (const QString rdn = GetRdnFromDn(adn); rdn != GetRdnFromDn(fdn)) {
            const auto [name, value] = SplitRdn(rdn);
            TLdapAttribute *const attribute = fAttributes.AttributeOf(name);
            if (attribute && !attribute->AsString().isEmpty())
                attribute->SetAsString(value);
        }
        becomeNew();
    }
    fdn = adn;
}

void TLdapEntry::becomeNew() {
    for (const auto &attribute : fAttributes) {
        attribute->fState = asNew | asModified;
        attribute->replacesAll = false;
        // Values marked for removal exist only on the old entry, so the copy has nothing to
        // remove.
        std::erase_if(attribute->fValues,
                      [](const auto &value) { return value->fModOp == PendingChange::remove; });
        for (const auto &value : attribute->fValues)
            if (!value->isDeleted())
                value->fModOp = PendingChange::add;
    }
    fState = esNew;
    // Without attributes there is nothing to add, and Write returns at once.
    fState.setFlag(esModified, fAttributes.Count() > 0);
}

TLdapAttribute &TLdapEntry::GetNamedAttribute(const QString &AName) {
    TLdapAttribute *const found = fAttributes.AttributeOf(AName);
    return found ? *found : fAttributes.Add(AName);
}

QList<LdapModification> TLdapEntry::modifications() const {
    const bool isNew = fState & esNew; // the server has nothing to delete then
    QList<LdapModification> list;
    for (const auto &attribute : fAttributes) {
        if (attribute->fState & asDeleted) {
            if (!isNew)
                list.append({PendingChange::remove, attribute->Name(), {}});
            continue;
        }
        if (!(attribute->fState & asModified))
            continue;
        // Deleted first: a new value may be the same as an old one to the server, and isn't taken beside it.
        for (const PendingChange change :
             {PendingChange::remove, PendingChange::add, PendingChange::replace}) {
            QList<QByteArray> values;
            for (const auto &value : attribute->fValues)
                if (value->fModOp == change)
                    values.append(value->fData);
            // Replacing "a" by "b" through a removal and an addition gives two items, first remove
            // with "a", then add with "b". Empty groups are left out, because a removal without
            // values means the whole attribute.
            if (!values.isEmpty() && !(isNew && change == PendingChange::remove))
                list.append({change, attribute->Name(), values});
        }
    }
    return list;
}
