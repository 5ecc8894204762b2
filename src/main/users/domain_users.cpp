#include "main/users/domain_users.h"

#include "main/users/directory_login.h"

using namespace Qt::StringLiterals;

bool DomainUsers::LocateDomainUser(const QString &UserName, QString &_login, QString &_domain) {
    const QString typed = UserName; // callers may pass one text for two arguments
    QStringList accounts;
    if (const qsizetype backslash = typed.indexOf(u'\\'); backslash >= 0) {
        _login = typed.sliced(backslash + 1);
        _domain = typed.first(backslash);
        accounts = {_login, typed};
    } else {
        _login = typed;
        _domain = directorySetting(u"Domain"_s);
        accounts = {_login, _domain + u'\\' + _login};
        if (const QString second = directorySetting(u"Domain2"_s); !second.isEmpty()) {
            _domain.clear(); // each server is then asked with its own
            accounts += second + u'\\' + _login;
        }
    }
    if (_login.isEmpty()) // it would find a user who has no account
        return false;
    for (const QString &account : std::as_const(accounts))
        if (UserT->Locate(u"NazwaNT"_s, account, {}, true))
            return true;
    return typed.toUpper() == u"ADMINISTRATOR" && UserT->Locate(u"Nazwa"_s, u"ADMIN"_s, {}, true);
}

QString DomainUsers::TrustedDomain(const QString &Domain) const {
    QStringList known;
    for (const QString &setting : {directorySetting(u"Domain"_s), directorySetting(u"Domain2"_s)})
        known << setting << setting.section(u'.', 0, 0);
    if (const QString account = UserT->Active() ? UserT[u"NazwaNT"].AsString() : QString();
        account.contains(u'\\'))
        known << account.section(u'\\', 0, 0);
    return known.contains(Domain, Qt::CaseInsensitive) ? Domain : QString();
}
