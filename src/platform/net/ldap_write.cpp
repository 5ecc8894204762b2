/*
 * Turns the pending changes of directory entries into requests of the LDAP library. WriteEntry
 * takes an entry's modifications, lets SentModifications lay them out as the null-terminated
 * arrays the library reads, and sends them as an add or a modify, depending on the entry's state.
 * ModifySet gets its entries through Search, edits the attributes in memory and then has each
 * entry write itself. Failures pass through LDAPCheck and throw.
 */
#include "platform/net/ldap_entry_list.h"
#include "platform/net/ldap_session.h"

#include <ldap.h>

#include <list>
#include <vector>

namespace {

// Modifications in the form that the LDAP library takes.
class SentModifications {
public:
    // The structures point into each other, so the order counts: values is filled completely
    // before list takes addresses in it, as a growing vector would move its elements.
    explicit SentModifications(const QList<LdapModification> &modifications) {
        for (const LdapModification &modification : modifications) {
            Sent &sent = all.emplace_back(modification);
            for (QByteArray &value : sent.source.values)
                sent.values.push_back({.bv_len = ber_len_t(value.size()), .bv_val = value.data()});
            for (berval &value : sent.values)
                sent.list.push_back(&value);
            sent.list.push_back(nullptr);
            sent.mod.mod_op = int(modification.change) | LDAP_MOD_BVALUES; // numbered as there
            sent.mod.mod_type = sent.name.data();
            // Without values the pointer is null, which in a delete or a replace removes the whole
            // attribute.
            sent.mod.mod_bvalues = sent.values.empty() ? nullptr : sent.list.data();
            mods.push_back(&sent.mod);
        }
        mods.push_back(nullptr);
    }

    LDAPMod **data() { return mods.data(); }

private:
    struct Sent {
        explicit Sent(const LdapModification &modification)
            : source(modification), name(modification.attribute.toUtf8()) {}

        LdapModification source;
        QByteArray name;
        std::vector<berval> values;
        std::vector<berval *> list;
        LDAPMod mod{};
    };
    // A list, because its elements stay in place while others are added; mods keeps pointers to
    // them.
    std::list<Sent> all;
    std::vector<LDAPMod *> mods;
};

static_assert(int(PendingChange::add) == LDAP_MOD_ADD && int(PendingChange::remove) == LDAP_MOD_DELETE &&
              int(PendingChange::replace) == LDAP_MOD_REPLACE);

} // namespace

void TLDAPSession::WriteEntry(const TLdapEntry &Entry) {
    const QList<LdapModification> modifications = Entry.modifications();
    // Nothing to send also means that no open session is needed, since opened() is not reached.
    if (modifications.isEmpty())
        return;
    SentModifications sent(modifications);
    const auto send = Entry.State() & esNew ? ldap_add_ext_s : ldap_modify_ext_s;
    LDAPCheck(send(opened(), Entry.dn().toUtf8().constData(), sent.data(), nullptr, nullptr));
}

void TLDAPSession::DeleteEntry(const QString &adn) {
    LDAPCheck(ldap_delete_ext_s(opened(), adn.toUtf8().constData(), nullptr, nullptr));
}

void TLDAPSession::ModifySet(const QString &Filter, const QString &Base, int Scope,
                             const QStringList &argNames, const QStringList &argVals,
                             const QStringList &argNewVals, PendingChange ModOp) {
    TLdapEntryList found;
    Search(Filter, Base, Scope, argNames, false, found);
    for (qsizetype at = 0; at < found.Count(); ++at) {
        TLdapEntry &entry = found.Items(at);
        for (qsizetype i = 0; i < argNames.size(); ++i) {
            TLdapAttribute &attribute = entry.GetNamedAttribute(argNames[i]);
            // An add doesn't look for the old value. A replace that doesn't find it adds nothing
            // either.
            const bool isPresent = ModOp != PendingChange::add && attribute.IndexOf(argVals.value(i)) >= 0;
            if (isPresent)
                attribute.DeleteValue(argVals[i]);
            if (ModOp == PendingChange::add || (ModOp == PendingChange::replace && isPresent))
                attribute.AddValue(argNewVals.value(i));
            entry.Write();
        }
    }
}
