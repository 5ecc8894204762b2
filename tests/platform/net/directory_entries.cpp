/*
 * Runs searches, changes and sorting of directory entries against an in-memory server and judges
 * them largely by the requests it notes in `heard`. A test fills directory.entries, acts through
 * the session or an entry, and compares the notes with the expected wording. The server doesn't
 * apply writes to its entries, so reading an entry again brings back the values the test began
 * with. The helpers clear the notes first, so that a comparison sees only the operation in
 * question. The tests of names at the end need no server.
 */
#include "platform/net/entry_directory.h"
#include "platform/net/ldap_entry_list.h"
#include "platform/net/ldap_names.h"
#include "platform/net/ldap_session.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

#include <ldap.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Connects before each test and fails it at the end if the session has shown an error; warnings
// are only collected, for the tests to count. `directory` is declared before `session`, so the
// server outlives its client.
class DirectoryEntries : public testing::Test {
protected:
    DirectoryEntries() {
        session.SetServer(u"127.0.0.1"_s);
        session.SetPort(directory.server.port);
        session.showError = [this](const QString &message) { errors << message; };
        session.showWarning = [this](const QString &message) { warnings << message; };
        session.Connect();
    }
    ~DirectoryEntries() override {
        session.Disconnect();
        EXPECT_EQ(errors.join(u'|'), QString());
    }

    // Name and uid are both the entry's position, so a result shows at once whether order and page
    // limits were kept.
    void addPeople(int count) {
        for (int i = 0; i < count; ++i)
            directory.entries << DirectoryEntry{"cn=" + QByteArray::number(i),
                                                {{"uid", {QByteArray::number(i)}}}};
    }

    // Searches without pages, so that one request brings everything. The reference points into
    // `found`, which the next call empties, so take a new one after each call.
    TLdapEntry &findOnly() {
        found.Clear();
        session.fPagedSearch = false;
        session.Search(u"(cn=*)"_s, u"o=Firma"_s, LDAP_SCOPE_SUBTREE, {}, false, found);
        directory.heard.clear();
        return found.Items(0);
    }

    // Gives back just what this one Write() sent, empty when it sent nothing.
    QString written(TLdapEntry &entry) {
        directory.heard.clear();
        entry.Write();
        return directory.heard.join(u'|');
    }

    EntryDirectory directory;
    TLDAPSession session;
    TLdapEntryList found;
    QStringList errors, warnings;
};

} // namespace

TEST_F(DirectoryEntries, AreFoundInPages) {
    addPeople(250);
    QList<qsizetype> counts;
    // The callback sees the running total after each page and ends the search once there are
    // `enough` entries.
    const auto search = [&](qsizetype enough) {
        found.Clear();
        counts.clear();
        directory.heard.clear();
        session.Search(u"(cn=*)"_s, u"o=Firma"_s, LDAP_SCOPE_SUBTREE, {u"uid"_s}, false, found,
                       [&](TLdapEntryList &all, bool &AbortSearch) {
                           counts << all.Count();
                           AbortSearch = all.Count() >= enough;
                       });
    };
    search(1000);
    // 250 entries in pages of 100 take three requests, the last of them bringing 50.
    EXPECT_THAT(directory.heard, ElementsAre(u"100 from 0"_s, u"100 from 100"_s, u"100 from 200"_s));
    EXPECT_THAT(counts, ElementsAre(100, 200, 250));
    EXPECT_EQ(found.Items(249).dn(), u"cn=249"_s);
    // The attribute was asked for as "uid", so its name is found whatever the case.
    EXPECT_EQ(found.Items(249).GetNamedAttribute(u"UID"_s).AsString(), u"249"_s);
    EXPECT_EQ(found.Items(249).State(), esBrowse);

    // The total reaches 200 with the second page, so the third is never asked for.
    search(200);
    EXPECT_THAT(counts, ElementsAre(100, 200));

    // The second page is number 1. Its entries arrive along with the size limit, so 200 are kept
    // and the user gets a warning instead of an exception.
    directory.pageResults[1] = LDAP_SIZELIMIT_EXCEEDED;
    search(1000);
    EXPECT_EQ(found.Count(), 200);
    EXPECT_EQ(warnings.size(), 1);

    // Being busy says nothing about whether the server knows pages, so the error is passed on and
    // paging stays switched on.
    directory.pageResults[1] = LDAP_BUSY;
    EXPECT_THROW(search(1000), ErrLDAP);
    EXPECT_TRUE(session.fPagedSearch);
}

