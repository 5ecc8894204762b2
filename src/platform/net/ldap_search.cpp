/*
 * Runs the session's searches and turns the answers into entries. Each search goes through ask,
 * which returns the result code together with the message; addEntries and readAttributes then copy
 * names and values out of that message, which is freed with its Answer. Search goes page by page
 * when the session allows it and falls back to a single request when the server refuses. Lookup,
 * GetDn and the search for free numbers build on findFirst, which asks for one entry at most.
 */
#include "platform/net/ldap_entry_list.h"
#include "platform/net/ldap_session.h"

#include <QRandomGenerator>

#include <ldap.h>

#include <memory>
#include <numeric>
#include <vector>

using namespace Qt::StringLiterals;

struct TLDAPSession::Question {
    QString filter, base;
    int scope = LDAP_SCOPE_SUBTREE;
    QStringList attributes = {};
    bool NoValues = false;
};

// Keeps the code and the message side by side, since a search that hit a limit reports an error
// and still brings entries.
struct TLDAPSession::Answer {
    struct Free {
        void operator()(LDAPMessage *message) const { ldap_msgfree(message); }
    };

    int result = LDAP_SUCCESS;
    std::unique_ptr<LDAPMessage, Free> message;
};

namespace {

// A negative limit makes the library use the session's own, whereas LDAP_NO_LIMIT asks for none.
constexpr int sessionLimit = -1; // what the session was told

// A page must not take the server longer than this.
constexpr timeval pageTime{.tv_sec = 60, .tv_usec = 0};

// Where the server has stopped; empty at the end of the search.
QByteArray nextPage(ldap *session, LDAPMessage *message) {
    LDAPControl **controls = nullptr;
    // The final 0 keeps the message from being freed here; it still belongs to the Answer.
    ldap_parse_result(session, message, nullptr, nullptr, nullptr, nullptr, &controls, 0);
    QByteArray next;
    if (LDAPControl *const page = ldap_control_find(LDAP_CONTROL_PAGEDRESULTS, controls, nullptr)) {
        ber_int_t total = 0;
        berval cookie{};
        if (ldap_parse_pageresponse_control(session, page, &total, &cookie) == LDAP_SUCCESS)
            next = QByteArray(cookie.bv_val, qsizetype(cookie.bv_len));
        // The library allocated the cookie, so it is freed once copied. It is null when parsing
        // gave none, which is harmless.
        ldap_memfree(cookie.bv_val);
    }
    ldap_controls_free(controls);
    return next;
}

bool cantPage(int result) {
    return result == LDAP_UNAVAILABLE_CRITICAL_EXTENSION || result == LDAP_UNWILLING_TO_PERFORM ||
           result == LDAP_NOT_SUPPORTED;
}

} // namespace

TLDAPSession::Answer TLDAPSession::ask(const Question &question, int sizeLimit, const timeval *timeLimit,
                                       LDAPControl *control) const {
    // Holds the bytes that the pointers below refer to, so it must live until the search returns.
    // The pointer list has to end with null, as the library takes no count.
    QList<QByteArray> names;
    for (const QString &name : question.attributes)
        names << name.toUtf8();
    std::vector<char *> attributes;
    for (QByteArray &name : names)
        attributes.push_back(name.data());
    attributes.push_back(nullptr);
    LDAPControl *controls[] = {control, nullptr};
    timeval limit = timeLimit ? *timeLimit : timeval{};
    LDAPMessage *message = nullptr;
    Answer answer;
    // Without names the library gets null instead of an empty list, which asks for all ordinary
    // attributes. The message is taken over whatever the result is.
    answer.result = ldap_search_ext_s(opened(), question.base.toUtf8().constData(), question.scope,
                                      question.filter.toUtf8().constData(),
                                      names.isEmpty() ? nullptr : attributes.data(), question.NoValues,
                                      controls, nullptr, timeLimit ? &limit : nullptr, sizeLimit, &message);
    answer.message.reset(message);
    return answer;
}

