/*
 * Holds the attributes of a directory entry with their values, and notes for each value what the
 * next write has to send. While the entry has esReading set, SetData() takes bytes as the server's
 * state; otherwise it records a change. A change marks the value first, then the attribute and
 * entry through noteChange(), and OnChange hears of it last. Values refer to their attribute and
 * attributes to their entry, so the owners must outlive them.
 */
#include "platform/net/ldap_attribute.h"

#include "platform/net/ldap_entry.h"
#include "platform/net/ldap_session.h"
#include "platform/net/ldap_text.h"

#include <QIODevice>

#include <algorithm>
#include <cstring>

namespace {

// The place of the last one that fits, else -1.
qsizetype lastIn(const auto &list, auto fits) {
    // With three items, a match at place 2 is 3 steps from rend(), less 1 gives 2; without a match
    // 0 - 1 gives -1.
    const auto found = std::find_if(list.rbegin(), list.rend(), fits);
    return qsizetype(list.rend() - found) - 1;
}

} // namespace

TDataType TLdapAttributeData::DataType() const {
    return fData.isEmpty() ? dtUnknown : fData.isValidUtf8() ? dtText : dtBinary;
}

void TLdapAttributeData::SetData(const QByteArray &AData) {
    const bool reading = fAttribute.fEntry.fState & esReading;
    // An empty value that comes from the server is kept; only an edit that empties a value deletes
    // it.
    if (AData.isEmpty() && !reading)
        return Delete();
    // Must be compared before fData is overwritten.
    const bool same = AData == fData;
    fData = AData;
    if (reading) {
        fModOp = PendingChange::unchanged;
    } else if (!same || isDeleted()) {
        // A deleted value comes back to life here. One that the server lacks becomes an add, and
        // one marked for removal that gets its old bytes again needs no write. New bytes for a
        // value the server has make the whole attribute be replaced.
        fAttribute.fState.setFlag(asDeleted, false);
        if (!fAttribute.replacesAll && (fModOp == PendingChange::add || fModOp == PendingChange::dropped))
            fModOp = PendingChange::add;
        else if (!fAttribute.replacesAll && same)
            fModOp = PendingChange::unchanged;
        else
            fAttribute.replaceAllWith(*this);
        fAttribute.noteChange();
    }
    if (fAttribute.fEntry.OnChange)
        fAttribute.fEntry.OnChange(*this);
}

void TLdapAttributeData::Delete() {
    // The server has nothing to remove for such a value, so neither the attribute nor the entry is
    // marked as changed.
    if (fModOp == PendingChange::add || fModOp == PendingChange::dropped) {
        fModOp = PendingChange::dropped;
        return;
    }
    // When all values are replaced, leaving this one out is enough; otherwise the server must be
    // told to remove it.
    fModOp = fAttribute.replacesAll ? PendingChange::dropped : PendingChange::remove;
    if (std::ranges::all_of(fAttribute.fValues, [](const auto &value) { return value->isDeleted(); }))
        fAttribute.fState |= asDeleted;
    fAttribute.noteChange();
    if (fAttribute.fEntry.OnChange)
        fAttribute.fEntry.OnChange(*this);
}

// Under version 2 of the protocol texts are kept as UTF-16.
QString TLdapAttributeData::text() const {
    if (fAttribute.fEntry.Session().Version() > 2)
        return UTF8ToStringLen(fData.constData(), fData.size());
    QString wide(fData.size() / 2, u'\0');
    std::memcpy(wide.data(), fData.constData(), size_t(wide.size()) * 2);
    return wide;
}

QString TLdapAttributeData::AsString() const { return isDeleted() ? QString() : text(); }

void TLdapAttributeData::SetAsString(const QString &value) {
    SetData(fAttribute.fEntry.Session().Version() > 2
                ? StringToUTF8Len(value)
                : QByteArray(reinterpret_cast<const char *>(value.constData()), value.size() * 2));
}