TEST_F(DirectoryEntries, AreFoundWithoutPagesWhereTheServerHasNone) {
    addPeople(250);
    // Both codes mean that the server won't do pages, and the session has to begin again without
    // them.
    for (const int refusal : {LDAP_UNAVAILABLE_CRITICAL_EXTENSION, LDAP_UNWILLING_TO_PERFORM}) {
        directory.pageResults[1] = refusal; // the first page was found already
        session.fPagedSearch = true;
        found.Clear();
        // 100 entries have come in before the refusal, so 250 rather than 350 shows that they were
        // dropped. The second search adds to the same list, hence 500, and goes without pages from
        // the start.
        for (const int count : {250, 500}) {
            session.Search(u"(cn=*)"_s, u"o=Firma"_s, LDAP_SCOPE_SUBTREE, {}, true, found);
            EXPECT_EQ(found.Count(), count);
            EXPECT_FALSE(session.fPagedSearch);
        }
    }
    // These searches passed true where the paged ones passed false, and their entries stay esNew
    // instead of esBrowse.
    EXPECT_EQ(found.Items(0).State(), esNew);
    EXPECT_EQ(warnings.size(), 0);

    // The server sends the first 10 of 250 and reports that the limit was exceeded, which again
    // means a warning and a shorter list.
    session.SetSizeLimit(10);
    found.Clear();
    session.Search(u"(cn=*)"_s, u"o=Firma"_s, LDAP_SCOPE_SUBTREE, {}, false, found);
    EXPECT_EQ(found.Count(), 10);
    EXPECT_EQ(warnings.size(), 1);
}

TEST_F(DirectoryEntries, AnswerSingleQuestions) {
    directory.entries = {{"cn=Jan,o=Firma", {{"mail", {"jan@firma.pl", "j@firma.pl"}}}},
                         {"cn=Ewa,o=Firma", {}}};
    // Of several entries and values, the first value of the first entry is the answer.
    EXPECT_EQ(session.Lookup(u"o=Firma"_s, u"(cn=*)"_s, u"mail"_s, LDAP_SCOPE_SUBTREE), u"jan@firma.pl"_s);
    EXPECT_EQ(session.GetDn(u"(cn=*)"_s), u"cn=Jan,o=Firma"_s);
    // Finding nothing gives an empty string; only a missing connection is an error.
    directory.entries.clear();
    EXPECT_EQ(session.Lookup(u"o=Firma"_s, u"(cn=*)"_s, u"mail"_s, LDAP_SCOPE_SUBTREE), QString());
    EXPECT_EQ(session.GetDn(u"(cn=*)"_s), QString());
    session.Disconnect();
    EXPECT_THROW(session.GetDn(u"(cn=*)"_s), ErrLDAP);
}

TEST_F(DirectoryEntries, LeaveSomeNumbersFree) {
    for (const char *number : {"1000", "1002"})
        directory.entries << DirectoryEntry{number, {{"objectclass", {"posixAccount"}}}};
    // The entry's name stands for its number here. An entry is found when the raw request mentions
    // both uidNumber and that number, so a question about 1001 finds nobody.
    directory.fits = [](const DirectoryEntry &entry, const QByteArray &request) {
        return request.contains("uidNumber") && request.contains(entry.dn);
    };
    EXPECT_EQ(session.GetFreeUidNumber(1000, 1002), 1001);
    // A range that ends before it begins has no numbers to try and gives -1, unlike a range that
    // is full, which throws below.
    EXPECT_EQ(session.GetFreeNumber(5, 4, u"uidNumber"_s, u"posixAccount"_s), -1);
    directory.entries << DirectoryEntry{"1001", {{"objectclass", {"posixAccount"}}}};
    try {
        session.GetFreeUidNumber(1000, 1002);
        ADD_FAILURE();
    } catch (const Exception &error) {
        EXPECT_EQ(error.message(), u"No more available numbers for uidNumber!"_s);
    }
}

