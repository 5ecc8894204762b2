#pragma once

#include <QString>
#include <QStringList>

#include <vector>

// Procedures, views and functions that the library keeps on the server, with the scripts that create them.
// Installing replaces each object as a whole: one whose script fails stays as it was.
//
// In the scripts "<BIN>" stands for the common database, and in those of a company "dane_0" for its database.
class ServerObjects {
public:
    struct Entry {
        QString Name;
        QStringList SQL;     // lines of the script; none: the object is only dropped
        bool Bin = false;    // belongs to the common database, else to each company's
        bool byUser = false; // not one of the library's own
    };
    std::vector<Entry> entries;

    struct Failure {
        QString name, reason;
        bool byUser = false;
    };
    using Failures = std::vector<Failure>;

    // Both go on after an entry that fails, and also write it to the trace.
    Failures InitDaneX() const { return install(false); }
    Failures InitBin() const { return install(true); }

protected:
    // The type by which the server lists such objects, and its word for them.
    ServerObjects(const char16_t *type, const char16_t *word) : type(type), word(word) {}
    int add(const QString &name, bool bin); // the index of the new entry

private:
    Failures install(bool bin) const;
    void replace(const Entry &entry) const;

    const char16_t *type, *word;
};

class RStoredProc : public ServerObjects {
public:
    RStoredProc() : ServerObjects(u"P", u"PROCEDURE") {}
    int AddProcedure(const QString &name, bool bin) { return add(name, bin); }
};

class RView : public ServerObjects {
public:
    RView() : ServerObjects(u"V", u"VIEW") {}
    int AddView(const QString &name, bool bin) { return add(name, bin); }
};

// Functions that give one value. One that gives a table is never replaced.
class RFunc : public ServerObjects {
public:
    RFunc() : ServerObjects(u"FN", u"FUNCTION") {}
    int AddFunc(const QString &name, bool bin) { return add(name, bin); }
};
