#pragma once

#include <QString>

// Proves a user's name and password against the directory of a domain.
class IActiveDirectoryClient {
public:
    virtual ~IActiveDirectoryClient() = default;

    // False without a domain or a name; a refusal or an unreachable domain throws.
    virtual bool CheckCredentials(const QString &Domain, const QString &User, const QString &Password) = 0;
};

// Asks the domain's own controllers, over TLS only: the password must not cross the network in the clear.
class TActiveDirectoryClientWinapi : public IActiveDirectoryClient {
public:
    bool CheckCredentials(const QString &Domain, const QString &User, const QString &Password) override;
};

// Paths by which other programs name an object of a domain, or without one the domain itself.
class TActiveDirectoryWinapiUtils {
public:
    static QString GetPathLDAP(const QString &inDomainName, const QString &inObjName = {});
    static QString GetPathWinNT(const QString &inDomainName, const QString &inObjName = {});
};