TEST_F(DirectoryEntries, SendOnlyTheirChanges) {
    // The photo is a byte that is not valid UTF-8, and the seat has a single empty value; both are
    // used at the end of the test.
    directory.entries = {{"cn=Jan", {{"mail", {"a", "b"}}, {"photo", {"\xff"}}, {"seat", {""}}}}};
    // `sent` is the part after "modify cn=Jan: ", and empty when no request may go out. Adding a
    // value that is there already sends nothing, deleting ignores case but sends the stored
    // spelling, and SetAsString() changes the first value only.
    const struct {
        std::function<void(TLdapAttribute &)> change;
        QString sent;
    } cases[] = {
        {[](auto &mail) { mail.AddValue(u"c"_s); }, u"add mail c"_s},
        {[](auto &mail) { mail.AddValue(u"a"_s); }, {}},
        {[](auto &mail) { mail.DeleteValue(u"A"_s); }, u"delete mail a"_s},
        {[](auto &mail) { mail.SetAsString(u"c"_s); }, u"replace mail c,b"_s},
        {[](auto &mail) { mail.SetAsString({}); }, u"delete mail "_s},
        {[](auto &mail) {
             // Once no value is left the request names the attribute without values, which deletes
             // it as a whole in LDAP.
             mail.DeleteValue(u"a"_s);
             mail.DeleteValue(u"b"_s);
         },
         u"delete mail "_s},
        {[](auto &mail) {
             // The server never heard of the value, so dropping it again leaves nothing to send.
             mail.AddValue(u"c"_s);
             mail.DeleteValue(u"c"_s);
         },
         {}},
        {[](auto &mail) {
             // Adding a deleted value again takes back the deletion.
             mail.DeleteValue(u"a"_s);
             mail.AddValue(u"a"_s);
         },
         {}},
        {[](auto &mail) {
             // Without SetAsString() the changes go out one by one, and the untouched b isn't
             // mentioned.
             mail.DeleteValue(u"a"_s);
             mail.AddValue(u"c"_s);
         },
         u"delete mail a; add mail c"_s},
        // Whatever happens beside a replacement must be part of it.
        {[](auto &mail) {
             mail.SetAsString(u"c"_s);
             mail.AddValue(u"d"_s);
         },
         u"replace mail c,b,d"_s},
        {[](auto &mail) {
             // b is gone and a has become c, so the replacement lists c alone.
             mail.DeleteValue(u"b"_s);
             mail.SetAsString(u"c"_s);
         },
         u"replace mail c"_s},
        {[](auto &mail) {
             mail.SetAsString(u"c"_s);
             mail.DeleteValue(u"b"_s);
             mail.AddValue(u"b"_s);
         },
         u"replace mail c,b"_s},
        {[](auto &mail) {
             // Both c and b are taken out of the pending replacement, which leaves d as its only
             // value.
             mail.SetAsString(u"c"_s);
             mail.DeleteValue(u"b"_s);
             mail.DeleteValue(u"c"_s);
             mail.AddValue(u"d"_s);
         },
         u"replace mail d"_s},
    };
    for (const auto &[change, sent] : cases) {
        TLdapEntry &entry = findOnly();
        change(entry.GetNamedAttribute(u"mail"_s));
        EXPECT_EQ(written(entry), sent.isEmpty() ? sent : u"modify cn=Jan: "_s + sent);
        // The first Write() settles the changes, so a second one must have nothing to say.
        EXPECT_EQ(written(entry), QString());
    }

    TLdapEntry &entry = findOnly();
    TLdapAttribute &mail = entry.GetNamedAttribute(u"mail"_s);
    mail.DeleteValue(u"b"_s);
    entry.Write();
    mail.SetAsString(u"c"_s);
    EXPECT_EQ(written(entry), u"modify cn=Jan: replace mail c"_s); // what was deleted doesn't come back
    // The attribute is gone from the server after this Write(), so the next value is a plain
    // addition with no trace of the old ones.
    mail.Delete();
    entry.Write();
    mail.AddValue(u"b"_s);
    EXPECT_EQ(written(entry), u"modify cn=Jan: add mail b"_s);

    EXPECT_EQ(mail.Values(0).DataType(), dtText);
    EXPECT_EQ(entry.GetNamedAttribute(u"photo"_s).Values(0).DataType(), dtBinary);
    // The empty value the seat had is neither sent again nor deleted.
    entry.GetNamedAttribute(u"seat"_s).AddValue(u"1"_s);
    EXPECT_EQ(written(entry), u"modify cn=Jan: add seat 1"_s);
}

