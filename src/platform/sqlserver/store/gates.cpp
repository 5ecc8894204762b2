#include "platform/sqlserver/store/gates.h"

#include "platform/sqlserver/store/folder.h"

#include <QCryptographicHash>
#include <QFile>
#include <QRandomGenerator>
#include <QScopeGuard>
#include <QtEndian>

#include <fcntl.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

namespace sqlserver {

namespace {

constexpr qint64 gateCount = qint64(1) << 30;

// The bytes of a gate. The writer holds the door. The next in line holds the queue, so that one who has just
// left cannot slip in again before him. A writer who waits at another gate says so by holding a sign.
constexpr qint64 doorOf(Gates::Gate gate) { return gate * 2 * gateCount; }
constexpr qint64 queueOf(Gates::Gate gate) { return doorOf(gate) + 1; }
constexpr qint64 signOf(Gates::Gate gate, Gates::Gate waitsAt) { return doorOf(gate) + 16 + waitsAt; }

constexpr int pausesBetweenSearches = 16;
constexpr int longestCircle = 64;

struct flock byteRange(short type, qint64 start, qint64 length) {
    return {.l_type = type, .l_whence = SEEK_SET, .l_start = start, .l_len = length, .l_pid = 0};
}

} // namespace

Gates::Gate Gates::gateOf(const QString &database) {
    const QByteArray hash = QCryptographicHash::hash(foldedName(database).toUtf8(), QCryptographicHash::Sha1);
    return qFromBigEndian<quint32>(hash.constData()) % gateCount;
}

Gates::Gates(const QByteArray &lockFile)
    : file(::open(lockFile.constData(), O_RDWR | O_CREAT | O_CLOEXEC, ownerAndGroup)) {
    if (file >= 0)
        return;
    const QString reason = qt_error_string(errno);
    fail(Error::NoServer, {QFile::decodeName(lockFile) + u": "_s + reason});
}

Gates::~Gates() {
    leaveAll(); // closing is not enough while a forked child shares the file
    ::close(file);
}

bool Gates::lock(qint64 start, qint64 length) {
    struct flock range = byteRange(F_WRLCK, start, length);
    if (::fcntl(file, F_OFD_SETLK, &range) == 0)
        return true;
    if (const int error = errno; error != EAGAIN && error != EACCES && error != EINTR)
        fail(Error::FileFailure, {u"server.lock"_s, qt_error_string(error)});
    return false;
}

void Gates::unlock(qint64 start, qint64 length) {
    struct flock range = byteRange(F_UNLCK, start, length);
    ::fcntl(file, F_OFD_SETLK, &range);
}

bool Gates::tryEnter(Gate gate) {
    if (held.contains(gate))
        return true;
    if (!lock(doorOf(gate), 2))
        return false;
    unlock(queueOf(gate), 1);
    held.insert(gate);
    return true;
}

bool Gates::enter(Gate gate, const Deadline &deadline) {
    if (tryEnter(gate))
        return true;
    const auto stopWaiting = qScopeGuard([&] {
        unlock(queueOf(gate), 1);
        for (Gate own : held)
            unlock(signOf(own, gate), 1);
    });
    for (Gate own : held)
        lock(signOf(own, gate), 1);
    for (Wait wait(deadline); !lock(queueOf(gate), 1) || !lock(doorOf(gate), 1); wait.pause())
        if (!held.empty() && wait.count() % pausesBetweenSearches == 1 && mustGiveWay(gate))
            return false;
    held.insert(gate);
    return true;
}

// Follows the signs. All in a circle find it; the one who waits at the highest gate gives way.
bool Gates::mustGiveWay(Gate wanted) const {
    Gate gate = wanted;
    for (int step = 0; step < longestCircle; ++step) {
        struct flock sign = byteRange(F_WRLCK, signOf(gate, 0), gateCount);
        if (::fcntl(file, F_OFD_GETLK, &sign) != 0 || sign.l_type == F_UNLCK)
            return false;
        gate = sign.l_start - signOf(gate, 0);
        if (gate > wanted)
            return false;
        if (held.contains(gate))
            return true;
    }
    return false;
}

void Gates::leaveAll() {
    if (held.empty())
        return;
    unlock(0, 0);
    held.clear();
}

quint64 Gates::dropMark() const {
    quint64 mark = 0;
    return ::pread(file, &mark, sizeof mark, 0) == sizeof mark ? mark : 0;
}

void Gates::changeDropMark() {
    const quint64 mark = QRandomGenerator::system()->generate64();
    if (::pwrite(file, &mark, sizeof mark, 0) == sizeof mark)
        return;
    const QString reason = qt_error_string(errno);
    fail(Error::FileFailure, {u"server.lock"_s, reason});
}

} // namespace sqlserver
