#pragma once

#include "main/main_components.h"

// Which user of the program an account of the company's domain is: column NazwaNT of USERS holds its login,
// bare or as "domain\login".
class DomainUsers : public virtual MainComponents {
public:
    // True with UserT on the user whom that domain may confirm. People of two domains can have the same
    // login: whom the one doesn't confirm is looked for further in the other (1).
    bool LocateDomainUser(const QString &UserName, QString &_login, QString &_domain, int Further = 0);

    // The domain that LDAPAuthorization may be given for the user on whom UserT stands: Domain itself when
    // the settings or his NazwaNT name it, else an empty one. A domain confirms its own passwords, so whoever
    // could name any would log in as anybody.
    QString TrustedDomain(const QString &Domain) const;
};
