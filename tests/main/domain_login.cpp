#include "main/users/directory_login.h"
#include "main/with_users.h"
#include "support/fake_directory.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

class DomainLogin : public WithUsers {
protected:
    static void configure(const QString &server, const QString &domain, const QString &server2 = {},
                          const QString &domain2 = {}) {
        for (const auto &[key, value] : {std::pair{u"Server"_s, server},
                                         {u"Domain"_s, domain},
                                         {u"Server2"_s, server2},
                                         {u"Domain2"_s, domain2}})
            DM->WriteProgramIniString(u"LDAP"_s, key, value);
    }
};

} // namespace

TEST_F(DomainLogin, TheServersAreAskedInTurn) {
    Directory directory;
    const QString up = u"127.0.0.1:%1"_s.arg(directory.server.port), down = u"127.0.0.1:1"_s;
    const QString firm = u"firma.local"_s, other = u"inna.local"_s, right = u"tajne"_s;
    const QString refused = u"Nieprawidłowe poświadczenia"_s, noDomain = u"Nieokreślona domena"_s;
    const struct {
        QString server, domain, server2, domain2, given, password;
        int binds;
        QString error; // none: he is confirmed
    } cases[] = {
        {up, firm, up, other, {}, right, 1, {}},
        {up, other, {}, {}, firm, right, 1, {}},
        {up, other, up, firm, {}, right, 2, {}},
        {down, other, up, other, firm, right, 1, {}},
        {up, firm, {}, {}, {}, u"złe"_s, 1, refused},
        {down, firm, up, firm, {}, u"złe"_s, 1, refused},
        {up, other, down, firm, {}, right, 1, u"Serwer LDAP nie odpowiada"_s},
        {up, {}, up, firm, {}, right, 0, noDomain},
        {up, other, up, {}, {}, right, 1, noDomain},
        {{}, {}, up, firm, {}, right, 0, noDomain},
        {{}, u"127.0.0.1"_s, {}, {}, {}, right, 0, u"Serwer domeny nie odpowiada"_s},
        {up, firm, up, firm, {}, {}, 0, refused},
        {{}, u"127.0.0.1"_s, {}, {}, {}, {}, 0, refused},
    };
    for (const auto &row : cases) {
        SCOPED_TRACE(&row - cases);
        configure(row.server, row.domain, row.server2, row.domain2);
        mainLastError.clear();
        directory.binds = 0;
        EXPECT_EQ(LDAPAuthorization(u"jan"_s, row.password, row.given), row.error.isEmpty());
        EXPECT_EQ(mainLastError, row.error);
        EXPECT_EQ(directory.binds, row.binds);
    }
}

TEST_F(DomainLogin, AnAccountFindsItsUserAndOnlyKnownDomainsAreTrusted) {
    for (const QString &account :
         {u"jan"_s, u"firma.local\\ewa"_s, u"filia.local\\ola"_s, u"STARA\\piotr"_s, u""_s})
        setColumns(addUser(account.isEmpty() ? u"bez"_s : account.section(u'\\', -1)),
                   u"NazwaNT='%1'"_s.arg(account));
    DM->UserT->Requery();
    const auto find = [](const QString &typed) {
        QString login, domain;
        if (!DM->LocateDomainUser(typed, login, domain))
            return QString();
        return u"%1|%2|%3"_s.arg(userField(u"Nazwa").AsString(), login, DM->TrustedDomain(domain));
    };
    configure({}, u"firma.local"_s);
    const std::pair<QString, QString> cases[] = {
        {u"jan"_s, u"jan|jan|firma.local"_s},
        {u"ewa"_s, u"ewa|ewa|firma.local"_s},
        {u"FIRMA\\jan"_s, u"jan|jan|FIRMA"_s},
        {u"STARA\\piotr"_s, u"piotr|piotr|STARA"_s},
        {u"STARA\\jan"_s, u"jan|jan|firma.local"_s},
        {u"firma.local.obca.pl\\jan"_s, u"jan|jan|firma.local"_s},
        {u"jan\\jan"_s, u"jan|jan|firma.local"_s},
        {u"Administrator"_s, u"ADMIN|Administrator|firma.local"_s},
        {u"obca\\administrator"_s, {}},
        {u"ola"_s, {}},
        {u"firma\\"_s, {}},
    };
    for (const auto &[typed, found] : cases)
        EXPECT_EQ(find(typed), found) << typed.toStdString();

    configure({}, u"firma.local"_s, {}, u"filia.local"_s);
    EXPECT_EQ(find(u"ola"_s), u"ola|ola|filia.local"_s);
    EXPECT_EQ(find(u"Filia\\jan"_s), u"jan|jan|firma.local"_s)
        << "an account without a domain is the first one's";
}