void TLDAPSession::Search(const QString &Filter, const QString &Base, int Scope,
                          const QStringList &QueryAttrs, bool NoValues, TLdapEntryList &Result,
                          const TSearchCallback &SearchProc) {
    const Question question{Filter, Base, Scope, QueryAttrs, NoValues};
    // A false return means that the paging was refused and its entries were removed, so the plain
    // search below starts from the list as it was.
    if (fPagedSearch && fPageSize > 0 && searchPaged(question, Result, SearchProc))
        return;
    const Answer answer = ask(question, sessionLimit);
    checkComplete(answer);
    addEntries(answer, NoValues, Result);
}

// False when the server can't do it; the session then does without for good.
bool TLDAPSession::searchPaged(const Question &question, TLdapEntryList &Result,
                               const TSearchCallback &SearchProc) {
    // The caller's list may already hold entries, and those must survive a fallback.
    const qsizetype countBefore = Result.Count();
    QByteArray next;
    bool isEnough = false;
    do {
        // The cookie is empty in the first round and then repeats what the server sent last. With
        // a page size of 1000 and 2500 matches, a server that fills its pages answers with 1000,
        // 1000 and 500, the last with an empty cookie.
        berval cookie{.bv_len = ber_len_t(next.size()), .bv_val = next.data()};
        LDAPControl *page = nullptr;
        LDAPCheck(ldap_create_page_control(opened(), fPageSize, &cookie, 1, &page));
        // The page size bounds each answer, so no size limit is set, only the time limit for a
        // page.
        const Answer answer = ask(question, LDAP_NO_LIMIT, &pageTime, page);
        ldap_control_free(page);
        if (cantPage(answer.result)) {
            fPagedSearch = false;
            Result.shortenTo(countBefore); // the search begins anew
            return false;
        }
        if (answer.result == LDAP_NO_RESULTS_RETURNED)
            return true;
        // A cut answer ends the loop, but its entries are still added below.
        isEnough = !checkComplete(answer);
        addEntries(answer, question.NoValues, Result);
        next = nextPage(ldappld, answer.message.get());
        if (SearchProc && !isEnough)
            SearchProc(Result, isEnough);
    } while (!isEnough && !next.isEmpty());
    return true;
}

// An answer that the server has cut short is still of use.
bool TLDAPSession::checkComplete(const Answer &answer) const {
    if (answer.result != LDAP_SIZELIMIT_EXCEEDED) {
        LDAPCheck(answer.result);
        return true;
    }
    if (showWarning)
        showWarning(QString::fromUtf8(ldap_err2string(answer.result)));
    return false;
}

// With NoValues an entry gets just its name and keeps the state it was made with. Otherwise it
// counts as being read while its values are filled in, and as browsed after that.
void TLDAPSession::addEntries(const Answer &answer, bool NoValues, TLdapEntryList &to) {
    for (LDAPMessage *at = ldap_first_entry(ldappld, answer.message.get()); at;
         at = ldap_next_entry(ldappld, at)) {
        char *const dn = ldap_get_dn(ldappld, at);
        TLdapEntry &entry = to.Add(std::make_unique<TLdapEntry>(*this, QString::fromUtf8(dn)));
        ldap_memfree(dn);
        if (NoValues)
            continue;
        entry.fState = esReading;
        readAttributes(at, entry.fAttributes);
        entry.fState = esBrowse;
    }
}

void TLDAPSession::readAttributes(LDAPMessage *entry, TLdapAttributeList &to) const {
    BerElement *position = nullptr;
    for (char *name = ldap_first_attribute(ldappld, entry, &position); name;
         name = ldap_next_attribute(ldappld, entry, position)) {
        TLdapAttribute &attribute = to.Add(QString::fromUtf8(name));
        attribute.fState = asBrowse;
        berval **const values = ldap_get_values_len(ldappld, entry, name);
        // The array ends with null and may itself be null, hence both tests. Each value is copied
        // by its length, so binary data with zero bytes stays whole.
        for (berval **value = values; value && *value; ++value)
            attribute.AddValue().SetData(QByteArray((*value)->bv_val, qsizetype((*value)->bv_len)));
        ldap_value_free_len(values);
        ldap_memfree(name);
    }
    // The 0 frees only the position; the buffer that it walks through belongs to the message.
    ber_free(position, 0);
}

