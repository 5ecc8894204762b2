#include "foundation/session_folders.h"

#include "foundation/file_removal.h"
#include "foundation/lib_codes.h"
#include "foundation/lib_files.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "platform/system/exception.h"
#include "platform/system/settings_file.h"
#include "platform/system/system_path.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>

#include <memory>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// By this name a later session knows whose folder it is. Nobody else may have one like it, as it is removed
// with all it holds.
const QString ownPrefix = u"DADEve-tmp-"_s;

bool isNameOfSession(const QString &folder) {
    static const QRegularExpression name(u"^%1[A-Z]{8}$"_s.arg(ownPrefix)); // a filter of QDir ignores case
    return name.match(folder).hasMatch();
}

// A lock on a folder, which the system drops together with the program, however that ends.
struct FolderLock {
    explicit FolderLock(const QString &folder)
        : descriptor(
              ::open(QFile::encodeName(folder).constData(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC)),
          isHeld(::flock(descriptor, LOCK_EX | LOCK_NB) == 0), isOthers(!isHeld && errno == EWOULDBLOCK) {}
    ~FolderLock() { ::close(descriptor); }
    Q_DISABLE_COPY_MOVE(FolderLock)

    bool isOnOwnFolder() const { // and not on one that somebody else has given such a name
        struct stat state;
        return ::fstat(descriptor, &state) == 0 && state.st_uid == ::geteuid();
    }

    const int descriptor;
    const bool isHeld, isOthers;
};

// After another connection only the last folder is needed: the next session removes the others.
std::unique_ptr<FolderLock> lockOfSession;

QString temporaryBaseFolder() {
    const SettingsFile settings(mainApplicationDataDir + mainMainIni);
    for (const QString &key : {computerName(), u"AllMachines"_s})
        if (const QString folder = settings.readString(u"TempDir", key); !folder.isEmpty())
            return folder;
    const QString fromEnvironment = GetEnvironmentVar(u"TEMP"_s);
    return fromEnvironment.isEmpty() ? QDir::tempPath() : fromEnvironment;
}

void removeFolder(const QString &folder, bool itselfToo) {
    try {
        EmptyDirectory(folder);
        if (itselfToo && !folder.isEmpty())
            QDir().rmdir(systemPath(folder));
    } catch (const Exception &) { // another program may hold a file open; the session ends all the same
    }
}

void removeAbandonedFolders(const QString &base) {
    const QDir folder(systemPath(base));
    for (const QString &name : folder.entryList(QDir::Dirs | QDir::NoSymLinks)) {
        if (!isNameOfSession(name))
            continue;
        const FolderLock lock(folder.filePath(name));
        if (lock.isHeld && lock.isOnOwnFolder())
            removeFolder(folder.filePath(name), true);
    }
}

} // namespace

QString PrepareTempDir() {
    const QString base = temporaryBaseFolder();
    QDir().mkpath(systemPath(base));
    removeAbandonedFolders(base);
    for (;;) {
        const QString folder = base + u'\\' + ownPrefix + RandomString(), path = systemPath(folder);
        const bool made = QDir().mkdir(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
        if (!made && !QFile::exists(path))
            Lib::RaiseException(u"Błąd utworzenia katalogu tymczasowego (%1)"_s.arg(path));
        // Otherwise it belongs to another program, or another one has just taken it for abandoned.
        auto lock = std::make_unique<FolderLock>(path);
        if (made && !lock->isOthers && QFile::exists(path)) {
            lockOfSession = std::move(lock);
            return folder;
        }
    }
}

// The folder of backups stays: it lies beside the settings and the databases, and holds other people's files.
void RemoveTempDir() {
    removeFolder(std::exchange(mainTempDirectory, {}), true);
    lockOfSession.reset();
    if (systemPath(mainExportDirectory).contains(u"/EXPORT/"))
        removeFolder(mainExportDirectory, true);
    if (mainRC)
        removeFolder(mainRCDir, !mainDebug);
}
