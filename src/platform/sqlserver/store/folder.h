#pragma once

#include <QString>
#include <QStringList>

#include <functional>
#include <optional>

#include <sys/types.h>

namespace sqlserver {

// The rights of a server's files, less what the account's umask takes: no password keeps anybody else out.
inline constexpr mode_t ownerAndGroup = 0660;

// One spelling for all that name the same database or object.
QString foldedName(const QString &name);

// The files of a server: "<name>.db" for each database. Whatever in a name is no ASCII letter, digit, "_" or
// "-" is written as %XX, so no name leads out of the folder. No file knows where it lies or what it is
// called.
class Folder {
public:
    explicit Folder(const QString &path); // makes master at the first use

    QStringList databases() const;
    std::optional<QString> find(const QString &database) const; // its name as it was created
    QByteArray fileOf(const QString &database) const;
    QByteArray lockFile() const;

    // A power cut would else bring back the file that was removed last: a journal, and with it what was
    // before.
    void synchronise() const;
    // A commit over several files lists their journals in one more file. When the disk is full SQLite leaves
    // it behind. Takes the databases that nobody else can be writing, as his list must stay.
    void removeListsOfJournals(const std::function<bool(const QString &database)> &isOwn) const;

    void create(const QString &database) const; // an empty file is an empty database
    void remove(const QString &database) const;

private:
    bool createFile(const QString &database) const;

    QString path;
};

} // namespace sqlserver