void TLDAPSession::ReadEntry(TLdapEntry &Entry) {
    const auto read = [&](const QStringList &names, TLdapAttributeList &to) {
        const Answer answer = ask({u"(objectclass=*)"_s, Entry.dn(), LDAP_SCOPE_BASE, names}, sessionLimit);
        LDAPCheck(answer.result);
        if (LDAPMessage *const found = ldap_first_entry(ldappld, answer.message.get()))
            readAttributes(found, to);
    };
    // Servers send operational attributes only when asked for them by name, so these take a second
    // search and go to a list of their own.
    read({}, Entry.fAttributes);
    if (!fOperationalAttrs.isEmpty())
        read(fOperationalAttrs, Entry.fOperationalAttributes);
}

// The first entry that fits, in a list of one or none.
void TLDAPSession::findFirst(const Question &question, TLdapEntryList &found) {
    const Answer answer = ask(question, 1);
    if (answer.result != LDAP_SIZELIMIT_EXCEEDED) // others may fit as well
        LDAPCheck(answer.result);
    addEntries(answer, question.NoValues, found);
}

// An empty result can mean that no entry fits or that the entry has no value for the attribute.
QString TLDAPSession::Lookup(const QString &sBase, const QString &sFilter, const QString &sResult,
                             int Scope) {
    TLdapEntryList found;
    findFirst({sFilter, sBase, Scope, {sResult}}, found);
    return found.Count() ? found.Items(0).GetNamedAttribute(sResult).AsString() : QString();
}

QString TLDAPSession::GetDn(const QString &sFilter) {
    TLdapEntryList found;
    // Only the name is wanted, so the request asks for a single attribute and without its values.
    findFirst({sFilter, ldapBase, LDAP_SCOPE_SUBTREE, {u"objectclass"_s}, true}, found);
    return found.Count() ? found.Items(0).dn() : QString();
}

// Tries the numbers of the range in random order, none twice, until a search finds no entry of
// that class with the number. Returns -1 for an empty range or when all that were tried are taken.
int TLDAPSession::GetFreeNumber(int Min, int Max, const QString &id, const QString &Objectclass) {
    if (Max < Min)
        return -1;
    // Of a range with more numbers than 16 bits can count, only a part is tried.
    std::vector<quint16> offsets(quint16(Max - Min + 1));
    std::iota(offsets.begin(), offsets.end(), quint16(0));
    while (!offsets.empty()) {
        quint16 &picked = offsets[QRandomGenerator::global()->bounded(quint32(offsets.size()))];
        const int candidate = Min + picked;
        const QString filter =
            u"(&(objectclass=%1)(%2=%3))"_s.arg(Objectclass, id, QString::number(candidate));
        // Every entry has an objectclass, so an empty result here means that there is no such
        // entry.
        if (Lookup(ldapBase, filter, u"objectclass"_s, LDAP_SCOPE_SUBTREE).isEmpty())
            return candidate;
        // The last offset fills the gap and the list shrinks by one. With Min 1000 and offsets 0,
        // 1, 2, 3, if 1001 is taken then 0, 3, 2 are left.
        picked = offsets.back();
        offsets.pop_back();
    }
    return -1;
}

// Turns the -1 of GetFreeNumber into an exception, so the two callers below return only numbers
// that can be used.
int TLDAPSession::freeNumberOrThrow(int Min, int Max, const QString &id, const QString &Objectclass) {
    const int number = GetFreeNumber(Min, Max, id, Objectclass);
    if (number < 0)
        throw Exception(u"No more available numbers for %1!"_s.arg(id));
    return number;
}

int TLDAPSession::GetFreeUidNumber(int MinUid, int MaxUID) {
    return freeNumberOrThrow(MinUid, MaxUID, u"uidNumber"_s, u"posixAccount"_s);
}

int TLDAPSession::GetFreeGidNumber(int MinGid, int MaxGID) {
    return freeNumberOrThrow(MinGid, MaxGID, u"gidNumber"_s, u"posixGroup"_s);
}
