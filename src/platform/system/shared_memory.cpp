/*
 * Wraps POSIX shared memory: a name is opened or created, its owner and size are checked, and it
 * is then mapped for reading and writing. An object owns both the descriptor and the mapping;
 * moving hands them on and leaves the source empty. The names that this process created are kept
 * in one list behind a mutex and unlinked at its normal end or by remove.
 */
#include "platform/system/shared_memory.h"

#include <QDir>

#include <fcntl.h>
#include <mutex>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>
#include <vector>

using namespace Qt::StringLiterals;

namespace {

constexpr mode_t onlyTheUser = 0600;

// The system's names hold no "/".
QByteArray escaped(QString name) { return name.replace(u'%', u"%25"_s).replace(u'/', u"%2F"_s).toUtf8(); }
// "%" is replaced before "/", or the "%" of a fresh "%2F" would be escaped again. "A/b%" becomes
// "/A%2Fb%25".
QByteArray systemName(const QString &name) { return '/' + escaped(name); }

// What this program has created, removed when it ends. A forked process leaves it to its parent.
struct Created {
    std::mutex access;
    std::vector<QByteArray> names;
    // Taken when the list is first used. A child forked later inherits the list but has another
    // number, so its end removes nothing.
    const pid_t program = ::getpid();

    ~Created() {
        if (program == ::getpid())
            for (const QByteArray &name : names)
                ::shm_unlink(name);
    }
};
Created &created() {
    static Created blocks;
    return blocks;
}

// -1 for a block of another user: anybody could have made one under a name that we look for, to read there or
// to play somebody's part.
qsizetype sizeOf(int file) {
    constexpr uid_t root = 0;
    struct stat state;
    const bool isOurs = ::fstat(file, &state) == 0 && (state.st_uid == ::geteuid() || state.st_uid == root);
    return isOurs ? state.st_size : -1;
}

void lock(int file, int operation) {
    // A signal may interrupt the waiting; then it starts again.
    while (::flock(file, operation) != 0 && errno == EINTR) {
    }
}

} // namespace

// Takes over the descriptor and closes it on failure. Callers pass size 0 to refuse a block, which
// ends in the same way.
std::optional<SharedMemory> SharedMemory::map(int file, qsizetype size) {
    void *start =
        size > 0 ? ::mmap(nullptr, size_t(size), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0) : MAP_FAILED;
    if (start == MAP_FAILED) {
        ::close(file);
        return std::nullopt;
    }
    return SharedMemory(file, static_cast<quint8 *>(start), size);
}

// A touch beyond the end of a block kills the program, so its size is asked before it is mapped.
std::optional<SharedMemory> SharedMemory::open(const QString &name, qsizetype leastSize) {
    const int file = ::shm_open(systemName(name), O_RDWR | O_CLOEXEC, 0);
    if (file < 0)
        return std::nullopt;
    const qsizetype size = sizeOf(file);
    return map(file, size >= leastSize ? size : 0);
}

std::optional<SharedMemory> SharedMemory::openOrCreate(const QString &name, qsizetype size) {
    const QByteArray known = systemName(name);
    // O_EXCL lets this succeed only for the program that really creates the block, and only that
    // one notes the name for removal.
    int file = ::shm_open(known, O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, onlyTheUser);
    if (file >= 0) {
        const std::lock_guard guard(created().access);
        created().names.push_back(known);
    } else {
        file = ::shm_open(known, O_RDWR | O_CREAT | O_CLOEXEC, onlyTheUser);
    }
    if (file < 0)
        return std::nullopt;
    // Measuring and enlarging form one step under the lock. Otherwise two programs could both see
    // a small block, and the one asking for less could shrink it again.
    lock(file, LOCK_EX); // another program may be creating it
    const qsizetype existing = sizeOf(file);
    // A block of 1024 bytes is enlarged when 4096 are asked for; one of 8192 is mapped whole. A
    // foreign block counts as -1 and is not touched.
    const bool isLargeEnough = existing >= size || (existing >= 0 && ::ftruncate(file, size) == 0);
    lock(file, LOCK_UN);
    return map(file, isLargeEnough ? std::max(existing, size) : 0);
}

SharedMemory::SharedMemory(SharedMemory &&other) noexcept
    : file(std::exchange(other.file, -1)), start(std::exchange(other.start, nullptr)),
      length(std::exchange(other.length, 0)) {}

SharedMemory &SharedMemory::operator=(SharedMemory &&other) noexcept {
    release();
    file = std::exchange(other.file, -1);
    start = std::exchange(other.start, nullptr);
    length = std::exchange(other.length, 0);
    return *this;
}

SharedMemory::~SharedMemory() { release(); }

void SharedMemory::release() {
    // A moved-from object has no descriptor and nothing to free. The fields are not reset here,
    // since both callers overwrite or abandon them.
    if (file < 0)
        return;
    ::munmap(start, size_t(length));
    ::close(file);
}

// Borrows the descriptor, so the block must outlive the lock. The lock belongs to the opened file:
// threads that share one SharedMemory object don't exclude each other by it.
SharedMemory::Lock::Lock(const SharedMemory &block) : file(block.file) { lock(file, LOCK_EX); }
SharedMemory::Lock::~Lock() { lock(file, LOCK_UN); }

void SharedMemory::remove(const QString &name) {
    const QByteArray known = systemName(name);
    const std::lock_guard guard(created().access);
    // A name that this program did not create is left alone.
    if (std::erase(created().names, known) > 0)
        ::shm_unlink(known);
}

void SharedMemory::removeAll(const QString &prefix) {
    // Escaped as the names were, but without the leading "/", which the folder's entries don't
    // have.
    const QString start = QString::fromUtf8(escaped(prefix));
    for (const QString &file : QDir(u"/dev/shm"_s).entryList(QDir::Files | QDir::Hidden | QDir::System))
        if (file.startsWith(start))
            ::shm_unlink('/' + file.toUtf8());
}
