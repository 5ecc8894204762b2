/*
 * Sorts and shortens a list that owns its entries. Sorting by names first works out one text key
 * for each entry and name, then passes a comparison of those keys to the general Sort, which also
 * takes a caller's own comparison.
 */
#include "platform/net/ldap_entry_list.h"

#include "platform/net/ldap_names.h"
#include "platform/sqlserver/functions/collation.h"

#include <QHash>

#include <algorithm>

namespace {

QString sortKey(TLdapEntry &entry, const QString &name) {
    switch (SortTypeFromName(name)) {
    case AT_DN:
        return entry.dn();
    case AT_RDN:
        return GetRdnFromDn(entry.dn());
    case AT_Path:
        return CanonicalName(GetDirFromDn(entry.dn()));
    case AT_Attribute:
        break;
    }
    // GetNamedAttribute adds a missing attribute, so an entry without it sorts as empty text and
    // has an empty attribute afterwards.
    return entry.GetNamedAttribute(name).AsString();
}

// In the order of the Polish alphabet. Letter case decides between texts that are equal otherwise.
int compareKeys(const QString &a, const QString &b) {
    const int order = sqlserver::compareTexts(a.toUtf8(), b.toUtf8());
    // The operands are swapped so that small letters come first: "jan" goes before "Jan", although
    // its code units are higher.
    return order ? order : b.compare(a);
}

} // namespace

TLdapAttributeSortType SortTypeFromName(const QString &Name) {
    return Name == u"*DN*" ? AT_DN : Name == u"*RDN*" ? AT_RDN : Name == u"*PATH*" ? AT_Path : AT_Attribute;
}

void TLdapEntryList::shortenTo(qsizetype count) {
    if (count < Count())
        fList.resize(size_t(count));
}

void TLdapEntryList::Sort(const QStringList &Attributes, bool Asc) {
    // The address can serve as the key because sorting moves the owning pointers, not the entries.
    QHash<const TLdapEntry *, QStringList> keys;
    for (const auto &entry : fList)
        for (const QString &name : Attributes)
            keys[entry.get()] << sortKey(*entry, name);
    Sort(
        [&](TLdapEntry &first, TLdapEntry &second) {
            const QStringList &a = keys[&first], &b = keys[&second];
            int order = 0;
            for (qsizetype i = 0; i < Attributes.size() && order == 0; ++i)
                order = compareKeys(a[i], b[i]);
            return order;
        },
        Asc);
}

// Descending order swaps the arguments instead of reversing the result, so equal entries keep
// their order in both directions.
void TLdapEntryList::Sort(const TCompareLdapEntry &Compare, bool Asc) {
    std::ranges::stable_sort(
        fList, [&](const auto &a, const auto &b) { return Asc ? Compare(*a, *b) < 0 : Compare(*b, *a) < 0; });
}