TEST_F(DirectoryEntries, AreCopiedUnderANewName) {
    directory.entries = {{"cn=Jan,o=Firma", {{"cn", {"Jan"}}, {"mail", {"a", "b"}}}}};
    TLdapEntry &entry = findOnly();
    int changes = 0;
    entry.OnChange = [&](TLdapAttributeData &) { ++changes; };
    entry.GetNamedAttribute(u"mail"_s).DeleteValue(u"a"_s);
    // A new name turns the entry into a new one, so Write() sends an add with all that is left
    // instead of a modify. The cn value follows the name, which is the second of the two changes
    // counted.
    entry.SetDn(u"cn=Ewa,o=Firma"_s);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(entry.State(), esNew | esModified);
    EXPECT_EQ(written(entry), u"add cn=Ewa,o=Firma: cn Ewa; mail b"_s);

    entry.Read();
    EXPECT_EQ(entry.State(), esBrowse);
    // The server kept its own entry as it was, so the deleted value is back after reading.
    EXPECT_EQ(entry.GetNamedAttribute(u"mail"_s).ValueCount(), 2);
    EXPECT_EQ(entry.OperationalAttributes().Count(), 0);
    // Without names set here, reading an entry leaves its operational attributes empty.
    session.SetOperationalAttrs(u"createTimestamp,creatorsName"_s);
    EXPECT_EQ(session.OperationalAttrs(), u"createTimestamp,creatorsName"_s);
    entry.Read();
    EXPECT_EQ(entry.OperationalAttributes().Count(), 2);

    directory.heard.clear();
    entry.Delete();
    EXPECT_THAT(directory.heard, ElementsAre(u"delete cn=Ewa,o=Firma"_s));
}

TEST_F(DirectoryEntries, AreChangedTogether) {
    directory.entries = {{"cn=Jan", {{"mail", {"a", "b"}}}}, {"cn=Ewa", {{"mail", {"b"}}}}};
    // The entry without the value a gets no request for remove or replace, while add reaches both.
    const struct {
        PendingChange change;
        QStringList heard;
    } cases[] = {
        {PendingChange::add, {u"modify cn=Jan: add mail c"_s, u"modify cn=Ewa: add mail c"_s}},
        {PendingChange::remove, {u"modify cn=Jan: delete mail a"_s}},
        {PendingChange::replace, {u"modify cn=Jan: delete mail a; add mail c"_s}},
    };
    // With paging off the search is noted as the single word that each expected list begins with.
    session.fPagedSearch = false;
    for (const auto &[change, heard] : cases) {
        directory.heard.clear();
        session.ModifySet(u"(cn=*)"_s, u"o=Firma"_s, LDAP_SCOPE_SUBTREE, {u"mail"_s}, {u"a"_s}, {u"c"_s},
                          change);
        EXPECT_EQ(directory.heard, QStringList(u"search"_s) + heard);
    }
}

TEST_F(DirectoryEntries, AreSorted) {
    directory.entries = {{"cn=b,ou=Z", {{"sn", {"Żak"}}}},
                         {"cn=c,ou=A", {{"sn", {"Lis"}}}},
                         {"cn=a,ou=Z", {{"sn", {"Łoś"}}}},
                         {"cn=d,ou=A", {}}};
    findOnly();
    // An entry without the attribute comes first when ascending. Keys apply in turn: by path c and
    // d come before a and b, then the first part of the name decides within each pair. No keys
    // leave the order of the case before, so the last two cases belong together.
    const struct {
        QStringList keys;
        bool ascending;
        QString order;
    } cases[] = {
        {{u"sn"_s}, true, u"dcab"_s},
        {{u"sn"_s}, false, u"bacd"_s},
        {{u"*PATH*"_s, u"*RDN*"_s}, true, u"cdab"_s},
        {{u"*DN*"_s}, false, u"dcba"_s},
        {{}, true, u"dcba"_s},
    };
    for (const auto &[keys, ascending, order] : cases) {
        found.Sort(keys, ascending);
        QString got;
        // The fourth character is the letter after "cn=", which tells the entries apart.
        for (qsizetype i = 0; i < found.Count(); ++i)
            got += found.Items(i).dn()[3];
        EXPECT_EQ(got, order);
    }
}

TEST(DirectoryNames, AreTakenApart) {
    const QString dn = u"cn=Jan,ou=Kadry,o=Firma"_s;
    EXPECT_EQ(CanonicalName(dn), u"Jan/Kadry/Firma/"_s);
    // An escaped comma belongs to the value and loses its backslash; it doesn't begin a new part.
    EXPECT_EQ(CanonicalName(u"cn=Lis\\, Jan,o=Żuk"_s), u"Lis, Jan/Żuk/"_s);
    EXPECT_EQ(CanonicalName({}), QString());
    EXPECT_EQ(CanonicalName(u"Jan"_s), QString());
    EXPECT_EQ(GetRdnFromDn(dn), u"cn=Jan"_s);
    EXPECT_EQ(GetDirFromDn(dn), u"ou=Kadry,o=Firma"_s);
    // A name of one part has nothing above it.
    EXPECT_EQ(GetDirFromDn(u"o=Firma"_s), QString());
    const auto [name, value] = SplitRdn(dn);
    EXPECT_EQ(name + u'|' + value, u"cn|Jan"_s);
}
