#pragma once

#include <QByteArray>
#include <QFlags>
#include <QString>

#include <memory>
#include <vector>

class QIODevice;
class TLDAPSession;
class TLdapAttribute;
class TLdapEntry;

// What the next write of the entry does about a value.
enum class PendingChange {
    dropped = -2, // nothing, as the server doesn't have it and shall not get it
    unchanged = -1,
    add = 0,
    remove = 1,
    replace = 2, // sends it as one of those that take the place of all the server has
};

enum TDataType { dtUnknown, dtText, dtBinary };

// One value of an attribute. It notes its own changes, so that a write sends nothing else.
class TLdapAttributeData {
public:
    explicit TLdapAttributeData(TLdapAttribute &attribute) : fAttribute(attribute) {}
    Q_DISABLE_COPY_MOVE(TLdapAttributeData)

    PendingChange ModOp() const { return fModOp; }
    TDataType DataType() const; // unknown when it is empty

    const QByteArray &Data() const { return fData; }
    qsizetype DataSize() const { return fData.size(); }
    void SetData(const QByteArray &AData); // without bytes: deletes it
    bool CompareData(const QByteArray &Data) const { return fData == Data; }

    QString AsString() const; // empty once it is deleted
    void SetAsString(const QString &value);

    void LoadFromStream(QIODevice &stream);
    void SaveToStream(QIODevice &stream) const; // nothing once it is deleted

    void Delete();

private:
    friend class TLdapAttribute;
    friend class TLdapEntry;
    bool isDeleted() const { return fModOp == PendingChange::remove || fModOp == PendingChange::dropped; }
    QString text() const;

    TLdapAttribute &fAttribute;
    QByteArray fData;
    PendingChange fModOp = PendingChange::add;
};

enum TLdapAttributeState { asNew = 1, asBrowse = 2, asModified = 4, asDeleted = 8 };
Q_DECLARE_FLAGS(TLdapAttributeStates, TLdapAttributeState)
Q_DECLARE_OPERATORS_FOR_FLAGS(TLdapAttributeStates)

class TLdapAttribute {
public:
    TLdapAttribute(const QString &AName, TLdapEntry &entry) : fName(AName), fEntry(entry) {}
    Q_DISABLE_COPY_MOVE(TLdapAttribute)

    const QString &Name() const { return fName; }
    TLdapAttributeStates State() const { return fState; }

    qsizetype ValueCount() const { return qsizetype(fValues.size()); }
    TLdapAttributeData &Values(qsizetype Index) const { return *fValues[size_t(Index)]; }
    qsizetype IndexOf(const QString &AValue) const;   // the last one, whatever its letter case; else -1
    qsizetype IndexOf(const QByteArray &AData) const; // the last one with just these bytes; else -1

    // A value that is there already, or was until it was deleted, is not added twice.
    void AddValue(const QString &AValue);
    void AddValue(const QByteArray &AData);
    TLdapAttributeData &AddValue(); // empty
    void DeleteValue(const QString &AValue);
    void Delete(); // with all its values

    QString AsString() const; // the first value
    void SetAsString(const QString &value);

private:
    friend class TLDAPSession;
    friend class TLdapAttributeData;
    friend class TLdapEntry;
    void noteChange();
    void replaceAllWith(TLdapAttributeData &changed);

    QString fName;
    TLdapEntry &fEntry;
    TLdapAttributeStates fState = asNew;
    bool replacesAll = false; // the next write sends all its values in place of those at the server
    std::vector<std::unique_ptr<TLdapAttributeData>> fValues;
};

// Attributes are found by name, whatever its letter case.
class TLdapAttributeList {
public:
    explicit TLdapAttributeList(TLdapEntry &Entry) : fEntry(Entry) {}
    Q_DISABLE_COPY_MOVE(TLdapAttributeList)

    qsizetype Count() const { return qsizetype(fList.size()); }
    TLdapAttribute &Items(qsizetype Index) const { return *fList[size_t(Index)]; }
    qsizetype IndexOf(const QString &Name) const;           // else -1
    TLdapAttribute *AttributeOf(const QString &Name) const; // else null
    TLdapAttribute &Add(const QString &AName);
    void Clear() { fList.clear(); }

    auto begin() const { return fList.begin(); }
    auto end() const { return fList.end(); }

private:
    TLdapEntry &fEntry;
    std::vector<std::unique_ptr<TLdapAttribute>> fList;
};
