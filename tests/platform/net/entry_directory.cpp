/*
 * Plays a small LDAP server in raw BER. answer() reads one message, hands searches to search() and
 * adds and modifies to noteWrite(), and confirms every request other than a search or an unbind
 * with a success. What was asked is put into words in `heard`, while `entries` stays as the test
 * filled it. An unbind or an unreadable message makes answer() return false, which ends the loop
 * that serves the peer. Values scanned with "m" point into the BerElement they came from, so that
 * element has to outlive them.
 */
#include "platform/net/entry_directory.h"

#include <lber.h>
#include <ldap.h>

#include <memory>

using namespace Qt::StringLiterals;

namespace {

struct FreeBer {
    // The 1 frees the buffer along with the element.
    void operator()(BerElement *ber) const { ber_free(ber, 1); }
};
using Ber = std::unique_ptr<BerElement, FreeBer>;

Ber newBer() { return Ber(ber_alloc_t(LBER_USE_DER)); }

Ber berOf(const berval &bytes) { return Ber(ber_init(const_cast<berval *>(&bytes))); }

QByteArray bytesOf(const Ber &ber) {
    berval bytes{};
    // The 0 means no copy: `bytes` points into the element's own buffer, so the QByteArray below
    // has to copy it while the element lives.
    ber_flatten2(ber.get(), &bytes, 0);
    return QByteArray(bytes.bv_val, qsizetype(bytes.bv_len));
}

QString textOf(const berval &value) { return QString::fromUtf8(value.bv_val, qsizetype(value.bv_len)); }

QByteArray readMessage(Peer &peer) {
    // The first two bytes are the tag and the length. Up to 0x7f the length is meant as it stands;
    // above, its low seven bits count the length bytes that follow. With 30 82 01 2c, two more
    // bytes are read, and 0x012c makes 300 bytes of content. A closed connection leaves the size
    // at 0 and a message that answer() can't decode.
    QByteArray message = peer.read(2);
    qsizetype size = message.size() == 2 ? quint8(message[1]) : 0;
    if (size > 0x7f) {
        const QByteArray longSize = peer.read(size & 0x7f);
        message += longSize;
        size = longSize.toHex().toLongLong(nullptr, 16);
    }
    return message + peer.read(size);
}

void sendResult(Peer &peer, int id, ber_tag_t kind, int result, const QByteArray &control = {}) {
    const Ber reply = newBer();
    // The outer sequence stays open so that a control can still follow the result; the last printf
    // closes it. "t" sets the tag of the next element, here the kind of the reply.
    ber_printf(reply.get(), "{it{ess}", id, kind, result, "", "");
    if (!control.isEmpty())
        ber_printf(reply.get(), "t{{so}}", ber_tag_t(LDAP_TAG_CONTROLS), LDAP_CONTROL_PAGEDRESULTS,
                   control.data(), ber_len_t(control.size()));
    ber_printf(reply.get(), "}");
    peer.write(bytesOf(reply));
}

void sendEntry(Peer &peer, int id, const DirectoryEntry &entry, bool namesOnly) {
    const Ber reply = newBer();
    // Three sequences are opened here and closed together at the end. With `namesOnly` each
    // attribute is sent with an empty set of values.
    ber_printf(reply.get(), "{it{s{", id, ber_tag_t(LDAP_RES_SEARCH_ENTRY), entry.dn.data());
    for (const auto &[name, values] : entry.attributes) {
        ber_printf(reply.get(), "{s[", name.data());
        for (const QByteArray &value : namesOnly ? QList<QByteArray>() : values)
            ber_printf(reply.get(), "o", value.data(), ber_len_t(value.size()));
        ber_printf(reply.get(), "]}");
    }
    ber_printf(reply.get(), "}}}");
    peer.write(bytesOf(reply));
}

} // namespace

bool EntryDirectory::answer(Peer &peer) {
    QByteArray message = readMessage(peer);
    const Ber request = berOf({.bv_len = ber_len_t(message.size()), .bv_val = message.data()});
    ber_int_t id = 0;
    ber_tag_t kind = 0;
    // "t" only looks at the next tag without taking it, so search() and noteWrite() can open that
    // same element with their "{".
    if (!request || ber_scanf(request.get(), "{it", &id, &kind) == LBER_ERROR || kind == LDAP_REQ_UNBIND)
        return false;
    if (kind == LDAP_REQ_SEARCH) {
        search(peer, request.get(), id, message);
        return true;
    }
    // A delete request is the bare name with no sequence around it, so the name is cut from the
    // raw bytes. That works for names that begin with "cn=".
    if (kind == LDAP_REQ_DELETE)
        heard << u"delete "_s + QString::fromUtf8(message.sliced(message.indexOf("cn=")));
    else if (kind != LDAP_REQ_BIND)
        noteWrite(request.get(), kind == LDAP_REQ_ADD);
    // The reply's tag is the request's plus one, such as 0x66 and 0x67 for modify. Delete is the
    // exception, 0x4a answered by 0x6b, because its request isn't a constructed element.
    sendResult(peer, id, kind == LDAP_REQ_DELETE ? LDAP_RES_DELETE : kind + 1, LDAP_SUCCESS);
    return true;
}