void TLdapAttributeData::LoadFromStream(QIODevice &stream) {
    // Read from the start wherever the stream stands; a sequential one can't seek. A stream
    // without bytes deletes the value.
    if (!stream.isSequential())
        stream.seek(0);
    SetData(stream.readAll());
}

void TLdapAttributeData::SaveToStream(QIODevice &stream) const {
    if (!isDeleted())
        stream.write(fData);
}

qsizetype TLdapAttribute::IndexOf(const QString &AValue) const {
    // Compares text() and not AsString(), which is empty for deleted values: AddValue() can so
    // revive a deleted value.
    return lastIn(fValues,
                  [&](const auto &value) { return value->text().compare(AValue, Qt::CaseInsensitive) == 0; });
}

qsizetype TLdapAttribute::IndexOf(const QByteArray &AData) const {
    return lastIn(fValues, [&](const auto &value) { return value->CompareData(AData); });
}

void TLdapAttribute::AddValue(const QString &AValue) {
    // The match ignores letter case but the new spelling is stored: adding "JAN" where the server
    // has "jan" replaces all values.
    const qsizetype found = IndexOf(AValue);
    (found < 0 ? AddValue() : Values(found)).SetAsString(AValue);
}

void TLdapAttribute::AddValue(const QByteArray &AData) {
    const qsizetype found = IndexOf(AData);
    (found < 0 ? AddValue() : Values(found)).SetData(AData);
}

// The list holds pointers, so the reference stays good when more values are added.
TLdapAttributeData &TLdapAttribute::AddValue() {
    return *fValues.emplace_back(std::make_unique<TLdapAttributeData>(*this));
}

void TLdapAttribute::DeleteValue(const QString &AValue) {
    if (const qsizetype found = IndexOf(AValue); found >= 0)
        Values(found).Delete();
}

void TLdapAttribute::Delete() {
    // Marked here as well as through the values, since an attribute without any would otherwise
    // stay unmarked.
    if (fState & asBrowse) {
        fState |= asDeleted;
        fEntry.fState |= esModified;
    }
    for (const auto &value : fValues)
        value->Delete();
}

QString TLdapAttribute::AsString() const { return fValues.empty() ? QString() : fValues.front()->AsString(); }

// An empty text deletes all values, any other changes only the first.
void TLdapAttribute::SetAsString(const QString &value) {
    if (value.isEmpty())
        Delete();
    else
        (fValues.empty() ? AddValue() : *fValues.front()).SetAsString(value);
}

void TLdapAttribute::noteChange() {
    fState |= asModified;
    fEntry.fState |= esModified;
}

// A value can't be changed at the server, only all of them replaced. From then on the attribute's other
// changes must go the same way: sent beside it, they would be overwritten or would name values that are no
// longer there.
void TLdapAttribute::replaceAllWith(TLdapAttributeData &changed) {
    // Say the server has a, b and c, c is deleted and b becomes d: a and d are marked replace and
    // c dropped, so the write sends a and d.
    replacesAll = true;
    for (const auto &value : fValues)
        value->fModOp = value->isDeleted() ? PendingChange::dropped : PendingChange::replace;
    // The loop has marked it dropped if it was deleted before.
    changed.fModOp = PendingChange::replace;
}

qsizetype TLdapAttributeList::IndexOf(const QString &Name) const {
    return lastIn(fList, [&](const auto &attribute) {
        return attribute->Name().compare(Name, Qt::CaseInsensitive) == 0;
    });
}

TLdapAttribute *TLdapAttributeList::AttributeOf(const QString &Name) const {
    const qsizetype found = IndexOf(Name);
    return found < 0 ? nullptr : &Items(found);
}

// Doesn't look for an attribute of the same name; with two of them, searches give the later one.
TLdapAttribute &TLdapAttributeList::Add(const QString &AName) {
    return *fList.emplace_back(std::make_unique<TLdapAttribute>(AName, fEntry));
}
