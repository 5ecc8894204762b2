/*
 * Splits distinguished names into their parts, by the LDAP library for CanonicalName and by plain
 * text search for the others.
 */
#include "platform/net/ldap_names.h"

#include "platform/net/ldap_text.h"

#include <ldap.h>

#include <algorithm>

QString CanonicalName(const QString &dn) {
    LDAPDN components = nullptr;
    QString name;
    if (ldap_str2dn(StringToUTF8Len(dn).constData(), &components, LDAP_DN_FORMAT_LDAP) != LDAP_SUCCESS)
        return name;
    for (LDAPRDN *component = components; component && *component; ++component) {
        // A component may have several parts: "cn=Jan+uid=5" becomes "Jan+5/".
        for (LDAPAVA **part = *component; *part; ++part) {
            name += part == *component ? QString() : QString(u'+');
            name += UTF8ToStringLen((*part)->la_value.bv_val, qsizetype((*part)->la_value.bv_len));
        }
        name += u'/';
    }
    ldap_dnfree(components);
    return name;
}

QString GetRdnFromDn(const QString &dn) { return dn.section(u',', 0, 0); }

QString GetDirFromDn(const QString &dn) { return dn.section(u',', 1); }

RdnParts SplitRdn(const QString &rdn) {
    // Without "=" the index is -1, so the name is empty and the value is the text up to the first
    // comma.
    const qsizetype equals = rdn.indexOf(u'=');
    return {rdn.left(std::max<qsizetype>(equals, 0)), rdn.sliced(equals + 1).section(u',', 0, 0)};
}
