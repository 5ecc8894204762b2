#pragma once

#include "platform/net/ldap_entry.h"

// Negative when the first comes first, positive when the second does, else 0.
using TCompareLdapEntry = std::function<int(TLdapEntry &Entry1, TLdapEntry &Entry2)>;

enum TLdapAttributeSortType { AT_Attribute, AT_DN, AT_RDN, AT_Path };

// "*DN*", "*RDN*" and "*PATH*" (of the parent); any other name is an attribute's.
TLdapAttributeSortType SortTypeFromName(const QString &Name);

class TLdapEntryList {
public:
    TLdapEntryList() = default;
    Q_DISABLE_COPY_MOVE(TLdapEntryList)

    qsizetype Count() const { return qsizetype(fList.size()); }
    TLdapEntry &Items(qsizetype Index) const { return *fList[size_t(Index)]; }
    TLdapEntry &Add(std::unique_ptr<TLdapEntry> Entry) { return *fList.emplace_back(std::move(Entry)); }
    void Clear() { fList.clear(); }
    void shortenTo(qsizetype count); // frees the entries behind

    // Entries that are equal keep their order.
    void Sort(const QStringList &Attributes, bool Asc);
    void Sort(const TCompareLdapEntry &Compare, bool Asc);

private:
    std::vector<std::unique_ptr<TLdapEntry>> fList;
};