void EntryDirectory::search(Peer &peer, berelement *request, int id, const QByteArray &bytes) {
    QList<DirectoryEntry> found;
    for (const DirectoryEntry &entry : entries)
        if (!fits || fits(entry, bytes))
            found << entry;
    berval base{}, control{}, value{}, cookie{};
    ber_int_t scope = 0, aliases = 0, limit = 0, seconds = 0, namesOnly = 0, isCritical = 0, pageSize = 0;
    // The filter and the wanted attributes are skipped with "xx"; `fits` looks for what it needs
    // in the raw message instead.
    ber_scanf(request, "{meeiibxx}", &base, &scope, &aliases, &limit, &seconds, &namesOnly);
    ber_len_t size = 0;
    // Controls behind the request are taken to mean a search in pages.
    if (ber_peek_tag(request, &size) != LDAP_TAG_CONTROLS) {
        heard << u"search"_s;
        // The client's own limit goes before the server's, and 0 means none. A limit equal to the
        // number found cuts nothing off.
        limit = limit ? limit : sizeLimit;
        const bool isCut = limit && limit < found.size();
        for (const DirectoryEntry &entry : isCut ? found.first(limit) : found)
            sendEntry(peer, id, entry, namesOnly);
        return sendResult(peer, id, LDAP_RES_SEARCH_RESULT, isCut ? LDAP_SIZELIMIT_EXCEEDED : LDAP_SUCCESS);
    }
    ber_scanf(request, "{{mbm", &control, &isCritical, &value);
    const Ber asked = berOf(value);
    ber_scanf(asked.get(), "{im}", &pageSize, &cookie);
    // The cookie is the offset of the next entry as text, and empty, so 0, on the first page. With
    // 250 entries, a page size of 100 and the cookie "200", entries 200 to 249 are sent as page 2.
    const qsizetype first = textOf(cookie).toInt(), last = std::min(first + pageSize, found.size());
    heard << u"%1 from %2"_s.arg(pageSize).arg(first);
    // A page without an entry in the map gets 0, which is LDAP_SUCCESS.
    const int result = pageResults[int(first / pageSize)];
    if (result == LDAP_SUCCESS || result == LDAP_SIZELIMIT_EXCEEDED)
        for (const DirectoryEntry &entry : found.sliced(first, last - first))
            sendEntry(peer, id, entry, namesOnly);
    // An empty cookie tells the client that this was the last page.
    const QByteArray next = last < found.size() ? QByteArray::number(last) : QByteArray();
    const Ber page = newBer();
    ber_printf(page.get(), "{io}", 0, next.data(), ber_len_t(next.size()));
    sendResult(peer, id, LDAP_RES_SEARCH_RESULT, result, bytesOf(page));
}

void EntryDirectory::noteWrite(berelement *request, bool isNew) {
    berval dn{};
    ber_scanf(request, "{m", &dn);
    QStringList changes;
    ber_len_t size = 0;
    char *end = nullptr;
    // Walks over the attributes of an add or the changes of a modify; the two differ only in the
    // operation in front of each change.
    for (ber_tag_t tag = ber_first_element(request, &size, &end); tag != LBER_DEFAULT;
         tag = ber_next_element(request, &size, end)) {
        ber_int_t kind = 0;
        berval name{};
        BerVarray values = nullptr;
        if (isNew)
            ber_scanf(request, "{m[W]}", &name, &values);
        else
            ber_scanf(request, "{e{m[W]}}", &kind, &name, &values);
        QStringList words;
        // "W" allocates the array and ends it with an element without data, so it is walked to
        // that end and then freed.
        for (BerVarray value = values; value && value->bv_val; ++value)
            words << textOf(*value);
        ber_bvarray_free(values);
        // The operations are numbered 0 for add, 1 for delete and 2 for replace, which is the
        // order of this list.
        changes << (isNew ? QString() : QStringList{u"add "_s, u"delete "_s, u"replace "_s}[kind]) +
                       textOf(name) + u' ' + words.join(u',');
    }
    heard << (isNew ? u"add "_s : u"modify "_s) + textOf(dn) + u": "_s + changes.join(u"; "_s);
}
