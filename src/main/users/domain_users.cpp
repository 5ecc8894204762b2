#include "main/users/domain_users.h"

#include "main/users/directory_login.h"
#include "main/users/users.h"

using namespace Qt::StringLiterals;

namespace {

struct Account {
    QString name;   // NazwaNT, or ADMIN's
    QString domain; // whose word counts for it
    QStringView column = u"NazwaNT";
};

bool isDomain(const QString &name, const QString &domain) {
    return name.compare(domain, Qt::CaseInsensitive) == 0 ||
           name.compare(domain.section(u'.', 0, 0), Qt::CaseInsensitive) == 0;
}

// Each domain has a jan of its own, and one without a domain is the first domain's.
std::vector<Account> accountsOf(const QString &typed, const QString &login) {
    const QString first = directorySetting(u"Domain"_s), second = directorySetting(u"Domain2"_s);
    if (const qsizetype backslash = typed.indexOf(u'\\'); backslash >= 0) {
        const QString domain = typed.first(backslash);
        return {{typed, domain}, {login, isDomain(domain, first) ? domain : first}};
    }
    std::vector<Account> accounts = {{first + u'\\' + login, first}, {login, first}};
    if (!second.isEmpty())
        accounts.push_back({second + u'\\' + login, second});
    if (typed.toUpper() == u"ADMINISTRATOR")
        accounts.push_back({Users::adminName.toString(), first, u"Nazwa"});
    return accounts;
}

} // namespace

bool DomainUsers::LocateDomainUser(const QString &UserName, QString &_login, QString &_domain, int Further) {
    const QString typed = UserName; // callers may pass one text for two arguments
    _login = typed.sliced(typed.indexOf(u'\\') + 1);
    if (_login.isEmpty()) // it would find a user who has no account
        return false;
    QStringList domains;
    for (const auto &[name, domain, column] : accountsOf(typed, _login)) {
        if (domains.contains(domain) || !UserT->Locate(column.toString(), name, {}, true))
            continue;
        domains += domain; // its answer would be the same for another account
        _domain = domain;
        if (domains.size() > Further)
            return true;
    }
    return false;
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
