#pragma once

#include <QString>

// Distinguished names: "cn=Jan,ou=Kadry,o=Firma". Only CanonicalName knows that "\," separates nothing.

QString CanonicalName(const QString &dn); // "Jan/Kadry/Firma/"; empty when dn is none
QString GetRdnFromDn(const QString &dn);  // "cn=Jan"
QString GetDirFromDn(const QString &dn);  // "ou=Kadry,o=Firma"

struct RdnParts {
    QString Attr, Value;
};
RdnParts SplitRdn(const QString &rdn); // "cn", "Jan"
